/*
 * Replaces the plain click on a guide's target for steps that need something else. A step's
 * `SpecailLg` selects a handler from `tapOverrides`, which enters the catch room, calls an open
 * window, shows rewards or passes the click on. The gym handlers first check that the step still
 * fits the state of the gym.
 */
import type { RewardItem } from '@proto';
import { data } from '@/data/index.ts';
import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { getSceneClass } from '@/framework/scenes/scene-registry.ts';
import { updateTimer } from '@/platform/timer.ts';
import { getWindow, openWindow, UIMgr } from '@/ui/index.ts';
import { isGymOpen } from '../scheduler.ts';
import type { Target } from './target.ts';

interface Guide {
  getNextRewards(): RewardItem[];
  complete(): void;
  end(): void;
}
type TapOverride = (guide: Guide, target: Target) => void;

/** Kinds of the scripted catch room: the three starter pets, or the legendary pet that the radar has found. */
const STARTERS_ROOM_KIND = 0, LEGEND_ROOM_KIND = 1;
/**
 * The scene class is looked up at the tap, not when the table below is built.
 */
const enterCatchRoom = (kind: number): TapOverride => () => SceneMgr.getInstance().GoTo(getSceneClass('GuideCatchRoom'), kind);
const clickTarget: TapOverride = (_, { object }) => object.click();
/**
 * A missing player or camp counts as 0, which means no camp.
 */
const hasCamp = () => (data().playerData.info.Player?.Camp ?? 0) > 0;

/**
 * `fits` runs at the tap. With an open gym and no camp, `道馆开启` clicks the target, while `道馆已进入`
 * finishes the guide.
 */
const createGymOverride = (fits: () => boolean, startLog: string, skipLog: string): TapOverride => (guide, target) => {
  if (isGymOpen() && fits()) {
    console.log(startLog);
    return clickTarget(guide, target);
  }
  console.log(skipLog);
  // Finishes in the next frame, after this tap handler has returned. The timer belongs to `guide`,
  // so clearing that owner's timers cancels it.
  updateTimer.frameOnce(1, guide, () => {
    guide.complete();
    guide.end();
  });
};

/** Key: `SpecailLg` of a step. Value: what happens on a tap instead of the target's click. */
export const tapOverrides: Record<string, TapOverride | undefined> = {
  进入引导捕捉: enterCatchRoom(STARTERS_ROOM_KIND),
  进入引导捕捉2: enterCatchRoom(LEGEND_ROOM_KIND),
  // If the window isn't open, the tap does nothing.
  猜拳剪刀: (guide) => getWindow('UI_战斗_事件_猜拳')?.onGuideChooseJiandao(guide.getNextRewards()),
  获得露波: (guide) => void openWindow('UI_扭蛋机_获得精灵', guide.getNextRewards()),
  探测到斐洛蛟: () => getWindow('UI_捕捉_探测弹框')?.onGuideFLJ(),
  暂停战斗: clickTarget,
  道馆开启: createGymOverride(() => !hasCamp(), '道馆开启,未选择阵营可以做这个引导', '道馆引导，不能选择阵营阶段了，直接完成引导任务.'),
  道馆已进入: createGymOverride(hasCamp, '道馆在进入状态.可以做这个引导', '道馆引导，但是道馆未进入过，直接完成引导任务.'),
  // Shows fixed amounts, 20 of item 205010 and 80 of item 31, and doesn't use the step's own
  // rewards.
  获得果实: () => UIMgr.getInstance().showRewardItemsPopup([{ ItemId: 205010, ItemNum: 20 }, { ItemId: 31, ItemNum: 80 }] as RewardItem[]),
};
