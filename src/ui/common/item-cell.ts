/*
 * Draws items with their counts in cells, mostly by switching pages of named controllers. `Init`,
 * `initByIdNum` and `initByIcost` all lead to `fill`, which has `setBasic` set the icon, count,
 * size and rarity, then sets the name and whether a tap opens the details. `ShowInfo` and the
 * calls that change the name belong after a fill, because each fill overwrites both.
 */
import type { RewardItem } from '@proto';
import type { CostEntry } from '@/config/queries/costs.ts';
import { GetJsonInfo } from '@/config/GetJsonInfo.ts';
import { PropSubClassify } from '@/config/enums.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { type UILabel, UIButton } from '@/platform/ui/index.ts';
import { turn } from '../presenters/host.ts';
import { showItem } from '../roads/items.ts';

/** One entry of a bag, as far as a cell shows it. */
export interface BagItem {
  id: number;
  count: number;
  isNew?: boolean;
  /** Guid of the pet that wears it. */
  usePetId?: string;
}

/** A row or cell that is filled from a record. Lists reuse them: each fill sets everything it shows. */
export class BaseVT extends UIButton {
  Init(_record: unknown): void {
    console.log('执行了父类');
  }
  /** Whether a tap opens the details. */
  ShowInfo(_on = false): void {}
}

export class VT_通用 extends BaseVT {
  itemId = 0;
  itemCount = 0;

  setBasic(itemId: number, count: number): void {
    this.itemId = itemId;
    this.itemCount = count;
    const num = this.getChild('num');
    // A count of 0 leaves the number blank, which lets callers show an item without an amount.
    if (num) num.text = count ? GetJsonInfo.unitConversion(count) : '';
    this.icon = GetJsonInfo.getIconUrlById(itemId);
  }
}

const PET_PIECES = 1;

/** An item with its count: the cell that every feature shows items with. */
export class VT_背包_道具 extends VT_通用 {
  private showInfo = false;

  override constructFromXML(): void {
    super.constructFromXML();
    // Registered once for the cell's lifetime. Later fills change only the fields that the handler
    // reads, so a reused cell doesn't collect listeners.
    this.onClick(this, this.openDetails);
  }

  private openDetails(): void {
    // Details open only while `isGet` is on its first page. A cell without that controller doesn't
    // open them at all.
    if (this.showInfo && this.getController('isGet')?.selectedIndex === 0) showItem(this.itemId, this.itemCount);
  }

  override setBasic(itemId: number, count: number): void {
    super.setBasic(itemId, count);
    const row = GetJsonInfo.getItemInfo(itemId);
    this.tooltips = String(itemId);
    // Pets and pieces of the subclass `PET_PIECES` get size page 1, everything else page 0,
    // including an id without a row.
    turn(this, 'ctrl_size', row?.Classify === ItemClassify.PET || (row?.Classify === ItemClassify.PIECES && row.SubClassify === PET_PIECES) ? 1 : 0);
    if (!row) return;
    turn(this, 'ctrl_showLable', row.Label ? 1 : 0);
    const label = this.getChild('label') as UILabel | null;
    if (label && row.Label) label.title = String(row.Label);
    turn(this, 'ctrl_rarity', row.Rarity);
  }

  /** A bag entry, or a reward, whose tap opens the details. */
  override Init(entry: BagItem | RewardItem): void {
    // Undoes `setEmpty` from an earlier use of the cell.
    turn(this, 'empty', 'false');
    turn(this, 'arm', 0);
    // Only rewards have the field `ItemId`, so it tells the two kinds of record apart. Rewards
    // open their details on a tap; bag entries don't until `ShowInfo(true)` is called.
    if ('ItemId' in entry) {
      turn(this, 'red', 0);
      return this.fill(entry.ItemId, entry.ItemNum, true);
    }
    this.fill(entry.id, entry.count, false);
    turn(this, 'red', entry.isNew ? 1 : 0);
    const row = GetJsonInfo.getItemInfo(entry.id);
    // The length check rules out both an empty guid and '0', which stands for no wearer: '0' has
    // length 1, so the stone doesn't count as worn.
    const worn = (entry.usePetId?.length ?? 0) > 1 && row?.Classify === ItemClassify.PROP && row.SubClassify === PropSubClassify.MEGA;
    if (!worn) return;
    turn(this, 'arm', 1);
    turn(this, 'showName', 0);
  }
  initByIdNum(itemId: number, count: number): void {
    this.fill(itemId, count, true);
  }
  initByIcost({ id, num }: CostEntry): void {
    this.fill(id, num, true);
  }

  private fill(itemId: number, count: number, showInfo: boolean): void {
    this.setBasic(itemId, count);
    // Comes from the caller on each fill, so an earlier `ShowInfo` doesn't outlast the reuse of
    // the cell.
    this.showInfo = showInfo;
    const row = GetJsonInfo.getItemInfo(itemId);
    this.title = row?.Name ?? '';
    turn(this, 'showPieces', row?.Classify === ItemClassify.PIECES);
    if (row) turn(this, 'shiny', row.Shiny);
  }

  override ShowInfo(on = false): void {
    this.showInfo = on;
  }
  showName(itemId?: number): void {
    if (itemId) this.title = GetJsonInfo.getName(itemId) ?? '';
    // A worn stone keeps its name hidden even when the caller asks for it; `showOther` makes no
    // such exception.
    if (this.getController('arm')?.selectedIndex === 1) turn(this, 'showName', 0);
    else turn(this, 'showName', 'true');
  }
  showOther(highlight: boolean, showName: boolean, itemId?: number): void {
    turn(this, 'showSelectedBox', highlight);
    turn(this, 'showName', showName);
    if (itemId) this.title = GetJsonInfo.getName(itemId) ?? '';
  }
  showSelected(): void {
    turn(this, 'showSelectedBox', 'true');
  }
  showCanGet(on: boolean): void {
    turn(this, 'canGet', on);
    turn(this, 'button', 1);
  }
  nameColor2White(): void {
    turn(this, 'nameColor', '白色');
  }
  setEmpty(): void {
    turn(this, 'empty', 'true');
  }
  showSelect(on: boolean): void {
    turn(this, 'choose', on);
  }
  showGaiLvUp(on: boolean): void {
    turn(this, 'gailv', on);
  }
}
