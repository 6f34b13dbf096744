import { ConfigHelper } from '@/framework/config-helper.ts';
import { parts, UILabel } from '@/platform/ui/index.ts';

const MEDAL_COUNT = 3;

/** Badge for a rank: a medal, a number, or a range of ranks. */
export class VT_通用_排名 extends UILabel {
  private readonly ui = parts(this, '通用/label_排名');

  SetRank(rank: number): void {
    if (rank <= MEDAL_COUNT) return this.ui.ctrl.rank.setPage(rank - 1);
    this.showText(String(rank), true);
  }
  /** If `last` is 0, the range has no end. */
  SetRankRange(first: number, last: number): void {
    if (first === last) return this.SetRank(first);
    this.showText(ConfigHelper.getClientTip('排行榜名次').replace('{min=}', String(first)).replace('{max=}', last > 0 ? String(last) : ''), false);
  }
  private showText(text: string, isNumber: boolean): void {
    this.ui.ctrl.rank.setPage(MEDAL_COUNT);
    this.ui.ctrl.onlyNum.setPage(isNumber);
    this.title = text;
  }
}
