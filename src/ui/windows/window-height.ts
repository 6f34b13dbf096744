import { updateTimer } from '@/platform/timer.ts';
import { UIComponent, UIList } from '@/platform/ui/index.ts';

const MIN_HEIGHT = 320;
const BOTTOM_MARGIN = 24;

/**
 * Makes a window with few rows or lines only as high as they need; its designed height is the maximum. `onHeightChange` is called when the height changes
 * and has to place the window again. While the window is open it only grows, so that tabs don't move away under the finger.
 */
export class WindowHeight {
  private readonly spareHeights = new Map<UIComponent, number>();
  private reachedHeight = 0;

  constructor(private readonly view: UIComponent, onHeightChange: () => void) {
    view.onDispose(() => updateTimer.clearAll(this));
    for (const pages of view.controllers) pages.onChange(this, () => this.spareHeights.size && updateTimer.callLater(this, onHeightChange));
    for (const pin of view.attachedPins ?? []) {
      const part = pin.target;
      if (pin.side !== 'height' || !(part instanceof UIComponent) || part.parent !== view) continue;
      const designed = part.height;
      const measured = (height: number) => {
        const spare = Math.max(0, Math.floor(designed - height));
        if (this.spareHeights.get(part) === spare) return;
        this.spareHeights.set(part, spare);
        // Delayed, because windows often change pages after filling a list, and hidden parts need no room.
        updateTimer.callLater(this, onHeightChange);
      };
      if (part instanceof UIList) part.onRowsMeasured = measured;
      else if (part.scrollPane) for (const text of part.children) text.on('size', this, () => measured(text.top + text.height));
    }
  }

  get neededHeight(): number {
    const { view } = this, { sourceHeight } = view;
    const spares = [...this.spareHeights].filter(([list]) => list.isShown).map(([, spare]) => spare);
    if (!spares.length) return sourceHeight;
    const low = view.attachedPins!.filter(({ side, target }) => (side === 'bottom' || side === 'height') && target.isShown && target.name !== 'frame');
    const below = low.map(({ target }) => view.height - target.top - target.height);
    return (this.reachedHeight = Math.max(this.reachedHeight, Math.min(MIN_HEIGHT, sourceHeight), sourceHeight - Math.min(...spares) - Math.max(0, Math.min(...below) - BOTTOM_MARGIN)));
  }
}
