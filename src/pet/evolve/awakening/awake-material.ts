import { C2S_MergeShard, S2C_MergeShard } from '@proto';
import type { CostEntry } from '@/config/queries/costs.ts';
import { getItemExchangeInfo, getItemInfo, getItemNameById, getItemTypeById, getMergeInfoByPiecesId } from '@/config/queries/items.ts';
import { GetMainLevelTable, GetMergeTable } from '@/config/tables/index.ts';
import { type BaseItem, data } from '@/data/index.ts';
import { GameEventType } from '@/framework/events.ts';
import { NetId } from '@/net/net-regist.ts';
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

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.setnum.onValueChangeCallBack = (count: number) => this.showMergeCounts(count);
    ui.confirm.onClick(this, this.merge);
    // Ignores other kinds of items: every fight brings gold, and a refresh would reset the number that the player has chosen.
    this.listen(GameEventType.Bag_item, (item?: number) => getItemTypeById(item ?? 0) === getItemTypeById(this.need.id) && this.refresh());
    // The second event also stands for a new VIP level, which raises the daily limit.
    for (const change of [`NetIn:${NetId.S2C_VariableMapChange}`, GameEventType.PlayerInfo_update] as const) this.listen(change, () => ui.buycom.refresh());
  }
  override onShow(need: CostEntry): void {
    const { ui } = this, canBuy = !!getItemExchangeInfo(need.id)?.length;
    this.need = need;
    this.showDropLevels();
    ui.extension_listItem.init([], () => this.showRecipe());
    ui.tab_buy.grayed = !canBuy;
    ui.tab_buy.touchable = canBuy;
    if (canBuy) ui.buycom.init(this, need.id);
    this.refresh();
    const recipe = GetMergeTable().Get(need.id);
    if (recipe) ui.extension_listItem.setSelectItemId(recipe.Consumeid);
    this.showRecipe();
  }

  private showDropLevels(): void {
    const { hangupData } = data(), furthest = hangupData.getMaxHangupLevelId();
    const levels = GetMainLevelTable().all().filter((row) => row.LevelId <= furthest && row.HangupRandReward.includes(this.need.id)).sort((a, b) => b.Id - a.Id);
    this.ui.list_levels.fill(levels, (row, { LevelId, MapName }) => {
      const { text_name, btn_go, ctrl } = parts(row);
      text_name.text = MapName;
      ctrl.state.setPage(LevelId === hangupData.currentHangupLevelId ? HERE_STATE : GO_STATE);
      btn_go.setClick(() => UIMgr.getInstance().open特定挂机(LevelId));
    });
  }

  private refresh(): void {
    const { ui, need } = this, item = getItemInfo(need.id), chosen = ui.extension_listItem.getSelectedInfo()?.id ?? 0;
    if (!item) return;
    ui.vt_itemCost.init(need);
    const lower = data().bagData.getSameTypeItems(item.Classify, item.SubClassify).filter(({ id }) => id < need.id);
    ui.extension_listItem.refresh(lower.sort((a, b) => a.id - b.id));
    if (chosen) ui.extension_listItem.setSelectItemId(chosen);
    ui.confirm.touchable = lower.length > 0;
    this.showRecipe();
  }

  // --- merging ------------------------------------------------------------------------------------------------------

  private get chosenItem(): BaseItem | null {
    return this.ui.extension_listItem.getSelectedInfo() as BaseItem | null;
  }
  private get recipe() {
    return getMergeInfoByPiecesId(this.chosenItem?.id ?? 0)?.[0];
  }
  private showRecipe(): void {
    const { ui, chosenItem, recipe } = this;
    ui.ctrl.canMerge.setPage(chosenItem && recipe ? MERGEABLE_PAGE : UNMERGEABLE_PAGE);
    if (!chosenItem || !recipe) return;
    for (const [side, id] of [[ui.label_01, recipe.Consumeid], [ui.label_02, recipe.Id]] as const) {
      const { item, title } = parts(side, PRODUCT_COMPONENT);
      item.initByIdNum(id, 0);
      title.text = getItemNameById(id) ?? '';
    }
    ui.setnum.init(Math.floor(chosenItem.count / recipe.Consumenum), 1, 1, LARGE_STEP);
    this.showMergeCounts(ui.setnum.value);
  }
  private showMergeCounts(count: number): void {
    const { ui, recipe } = this;
    if (!recipe) return;
    parts(ui.label_01, PRODUCT_COMPONENT).num.text = String(count * recipe.Consumenum);
    parts(ui.label_02, PRODUCT_COMPONENT).num.text = String(count);
    ui.confirm.grayed = count <= 0 || count > ui.setnum.max;
    ui.confirm.touchable = !ui.confirm.grayed;
  }
  private merge(): void {
    const { recipe } = this, count = this.ui.setnum.value;
    if (recipe) sendPetRequest(this, C2S_MergeShard.create({ MergeItemId: recipe.Id, MergeItemNum: count }), S2C_MergeShard);
  }
}
