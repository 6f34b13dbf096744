import type { S2C_GlobalRank } from '@proto';
import { Win } from '@/ui/index.ts';

/** A ranking by points: of the league with its sections, of the catching contest without. */
export class UI_通用_排行榜竞技场 extends Win('通用/通用_排行榜竞技场') {
  override configRes = ['item', 'pvpScoresection'];

  override onAwake(): void {
    super.onAwake();
    this.ui.items.setVirtual();
  }
  override onShow(board: S2C_GlobalRank, showSections: boolean): void {
    const { items, my, ctrl } = this.ui;
    items.fill(board.PlayerList, (row, record, i) => {
      row.refreshRankItem(record, showSections);
      row.setBgColor(i);
    });
    my.RefreshByGlobalRankData(board, showSections);
    ctrl.isEmpty.turn(!board.PlayerList.length);
  }
}
