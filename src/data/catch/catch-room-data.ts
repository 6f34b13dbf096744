import { type CatchRandomEvent, type CatchRoomPlayerInfo, LastUseCatchSkillTime, type S2C_EnterCatchRoom, type S2C_ReconnectCatchRoom } from '@proto';
import { GetCatchAuxiliarySkillTable } from '@/config/tables/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { CatchPlayerStatus, CatchRoomType } from '../enums.ts';
import { gameData } from '../root.ts';

/** Types of the objects in a room's scene, which `src/catch/room/room-objects.ts` declares. */
export interface RoomObjects {}
type RoomObject<K extends string> = K extends keyof RoomObjects ? RoomObjects[K] : { destroy(): void };

/** Period during which a skill keeps all pets still, in milliseconds of server time. */
export interface SkillPeriod {
  skillId: number;
  starT: number;
  endT: number;
  /** When the skill was used again during the period. */
  repeats?: number[];
}

const getSkillRow = (id: number) => GetCatchAuxiliarySkillTable().Get_auxSkillID(id)?.[0];

/** The catch room that the player is in, or was last in. */
export class CatchRoomData {
  /** Seconds after which a thrown ball is removed in any case. */
  static readonly BallLifeTime = 6;
  readonly TILE_边界 = 1;
  readonly maxBallCount = 40;

  roomInfo: S2C_EnterCatchRoom | null = null;
  playerStatus: number = CatchPlayerStatus.捕捉;
  /** The server's last offer to return to a room. */
  msg_reconnectCatchRoom: S2C_ReconnectCatchRoom | null = null;
  /** Id of the friend whom the player has followed into the room; empty if there is none. */
  friend = '';
  radomEvents: CatchRandomEvent[] = [];
  /** Messages that arrived before the room's scene was ready. The scene replays them in order. */
  beforeReady: object[] = [];

  // Objects of the room's scene, while it exists. Key of `petMap`: `PetIndex`; of `playerMap`: `PlayerId`. `balls`: oldest first.
  readonly petMap = new Map<number, RoomObject<'pet'>>();
  readonly playerMap = new Map<string, RoomObject<'player'>>();
  myPlayer: RoomObject<'player'> | null = null;
  readonly balls: RoomObject<'ball'>[] = [];
  readonly catchBoxs: RoomObject<'box'>[] = [];
  readonly effects = new Map<string, RoomObject<'effect'>>();
  scene: RoomObject<'scene'> | null = null;
  camera: RoomObject<'camera'> | null = null;
  petTilemap: RoomObject<'tilemap'> | null = null;
  playerTilemap: RoomObject<'tilemap'> | null = null;
  defaultUI: RoomObject<'layer'> | null = null;

  /** Called on a tap when a throw is ready. The room's HUD sets it. */
  throwBallCallBack: (() => void) | null = null;
  /** Number of throws that are ready. */
  curHp = 0;
  /** Caught pets whose success windows haven't been shown yet. */
  catchedPetIdQueue: number[] = [];
  private skills: LastUseCatchSkillTime[] | null = null;
  /** Periods of all skills used in the room. In spite of the name, skills used after the player has entered are here too. */
  private beforeEnterRoomSkillInfo: SkillPeriod[] | null = null;

  init(answer: S2C_EnterCatchRoom, playerStatus: number, reconnect = false): void {
    // Some servers list only the skills that were used. The others mustn't cool down again after a reconnect.
    if (reconnect) answer.SkillUseTimeList.push(...(this.skills ?? []));
    this.playerStatus = playerStatus;
    this.roomInfo = answer;
    this.radomEvents = [];
    this.pushEvents(answer.EventList);
    this.beforeReady = [];
    this.clearSkills();
  }
  /** Whether the player is here to catch the legendary pet that their own radar has found. A friend's room holds the friend's pet. */
  get legendCatch(): boolean {
    return this.roomInfo?.RoomType === CatchRoomType.传说捕捉 && this.playerStatus === CatchPlayerStatus.捕捉 && !this.friend;
  }
  /** Adds random events. Only the newest event of each table row is kept. */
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
  /** The player's own record among the catchers; undefined for a spectator. */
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
  /** Server time in seconds when the running contest ends, even if the player has lost the connection to it. Returns 0 without a contest. */
  getExitRoomTime(): number {
    const now = GameTimeMgr.getInstance().secondTime;
    const { msg_reconnectCatchRoom: offer, roomInfo: room } = this;
    const ends = [offer && { type: offer.RoomType, at: offer.EndTime }, room && { type: room.RoomType, at: room.ExitRoomTime }];
    return ends.find((end) => end?.type === CatchRoomType.捉宠pk && end.at > now)?.at ?? 0;
  }

  // --- skills ---

  /** When the player last used each skill. A skill that the server's list lacks counts as used when the player entered the room. */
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
  /** Periods during which skills keep all pets still. */
  get SkillLifeTime(): readonly SkillPeriod[] {
    if (this.beforeEnterRoomSkillInfo) return this.beforeEnterRoomSkillInfo;
    this.beforeEnterRoomSkillInfo = [];
    for (const { SkillId, StarTime } of this.roomInfo?.SkillList ?? []) this.addSkillPeriod(SkillId, StarTime);
    return this.beforeEnterRoomSkillInfo;
  }
  /** Called when any player in the room uses a skill. */
  useSkill(id: number, now: number): void {
    void this.SkillLifeTime;
    this.addSkillPeriod(id, now);
  }
  /** Adds a use of a skill. Uses that overlap become one period, which ends when the later use ends. */
  private addSkillPeriod(skillId: number, starT: number): void {
    const row = getSkillRow(skillId), periods = this.beforeEnterRoomSkillInfo!;
    if (!row) return console.log('没有该技能信息');
    const endT = starT + 1000 * row.AuxSkillTimes;
    const running = periods.find((w) => w.starT <= starT && starT <= w.endT);
    if (!running) return void periods.push({ skillId, starT, endT });
    running.endT = endT;
    (running.repeats ??= []).push(starT);
  }
  private clearSkills(): void {
    this.skills = this.beforeEnterRoomSkillInfo = null;
  }

  /** Called when the player leaves the room. Removes the objects of its scene; `roomInfo` stays until the next room. */
  resetData(): void {
    this.beforeReady = [];
    for (const living of [...this.playerMap.values(), ...this.petMap.values(), ...this.balls, ...this.catchBoxs]) living.destroy();
    this.playerMap.clear();
    this.petMap.clear();
    this.balls.length = this.catchBoxs.length = 0;
    this.myPlayer = this.camera = this.defaultUI = this.throwBallCallBack = null;
    this.catchedPetIdQueue = [];
    this.clearSkills();
  }

  /** Points that a random event adds to a pet in the contest. Always 0, because the server has already included them. */
  static getPetExtraScore(_pet: number, _event: number): number {
    return 0;
  }
}
