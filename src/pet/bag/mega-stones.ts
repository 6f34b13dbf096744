/*
 * Lets the player pick one recipe from a list and asks the server to make one piece of it. Opening
 * builds the list from the item and merge tables. From then on the index in selected ties
 * everything together: it decides the highlighted row, the details and counts beside the list, and
 * the recipe that merge sends.
 */
import { C2S_MergeShard, S2C_MergeShard } from '@proto';
import { PropSubClassify } from '@/config/enums.ts';
import { getDesc, getName } from '@/config/queries/items.ts';
import { GetItemTable, GetMergeTable, type MergeConfig } from '@/config/tables/index.ts';
import { data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { ItemId } from '@/framework/ids.ts';
import { ask } from '@/net/ask.ts';
import { parts } from '@/platform/ui/index.ts';
import { UI_背包_物体列表弹窗 } from '@/ui/common/item-picker.ts';
import { getUI, UIMgr, Win } from '@/ui/index.ts';

/** Makes a mega stone of the player's choice out of fragments. */
export class UI_背包_MEGA石合成 extends Win('背包/背包_MEGA石合成') {
  override configRes = ['item', 'merge'];
  private initialStone = 0;
  private stones: readonly MergeConfig[] = [];
  private selected = -1;

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.list_item.setVirtual();
    ui.list_item.onClickItem(this, () => this.choose(ui.list_item.selectedIndex));
    ui.btn_merge.onClick(this, this.merge);
  }
  override onShow(stone: number): void {
    const { ui } = this;
    this.initialStone = stone;
    // An item without a merge recipe is logged and left out, because flatMap flattens the empty
    // array to nothing. Each remaining entry therefore has a cost.
    this.stones = (GetItemTable().Get_classify_subClassify(ItemClassify.PROP, PropSubClassify.MEGA) ?? []).flatMap((item) => {
      const recipe = GetMergeTable().Get(item.Id);
      if (!recipe) console.warn('没有找到很成配置', item);
      return recipe ?? [];
    });
    ui.item_left.initByIdNum(ItemId.mega石碎片, 0);
    // findIndex gives -1 if the requested stone has no recipe, and Math.max turns that into 0, the
    // first row.
    this.choose(Math.max(0, this.stones.findIndex(({ Id }) => Id === stone)));
    ui.list_item.scrollToView(this.selected);
    this.follow(this.showCounts);
  }

  private choose(index: number): void {
    this.selected = index;
    // Fills all rows again, so that the old row loses its highlight when the new one gets it.
    this.ui.list_item.fill(this.stones, (row, { Id, Consumenum }, i) => {
      const { item, txt_name, txt_desc, txt_num, ctrl } = parts(row);
      item.initByIdNum(Id, 0);
      txt_name.text = getName(Id) ?? '';
      txt_desc.text = getDesc(Id) ?? '';
      txt_num.text = String(Consumenum);
      ctrl.select.setPage(i === this.selected ? 1 : 0);
    });
    this.showCounts();
  }
  private showCounts(): void {
    const { ui } = this, stone = this.stones[this.selected];
    const held = data().bagData.getItemAmount(ItemId.mega石碎片);
    ui.txt_amount.text = String(held);
    ui.txt_num.text = `${stone?.Consumenum ?? ''}/`;
    // Page 1 means too few fragments: a cost of 50 with 49 held gives 1, with 50 held gives 0.
    ui.ctrl.color.setPage(stone && stone.Consumenum > held ? 1 : 0);
    ui.right_name.text = (stone && getName(stone.Id)) ?? '';
    if (stone) ui.item_right.initByIdNum(stone.Id, 1);
  }

  private merge(): void {
    const stone = this.stones[this.selected];
    // With an empty list selected is 0 but there is no entry, so nothing is sent.
    if (!stone) return;
    ask(this, C2S_MergeShard.create({ MergeItemId: stone.Id, MergeItemNum: 1 }), S2C_MergeShard, () => {
      this.closeWin();
      UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('合成成功'));
    });
  }

  override onDestroy(): void {
    super.onDestroy();
    // Passes on the stone that onShow received, not the one selected last.
    getUI(UI_背包_物体列表弹窗)?.offerStones(this.initialStone);
  }
}
