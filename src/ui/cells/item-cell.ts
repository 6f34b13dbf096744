import type { RewardItem } from '@proto';
import type { CostEntry } from '@/config/queries/costs.ts';
import { PropSubClassify } from '@/config/enums.ts';
import { unitConversion } from '@/config/queries/formats.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { getItemInfo, getName } from '@/config/queries/items.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { parts, UIButton } from '@/platform/ui/index.ts';
import { showItem } from '../navigation/items.ts';

/** The fields of a bag entry that a cell shows. */
export interface BagItem {
  id: number;
  count: number;
  isNew?: boolean;
  /** Guid of the pet that wears the item. */
  usePetId?: string;
}

/** Base of cells and rows that are filled from a record. Lists reuse them, so `Init` has to set everything that the cell shows. */
export class BaseVT extends UIButton {
  Init(_record: unknown): void {
    console.log('执行了父类');
  }
  /** Overridden by cells that show an item: sets whether a tap opens the item's details. */
  ShowInfo(_on = false): void {}
}

class VT_通用 extends BaseVT {
  itemId = 0;
  itemCount = 0;

  setBasic(itemId: number, count: number): void {
    this.itemId = itemId;
    this.itemCount = count;
    const num = this.getChild('num');
    if (num) num.text = count ? unitConversion(count) : '';
    this.icon = getIconUrlById(itemId);
  }
}

const PET_PIECES_SUBCLASS = 1;

/** The cell in which all features show an item and its count. */
export class VT_背包_道具 extends VT_通用 {
  private readonly ui = parts(this, '通用/通用_icon_道具');
  private showInfo = false;

  override constructFromXML(): void {
    super.constructFromXML();
    this.onClick(this, this.openDetails);
  }

  private openDetails(): void {
    if (this.showInfo && this.ui.ctrl.isGet.selectedIndex === 0) showItem(this.itemId, this.itemCount);
  }

  override setBasic(itemId: number, count: number): void {
    super.setBasic(itemId, count);
    const row = getItemInfo(itemId);
    this.tooltipText = String(itemId);
    this.ui.ctrl.ctrl_size.setPage(row?.Classify === ItemClassify.PET || (row?.Classify === ItemClassify.PIECES && row.SubClassify === PET_PIECES_SUBCLASS) ? 1 : 0);
    this.ui.ctrl.ctrl_showLable.setPage(row?.Label ? 1 : 0);
    // Round cells have no label.
    if (row?.Label && this.ui.label) this.ui.label.title = String(row.Label);
    this.ui.ctrl.ctrl_rarity.setPage(row?.Rarity ?? 0);
  }

  /** Fills the cell from a bag entry or a reward. A tap opens the details of a reward, but not of a bag entry. */
  override Init(entry: BagItem | RewardItem): void {
    this.ui.ctrl.arm.setPage(0);
    if ('ItemId' in entry) {
      this.ui.ctrl.red.setPage(0);
      return this.fill(entry.ItemId, entry.ItemNum, true);
    }
    this.fill(entry.id, entry.count, false);
    this.ui.ctrl.red.setPage(entry.isNew ? 1 : 0);
    const row = getItemInfo(entry.id);
    const worn = (entry.usePetId?.length ?? 0) > 1 && row?.Classify === ItemClassify.PROP && row.SubClassify === PropSubClassify.MEGA;
    if (!worn) return;
    this.ui.ctrl.arm.setPage(1);
    this.ui.ctrl.showName.setPage(0);
  }
  initByIdNum(itemId: number, count: number): void {
    this.fill(itemId, count, true);
  }
  initByIcost({ id, num }: CostEntry): void {
    this.fill(id, num, true);
  }

  private fill(itemId: number, count: number, showInfo: boolean): void {
    this.setBasic(itemId, count);
    this.ui.ctrl.empty.setPage(false);
    this.showInfo = showInfo;
    const row = getItemInfo(itemId);
    this.title = row?.Name ?? '';
    this.ui.ctrl.showPieces.setPage(row?.Classify === ItemClassify.PIECES);
    this.ui.ctrl.shiny.setPage(row?.Shiny ?? 0);
  }

  override ShowInfo(on = false): void {
    this.showInfo = on;
  }
  showName(itemId?: number): void {
    if (itemId) this.title = getName(itemId) ?? '';
    if (this.ui.ctrl.arm.selectedIndex === 1) this.ui.ctrl.showName.setPage(0);
    else this.ui.ctrl.showName.setPage(true);
  }
  /** Shows or hides the frame of a chosen item, and the item's name. */
  showOther(highlight: boolean, showName: boolean, itemId?: number): void {
    this.ui.ctrl.showSelectedBox.setPage(highlight);
    this.ui.ctrl.showName.setPage(showName);
    if (itemId) this.title = getName(itemId) ?? '';
  }
  showSelected(): void {
    this.ui.ctrl.showSelectedBox.setPage(true);
  }
  /** Shows or hides the frame of a reward that can be claimed. */
  showCanGet(on: boolean): void {
    this.ui.ctrl.canGet.setPage(on);
    this.ui.ctrl.button.setPage(1);
  }
  nameColor2White(): void {
    this.ui.ctrl.nameColor.setPage('白色');
  }
  setEmpty(): void {
    this.ui.ctrl.empty.setPage(true);
  }
  /** Shows or hides the frame of a chosen item. `showSelected` and `showOther` switch a second frame that looks the same. */
  showSelect(on: boolean): void {
    this.ui.ctrl.choose.setPage(on);
  }
  /** Marks an item that is more likely to be drawn than usual. */
  showGaiLvUp(on: boolean): void {
    this.ui.ctrl.gailv.setPage(on);
  }
}
