import { updateTimer } from '@/platform/timer.ts';
import { UIComponent, UIList } from '@/platform/ui/index.ts';

const LEAST = 320;
const EDGE = 24;

/**
 * Makes a window with few rows or lines only as high as they need; its designed height is the maximum. `moved` is called when the height changes
 * and has to place the window again. While the window is open it only grows, so that tabs don't move away under the finger.
 */
export class WindowHeight {
  private readonly spare = new Map<UIComponent, number>();
  private reached = 0;

  constructor(private readonly view: UIComponent, moved: () => void) {
    view.onDispose(() => updateTimer.clearAll(this));
    for (const pages of view.controllers) pages.onChange(this, () => this.spare.size && updateTimer.callLater(this, moved));
    for (const pin of view.pinned ?? []) {
      const part = pin.target;
      if (pin.side !== 'height' || !(part instanceof UIComponent) || part.parent !== view) continue;
      const designed = part.height;
      const measured = (height: number) => {
        const spare = Math.max(0, Math.floor(designed - height));
        if (this.spare.get(part) === spare) return;
        this.spare.set(part, spare);
        // Delayed, because windows often change pages after filling a list, and hidden parts need no room.
        updateTimer.callLater(this, moved);
      };
      if (part instanceof UIList) part.rowsMeasured = measured;
      else if (part.pane) for (const text of part.children) text.on('size', this, () => measured(text.top + text.height));
    }
  }

  get wanted(): number {
    const { view } = this, { sourceHeight } = view;
    const spares = [...this.spare].filter(([list]) => list.shown).map(([, spare]) => spare);
    if (!spares.length) return sourceHeight;
    const low = view.pinned!.filter(({ side, target }) => (side === 'bottom' || side === 'height') && target.shown && target.name !== 'frame');
    const below = low.map(({ target }) => view.height - target.top - target.height);
    return (this.reached = Math.max(this.reached, Math.min(LEAST, sourceHeight), sourceHeight - Math.min(...spares) - Math.max(0, Math.min(...below) - EDGE)));
  }
}
