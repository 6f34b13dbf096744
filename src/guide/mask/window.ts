import type { RewardItem } from '@proto';
import { GetGuidetypeTable, GetNewguideTable, type GuidetypeConfig, type NewguideConfig } from '@/config/tables/index.ts';
import { data, idlePlay } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { Definition, LayerName } from '@/framework/constants.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { current } from '@/framework/host/bridge.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { gameTimer, systemTimer } from '@/platform/timer.ts';
import { BaseUI, closeUIInstance, getUIByComponentName, getWindow, isAnyPopupShown, isWindowShown, UIMgr, Win } from '@/ui/index.ts';
import { GuideAction, GuideHandDir, GuideKind, GuideSpecialId, LAST_REPORTED_GUIDE } from '../kinds.ts';
import { FunctionOpenMgr } from '../scheduler.ts';
import { type GuideMask, runTapAction, runStartAction } from './actions.ts';
import { Hole } from './hole.ts';
import { GuideReporter } from './report.ts';
import { tapOverrides } from './specials.ts';
import { Speech } from './speech.ts';
import { findTarget, isVisibleOnStage, isTargetVisible, getTargetPath, type Target } from './target.ts';

const SETUP_DELAY_MS = 200, TARGET_RETRY_MS = 500, HOLE_DELAY_MS = 250, NEXT_STEP_DELAY_MS = 300, LAST_LINE_DELAY_MS = 1500;
/** If a step's target is missing for this long, the player can skip the guide, even if its table row forbids that. */
const MISSING_TARGET_MS = 10_000;
const HOUSE_PATH_PREFIX = '主城_主界面/btn_';
const PERMANENT_COMPONENTS = ['公用底部菜单栏', '公用聊天'];
const { 遇敌引导, 挑战首领, 挑战首领3 } = GuideSpecialId;

/** Plays one guide over the open windows: a dark mask, a hole over the object that the player should tap, a hand, and the doctor's words. */
export class UI_通用_引导遮罩 extends Win('通用/通用_引导组合', BaseUI) implements GuideMask {
  override layerName = LayerName.Guide;
  override mDontDestroyAtCloseAll = true;

  guide = 0;
  steps: readonly NewguideConfig[] = [];
  private type: GuidetypeConfig | undefined;
  private onDone: ((guide: number) => void) | null = null;
  private index = -1;
  private target: Target | null = null;
  /** Server time, in seconds, of the mask's last change. Taps within the same second are ignored, because they were meant for the previous step. */
  private lastChangeTime = 0;
  /** Whether an action keeps the guide at this step. */
  isWaitStep = false;
  /** The starter pet that the player has chosen in the scripted catch room. */
  petId = 0;
  private hole!: Hole;
  private speech!: Speech;
  private readonly reporter = new GuideReporter(this);

  get isWeak(): boolean {
    return this.type?.Type === GuideKind.被动;
  }
  get step(): NewguideConfig | undefined {
    return this.steps[this.index];
  }
  get isWaiting(): boolean {
    return !!this.step?.Ui && !this.target;
  }

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    this.hole = new Hole(ui, this.view!);
    this.speech = new Speech(ui, this.view!);
    ui.label.icon = UrlConst.BigPic_guide_pirel;
    for (const name of ['graph_up', 'graph_down', 'graph_left', 'graph_right', 'label'] as const) ui[name].onClick(this, this.onclickBlackGraph, [name]);
    ui.targetGraph.onClick(this, this.onClickTarget);
    ui.graph_wait.onClick(this, this.onTapWhileWaiting);
    ui.btn_skip.onClick(this, this.skip);
  }
  override onShow(guide: number, done: (guide: number) => void): void {
    this.guide = guide;
    this.steps = GetNewguideTable().Get_guideid(guide) ?? [];
    this.type = GetGuidetypeTable().Get_guideid(guide)?.[0];
    this.onDone = done;
    console.log('[引导]引导遮罩onShow 当前执行引导:', guide, ' - ', this.steps[0]?.Name);
    this.ui.ctrl.weak.setPage(this.isWeak ? 1 : 0);
    this.refreshSkipButton();
    if (this.steps.length) this.checkToNext();
    else this.end();
  }

  refreshSkipButton(): void {
    const fights = this.type?.Type === GuideKind.强制 && idlePlay.isHere() && data().battleData.isBattleFighting;
    this.ui.btn_skip.visible = !fights && (this.type?.Skip ?? 0) >= 1;
  }

  // --- from step to step ---

  /** Goes on to the next line or step. `checkTarget` means the opposite of its name: only if it is false, the target must be visible. */
  checkToNext(checkTarget = true): void {
    const { step } = this;
    if (this.isWaitStep) return console.log('引导isWaitStep不能检查下一步');
    if (!checkTarget && step?.Ui && !step.Istip && !(this.target && isVisibleOnStage(this.target.object))) return console.log('[引导]未准备好目标点击的ui对象: ', step.Ui);
    this.lastChangeTime = getServerSecond();
    if (this.isWeak) return this.startNextStep();
    const skips = this.isGroupSkipped();
    if (this.speech.hasMore && !skips) return this.speech.sayNext(this.target?.object);
    if (step && step.Guideid <= LAST_REPORTED_GUIDE) current.bridge.sdkSendEvent('guide', `${step.Guideid}_${step.Guidestep}`);
    if (skips || this.index + 1 >= this.steps.length) {
      this.index = Math.min(this.index + 1, this.steps.length - 1);
      this.complete();
      return this.end();
    }
    this.startNextStep();
  }
  goToStep(step: NewguideConfig): void {
    this.index = this.steps.indexOf(step) - 1;
    this.startNextStep();
  }
  private startNextStep(): void {
    this.index++;
    const { step } = this;
    if (!step) {
      console.log('找不到下一个节点，或者已经引导完了');
      return this.end();
    }
    console.log(`[引导]步骤 ${step.Guideid}_${step.Guidestep}`);
    this.speech.begin(step);
    if (!this.isWeak) {
      if (step.Finishstep) this.complete();
      if (this.skipIfUnnecessary(step)) return;
    }
    this.reset();
    this.waitForWindow(step);
  }
  /** Skips the step if one of its `Uipass` objects is visible, which makes the step unnecessary. Returns whether the step was skipped. */
  private skipIfUnnecessary(step: NewguideConfig): boolean {
    if (!step.Uipass.some((path) => isTargetVisible(path))) return false;
    console.log('[引导]引导直接跳过该步骤，存在passui');
    this.reset();
    this.speech.drop();
    this.checkToNext();
    return true;
  }
  private isGroupSkipped(): boolean {
    const { skipGroup } = FunctionOpenMgr.getInstance();
    return !!skipGroup && this.type?.Skip === skipGroup;
  }

  /** Owner of the listener that waits for a step's window. The listener is removed when the step ends. */
  private readonly windowListenerOwner = {};
  private waitForWindow(step: NewguideConfig): void {
    const [window = '', child = ''] = step.Ui.split('/');
    if (!window) return this.prepareStep(step);
    const city = step.Ui.startsWith(HOUSE_PATH_PREFIX) ? getWindow('UI_主城_主界面') : null, needsHouses = step.Ui.startsWith(HOUSE_PATH_PREFIX) && !city?.isInitObj;
    const name = needsHouses ? Definition.HomeActive : window;
    if (!needsHouses && (PERMANENT_COMPONENTS.includes(window) || findTarget(window, false, false))) return this.prepareStep(step, child);
    if (this.isEndedByQuestion()) return this.end();
    ListenerMgr.inst.on(ListenerType.ShowUICompelect, this.windowListenerOwner, (shown) => {
      if (this.isEndedByQuestion()) return this.end();
      if (shown !== name) return;
      ListenerMgr.inst.offAllCaller(this.windowListenerOwner);
      this.prepareStep(step, child);
    });
  }
  /**
   * Whether the guide has to end so that the player can answer a question: the last tap has opened one instead of the next window, for example
   * because the team is missing or the money doesn't suffice. Only guides whose `Skip` is 1 end like this.
   */
  private isEndedByQuestion(): boolean {
    return this.type?.Skip === 1 && isWindowShown('UI_弹框');
  }
  /**
   * Called while the target doesn't appear: shows the skip button, so that the player isn't locked in. The last tap may have got lost with the connection,
   * so the guide returns to the step before if its target is still visible.
   */
  private handleMissingTarget(): void {
    if (data().battleData.isBattleFighting) return;
    this.ui.btn_skip.visible = true;
    const before = this.steps[this.index - 1];
    if (this.isWaiting && before?.Ui && !isAnyPopupShown() && !isWindowShown('UI_切换场景加载') && isTargetVisible(before.Ui)) this.goToStep(before);
  }

  private prepareStep(step: NewguideConfig, child = ''): void {
    FunctionOpenMgr.getInstance().isNeedStopHangup = true;
    if (step.Ui.startsWith(HOUSE_PATH_PREFIX)) getWindow('UI_主城_主界面')?.moveCameraTo(child);
    if (runStartAction(step.IsBattle, this)) return;
    this.scheduleStepSetup();
  }
  scheduleStepSetup(): void {
    if (this.step?.WaitTime) gameTimer.once(SETUP_DELAY_MS, this, this.setUpStep);
    else this.setUpStep();
  }

  private setUpStep(): void {
    const { step, ui } = this;
    if (!step) return;
    gameTimer.clear(this, this.setUpStep);
    if (!this.isWeak && (step.RewardsId.length || this.index === this.steps.length - 1)) this.reporter.send(true);
    if (this.isOver) return;
    if (!step.Ui || step.Xiaoshou === GuideHandDir.无) {
      systemTimer.clear(this, this.handleMissingTarget);
      this.speech.say(undefined, true);
      this.hole.placeShades();
      if (step.Guideid === 遇敌引导 && this.speech.hasMore) gameTimer.once(LAST_LINE_DELAY_MS, this, this.sayLastLine);
    } else {
      this.refreshSkipButtonIfHidden();
      this.target = findTarget(getTargetPath(step), true);
      if (!this.target || !isVisibleOnStage(this.target.object)) {
        this.target = null;
        return this.searchAgain(step);
      }
      systemTimer.clear(this, this.handleMissingTarget);
      this.refreshSkipButton();
      if (step.IsBattle === GuideAction.暂停战斗) this.setBattlePaused(true);
      this.speech.say(this.target.object, true);
      gameTimer.once(HOLE_DELAY_MS, this, this.setMaskObj);
    }
    ui.graph_wait.visible = step.IsBattle === GuideAction.开始遇敌 || step.IsBattle === GuideAction.遇到敌人;
  }
  private refreshSkipButtonIfHidden(): void {
    if (!this.ui.btn_skip.visible) this.refreshSkipButton();
  }
  private searchAgain(step: NewguideConfig): void {
    const ofBoss = step.Guideid === 挑战首领 || step.Guideid === 挑战首领3;
    if (ofBoss && (step.Guidestep === 1 || /战斗_主界面\/btn_(next|boss)$/.test(step.Ui))) {
      console.log('这个引导找不到UI目标，直接完成...:', step.Name);
      this.complete();
      return this.end();
    }
    // On a slow phone, an object that makes the step unnecessary may appear after the step has begun.
    if (!this.isWeak && this.skipIfUnnecessary(step)) return;
    gameTimer.once(TARGET_RETRY_MS, this, this.setUpStep);
  }

  sayLastLine(): boolean {
    return this.speech.sayLast(this.target?.object);
  }
  setBattlePaused(on: boolean): void {
    console.log(on ? '暂停战斗' : '恢复战斗');
    data().battleData.SetPause(on);
    this.hasPausedBattle = on;
  }
  private hasPausedBattle = false;

  private setMaskObj(): void {
    const { target, step } = this;
    if (!target || !step) return this.hole.placeShades();
    // Windows with a `party` effect stay bright: they have darkened the rest of the screen themselves.
    const celebrates = !!getUIByComponentName(step.Ui.split('/')[0]!)?.view?.getChild('party');
    this.hole.open(target.object, { direction: step.Xiaoshou, isBright: this.isWeak || celebrates, isQuick: this.isWeak });
  }
  /** Also places the hole again, because the target moves when the screen changes its size. */
  override fitScreen(): void {
    super.fitScreen();
    gameTimer.once(HOLE_DELAY_MS, this, this.setMaskObj);
  }

  // --- taps ---

  /** Whether a tap on the hole would count now. */
  enableClickTarget(): boolean {
    return getServerSecond() !== this.lastChangeTime && this.hole.isOpen && !!this.target;
  }
  onClickTarget(): void {
    const { step, target } = this;
    this.hole.clearRing();
    if (!step || getServerSecond() === this.lastChangeTime || !this.hole.isOpen) return;
    if (target) {
      console.log('[引导]点击了Target对象 ', target.object.name);
      if (!step.Istip) {
        const special = tapOverrides[step.SpecailLg];
        if (step.SpecailLg && !special) console.error('未知特定逻辑', step.SpecailLg);
        if (special) special(this, target);
        else target.object.click();
      }
    }
    if (this.isOver) return;
    if (runTapAction(step.IsBattle, this)) {
      console.log('等待这一步特殊处理完成才checkToNext...');
      return;
    }
    // A weak guide ends with any tap beside its target. Its next step follows at once, so that there is no pause in which the player could tap elsewhere.
    if (this.isWeak) return this.checkToNext();
    this.reset();
    gameTimer.once(NEXT_STEP_DELAY_MS, this, this.checkToNext);
  }
  /** Called after a tap on the dark area beside the target. `side`: name of the tapped part. */
  private onclickBlackGraph(side: string): void {
    const { step } = this;
    if (!step || getServerSecond() === this.lastChangeTime) return;
    if (this.isWeak) return step.Ui ? this.end() : this.checkToNext();
    // If the request for the reward has failed, sends it again.
    if (step.RewardsId.length && !this.reporter.isSent) return this.reporter.send(true);
    if (this.target && !step.Istip) {
      console.log('[引导]click空白的组件,targetObj已获取:', side, step.Ui);
      if (this.hole.isOpen) this.hole.fadeIn();
    } else if (!step.Ui) {
      console.log('[引导]click空白的组件,不需要点击对象:');
      if (!this.reporter.isAwaitingReward) this.checkToNext();
    } else if (step.Xiaoshou === GuideHandDir.无) this.checkToNext();
    else console.log('[引导]点击了空白组件，但是存在目标点击，不能跳过步骤.');
  }
  private onTapWhileWaiting(): void {
    if (this.isWeak) this.end();
    else UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('正在引导中'));
  }

  // --- rewards ---

  /** Reports the guide to the server as done. The guide itself may go on. */
  complete(): void {
    this.reporter.send(false);
  }
  /** Returns the rewards of the next step, for windows that show them before the server has given them. */
  getNextRewards(): RewardItem[] {
    const next = this.steps[this.index + 1];
    return (next?.RewardsId ?? []).map((ItemId, i) => ({ ItemId, ItemNum: next!.RewardsNum[i] ?? 0 }));
  }

  private skip(): void {
    const group = this.type?.Skip ?? 0;
    if (group > 1) FunctionOpenMgr.getInstance().skipGroup = group;
    this.index = Math.max(0, this.index);
    this.reporter.send(true);
    this.end();
  }

  // --- reset and end ---

  /** Clears the mask between two steps. Until the next step is set up, nothing can be tapped. */
  reset(): void {
    const { ui } = this;
    this.lastChangeTime = getServerSecond();
    gameTimer.clearAll(this);
    ListenerMgr.inst.offAllCaller(this.windowListenerOwner);
    systemTimer.loop(MISSING_TARGET_MS, this, this.handleMissingTarget);
    this.isWaitStep = false;
    this.reporter.beginStep();
    this.view!.visible = true;
    this.hole.close();
    ui.graph_wait.visible = true;
    this.speech.hide();
    this.target = null;
  }
  get isOver(): boolean {
    return !this.onDone;
  }
  end(): void {
    const { onDone: done } = this;
    if (!done) return;
    this.onDone = null;
    if (this.hasPausedBattle) this.setBattlePaused(false);
    closeUIInstance(this);
    done(this.guide);
    console.log('eeeeeeeeeeeeeeeeee引导结束end.');
    if (!FunctionOpenMgr.getInstance().isGuiding) UIMgr.getInstance().openPopupWindowEndOfGuide();
  }
  override onDestroy(): void {
    super.onDestroy();
    // After a lost connection the window closes without a call of `end`.
    this.onDone = null;
    ListenerMgr.inst.offAllCaller(this.windowListenerOwner);
    this.hole.stop();
  }
}

const getServerSecond = () => GameTimeMgr.getInstance().secondTime;
