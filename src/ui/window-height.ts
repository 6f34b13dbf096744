import { updateTimer } from '@/platform/timer.ts';
import { type UIComponent, UIList } from '@/platform/ui/index.ts';

const LEAST = 320;
const EDGE = 24;

/** A window with few rows is no higher than they are: the designed height is its largest. `moved` puts it in its place again. */
export class WindowHeight {
  private readonly spare = new Map<UIList, number>();

  constructor(private readonly view: UIComponent, moved: () => void) {
    view.onDispose(() => updateTimer.clearAll(this));
    for (const pin of view.pinned ?? []) {
      const list = pin.target;
      if (pin.side !== 'height' || !(list instanceof UIList) || list.parent !== view) continue;
      const designed = list.height;
      list.rowsMeasured = (height) => {
        const spare = Math.max(0, Math.floor(designed - height));
        if (this.spare.get(list) === spare) return;
        this.spare.set(list, spare);
        // Later: who fills a list often turns pages after it, and what they hide needs no room.
        updateTimer.callLater(this, moved);
      };
    }
  }

  get wanted(): number {
    const { view } = this, { sourceHeight } = view;
    const spares = [...this.spare].filter(([list]) => list.shown).map(([, spare]) => spare);
    if (!spares.length) return sourceHeight;
    const low = view.pinned!.filter(({ side, target }) => (side === 'bottom' || side === 'height') && target.shown && target.name !== 'frame');
    const below = low.map(({ target }) => view.height - target.top - target.height);
    return Math.max(Math.min(LEAST, sourceHeight), sourceHeight - Math.min(...spares) - Math.max(0, Math.min(...below) - EDGE));
  }
}
