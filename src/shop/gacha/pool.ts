/*
 * Groups a machine's prizes by rarity. The window builds one cell per rarity, and each cell sets
 * its own height from the number of prizes it gets.
 */
import { getGashaponPreview } from '@/config/queries/shop.ts';
import { GetExgashaponTable, type GashaponConfig } from '@/config/tables/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { Win } from '@/ui/index.ts';

const CHANCE_TIPS = ['超越+概率', '超越概率', '传说概率', '史诗概率', '稀有概率', '普通概率'];
const COLUMN_COUNT = 5;
const ROW_HEIGHT = 150;
const ONE_ROW_HEIGHT = 214;

/** Shows what can be won from a machine, the rarest first. */
export class UI_扭蛋机_奖池预览 extends Win('扭蛋机/扭蛋机_奖池预览') {
  override configRes = ['gashapon', 'exgashapon'];

  override onAwake(): void {
    super.onAwake();
    this.ui.list_chance.fill(CHANCE_TIPS, (line, key) => (line.title = ConfigHelper.getClientTip(key)));
  }
  override onShow(machine: number): void {
    // The set drops repeated rarities before the descending sort: qualities 3, 5, 3 give the
    // groups 5, 3.
    const pool = getGashaponPreview(machine) ?? [], rarities = [...new Set(pool.map((row) => row.Quality))].sort((a, b) => b - a);
    this.ui.list.fill(rarities, (cell, rarity) => cell.init(pool.filter((row) => row.Quality === rarity)));
  }
}

export class VT_扭蛋机_精灵列表 extends UIComponent {
  private readonly ui = parts(this, '扭蛋机/扭蛋机_精灵列表');

  init(rows: readonly GashaponConfig[]): void {
    const { rarity, list } = this.ui;
    rarity.setRarityId(rows[0]?.Quality ?? 1);
    // The base height already covers the first five prizes, and each further row started adds 150.
    // For 12 prizes, ceil(7 / 5) = 2, so 214 + 300 = 514; for 3 prizes the quotient rounds up to
    // zero, which leaves 214.
    this.height = ONE_ROW_HEIGHT + ROW_HEIGHT * Math.ceil((rows.length - COLUMN_COUNT) / COLUMN_COUNT);
    list.fill(rows, (cell, { ItemId }) => {
      cell.initByIdNum(ItemId, 1);
      cell.showName();
      cell.showGaiLvUp(GetExgashaponTable().Get_ItemId(ItemId)?.[0]?.Display === 1);
    });
  }
}
