import type { RewardItem } from '@proto';
import { getItemInfo } from '@/config/queries/items.ts';
import { logoutCallbacks } from '@/framework/higher-layers.ts';
import { type UIComponent, type UIObject, uiRoot } from '@/platform/ui/index.ts';
import { showUI, showUIWithNewInstance } from '../functions.ts';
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

/** Lists of rewards that the player hasn't closed yet, oldest first. */
const pendingRewards: { items: readonly RewardItem[]; onClosed?: (() => void) | null | undefined }[] = [];
logoutCallbacks.push(() => void pendingRewards.splice(0));
function showPendingRewards(): void {
  const [list] = pendingRewards;
  if (!list || mustWait('rewards', showPendingRewards)) return;
  const { items, onClosed } = list;
  list.onClosed = null;
  showUI(UI_通用_滚动获得物品, items, (isByPlayer) => {
    if (isByPlayer) pendingRewards.shift();
    onClosed?.();
    if (isByPlayer) showPendingRewards();
  });
  // Waits for the end of this list, because a change of scene may close it before the player does.
  mustWait('rewards', showPendingRewards);
}

const getStageCenter = (o: UIObject) => o.localToStage(o.width / 2, o.height / 2);

export const rewards = {
  ...initialRewardTargets,

  /**
   * Shows rewards as soon as earlier ones have been closed and no scene loads. If a change of scene closes them, they are shown again.
   * `onClosed` runs once, when they close for the first time; without rewards at once.
   */
  showRewardItemsPopup(items: readonly RewardItem[] | null | undefined, onClosed?: (() => void) | null): void {
    if (!items?.length) return onClosed?.();
    pendingRewards.push({ items, onClosed });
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
