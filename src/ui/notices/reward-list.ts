/*
 * Splits rewards into one featured creature and a list of the others, and fits the layout to both.
 * Opening the window first arms a short delay before it can close, then fills it and hands the
 * cells to the `party` part. A click by the player launches the flights and then closes the
 * window. Destruction reports to the caller whether the player closed it, and the queue in
 * `rewards.ts` uses this to drop the entry or show it again.
 */
import type { RewardItem } from '@proto';
import { getItemInfo, getItemNameById, getItemTypeById, getRarityId } from '@/config/queries/items.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { ItemClassify, LayerName } from '@/framework/constants.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { callSafely } from '@/platform/error-reporting.ts';
import { gameTimer } from '@/platform/timer.ts';
import { parts } from '@/platform/ui/index.ts';
import { BaseUI } from '../windows/base-ui.ts';
import { setPetGif2Loader } from '../figures/index.ts';
import { closeUI } from '../functions.ts';
import { UIMgr } from '../UIMgr.ts';
import { Win } from '../windows/win.ts';

const COLUMN_COUNT = 5;
const MAX_ROWS = 3;
/** Height of a row of cells with their names. */
const ROW_HEIGHT = 138;
const LIST_PADDING = 24;
/** Pixels by which parts of the window move to make room for a creature: title and light (`party`) up, prizes down. */
const CREATURE_OFFSETS = { title: 170, prizes: 110, party: 60 };
const PET_SCALE = 2.5;
const MAX_PET_HEIGHT = 230;
const CRY_DELAY_MS = 700;

const getRewardRarity = ({ ItemId }: RewardItem) => getItemInfo(ItemId)?.Rarity ?? 0;
/** The rarest creature among the rewards. */
function findRarestCreature(rewards: readonly RewardItem[]): RewardItem | null {
  // `filter` makes a new array, so sorting leaves the caller's order alone. On equal rarity the
  // earlier creature wins; without creatures the result is null.
  return rewards.filter(({ ItemId }) => getItemTypeById(ItemId) === ItemClassify.PET).sort((a, b) => getRewardRarity(b) - getRewardRarity(a))[0] ?? null;
}

/** Shows the rewards of an action, the rarest creature in large. When the list closes, the rewards fly to where they are counted. */
export class UI_通用_滚动获得物品 extends Win('通用/通用_滚动获得物品', BaseUI) {
  override layerName = LayerName.Loading;
  private onClosed: ((isByPlayer: boolean) => void) | undefined;
  /**
   * Clicks do nothing until the timer in `onAwake` sets this after 250 ms.
   */
  private isCanClose = false;
  private isClosedByPlayer = false;
  private creature: RewardItem | null = null;

  override onAwake(): void {
    const { block, confirm } = this.ui;
    gameTimer.once(250, this, () => (this.isCanClose = true));
    for (const part of [block, confirm]) part.onClick(this, this.close);
  }

  /** `isByPlayer` is false if a change of scene has closed the list. */
  override onShow(rewardItems: readonly RewardItem[], onClosed?: (isByPlayer: boolean) => void): void {
    this.onClosed = onClosed;
    const { party, title, prizes, confirm, hero } = this.ui, { list_item } = parts(prizes);
    // Compares objects, not ids: a second creature of the same kind stays in the list.
    const creature = findRarestCreature(rewardItems), others = rewardItems.filter((reward) => reward !== creature);
    this.showCreature(creature);
    list_item.fill(others, (cell, reward) => {
      cell.Init(reward);
      cell.showName();
      cell.ShowInfo(false);
    });
    prizes.visible = others.length > 0;
    // A creature takes the room of one row, so the box then grows to two rows at most.
    const lines = Math.min(creature ? MAX_ROWS - 1 : MAX_ROWS, Math.ceil(others.length / COLUMN_COUNT));
    // Seven prizes without a creature need two rows: 2 * 138 + 2 * 24 = 324 pixels. The difference
    // from the present height is negative if the box must shrink.
    const extraHeight = lines * ROW_HEIGHT + 2 * LIST_PADDING - prizes.height;
    prizes.height += extraHeight;
    // Half of the change goes up and half down, so the box keeps its middle and the parts around
    // it keep their distance.
    prizes.y -= extraHeight / 2;
    confirm.y += extraHeight / 2;
    title.y -= extraHeight / 2;
    party.y -= extraHeight / 2;
    hero.y -= extraHeight / 2;
    const cells = creature ? [parts(hero).pet, ...list_item.children] : list_item.children;
    // The 0 keeps the maximum finite when there are no rewards.
    party.play({ title, cells, rarity: Math.max(0, ...rewardItems.map(getRewardRarity)), sound: UrlConst.Audio_弹奖励界面 });
  }

  private showCreature(creature: RewardItem | null): void {
    const { hero, title, party, prizes, confirm } = this.ui, { pet, rarity, title: name } = parts(hero);
    this.creature = creature;
    hero.visible = !!creature;
    if (!creature) return;
    title.y -= CREATURE_OFFSETS.title;
    party.y -= CREATURE_OFFSETS.party;
    prizes.y += CREATURE_OFFSETS.prizes;
    confirm.y += CREATURE_OFFSETS.prizes;
    const { ItemId: id, ItemNum: count } = creature;
    setPetGif2Loader(pet, id, PET_SCALE, undefined, false, false, MAX_PET_HEIGHT);
    rarity.setRarityId(getRarityId(id) ?? 0);
    name.text = `${getItemNameById(id) ?? ''}${count > 1 ? ` ×${count}` : ''}`;
    gameTimer.once(CRY_DELAY_MS, this, () => AudioMgr.inst.playPetCryById(id, true));
  }

  private close(): void {
    if (!this.isCanClose) return;
    const ui = UIMgr.getInstance();
    // Flights start at the cells' places on the stage, so they are launched before the window
    // closes.
    ui.PlayUIRewardListItemFly(parts(this.ui.prizes).list_item);
    if (this.creature) ui.PlayUIRewardItemFlyStartAtUI(parts(this.ui.hero).pet, [this.creature]);
    // Must precede `closeUI`, because `onDestroy` passes it on.
    this.isClosedByPlayer = true;
    closeUI(UI_通用_滚动获得物品);
  }

  override onDestroy(): void {
    if (this.onClosed) callSafely('reward list', this.onClosed, null, [this.isClosedByPlayer]);
    UIMgr.getInstance().openPopupWindowEndOfGuide();
  }
}
