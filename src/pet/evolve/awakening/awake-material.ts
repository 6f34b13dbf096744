/*
 * Shows where a material can be found and lets the player merge it from lower grades or, if it has
 * an exchange entry, buy it. Two ids drive the window: `need` is the material that was asked for
 * and stays fixed while it is shown, `chosenId` is the lower grade being merged and changes with
 * taps and as stock runs out. Changes of grade go through `choose`, which resets the number picker
 * and calls `draw`; `draw` in turn may call `choose` once more to move on to a grade that is still
 * in the bag.
 */
import { C2S_MergeShard, S2C_MergeShard } from '@proto';
import type { CostEntry } from '@/config/queries/costs.ts';
import { getItemExchangeInfo, getItemInfo, getItemNameById, getItemTypeById, getMergeInfoByPiecesId } from '@/config/queries/items.ts';
import { GetMainLevelTable, GetMergeTable } from '@/config/tables/index.ts';
import { data } from '@/data/index.ts';
import { parts } from '@/platform/ui/index.ts';
import { UIMgr, Win } from '@/ui/index.ts';
import { sendPetRequest } from '../../grow/request.ts';

const [GO_STATE, HERE_STATE] = [1, 2];
const [MERGEABLE_PAGE, UNMERGEABLE_PAGE] = [1, 2];
const LARGE_STEP = 5;
const PRODUCT_COMPONENT = '背包/背包_合成道具';

/** Ways to get a material for awakenings: levels where it is found, merging lower grades of it, buying it with crystals. */
export class UI_背包_觉醒材料 extends Win('背包/背包_觉醒材料') {
  override configRes = ['mainLevel', 'exchange'];
  private need: CostEntry = { id: 0, num: 0 };
  private canBuy = false;
  /** Id of the lower grade that the player merges. */
  private chosenId = 0;

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.setnum.onValueChangeCallBack = (count: number) => this.showMergeCounts(count);
    ui.confirm.onClick(this, this.merge);
  }
  override onShow(need: CostEntry): void {
    const { ui } = this, canBuy = !!getItemExchangeInfo(need.id)?.length;
    // Has to be set before the calls below: `showDropLevels` and `draw` read `need`, and `draw`
    // updates the buying tab only if `canBuy` is true.
    Object.assign(this, { need, canBuy });
    this.showDropLevels();
    ui.extension_listItem.init([], () => this.choose(ui.extension_listItem.getSelectedInfo()!.id));
    ui.tab_buy.grayed = !canBuy;
    ui.tab_buy.touchable = canBuy;
    if (canBuy) ui.buycom.init(this, need.id);
    // Starts with the grade that the material's own recipe uses up. Without a recipe the id is 0,
    // which means no choice, and `draw` then doesn't move on to another grade.
    this.choose(GetMergeTable().Get(need.id)?.Consumeid ?? 0);
    this.follow(this.draw);
  }

  private showDropLevels(): void {
    const { hangupData } = data(), furthest = hangupData.getMaxHangupLevelId();
    // Only levels up to the furthest one reached are listed, highest id first.
    const levels = GetMainLevelTable().all().filter((row) => row.LevelId <= furthest && row.HangupRandReward.includes(this.need.id)).sort((a, b) => b.Id - a.Id);
    this.ui.list_levels.fill(levels, (row, { LevelId, MapName }) => {
      const { text_name, btn_go, ctrl } = parts(row);
      text_name.text = MapName;
      ctrl.state.setPage(LevelId === hangupData.currentHangupLevelId ? HERE_STATE : GO_STATE);
      btn_go.setClick(() => UIMgr.getInstance().open特定挂机(LevelId));
    });
  }

  private draw(): void {
    const { ui, need, chosenId } = this, { bagData } = data(), sameType = bagData.getSameTypeItems(getItemTypeById(need.id)!, getItemInfo(need.id)?.SubClassify ?? 0);
    // Sorted by rising id, so `find` yields the chosen grade itself or else the nearest higher
    // one. With grades 11 and 12 below a need of 13 and 11 chosen, using up all 11 makes `next`
    // 12. `choose(12)` then draws again, and this time the ids match, so the recursion ends. If no
    // such grade is left, `next` is undefined and the choice stays.
    const lower = sameType.filter(({ id }) => id < need.id).sort((a, b) => a.id - b.id), next = lower.find(({ id }) => id >= chosenId);
    // If the chosen grade is used up, the player goes on with the next one.
    if (chosenId && next && next.id !== chosenId) return this.choose(next.id);
    ui.vt_itemCost.init(need);
    ui.extension_listItem.refresh(lower);
    ui.extension_listItem.setSelectItemId(chosenId);
    if (this.canBuy) ui.buycom.draw();
    const { recipe } = this, amount = bagData.getItemAmount(chosenId);
    // Merging needs both a recipe and at least one piece of the chosen grade.
    ui.ctrl.canMerge.setPage(recipe && amount ? MERGEABLE_PAGE : UNMERGEABLE_PAGE);
    // Without a recipe there is no product to show and no `Consumenum` to divide by.
    if (!recipe) return;
    for (const [side, id] of [[ui.label_01, recipe.Consumeid], [ui.label_02, recipe.Id]] as const) {
      const { item, title } = parts(side, PRODUCT_COMPONENT);
      item.initByIdNum(id, 0);
      title.text = getItemNameById(id) ?? '';
    }
    // The limit is the number of merges, not of pieces: 12 pieces at 3 per merge allow 4.
    ui.setnum.setMax(amount / recipe.Consumenum);
  }

  // --- merging ------------------------------------------------------------------------------------------------------

  private choose(item: number): void {
    // Set before `draw`, which finds the recipe and the amount in the bag through this id.
    this.chosenId = item;
    this.ui.setnum.init(0, 1, 1, LARGE_STEP);
    this.draw();
  }
  private get recipe() {
    // Depends on the chosen grade, not on `need`, so the product that is shown and requested is
    // `recipe.Id`.
    return getMergeInfoByPiecesId(this.chosenId)?.[0];
  }
  private showMergeCounts(count: number): void {
    const { ui, recipe } = this;
    if (!recipe) return;
    // `count` is the number of products. At 3 pieces each, a count of 4 shows 12 on the left and 4
    // on the right.
    parts(ui.label_01, PRODUCT_COMPONENT).num.text = String(count * recipe.Consumenum);
    parts(ui.label_02, PRODUCT_COMPONENT).num.text = String(count);
    // A count of 0 disables the button too, so that no empty merge is requested from it.
    ui.confirm.grayed = count <= 0 || count > ui.setnum.max;
    ui.confirm.touchable = !ui.confirm.grayed;
  }
  private merge(): void {
    const { recipe } = this, count = this.ui.setnum.value;
    if (recipe) sendPetRequest(this, C2S_MergeShard.create({ MergeItemId: recipe.Id, MergeItemNum: count }), S2C_MergeShard);
  }
}
