import { C2S_SetMainBattleTeam, EventData, Pet, S2C_SetMainBattleTeam } from '@proto';
import { data, idlePlay } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ask } from '@/net/ask.ts';
import { updateTimer } from '@/platform/timer.ts';
import type { UIObject } from '@/platform/ui/index.ts';
import { getWindow, isAnyPopupShown, isWindowShown } from '@/ui/index.ts';
import type { NewguideConfig } from '@/config/tables/index.ts';
import { GuideAction as Action } from '../kinds.ts';
import { FunctionOpenMgr } from '../scheduler.ts';
import { isTargetVisible } from './target.ts';

/** The part of the guide's mask that actions use. */
export interface GuideMask {
  readonly step: NewguideConfig | undefined;
  readonly isOver: boolean;
  readonly view: UIObject | null;
  /** Whether the step's target hasn't appeared yet. */
  readonly isWaiting: boolean;
  isWaitStep: boolean;
  checkToNext(checkTarget?: boolean): void;
  scheduleStepSetup(): void;
  readonly steps: readonly NewguideConfig[];
  goToStep(step: NewguideConfig): void;
  /** Returns false if the last line was already shown. */
  sayLastLine(): boolean;
  setBattlePaused(on: boolean): void;
  complete(): void;
  reset(): void;
  end(): void;
}

/** Returns true if the action itself makes the guide go on, at once or later. */
type ActionHandler = (mask: GuideMask) => boolean | void;

/** Path prefix of the idle scene's main window, which lies under all others. */
const IDLE_WINDOW_PATH_PREFIX = '战斗_主界面/';
/**
 * If only another step's target has been visible for this long, the boss fight was refused, lost, or won in the meantime. The guide then
 * continues with that step.
 */
const OTHER_TARGET_DELAY_MS = 1500;
/** Creates an action that keeps new opponents away (`on`) or lets them come up again. */
const createBlockingAction = (on: boolean) => () => void (FunctionOpenMgr.getInstance().isNeedStopHangup = on);
/** Wraps a callback so that it does nothing once the guide has left the current step. */
function ifStillInStep(mask: GuideMask, then: () => void): () => void {
  const { step } = mask;
  return () => {
    if (!mask.isOver && mask.step === step) then();
  };
}

/**
 * Lets the next opponent come up, and calls `then` when they stand before the player. Calls `stopNextOpponent` in every frame, because
 * idle play forgets the callback whenever it restarts.
 */
function meetNextOpponent(mask: GuideMask, then: () => void): void {
  const met = ifStillInStep(mask, then);
  updateTimer.clearAll(meetNextOpponent);
  updateTimer.frameLoop(1, meetNextOpponent, () => {
    if (mask.isOver) return updateTimer.clearAll(meetNextOpponent);
    createBlockingAction(false)();
    idlePlay.stopNextOpponent(() => {
      updateTimer.clearAll(meetNextOpponent);
      met();
    });
  });
}

const createGymAction = (kind: number, missingLog: string, goesOn: boolean): ActionHandler => (mask) => {
  mask.isWaitStep = goesOn;
  const tapGym = ifStillInStep(mask, () => {
    const world = getWindow('UI_道馆_主界面');
    if (!world) return updateTimer.once(100, mask, tapGym);
    mask.isWaitStep = false;
    const label = world.getGymInstanceForGuideFight(kind);
    if (label) {
      label.onClick();
      if (goesOn) mask.checkToNext();
      else mask.scheduleStepSetup();
      return;
    }
    console.log(missingLog);
    mask.complete();
    mask.end();
  });
  tapGym();
  return true;
};

const startActions: Partial<Record<string, ActionHandler>> = {
  [Action.允许挂机]: createBlockingAction(false),
  [Action.禁止挂机]: createBlockingAction(true),
  [Action.挑战首领结束]: createBlockingAction(true),
  [Action.开始遇敌](mask) {
    ensureTeam();
    meetNextOpponent(mask, () => mask.checkToNext());
  },
  [Action.遇到敌人](mask) {
    const owner = {}, over = ifStillInStep(mask, () => {
      if (mask.sayLastLine()) console.log('战结束时候，这个步骤的引导对话还没播放完,强制设置对话结束.');
      mask.checkToNext();
    });
    idlePlay.fightStoppedOpponent();
    // Waits until the opponent is gone. This also covers fights that were refused, cancelled or interrupted.
    updateTimer.frameLoop(1, owner, () => {
      if (idlePlay.hasOpponent() && !mask.isOver) return;
      updateTimer.clearAll(owner);
      over();
    });
  },
  [Action.战斗完成](mask) {
    mask.complete();
    mask.end();
    return true;
  },
  [Action.增加事件]() {
    const EventEndTime = GameTimeMgr.getInstance().secondTime + 300;
    data().hangupData.setNewEventByGuide(EventData.create({ EventId: 17, InstanceEventId: 6, EventEndTime, Param: '2' }));
  },
  [Action.遇到博士](mask) {
    mask.isWaitStep = true;
    idlePlay.meetDoctor(ifStillInStep(mask, () => {
      mask.isWaitStep = false;
      mask.scheduleStepSetup();
    }));
    return true;
  },
  /** The idle earnings may have raised the player's level. The doctor's last words wait until the player has closed the level-up window. */
  [Action.新手结束](mask) {
    // A button to tap may be in such a pop-up.
    if (mask.step?.Ui) return;
    const owner = {}, speak = ifStillInStep(mask, () => {
      mask.view!.visible = true;
      mask.isWaitStep = false;
      mask.scheduleStepSetup();
    });
    mask.isWaitStep = true;
    mask.view!.visible = false;
    updateTimer.frameLoop(1, owner, () => {
      if (!mask.isOver && (data().playerData.hasPendingLevelUp || isAnyPopupShown())) return;
      updateTimer.clearAll(owner);
      speak();
    });
    return true;
  },
  [Action.果实成熟]: () => getWindow('UI_种植园_主界面')?.Ripe(),
  /** Players who leave the choice of a camp without choosing are led back to it. */
  [Action.选择道馆阵营](mask) {
    const owner = {}, before = mask.steps[mask.steps.indexOf(mask.step!) - 1] ?? mask.step!;
    const goBack = ifStillInStep(mask, () => mask.goToStep(before)), goOn = ifStillInStep(mask, () => {
      mask.view!.visible = true;
      mask.isWaitStep = false;
      mask.checkToNext();
    });
    let isChoosing = false;
    mask.isWaitStep = true;
    updateTimer.frameLoop(1, owner, () => {
      const wasChoosing = isChoosing, hasCamp = (data().playerData.info.Player?.Camp ?? 0) > 0;
      isChoosing = isWindowShown('UI_道馆_选择阵营');
      if (!mask.isOver && !hasCamp && (isChoosing || !wasChoosing)) return void (mask.view!.visible = !isChoosing);
      updateTimer.clearAll(owner);
      if (hasCamp) goOn();
      else goBack();
    });
    return true;
  },
  [Action.选择道馆攻击]: createGymAction(0, '没有找到道馆的攻击引导道馆，直接结束.', true),
  [Action.选择道馆占领]: createGymAction(1, '没有找到道馆的占领的引导道馆，直接结束.', true),
  [Action.选择道馆己方]: createGymAction(2, '没有找到道馆的己方的引导道馆，直接结束.', false),
  [Action.选择道馆敌方]: createGymAction(3, '没有找到道馆的敌方的引导道馆，直接结束.', false),
};

const tapActions: Partial<Record<string, ActionHandler>> = {
  /** Lets the boss come up and starts the fight. However it ends, the guide goes on at a step whose target is visible. */
  [Action.挑战首领](mask) {
    const owner = {};
    let isCalled = false, otherTargetMs = 0;
    mask.reset();
    updateTimer.frameLoop(1, owner, () => {
      if (mask.isOver) return updateTimer.clearAll(owner);
      if (!isCalled && data().hangupData.isCurrentWannaBeatNpcIsBoss()) {
        isCalled = true;
        ListenerMgr.inst.event(GameEventType.HangupExecuteEvent);
        meetNextOpponent(mask, () => {
          idlePlay.fightStoppedOpponent();
          mask.checkToNext();
        });
      }
      const other = mask.isWaiting ? mask.steps.find(({ Ui }) => isTargetVisible(Ui) && (!isAnyPopupShown() || !Ui.startsWith(IDLE_WINDOW_PATH_PREFIX))) : undefined;
      otherTargetMs = other ? otherTargetMs + updateTimer.delta : 0;
      if (otherTargetMs < OTHER_TARGET_DELAY_MS) return;
      for (const waits of [owner, meetNextOpponent]) updateTimer.clearAll(waits);
      mask.goToStep(other!);
    });
    return true;
  },
  [Action.暂停战斗]: (mask) => mask.setBattlePaused(false),
};

export const runStartAction = (action: string, mask: GuideMask): boolean => !!startActions[action]?.(mask);
export const runTapAction = (action: string, mask: GuideMask): boolean => !!tapActions[action]?.(mask);

/** Puts the player's first pet into the team if the team is empty. */
function ensureTeam(): void {
  const { playerData, bagData } = data(), pet = bagData.petsData[0];
  if (playerData.teamGuids.length) return;
  if (!pet) return console.error('没有一只能上阵的精灵？？？？？');
  playerData.info.Player!.BattlePetList = [Pet.create({ Guid: pet.guidS })];
  ListenerMgr.inst.event(GameEventType.BattleTeamChanged);
  ask(playerData, C2S_SetMainBattleTeam.create({ BattleTeam: [pet.guidS] }), S2C_SetMainBattleTeam, undefined, { spinner: false, fail() {} });
}
