import type { RewardItem } from '@proto';
import { GetGuidetypeTable, GetNewguideTable, type GuidetypeConfig, type NewguideConfig } from '@/config/tables/index.ts';
import { data } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { Definition, LayerName } from '@/framework/constants.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { current } from '@/framework/host/bridge.ts';
import { SceneId, SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { gameTimer, systemTimer } from '@/platform/timer.ts';
import { BaseUI, closeUIInstance, getUIByComponentName, getWindow, isPopupSeen, isWindowSeen, UIMgr, Win } from '@/ui/index.ts';
import { GuideAction, GuideHandDir, GuideKind, GuideSpecialId, LAST_REPORTED } from '../kinds.ts';
import { FunctionOpenMgr } from '../scheduler.ts';
import { type GuideStep, onTap, prepare } from './actions.ts';
import { Hole } from './hole.ts';
import { Report } from './report.ts';
import { specials } from './specials.ts';
import { Speech } from './speech.ts';
import { findTarget, isSeen, isThere, pathOf, type Target } from './target.ts';

const SET_UP_MS = 200, SEARCH_MS = 500, HOLE_MS = 250, NEXT_MS = 300, LAST_LINE_MS = 1500;
/** If a step's target is missing for this long, the player can skip the guide, even if its table row forbids that. */
const LOST_MS = 10_000;
const HOUSE = '主城_主界面/btn_';
const ALWAYS_THERE = ['公用底部菜单栏', '公用聊天'];
const { 遇敌引导, 挑战首领, 挑战首领3 } = GuideSpecialId;

/** Plays one guide over the open windows: a dark mask, a hole over the object that the player should tap, a hand, and the doctor's words. */
export class UI_通用_引导遮罩 extends Win('通用/通用_引导组合', BaseUI) implements GuideStep {
  override layerName = LayerName.Guide;
  override mDontDestroyAtCloseAll = true;

  guide = 0;
  steps: readonly NewguideConfig[] = [];
  private type: GuidetypeConfig | undefined;
  private done: ((guide: number) => void) | null = null;
  private index = -1;
  private target: Target | null = null;
  /** Server time, in seconds, of the mask's last change. Taps within the same second are ignored, because they were meant for the previous step. */
  private changed = 0;
  /** Whether an action keeps the guide at this step. */
  isWaitStep = false;
  /** The starter pet that the player has chosen in the scripted catch room. */
  petId = 0;
  private hole!: Hole;
  private speech!: Speech;
  private readonly report = new Report(this);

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
    ui.graph_wait.onClick(this, this.onWaiting);
    ui.btn_skip.onClick(this, this.skip);
  }
  override onShow(guide: number, done: (guide: number) => void): void {
    this.guide = guide;
    this.steps = GetNewguideTable().Get_guideid(guide) ?? [];
    this.type = GetGuidetypeTable().Get_guideid(guide)?.[0];
    this.done = done;
    console.log('[引导]引导遮罩onShow 当前执行引导:', guide, ' - ', this.steps[0]?.Name);
    this.ui.ctrl.weak.turn(this.isWeak ? 1 : 0);
    this.refreshSkipButton();
    if (this.steps.length) this.checkToNext();
    else this.end();
  }

  refreshSkipButton(): void {
    const fights = !this.isWeak && SceneMgr.getInstance().CurrentScene === SceneId.battle && data().battleData.isBattleFighting;
    this.ui.btn_skip.visible = !fights && (this.type?.Skip ?? 0) >= 1;
  }

  // --- from step to step ---

  checkToNext(checkTarget = true): void {
    const { step } = this;
    if (this.isWaitStep) return console.log('引导isWaitStep不能检查下一步');
    if (!checkTarget && step?.Ui && !step.Istip && !(this.target && isSeen(this.target.object))) return console.log('[引导]未准备好目标点击的ui对象: ', step.Ui);
    this.changed = second();
    if (this.isWeak) return this.goOn();
    const skips = this.skipsGroup();
    if (this.speech.hasMore && !skips) return this.speech.sayNext(this.target?.object);
    if (step && step.Guideid <= LAST_REPORTED) current.bridge.sdkSendEvent('guide', `${step.Guideid}_${step.Guidestep}`);
    if (skips || this.index + 1 >= this.steps.length) {
      this.index = Math.min(this.index + 1, this.steps.length - 1);
      this.complete();
      return this.end();
    }
    this.goOn();
  }
  goTo(step: NewguideConfig): void {
    this.index = this.steps.indexOf(step) - 1;
    this.goOn();
  }
  private goOn(): void {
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
      if (this.leavesOut(step)) return;
    }
    this.reset();
    this.waitForWindow(step);
  }
  /** Skips the step if one of its `Uipass` objects is visible, which makes the step unnecessary. Returns whether the step was skipped. */
  private leavesOut(step: NewguideConfig): boolean {
    if (!step.Uipass.some((path) => isThere(path))) return false;
    console.log('[引导]引导直接跳过该步骤，存在passui');
    this.reset();
    this.speech.drop();
    this.checkToNext();
    return true;
  }
  private skipsGroup(): boolean {
    const { skipGroup } = FunctionOpenMgr.getInstance();
    return !!skipGroup && this.type?.Skip === skipGroup;
  }

  /** Owner of the listener that waits for a step's window. The listener is removed when the step ends. */
  private readonly awaited = {};
  private waitForWindow(step: NewguideConfig): void {
    const [window = '', child = ''] = step.Ui.split('/');
    if (!window) return this.prepare(step);
    const city = step.Ui.startsWith(HOUSE) ? getWindow('UI_主城_主界面') : null, needsHouses = step.Ui.startsWith(HOUSE) && !city?.isInitObj;
    const name = needsHouses ? Definition.HomeActive : window;
    if (!needsHouses && (ALWAYS_THERE.includes(window) || findTarget(window, false, false))) return this.prepare(step, child);
    if (this.isAsked()) return this.end();
    ListenerMgr.inst.on(ListenerType.ShowUICompelect, this.awaited, (shown) => {
      if (this.isAsked()) return this.end();
      if (shown !== name) return;
      ListenerMgr.inst.offAllCaller(this.awaited);
      this.prepare(step, child);
    });
  }
  /**
   * Whether the last tap has opened a question instead of the next window, such as a missing team or too little money.
   * The guide then ends, so that the player can answer.
   */
  private isAsked(): boolean {
    return this.type?.Skip === 1 && isWindowSeen('UI_弹框');
  }
  /**
   * Called while the target doesn't appear: shows the skip button, so that the player isn't locked in. The last tap may have got lost with the connection,
   * so the guide returns to the step before if its target is still visible.
   */
  private offerWayOut(): void {
    if (data().battleData.isBattleFighting) return;
    this.ui.btn_skip.visible = true;
    const before = this.steps[this.index - 1];
    if (this.isWaiting && before?.Ui && !isPopupSeen() && !isWindowSeen('UI_切换场景加载') && isThere(before.Ui)) this.goTo(before);
  }

  private prepare(step: NewguideConfig, child = ''): void {
    FunctionOpenMgr.getInstance().isNeedStopHangup = true;
    if (step.Ui.startsWith(HOUSE)) getWindow('UI_主城_主界面')?.moveCameraTo(child);
    if (prepare(step.IsBattle, this)) return;
    this.setUpSoon();
  }
  setUpSoon(): void {
    if (this.step?.WaitTime) gameTimer.once(SET_UP_MS, this, this.setUp);
    else this.setUp();
  }

  private setUp(): void {
    const { step, ui } = this;
    if (!step) return;
    gameTimer.clear(this, this.setUp);
    if (!this.isWeak && (step.RewardsId.length || this.index === this.steps.length - 1)) this.report.send(true);
    if (this.isOver) return;
    if (!step.Ui || step.Xiaoshou === GuideHandDir.无) {
      systemTimer.clear(this, this.offerWayOut);
      this.speech.say(undefined, true);
      this.hole.cover();
      if (step.Guideid === 遇敌引导 && this.speech.hasMore) gameTimer.once(LAST_LINE_MS, this, this.sayLastLine);
    } else {
      this.refreshSkipButtonUnlessLost();
      this.target = findTarget(pathOf(step), true);
      if (!this.target || !isSeen(this.target.object)) {
        this.target = null;
        return this.searchAgain(step);
      }
      systemTimer.clear(this, this.offerWayOut);
      this.refreshSkipButton();
      if (step.IsBattle === GuideAction.暂停战斗) this.pauseBattle(true);
      this.speech.say(this.target.object, true);
      gameTimer.once(HOLE_MS, this, this.setMaskObj);
    }
    ui.graph_wait.visible = step.IsBattle === GuideAction.开始遇敌 || step.IsBattle === GuideAction.遇到敌人;
  }
  private refreshSkipButtonUnlessLost(): void {
    if (!this.ui.btn_skip.visible) this.refreshSkipButton();
  }
  private searchAgain(step: NewguideConfig): void {
    const ofBoss = step.Guideid === 挑战首领 || step.Guideid === 挑战首领3;
    if (ofBoss && (this.index === 0 || /战斗_主界面\/btn_(next|boss)$/.test(step.Ui))) {
      console.log('这个引导找不到UI目标，直接完成...:', step.Name);
      this.complete();
      return this.end();
    }
    // On a slow phone, an object that makes the step unnecessary may appear after the step has begun.
    if (!this.isWeak && this.leavesOut(step)) return;
    gameTimer.once(SEARCH_MS, this, this.setUp);
  }

  sayLastLine(): void {
    this.speech.sayLast(this.target?.object);
  }
  pauseBattle(on: boolean): void {
    console.log(on ? '暂停战斗' : '恢复战斗');
    data().battleData.SetPause(on);
    this.pauses = on;
  }
  private pauses = false;

  private setMaskObj(): void {
    const { target, step } = this;
    if (!target || !step) return this.hole.cover();
    // Windows with a `party` effect stay bright: they have darkened the rest of the screen themselves.
    const celebrates = !!getUIByComponentName(step.Ui.split('/')[0]!)?.view?.getChild('party');
    this.hole.open(target.object, { direction: step.Xiaoshou, isBright: this.isWeak || celebrates, isQuick: this.isWeak });
  }
  /** Also places the hole again, because the target moves when the screen changes its size. */
  override fitScreen(): void {
    super.fitScreen();
    gameTimer.once(HOLE_MS, this, this.setMaskObj);
  }

  // --- taps ---

  /** Whether a tap on the hole would count now. */
  enableClickTarget(): boolean {
    return second() !== this.changed && this.hole.isOpen && !!this.target;
  }
  onClickTarget(): void {
    const { step, target } = this;
    this.hole.dropRing();
    if (!step || second() === this.changed || !this.hole.isOpen) return;
    if (target) {
      console.log('[引导]点击了Target对象 ', target.object.name);
      if (!step.Istip) {
        const special = specials[step.SpecailLg];
        if (step.SpecailLg && !special) console.error('未知特定逻辑', step.SpecailLg);
        if (special) special(this, target);
        else target.object.click();
      }
    }
    if (this.isOver) return;
    if (onTap(step.IsBattle, this)) {
      console.log('等待这一步特殊处理完成才checkToNext...');
      return;
    }
    // Any tap beside the target ends a weak guide. It goes on at once, so that there is no pause in which the player could tap elsewhere.
    if (this.isWeak) return this.checkToNext();
    this.reset();
    gameTimer.once(NEXT_MS, this, this.checkToNext);
  }
  private onclickBlackGraph(side: string): void {
    const { step } = this;
    if (!step || second() === this.changed) return;
    if (this.isWeak) return step.Ui ? this.end() : this.checkToNext();
    // The request for the reward has failed: sends it again.
    if (step.RewardsId.length && !this.report.isSent) return this.report.send(true);
    if (this.target && !step.Istip) {
      console.log('[引导]click空白的组件,targetObj已获取:', side, step.Ui);
      if (this.hole.isOpen) this.hole.fade();
    } else if (!step.Ui) {
      console.log('[引导]click空白的组件,不需要点击对象:');
      if (!this.report.awaitsReward) this.checkToNext();
    } else if (step.Xiaoshou === GuideHandDir.无) this.checkToNext();
    else console.log('[引导]点击了空白组件，但是存在目标点击，不能跳过步骤.');
  }
  private onWaiting(): void {
    if (this.isWeak) this.end();
    else UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('正在引导中'));
  }

  // --- rewards ---

  complete(): void {
    this.report.send(false);
  }
  /** Returns the rewards of the next step, for windows that show them before the server has given them. */
  nextRewards(): RewardItem[] {
    const next = this.steps[this.index + 1];
    return (next?.RewardsId ?? []).map((ItemId, i) => ({ ItemId, ItemNum: next!.RewardsNum[i] ?? 0 }));
  }

  private skip(): void {
    const group = this.type?.Skip ?? 0;
    if (group > 1) FunctionOpenMgr.getInstance().skipGroup = group;
    this.index = Math.max(0, this.index);
    this.complete();
    this.end();
  }

  // --- reset and end ---

  /** Clears the mask between two steps. Until the next step is set up, nothing can be tapped. */
  reset(): void {
    const { ui } = this;
    this.changed = second();
    gameTimer.clearAll(this);
    ListenerMgr.inst.offAllCaller(this.awaited);
    systemTimer.loop(LOST_MS, this, this.offerWayOut);
    this.isWaitStep = false;
    this.report.beginStep();
    this.view!.visible = true;
    this.hole.close();
    ui.graph_wait.visible = true;
    this.speech.hide();
    this.target = null;
  }
  get isOver(): boolean {
    return !this.done;
  }
  end(): void {
    const { done } = this;
    if (!done) return;
    this.done = null;
    if (this.pauses) this.pauseBattle(false);
    closeUIInstance(this);
    done(this.guide);
    console.log('eeeeeeeeeeeeeeeeee引导结束end.');
    if (!FunctionOpenMgr.getInstance().isGuiding) UIMgr.getInstance().openPopupWindowEndOfGuide();
  }
  override onDestroy(): void {
    super.onDestroy();
    // After a lost connection the window closes without a call of `end`.
    this.done = null;
    ListenerMgr.inst.offAllCaller(this.awaited);
    this.hole.end();
  }
}

const second = () => GameTimeMgr.getInstance().secondTime;
