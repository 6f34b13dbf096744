import { type CatchRandomEvent, type CatchRoomPlayerInfo, LastUseCatchSkillTime, type S2C_EnterCatchRoom, type S2C_ReconnectCatchRoom } from '@proto';
import { GetCatchAuxiliarySkillTable } from '@/config/tables/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { CatchPlayerStatus, CatchRoomType } from '../enums.ts';
import { gameData } from '../root.ts';

/** What lives in a room's scene; `src/catch/room/live.ts` says of which classes it is. */
export interface RoomLife {}
type Living<K extends string> = K extends keyof RoomLife ? RoomLife[K] : { destroy(): void };

/** Server milliseconds during which all pets stand still. */
export interface SkillWindow {
  skillId: number;
  starT: number;
  endT: number;
}

const skillRow = (id: number) => GetCatchAuxiliarySkillTable().Get_auxSkillID(id)?.[0];

/** The catch room that the player is in, or was last in. */
export class CatchRoomData {
  /** Whole seconds after which a thrown ball is taken away, whatever it does. */
  static readonly BallLifeTime = 6;
  readonly TILE_边界 = 1;
  readonly maxBallCount = 40;

  roomInfo: S2C_EnterCatchRoom | null = null;
  playerStatus: number = CatchPlayerStatus.捕捉;
  /** The server's last offer to go back into a room. */
  msg_reconnectCatchRoom: S2C_ReconnectCatchRoom | null = null;
  /** The room was entered for the legend pet of the radar. */
  legendCatch = false;
  radomEvents: CatchRandomEvent[] = [];
  /** Messages that came before the room's scene was ready; it replays them in order. */
  beforeReady: object[] = [];

  // While the room's scene lives, by `PetIndex` and `PlayerId`; the oldest ball first.
  readonly petMap = new Map<number, Living<'pet'>>();
  readonly playerMap = new Map<string, Living<'player'>>();
  myPlayer: Living<'player'> | null = null;
  readonly balls: Living<'ball'>[] = [];
  readonly catchBoxs: Living<'box'>[] = [];
  readonly effects = new Map<string, Living<'effect'>>();
  scene: Living<'scene'> | null = null;
  camera: Living<'camera'> | null = null;
  petTilemap: Living<'tilemap'> | null = null;
  playerTilemap: Living<'tilemap'> | null = null;
  defaultUI: Living<'layer'> | null = null;

  /** What a tap does when a throw is ready; the room's HUD says. */
  throwBallCallBack: (() => void) | null = null;
  /** Throws ready now. */
  curHp = 0;
  /** Caught pets whose windows are still to come. */
  catchedPetIdQueue: number[] = [];
  private skills: LastUseCatchSkillTime[] | null = null;
  private beforeEnterRoomSkillInfo: SkillWindow[] | null = null;

  init(answer: S2C_EnterCatchRoom, playerStatus: number, _reconnect = false): void {
    this.playerStatus = playerStatus;
    this.roomInfo = answer;
    this.radomEvents = [];
    this.pushEvents(answer.EventList);
    this.beforeReady = [];
    this.forgetSkills();
  }
  /** One event for each table row; the newest stands last. */
  pushEvents(events: readonly CatchRandomEvent[]): void {
    for (const event of events) {
      this.radomEvents = [...this.radomEvents.filter((e) => e.TableId !== event.TableId), event];
    }
    ListenerMgr.inst.event(GameEventType.CatchRoom_UpdateUI);
  }
  removeEvent(tableId: number): void {
    this.radomEvents = this.radomEvents.filter((e) => e.TableId !== tableId);
  }
  addCatcher(player: CatchRoomPlayerInfo): void {
    this.roomInfo?.Catcher.push(player);
  }
  deleteCatcher(id: string): void {
    const catchers = this.roomInfo?.Catcher ?? [];
    const at = catchers.findIndex((c) => c.PlayerId === id);
    if (at >= 0) catchers.splice(at, 1);
  }
  /** The own record among the catchers; none for a watcher. */
  get me(): CatchRoomPlayerInfo | undefined {
    return this.roomInfo?.Catcher.find((c) => c.PlayerId === gameData().playerData.id);
  }

  // --- the contest ---

  /** Balls that the contest has given out. */
  getPkBalls(): { id: number; num: number }[] {
    return (this.me?.GiveBall ?? []).map(({ Id: id, Count: num }) => ({ id, num }));
  }
  isCatchPKCompetition(): boolean {
    return this.getExitRoomTime() > 0;
  }
  /** Second at which the running contest ends, also one that the player was cut off from; 0 without any. */
  getExitRoomTime(): number {
    const now = GameTimeMgr.getInstance().secondTime;
    const { msg_reconnectCatchRoom: offer, roomInfo: room } = this;
    const ends = [offer && { type: offer.RoomType, at: offer.EndTime }, room && { type: room.RoomType, at: room.ExitRoomTime }];
    return ends.find((end) => end?.type === CatchRoomType.捉宠pk && end.at > now)?.at ?? 0;
  }

  // --- skills ---

  /** When the player last used each skill. One never used counts as used at the entry. */
  get Skills(): LastUseCatchSkillTime[] {
    const { SkillUseTimeList: used = [], NowTime = 0 } = this.roomInfo ?? {};
    return (this.skills ??= GetCatchAuxiliarySkillTable().all().map(({ AuxSkillID: SkillId }) =>
      used.find((skill) => skill.SkillId === SkillId) ?? LastUseCatchSkillTime.create({ SkillId, LastUseTime: NowTime })));
  }
  setSkillLastUseTime(id: number, time: number): void {
    const skill = this.Skills.find((s) => s.SkillId === id);
    if (skill) skill.LastUseTime = time;
    else console.log('没有该技能信息');
  }
  get SkillLifeTime(): readonly SkillWindow[] {
    if (this.beforeEnterRoomSkillInfo) return this.beforeEnterRoomSkillInfo;
    this.beforeEnterRoomSkillInfo = [];
    for (const { SkillId, StarTime } of this.roomInfo?.SkillList ?? []) this.addWindow(SkillId, StarTime);
    return this.beforeEnterRoomSkillInfo;
  }
  /** Somebody uses a skill now. */
  useSkill(id: number, now: number): void {
    void this.SkillLifeTime;
    this.addWindow(id, now);
  }
  /** Uses that overlap make one window, which ends with the later one. */
  private addWindow(skillId: number, starT: number): void {
    const row = skillRow(skillId), windows = this.beforeEnterRoomSkillInfo!;
    if (!row) return console.log('没有该技能信息');
    const endT = starT + 1000 * row.AuxSkillTimes;
    const running = windows.find((w) => w.starT <= starT && starT <= w.endT);
    if (running) running.endT = endT;
    else windows.push({ skillId, starT, endT });
  }
  private forgetSkills(): void {
    this.skills = this.beforeEnterRoomSkillInfo = null;
  }

  /** The room was left; what the server has said of it stays until the next one. */
  resetData(): void {
    this.beforeReady = [];
    for (const living of [...this.playerMap.values(), ...this.petMap.values(), ...this.balls, ...this.catchBoxs]) living.destroy();
    this.playerMap.clear();
    this.petMap.clear();
    this.balls.length = this.catchBoxs.length = 0;
    this.myPlayer = this.camera = this.defaultUI = this.throwBallCallBack = null;
    this.catchedPetIdQueue = [];
    this.forgetSkills();
  }

  /** What a random event adds to a pet's contest score. The server counts it in by itself. */
  static getPetExtraScore(_pet: number, _event: number): number {
    return 0;
  }
}
