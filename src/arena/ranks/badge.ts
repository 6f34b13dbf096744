import { ConfigHelper } from '@/framework/config-helper.ts';
import { parts, UILabel } from '@/platform/ui/index.ts';

const MEDALS = 3;

/** Badge for a rank: a medal, a number, or a range of ranks. */
export class VT_通用_排名 extends UILabel {
  private readonly ui = parts(this, '通用/label_排名');

  SetRank(rank: number): void {
    if (rank <= MEDALS) return this.ui.ctrl.rank.turn(rank - 1);
    this.write(String(rank), true);
  }
  /** If `last` is 0, the range has no end. */
  SetRankRange(first: number, last: number): void {
    if (first === last) return this.SetRank(first);
    this.write(ConfigHelper.getClientTip('排行榜名次').replace('{min=}', String(first)).replace('{max=}', last > 0 ? String(last) : ''), false);
  }
  private write(text: string, isNumber: boolean): void {
    this.ui.ctrl.rank.turn(MEDALS);
    this.ui.ctrl.onlyNum.turn(isNumber);
    this.title = text;
  }
}
