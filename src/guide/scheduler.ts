import { C2S_CompleteGuide, S2C_CompleteGuide } from '@proto';
import { getButtonLimit } from '@/config/queries/limits.ts';
import { GetBtnlimitTable, GetGuidetypeTable, GetNewguideTable, type BtnlimitConfig, type GuidetypeConfig } from '@/config/tables/index.ts';
import { ActBackType, data, idlePlay } from '@/data/index.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { GameEventType, ListenerMgr, ListenerType } from '@/framework/events.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { ask } from '@/net/ask.ts';
import { QuickPage } from '@/framework/scenes/quick-page.ts';
import { SceneId, SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { getSceneClass } from '@/framework/scenes/scene-registry.ts';
import { clearTimers, gameTimer } from '@/platform/timer.ts';
import { findWindow, showUIWithNewInstance, UIMgr } from '@/ui/index.ts';
import { featureHooks } from '@/ui/higher-layers.ts';
import { mustWait } from '@/ui/navigation/interruptions.ts';
import { GuideAction, GuideKind } from './kinds.ts';
import { checkIsMeetLimit } from './limits.ts';
import { isTargetVisible } from './mask/target.ts';
import { UI_通用_开启新功能 } from './notices/new-function.ts';

const getGuideType = (guide: number) => GetGuidetypeTable().Get_guideid(guide)?.[0];
const getLimitRow = (guide: number) => GetBtnlimitTable().Get_guideid(guide)?.[0];
const getUnlockLevel = (guide: number) => getLimitRow(guide)?.OpenlimitValue[0];
/** Whether a season of the gyms is running. */
export const isGymOpen = () => data().activity.checkActIsActiveState(ActBackType.Act_Back_Type_道馆);
const isInReview = () => CopyrightMgr.getInstance().isCopyright;

/** Opens a mask that plays the guide, then calls `done` with the guide's id. */
const playGuide = (guide: number, done: (guide: number) => void) => void showUIWithNewInstance(findWindow('UI_通用_引导遮罩')!, guide, done);

/** Decides which guide runs and when: the newcomer's guides one after the other, then one for each feature that opens. */
export class FunctionOpenMgr {
  static isInit = false;
  private static instance: FunctionOpenMgr | null = null;
  static getInstance(): FunctionOpenMgr {
    return (this.instance ??= new FunctionOpenMgr());
  }

  /** Whether a guide's mask is open, or the pop-up that announces its feature. */
  isGuiding = false;
  /** Whether new opponents are kept from coming up to the idling team. */
  isNeedStopHangup = false;
  curGuideId = 0;
  /** Guides that were neither completed before the login nor played since. */
  activeGuides: GuidetypeConfig[] = [];
  /** Guides that begin by themselves, one after the other. */
  forceGuideIdQueue: number[] = [];
  /** Guides whose hands wait on the buttons of their features. */
  waitGuideIdQueue: number[] = [];
  /** Group of guides that the player has skipped last; 0 for none. Guides with the same `Skip` number above 1 form a group. */
  skipGroup = 0;
  private hasCheckedOnce = false;
  /** Guides whose features have been announced in the window `UI_通用_开启新功能`. */
  private readonly announcedGuides = new Set<number>();

  get completedGuides(): number[] {
    return data().playerData.getVariables(PlayerVariableId.引导id);
  }
  /** Id of the guide that ends the lessons for newcomers. */
  get GreenHandEndId(): number {
    return GetNewguideTable().Get_isBattle(GuideAction.新手结束)?.[0]?.Guideid ?? 0;
  }

  init(): void {
    if (FunctionOpenMgr.isInit) return;
    FunctionOpenMgr.isInit = true;
    const done = new Set(this.completedGuides);
    console.log('上次引导的ids', [...done]);
    this.activeGuides = GetGuidetypeTable().all().filter(({ Guideid }) => !done.has(Guideid));
    this.forceGuideIdQueue = this.activeGuides.filter(({ Greenhand }) => Greenhand === 1).map(({ Guideid }) => Guideid);
    ListenerMgr.inst.on(GameEventType.CHECK_GUIDE_EXECUTE, this, () => gameTimer.callLater(this, this.checkToShowGuide));
    this.checkToShowGuide();
    ListenerMgr.inst.event(GameEventType.GuideEnd);
  }
  static dispose(): void {
    const { instance } = this;
    this.isInit = false;
    this.instance = null;
    if (!instance) return;
    ListenerMgr.inst.offAllCaller(instance);
    clearTimers(instance);
  }

  // --- limits ---

  checkLimitCondition(row: BtnlimitConfig, showTip = false): boolean {
    return row.ShowlimitType.length ? checkIsMeetLimit(row.ShowlimitType, row.ShowlimitValue, showTip) : checkIsMeetLimit(row.OpenlimitType, row.OpenlimitValue, showTip);
  }
  checkFunctionIsOpen(button: string): boolean {
    const row = getButtonLimit(button);
    return !!row && this.checkLimitCondition(row);
  }
  getBtnLimitWithGuideInfo(guide: number): readonly BtnlimitConfig[] | undefined {
    return GetBtnlimitTable().Get_guideid(guide);
  }
  /** Returns the features that open together with the guide's feature. */
  getSameLimitFuncInfo(guide: number): BtnlimitConfig[] {
    const row = getLimitRow(guide);
    if (!row) {
      console.log('!没找到该引导信息');
      return [];
    }
    return GetBtnlimitTable().all().filter(({ OpenlimitValue }) => OpenlimitValue[0] === row.OpenlimitValue[0]);
  }
  /** Returns the guides of features that have opened since the last check. */
  getFunctionActiveGuideTypes(): GuidetypeConfig[] {
    return this.activeGuides.filter(({ Guideid, Isgym, Type }) => {
      if (!Guideid || Type === GuideKind.点击 || this.forceGuideIdQueue.includes(Guideid) || this.waitGuideIdQueue.includes(Guideid)) return false;
      const row = getLimitRow(Guideid);
      return !!row && (!Isgym || isGymOpen()) && this.checkLimitCondition(row);
    });
  }

  // --- what comes next ---

  checkToShowGuide(): void {
    // Makes the hands of new guides appear on their buttons at once.
    ListenerMgr.inst.event(ListenerType.StateChange);
    if (this.isGuiding) return;
    if (isInReview()) {
      this.isNeedStopHangup = false;
      // Pop-ups that have waited until the player is back in the city.
      return void UIMgr.getInstance().openPopupWindowEndOfGuide();
    }
    if (mustWait('newFeature', this.checkAgain)) return console.log('离线挂机奖励、战斗结算、等级提升、开启新功能等界面存活不能执行新手引导.');
    if (this.announceLevel()) return;
    // The offline earnings come first: after the guide, their window would cover the window to which the guide has led.
    if (UIMgr.getInstance().open离线挂机奖励弹窗()) return;
    const opened = this.getFunctionActiveGuideTypes().map(({ Guideid }) => Guideid);
    if (opened.length && mustWait('guide', this.checkAgain)) return;
    for (const guide of opened) (getGuideType(guide)?.Type === GuideKind.被动 ? this.waitGuideIdQueue : this.forceGuideIdQueue).push(guide);
    // The first check after a login also finds hands that have waited since an earlier session. Their features are announced only if they open
    // at the same level as a guide that is played now.
    const forced = opened.filter((guide) => getGuideType(guide)?.Type === GuideKind.强制).map(getUnlockLevel);
    const guidesToAnnounce = this.hasCheckedOnce ? opened : opened.filter((guide) => forced.includes(getUnlockLevel(guide)));
    this.hasCheckedOnce = true;
    if (guidesToAnnounce.some((guide) => getLimitRow(guide)?.Openicon)) this.announce(guidesToAnnounce);
    else this.startNextGuide();
  }
  private readonly checkAgain = () => this.checkToShowGuide();
  /** Announces features that have opened. Their guides follow. */
  private announce(guides: readonly number[]): void {
    for (const guide of guides) this.announcedGuides.add(guide);
    this.isGuiding = true;
    showUIWithNewInstance(UI_通用_开启新功能, guides, () => {
      this.isGuiding = false;
      // If `instance` has changed, the player has logged out meanwhile.
      if (FunctionOpenMgr.instance === this) this.startNextGuide();
    });
  }
  /**
   * Announces a new level that had to wait, for example while a window covered the city or new features were announced. Guides are checked again when
   * its window closes.
   */
  private announceLevel(): boolean {
    return featureHooks.canGuide() && UIMgr.getInstance().open升级界面();
  }
  private startNextGuide(): void {
    if (!this.announceLevel()) this.continueGuides();
  }
  /** Between two guides no level is announced: other pop-ups may follow it, and would cover what the second guide points at. */
  private continueGuides(): void {
    if (!this.openFuncTips()) this.open引导();
  }

  /**
   * Plays the first queued guide whose feature is open, at once or as soon as the player is free. Returns false if there is no such guide,
   * or if one is running already.
   */
  openFuncTips(noPopup = false): boolean {
    if (isInReview()) {
      this.isNeedStopHangup = false;
      return true;
    }
    if (this.isGuiding) return false;
    const guide = this.forceGuideIdQueue.find((id) => {
      const row = getLimitRow(id);
      return !!row && this.checkLimitCondition(row);
    });
    if (!guide) return false;
    // Whether the player is already where the guide would lead them. In that case they needn't leave or close anything first.
    const hasArrived = GetNewguideTable().Get_guideid(guide)?.[0]?.Uipass.some(isTargetVisible);
    if (!hasArrived && mustWait('guide', this.checkAgain)) {
      this.resumeGame();
      return true;
    }
    // The guide begins in the idle scene, so the player goes there first.
    if (!hasArrived && SceneMgr.getInstance().CurrentScene !== SceneId.battle) {
      QuickPage.inst.setBattleSceneFirstHandler(() => this.checkToShowGuide());
      SceneMgr.getInstance().GoTo(getSceneClass('BattleScene'));
      return true;
    }
    this.isNeedStopHangup = true;
    if (!noPopup && !this.announcedGuides.has(guide) && (getLimitRow(guide)?.Openicon.length ?? 0) > 1) this.announce([guide]);
    else this.open引导(guide);
    return true;
  }

  /** Plays the given guide, or else the first one in the queue. */
  open引导(guideId = 0): void {
    if (isInReview()) return void (this.isNeedStopHangup = false);
    const guide = guideId > 0 ? guideId : this.forceGuideIdQueue[0];
    if (this.isGuiding || !guide) return this.resumeGame();
    const { battleData } = data();
    battleData.StopAutoFight();
    battleData.cancelEnterAutoFighting();
    // The idle scene's window shows whether auto-fight is on.
    ListenerMgr.inst.event(ListenerType.StateChange);
    this.isNeedStopHangup = this.isGuiding = true;
    this.curGuideId = guide;
    playGuide(guide, (ended) => {
      if (FunctionOpenMgr.instance !== this) return;
      this.deleteGuide(ended);
      this.reset();
      this.continueGuides();
    });
  }
  private resumeGame(): void {
    if (SceneMgr.getInstance().CurrentScene === SceneId.battle) ListenerMgr.inst.event(GameEventType.HangupExecuteEvent);
    else UIMgr.getInstance().openPopupWindowEndOfGuide();
  }
  /**
   * Called when the player has tapped a button on which a hand has waited. If another guide has led the player there, the button's own guide isn't
   * played, only reported as done.
   */
  playWaitingGuide(guide: number): void {
    const isLed = this.isGuiding;
    // Remove the guide before it plays, so that its hand doesn't come back meanwhile.
    this.deleteGuide(guide);
    if (isLed) return void ask(this, C2S_CompleteGuide.create({ GuideId: guide }), S2C_CompleteGuide, undefined, { spinner: false, fail() {} });
    this.isGuiding = true;
    playGuide(guide, () => this.reset());
  }
  /** Plays a guide that begins with a tap, if the player hasn't seen it and no other guide runs. Returns whether it was started. */
  openClickGuide(guide: number): boolean {
    if (this.isGuiding || getGuideType(guide)?.Type !== GuideKind.点击 || this.completedGuides.includes(guide) || !this.activeGuides.some(({ Guideid }) => Guideid === guide)) return false;
    this.open引导(guide);
    return true;
  }

  deleteGuide(guide: number): void {
    const others = (id: number) => id !== guide;
    this.forceGuideIdQueue = this.forceGuideIdQueue.filter(others);
    this.waitGuideIdQueue = this.waitGuideIdQueue.filter(others);
    this.activeGuides = this.activeGuides.filter(({ Guideid }) => others(Guideid));
  }
  reset(): void {
    this.curGuideId = 0;
    this.isNeedStopHangup = this.isGuiding = false;
    idlePlay.onGuideEnd();
  }

  static get CheckIsCurrentSceneCanExecuteGuide(): boolean {
    return featureHooks.canGuide();
  }
}
