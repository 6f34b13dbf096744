import { type BattleRoundRecord, C2S_ChallengeMainBattle, C2S_ExitMainBattle, S2C_ChallengeMainBattle, S2C_ExitMainBattle } from '@proto';
import { GetMainMonstersBossTable, GetMainMonstersTable, GetMainNpcTable, GetNpcTable, type MainNpcConfig } from '@/config/index.ts';
import { getMainLevel } from '@/config/queries/mainline.ts';
import { BattleType, data, guide } from '@/data/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { MathUtil } from '@/framework/math.ts';
import { ask, silentOptions } from '@/net/ask.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { updateTimer } from '@/platform/timer.ts';
import { CharacterAnimationType, CharacterDirection } from '@/ui/figures/index.ts';
import { UIMgr } from '@/ui/index.ts';
import { hub } from '../hub-and-walk.ts';
import { getFrameSeconds, HangupEncounterState, HangupEventBase } from './event-base.ts';
import { type HangupPlayer, MAX_FOLLOWERS } from '@/ui/walkers/index.ts';
import { MapMoveType } from './hangup-scene.ts';

/** Seconds of walking before the next opponent: at least `MIN_WALK_SECONDS` for a trainer, `SHORT_WALK_SECONDS` for the boss or while a guide runs. */
const MIN_WALK_SECONDS = 3.5;
const SHORT_WALK_SECONDS = 1;
/** Time from the meeting to the fight. */
const FIGHT_DELAY_MS = 1200;
/** How long a beaten player stands aside. */
const STAND_ASIDE_MS = 550;
/** Speed of a boss who walks past the beaten player. Index: number of pets that follow the player. */
const PASSING_SPEEDS = [1, 2.5, 2, 1.5];

/** Encounters with the level's trainers and its boss: they come up one after the other, fight and leave. */
export class HangupEventLevel extends HangupEventBase {
  /** Seconds that the team has walked since the last opponent. */
  instanceIntervalCount = 0;
  /** Longest time in seconds until the next opponent comes. */
  instanceIntervalTime = 6;
  isPlayerWin = false;
  /** Whether an opponent has arrived and the fight is requested in a moment. */
  isEnterFight = false;
  /** Opponents who are walking away. */
  npcDisappears: HangupPlayer[] = [];
  /** If set, called in place of the next fight. */
  enterNpcCallBack: (() => void) | null = null;
  /** Whether an opponent stands before the player and a guide delays the fight. */
  isFightBlocked = false;
  /** Owner of the pending request for a fight. Cancelling the fight drops the owner's listeners, so that a late answer starts nothing. */
  private challenge: { isBoss: boolean } | null = null;

  override OnExecute(): void {
    super.OnExecute();
    updateTimer.frameLoop(1, this, this.wait);
    ListenerMgr.inst.on(GameEventType.HangupCancelEnterBattle, this, this.cancel);
  }

  // --- coming ---

  private wait(): void {
    const { battleScene: scene } = this;
    if (this.state !== HangupEncounterState.Waiting || !scene.isMapMoving || scene.isHasEventRunning() || !scene.hangupScene?.CheckIsInstanced()) return;
    this.instanceIntervalCount += getFrameSeconds();
    if (guide.isNeedStopHangup()) return void (this.instanceIntervalCount = this.instanceIntervalTime - 1);
    const soon = data().hangupData.isCurrentWannaBeatNpcIsBoss() || guide.isGuiding();
    if (this.instanceIntervalCount < (soon ? SHORT_WALK_SECONDS : MathUtil.random(MIN_WALK_SECONDS, this.instanceIntervalTime))) return;
    this.instanceIntervalCount = 0;
    this.startInstance();
  }

  /** Lets the next opponent come up. */
  startInstance(): void {
    const { currentWannaHangupLevelId: level, currentWannaHangupNpcIndex: index } = data().hangupData;
    const row = getMainLevel(level), scene = this.battleScene.hangupScene;
    if (!row) return console.error('读取不到关卡配置表:', level);
    const isBoss = index >= row.NpcId.length, id = isBoss ? row.BossId : row.NpcId[index]!;
    if (isBoss) hub.announceBoss();
    if (!scene?.land) return console.log('挂机场景还没准备好');
    const npc = GetMainNpcTable().Get_npcId(id)?.[0];
    if (!npc) return console.error(`找不到关卡${level}的NPC:`, id);
    const { camera, view } = scene.land, { FACING } = HangupEventBase;
    this.spawnNpc((walker, at) => {
      walker.isBossNpc = isBoss;
      if (npc.NpcResId) walker.initWithNpc(GetNpcTable().Get(npc.NpcResId)?.Npcmapres ?? '', camera, view, at, FACING);
      else walker.initWithCharacterCustom(npc.Head, npc.Body, npc.Foot, camera, view, at, FACING);
    }, (walker) => walker.createFollowPetsByMonsterCfgs(choosePets(npc, isBoss)));
  }

  override OnMapMoveUpdate(seconds: number): void {
    if (!this.battleScene.hangupScene?.CheckIsInstanced()) return;
    const step = this.getStepX(seconds);
    for (let i = this.npcDisappears.length - 1; i >= 0; i--) {
      const npc = this.npcDisappears[i]!;
      npc.moveByBattleSceneMovement(step * npc.leaveMoveSpeed);
      if (this.isGone(npc)) this.npcDisappears.splice(i, 1)[0]!.disponse();
    }
    if (this.approach(step)) this.arrive();
  }

  // --- meeting ---

  private arrive(): void {
    const { enterNpcCallBack } = this;
    if (!enterNpcCallBack) return this.onStartNpcFighting();
    console.log('遇敌拦截...');
    this.isPlayerWin = false;
    this.stopForMeeting();
    this.enterNpcCallBack = null;
    this.isFightBlocked = true;
    enterNpcCallBack();
  }
  /** Stops both sides and requests the fight a moment later. */
  onStartNpcFighting(): void {
    this.isPlayerWin = this.isFightBlocked = false;
    this.stopForMeeting();
    this.battleScene.hangupScene?.player?.avatar?.showExclaim();
    this.isEnterFight = true;
    updateTimer.once(FIGHT_DELAY_MS, this, this.startFight);
  }
  private startFight(): void {
    if (!this.isEnterFight) return;
    this.isEnterFight = false;
    const { hangupData, helpPetData, battleData } = data(), isBoss = hangupData.isCurrentWannaBeatNpcIsBoss();
    const challenge = (this.challenge = { isBoss }), { currentWannaHangupLevelId: LevelId, currentWannaHangupNpcIndex: NpcIndex } = hangupData;
    const HelpPetPlayerId = (isBoss && helpPetData.helpPet?.PlayerId) || '';
    const onAnswer = () => {
      this.challenge = null;
      if (isBoss) helpPetData.resetFriendHelpData();
    };
    // No spinner for trainers: they come every ten seconds, and it would block the player's taps each time.
    ask(challenge, C2S_ChallengeMainBattle.create({ LevelId, NpcIndex, HelpPetPlayerId }), S2C_ChallengeMainBattle, ({ TeamList }) => {
      onAnswer();
      if (battleData.Init(isBoss ? BattleType.主线BOSS战斗 : BattleType.主线战斗, TeamList)) return this.battleScene.EnterBattle();
      UIMgr.getInstance().showListTip('初始化战斗失败');
      this.onStartNpcLeaving();
    }, { fail: (code) => {
      onAnswer();
      UIMgr.getInstance().showErrorCode(code);
      hangupData.setWannaBeatNpc(false);
      this.onStartNpcLeaving();
    }, lost: () => {
      this.challenge = null;
      this.onStartNpcLeaving();
    }, spinner: isBoss });
  }

  /** Called when something else begins: the opponent leaves without a fight. */
  private cancel(): void {
    if (this.isEnterFight) this.isPlayerWin = true;
    this.dropFight();
    this.onStartNpcLeaving();
  }
  /** Cancels a fight that hasn't begun. A boss fight must also be ended on the server, which may have granted it already; a trainer's fight needn't. */
  private dropFight(): void {
    this.isEnterFight = false;
    const { challenge } = this;
    this.challenge = null;
    if (!challenge) return;
    ListenerMgr.inst.offAllCaller(challenge);
    // Without a connection the player is logging out: the request would report a lost connection to the login page.
    if (challenge.isBoss && NetMgr.getInstance().isConnect()) ask(challenge, C2S_ExitMainBattle.create(), S2C_ExitMainBattle, undefined, silentOptions);
  }

  // --- leaving ---

  override OnHangupBattleExit(record: BattleRoundRecord | null): boolean {
    this.isPlayerWin = !record || record.WinnerPlayerId === data().playerData.id;
    this.onStartNpcLeaving();
    return false;
  }

  /** Lets the team walk on. The opponent steps aside, or the player if a boss has won. Returns false if there was no opponent. */
  onStartNpcLeaving(): boolean {
    const { npc, battleScene } = this, player = battleScene.hangupScene?.player;
    this.state = HangupEncounterState.Waiting;
    this.isFightBlocked = false;
    battleScene.isMapMoving = true;
    this.npc = null;
    if (!npc) return false;
    this.npcDisappears.push(npc);
    if (this.isPlayerWin || !npc.isBossNpc || !player) {
      npc.moveDown(CharacterDirection.Left);
      return true;
    }
    npc.avatar?.setPlay();
    npc.leaveMoveSpeed = PASSING_SPEEDS[player.followerPets.length] ?? 1;
    player.moveDown(CharacterDirection.Right, () => updateTimer.once(STAND_ASIDE_MS, this, this.returnToRoad, [player]));
    return true;
  }
  private returnToRoad(player: HangupPlayer): void {
    player.moveUp(CharacterDirection.Right, () => {
      if (this.battleScene.hangupScene?.mapMoveType === MapMoveType.Run) player.setAnimationType(CharacterAnimationType.run);
    });
  }

  override DisposeHangupNpc(): void {
    super.DisposeHangupNpc();
    this.instanceIntervalCount = 0;
    this.isFightBlocked = false;
    this.dropFight();
    updateTimer.clear(this, this.startFight);
    updateTimer.clear(this, this.returnToRoad);
    for (const npc of this.npcDisappears) npc.disponse();
    this.npcDisappears = [];
  }
  override Reset(): void {
    super.Reset();
    ListenerMgr.inst.offAllCaller(this);
    this.enterNpcCallBack = null;
  }
}

function choosePets({ MonsterGroup, MonsterNum }: MainNpcConfig, isBoss: boolean): readonly { Petid: number }[] {
  const rows: readonly { Petid: number }[] = (isBoss ? GetMainMonstersBossTable().Get_bossID(MonsterGroup) : GetMainMonstersTable().Get_monsterGroupID(MonsterGroup)) ?? [];
  if (!rows.length) console.error(`读取不到这个monsterGroup=${MonsterGroup}`);
  if (isBoss || !rows.length) return rows.slice(0, MAX_FOLLOWERS);
  return Array.from({ length: Math.min(MonsterNum, MAX_FOLLOWERS) }, () => rows[MathUtil.randomInt(0, rows.length - 1)]!);
}
