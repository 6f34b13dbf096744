import type { RewardItem } from '@proto';
import { getItemInfo } from '@/config/queries/items.ts';
import { logoutCallbacks } from '@/framework/higher-layers.ts';
import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { type UIComponent, type UIObject, uiRoot } from '@/platform/ui/index.ts';
import { checkIsActive, getUI, showUI, showUIWithNewInstance } from '../functions.ts';
import { UI_切换场景加载 } from '../loading/scene-loading.ts';
import { mustWait } from '../navigation/interruptions.ts';
import { UIMgr } from '../UIMgr.ts';
import { UI_通用_获得物品动效 } from './reward-flight.ts';
import { UI_通用_滚动获得物品 } from './reward-list.ts';

const MAX_FLYING_CELLS = 8;
type Target = UIObject | null;

/** Icons at which flying rewards land, and the normal scale of each. The bars with these icons register them whenever they are shown. */
const initialRewardTargets = {
  icon_gold: null as Target,
  icon_gold_scale: 1,
  icon_gem: null as Target,
  icon_gem_scale: 1,
  icon_playerExp: null as Target,
  icon_playerExp_scale: 1,
  icon_bag: null as Target,
  icon_bag_scale: 1,
};
export type HudTargets = typeof initialRewardTargets;

/** Lets rewards fly to these targets until `view` is disposed of, and then to the previous ones again. */
export function setRewardTargets(view: UIComponent, newTargets: Partial<HudTargets>): void {
  const ui = UIMgr.getInstance() as HudTargets, before = Object.fromEntries(Object.keys(newTargets).map((key) => [key, ui[key as keyof HudTargets]]));
  Object.assign(ui, newTargets);
  view.onDispose(() => Object.assign(ui, before));
}

function flyRewardFrom(x: number, y: number, itemId: number, count: number): void {
  const row = getItemInfo(itemId);
  rewards.PlayUIRewardItemFly(x, y, itemId, count, row?.Debris === 1, row?.Type === 1 ? 2 : 1);
}

/** Lists of rewards from `queueRewards` that the player hasn't closed yet, oldest first. */
const pendingRewards: (readonly RewardItem[])[] = [];
logoutCallbacks.push(() => void pendingRewards.splice(0));
function showPendingRewards(): void {
  const [items] = pendingRewards;
  if (!items || mustWait('rewards', showPendingRewards)) return;
  showUI(UI_通用_滚动获得物品, items).onPlayerClose(() => {
    pendingRewards.shift();
    showPendingRewards();
  });
  // Waits for the end of this list, because a change of scene may close it before the player does.
  mustWait('rewards', showPendingRewards);
}

const isSceneLoading = () => !SceneMgr.getInstance().enteredSceneKey && checkIsActive(UI_切换场景加载);
const getStageCenter = (o: UIObject) => o.localToStage(o.width / 2, o.height / 2);

export const rewards = {
  ...initialRewardTargets,

  /** Without rewards `onClosed` runs at once. */
  showRewardItemsPopup(items: readonly RewardItem[] | null | undefined, onClosed?: (() => void) | null): UI_通用_滚动获得物品 | null {
    // A scene closes all windows when it has loaded.
    if (items && !onClosed && isSceneLoading()) rewards.queueRewards(items);
    else if (items?.length) return showUI(UI_通用_滚动获得物品, items, onClosed);
    onClosed?.();
    return null;
  },

  /** Shows rewards that the server sends unasked. They wait until an open reward list has closed, and are shown again if a change of scene closes them. */
  queueRewards(items: readonly RewardItem[]): void {
    if (!items.length) return;
    pendingRewards.push(items);
    getUI(UI_通用_滚动获得物品)?.onPlayerClose(showPendingRewards);
    showPendingRewards();
  },

  /** Lets a reward fly from a point of the stage, and names it in a tip. */
  PlayUIRewardItemFly(x: number, y: number, itemId: number, count: number, isFragment = false, scale = 1): void {
    showUIWithNewInstance(UI_通用_获得物品动效, x, y, itemId, count, isFragment, scale);
    UIMgr.getInstance().showListTipRewardItem(itemId, count);
  },
  /** Lets the items in the first cells of a list fly. */
  PlayUIRewardListItemFly(list: UIComponent): void {
    for (const cell of list.children.slice(0, MAX_FLYING_CELLS) as (UIObject & { itemId: number; itemCount: number })[]) {
      const { x, y } = getStageCenter(cell);
      flyRewardFrom(x, y, cell.itemId, cell.itemCount);
    }
  },
  /** Lets rewards fly from a component, or from the middle of the screen if the component is gone. */
  PlayUIRewardItemFlyStartAtUI(from: UIObject | null, items: readonly RewardItem[]): void {
    const { x, y } = getStageCenter(from && !from.isDisposed ? from : uiRoot);
    for (const { ItemId, ItemNum } of items) flyRewardFrom(x, y, ItemId, ItemNum);
  },
};
