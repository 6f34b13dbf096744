import { UIEvent } from '../event.ts';
import { markupRuns, type Run, type Style } from '../letters/markup.ts';
import { readable } from '../letters/readable.ts';
import type { UIObject } from '../object.ts';
import { share } from '../lists/rows.ts';
import { UIText } from './text.ts';

/** Text with markup. A tap on a link raises `link` with its address as the event's data. */
export class UIRichText extends UIText {
  protected override runs(text: string, style: Style): Run[] {
    return markupRuns(text, style).map((run) => {
      const color = readable(run.style.color, style.color);
      return color === run.style.color ? run : { ...run, style: { ...run.style, color } };
    });
  }

  override hitTest(x: number, y: number): UIObject | null {
    return this.linkAt(x, y) ? this : super.hitTest(x, y);
  }
  override get soft(): boolean {
    return false;
  }

  linkAt(x: number, y: number): string {
    const top = this.textTop();
    for (const line of this.layout.lines) {
      if (y < top + line.y || y >= top + line.y + line.height) continue;
      const left = (this.width - line.width) * share(this.align);
      return line.pieces.find((p) => x >= left + p.x && x < left + p.x + p.width)?.style.link ?? '';
    }
    return '';
  }

  protected override clicked(event: UIEvent): void {
    const at = this.stageToLocal(event.x, event.y);
    const link = this.linkAt(at.x, at.y).trim();
    if (link) this.bubble(new UIEvent('link', this, event.x, event.y, link));
    super.clicked(event);
  }
}
