import { data } from '@/data/index.ts';
import type { Controller, UIList, UIObject } from '@/platform/ui/index.ts';
import type { VT_通用_战报 } from '../play/report-line.ts';

/** Scroll position (0 top, 1 bottom) from which on the player counts as reading the newest lines. */
const END_THRESHOLD = 0.9;

/** The battle's log. It follows the newest line until the player scrolls back to read. */
export class BattleLog {
  /** True until the list has scrolled for the first time. Until then, being at the top doesn't mean that the player has scrolled back. */
  private isFirstToEnd = true;

  constructor(private readonly list: UIList<VT_通用_战报>, toEnd: UIObject, private readonly showEndBtn: Controller<'true' | 'false'>) {
    list.setItemRenderer(this, (index: number, row: VT_通用_战报) => {
      // The next battle starts a new log while this list still has the rows of the previous one. A change of the screen's size draws them again.
      const line = data().battleData.GetReports()[index];
      if (line) row.init(line);
    });
    list.setVirtual();
    toEnd.onClick(this, () => {
      showEndBtn.setPage(false);
      list.scroll!.scrollToBottom(true);
    });
  }

  clear(): void {
    this.isFirstToEnd = true;
    this.list.numItems = 0;
  }
  /** Called when the list's height has changed. */
  onResize(): void {
    if (this.showEndBtn.selectedPage === 'false') this.list.scroll!.scrollToBottom();
  }
  refresh(force = false): void {
    const { list } = this, { fractionY, isMoving, isScrolledByPlayer } = list.scroll!;
    // `isMoving`: new lines can arrive while the list is still gliding to the previous one.
    const follows = force || (!isScrolledByPlayer && (isMoving || fractionY >= END_THRESHOLD || (fractionY <= 0 && (!list.numItems || this.isFirstToEnd))));
    list.numItems = data().battleData.GetReports().length;
    if (follows && fractionY > 0) this.isFirstToEnd = false;
    if (follows && list.numItems) list.scrollToView(list.numItems - 1, true);
    this.showEndBtn.setPage(!follows);
  }
}
