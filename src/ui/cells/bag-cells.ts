import type { CostEntry } from '@/config/queries/costs.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { getItemTypeById, getMergeInfoByPiecesId, getName } from '@/config/queries/items.ts';
import { getSkillInfoByStudyId } from '@/config/queries/pets/skills.ts';
import type { BaseItem } from '@/data/bag/items.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { parts } from '@/platform/ui/index.ts';
import { typeProvider } from '../presenters/pets.ts';
import { BaseVT } from './item-cell.ts';

const DEFAULT_PIECES_NEEDED = 999;
type BagCellEntry = Pick<BaseItem, 'id' | 'name' | 'count' | 'rarity' | 'isNew'>;

/** Cell for the pieces of an item: how many the player has, and how many make the whole item. */
export class VT_背包_碎片 extends BaseVT {
  private readonly ui = parts(this, '通用/通用_icon_碎片');

  override Init({ id, name, count, rarity }: BagCellEntry): void {
    const needed = getMergeInfoByPiecesId(id)?.[0]?.Consumenum;
    if (!needed) console.error(`读取不到碎片Merge表格的合成最大数量Consumenum: 物品id=${id} ${name}`);
    const all = needed || DEFAULT_PIECES_NEEDED;
    this.tooltipText = String(id);
    this.icon = getIconUrlById(id);
    this.title = name;
    this.ui.bar.max = all;
    this.ui.bar.value = count;
    this.ui.bar.title = `${count}/${all}`;
    this.ui.ctrl.ctrl_size.setPage(getItemTypeById(id) === ItemClassify.PET ? 1 : 0);
    this.ui.ctrl.red.setPage(count >= all ? 1 : 0);
    this.ui.ctrl.ctrl_rarity.setPage(rarity);
  }
  /** Updates the bar, but not its text. */
  setNum(count: number): void {
    this.ui.bar.value = count;
  }
}

/** Cell for a learning machine, an item that teaches a pet a skill. */
export class VT_背包_学习机 extends BaseVT {
  static readonly Index_可学习 = 0;
  static readonly Index_已学习 = 1;
  static readonly Index_不可学习 = 2;
  private readonly ui = parts(this, '通用/通用_icon_学习机');

  /** `slots`: the slots that the machine's skill takes, each with the skill's type. */
  private setBasic(name: string, count: number, itemId: number, slots: readonly number[] = []): void {
    const item = this.ui.com_icon;
    this.tooltipText = String(itemId);
    this.title = name;
    item.initByIdNum(itemId, count);
    item.ShowInfo(false);
    this.ui.ctrl.red.setPage(0);
    this.ui.ctrl.showLabel.setPage(false);
    this.ui.list_slot.fill(slots, typeProvider);
  }
  override Init({ id, name, count, isNew }: BagCellEntry): void {
    this.setBasic(name, count, id);
    this.ui.ctrl.red.setPage(isNew ? 1 : 0);
  }
  /** Shows a machine without a number. */
  InitRest(itemId: number, name: string): void {
    this.setBasic(name, 0, itemId);
  }
  /** `state` tells whether a pet can learn the machine's skill (`Index_…`). The cell also shows the slots that the skill takes. */
  initByICost({ id, num }: CostEntry, state: 0 | 1 | 2): void {
    const skill = getSkillInfoByStudyId(id);
    this.setBasic(getName(id) ?? '', num, id, skill && Array<number>(skill.info.SkillMosaicCost).fill(skill.skillTypeId));
    if (!num) this.ui.com_icon.title = '';
    this.ui.ctrl.showLabel.setPage(true);
    this.ui.ctrl.state.setPage(state);
  }
}
