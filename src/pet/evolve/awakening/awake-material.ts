import { C2S_MergeShard, S2C_MergeShard } from '@proto';
import type { CostEntry } from '@/config/queries/costs.ts';
import { getItemExchangeInfo, getItemInfo, getItemNameById, getItemTypeById, getMergeInfoByPiecesId } from '@/config/queries/items.ts';
import { GetMainLevelTable, GetMergeTable } from '@/config/tables/index.ts';
import { type BaseItem, data } from '@/data/index.ts';
import { GameEventType } from '@/framework/events.ts';
import { NetId } from '@/net/net-regist.ts';
import { parts } from '@/platform/ui/index.ts';
import { UIMgr, Win } from '@/ui/index.ts';
import { askPet } from '../../grow/request.ts';

const [GO, HERE] = [1, 2];
const [MERGES, NEVER] = [1, 2];
const MANY = 5;
const PRODUCT = '背包/背包_合成道具';

/** Ways to get a material for awakenings: levels where it is found, merging lower grades of it, buying it with crystals. */
export class UI_背包_觉醒材料 extends Win('背包/背包_觉醒材料') {
  override configRes = ['mainLevel', 'exchange'];
  private need: CostEntry = { id: 0, num: 0 };

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.setnum.onValueChangeCallBack = (count: number) => this.showMerge(count);
    ui.confirm.onClick(this, this.merge);
    // Ignores other kinds of items: every fight brings gold, and a refresh would reset the number that the player has chosen.
    this.listen(GameEventType.Bag_item, (item?: number) => getItemTypeById(item ?? 0) === getItemTypeById(this.need.id) && this.refresh());
    this.listen(`NetIn:${NetId.S2C_VariableMapChange}`, () => ui.buycom.refresh());
  }
  override onShow(need: CostEntry): void {
    const { ui } = this, canBuy = !!getItemExchangeInfo(need.id)?.length;
    this.need = need;
    this.showLevels();
    ui.extension_listItem.init([], () => this.beginMerge());
    ui.tab_buy.grayed = !canBuy;
    ui.tab_buy.touchable = canBuy;
    if (canBuy) ui.buycom.init(this, need.id);
    this.refresh();
    const recipe = GetMergeTable().Get(need.id);
    if (recipe) ui.extension_listItem.setSelectItemId(recipe.Consumeid);
    this.beginMerge();
  }

  private showLevels(): void {
    const { hangupData } = data(), furthest = hangupData.getMaxHangupLevelId();
    const levels = GetMainLevelTable().all().filter((row) => row.LevelId <= furthest && row.HangupRandReward.includes(this.need.id)).sort((a, b) => b.Id - a.Id);
    this.ui.list_levels.fill(levels, (row, { LevelId, MapName }) => {
      const { text_name, btn_go, ctrl } = parts(row);
      text_name.text = MapName;
      ctrl.state.turn(LevelId === hangupData.currentHangupLevelId ? HERE : GO);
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
    this.beginMerge();
  }

  // --- merging ------------------------------------------------------------------------------------------------------

  private get chosen(): BaseItem | null {
    return this.ui.extension_listItem.getSelectedInfo() as BaseItem | null;
  }
  private get recipe() {
    return getMergeInfoByPiecesId(this.chosen?.id ?? 0)?.[0];
  }
  private beginMerge(): void {
    const { ui, chosen, recipe } = this;
    ui.ctrl.canMerge.turn(chosen && recipe ? MERGES : NEVER);
    if (!chosen || !recipe) return;
    for (const [side, id] of [[ui.label_01, recipe.Consumeid], [ui.label_02, recipe.Id]] as const) {
      const { item, title } = parts(side, PRODUCT);
      item.initByIdNum(id, 0);
      title.text = getItemNameById(id) ?? '';
    }
    ui.setnum.init(Math.floor(chosen.count / recipe.Consumenum), 1, 1, MANY);
    this.showMerge(ui.setnum.value);
  }
  private showMerge(count: number): void {
    const { ui, recipe } = this;
    if (!recipe) return;
    parts(ui.label_01, PRODUCT).num.text = String(count * recipe.Consumenum);
    parts(ui.label_02, PRODUCT).num.text = String(count);
    ui.confirm.grayed = count <= 0 || count > ui.setnum.max;
    ui.confirm.touchable = !ui.confirm.grayed;
  }
  private merge(): void {
    const { recipe } = this, count = this.ui.setnum.value;
    if (recipe) askPet(this, C2S_MergeShard.create({ MergeItemId: recipe.Id, MergeItemNum: count }), S2C_MergeShard);
  }
}
