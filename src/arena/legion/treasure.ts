/*
 * Lists the shares of the treasure by range of ranks. They are computed once when the window is
 * shown, so later changes to the treasure or the number of players don't appear until it is shown
 * again.
 */
import { splitTreasure } from '@/config/queries/modes/arena.ts';
import { data } from '@/data/index.ts';
import { parts } from '@/platform/ui/index.ts';
import { Win } from '@/ui/index.ts';

/** Shows how the treasure would be shared among the players who take part at the moment. */
export class UI_军团_夺宝奖励 extends Win('军团对战/军团_夺宝奖励') {
  override dependencies = ['comm'];
  override configRes = ['legionTreasureSharePercent'];

  override onShow(): void {
    const { pvpData } = data(), shares = splitTreasure(pvpData.getPvpLegionTreasureSize(), pvpData.pvpLegionTeamInfo?.JoinPlayerCount ?? 0);
    this.ui.items.setVirtual();
    this.ui.items.fill(shares, (row, { first, last, percent, amount }, i) => {
      const { rank, title, num, ctrl } = parts(row);
      rank.SetRankRange(first, last);
      title.setVars({ count: percent.toFixed(2) });
      num.text = String(amount);
      ctrl.bgColor.setPage(i % 2);
      // A share for a single rank, such as 1 to 1, is yellow; one for several, such as 4 to 10, is
      // black.
      ctrl.color.setPage(first === last ? 'yellow' : 'black');
    });
  }
}
