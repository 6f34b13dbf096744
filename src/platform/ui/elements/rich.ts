/*
 * Turns markup into styled runs and finds the link under a point. `getLinkAt` serves both the hit
 * test, so that links take taps, and the click, which raises the event.
 */
import { UIEvent } from '../event.ts';
import { parseMarkup, type Run, type Style } from '../letters/markup.ts';
import { toReadableColor } from '../letters/readable.ts';
import type { UIObject } from '../object.ts';
import { getAlignFactor } from '../lists/rows.ts';
import { UIText } from './text.ts';

/** Text with markup. A tap on a link raises `link` with its address as the event's data. */
export class UIRichText extends UIText {
  protected override createRuns(text: string, style: Style): Run[] {
    return parseMarkup(text, style).map((run) => {
      const color = toReadableColor(run.style.color, style.color);
      // Runs whose colour needs no change are passed on as they are; the others are copied.
      return color === run.style.color ? run : { ...run, style: { ...run.style, color } };
    });
  }

  override hitTest(x: number, y: number): UIObject | null {
    return this.getLinkAt(x, y) ? this : super.hitTest(x, y);
  }
  override get letsTapsThrough(): boolean {
    return false;
  }

  getLinkAt(x: number, y: number): string {
    const top = this.getTextTop();
    for (const line of this.layout.lines) {
      if (y < top + line.y || y >= top + line.y + line.height) continue;
      // Each line is aligned by itself, and its pieces count from its left edge: with a factor of
      // 0.5, a line of 60 in a width of 100 begins at 20.
      const left = (this.width - line.width) * getAlignFactor(this.align);
      return line.pieces.find((p) => x >= left + p.x && x < left + p.x + p.width)?.style.link ?? '';
    }
    return '';
  }

  protected override handleClick(event: UIEvent): void {
    const at = this.stageToLocal(event.x, event.y);
    const link = this.getLinkAt(at.x, at.y).trim();
    if (link) this.bubble(new UIEvent('link', this, event.x, event.y, link));
    super.handleClick(event);
  }
}
