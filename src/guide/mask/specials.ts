import type { RewardItem } from '@proto';
import { data } from '@/data/index.ts';
import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { sceneOf } from '@/framework/scenes/scene-registry.ts';
import { updateTimer } from '@/platform/timer.ts';
import { getWindow, openWindow, UIMgr } from '@/ui/index.ts';
import { isGymOpen } from '../scheduler.ts';
import type { Target } from './target.ts';

interface Guide {
  nextRewards(): RewardItem[];
  complete(): void;
  end(): void;
}
type Special = (guide: Guide, target: Target) => void;

/** Kinds of the scripted catch room: the three starter pets, or the legend that the radar has found. */
const THREE = 0, LEGEND = 1;
const intoRoom = (kind: number): Special => () => SceneMgr.getInstance().GoTo(sceneOf('GuideCatchRoom'), kind);
const press: Special = (_, { object }) => object.click();
const hasCamp = () => (data().playerData.info.Player?.Camp ?? 0) > 0;

const gyms = (fits: () => boolean, does: string, doesnt: string): Special => (guide, target) => {
  if (isGymOpen() && fits()) {
    console.log(does);
    return press(guide, target);
  }
  console.log(doesnt);
  updateTimer.frameOnce(1, guide, () => {
    guide.complete();
    guide.end();
  });
};

/** Key: `SpecailLg` of a step. Value: what happens on a tap instead of the target's click. */
export const specials: Record<string, Special | undefined> = {
  进入引导捕捉: intoRoom(THREE),
  进入引导捕捉2: intoRoom(LEGEND),
  猜拳剪刀: (guide) => getWindow('UI_战斗_事件_猜拳')?.onGuideChooseJiandao(guide.nextRewards()),
  获得露波: (guide) => void openWindow('UI_扭蛋机_获得精灵', guide.nextRewards()),
  探测到斐洛蛟: () => getWindow('UI_捕捉_探测弹框')?.onGuideFLJ(),
  暂停战斗: press,
  道馆开启: gyms(() => !hasCamp(), '道馆开启,未选择阵营可以做这个引导', '道馆引导，不能选择阵营阶段了，直接完成引导任务.'),
  道馆已进入: gyms(hasCamp, '道馆在进入状态.可以做这个引导', '道馆引导，但是道馆未进入过，直接完成引导任务.'),
  获得果实: () => UIMgr.getInstance().showRewardItemsPopup([{ ItemId: 205010, ItemNum: 20 }, { ItemId: 31, ItemNum: 80 }] as RewardItem[]),
};
