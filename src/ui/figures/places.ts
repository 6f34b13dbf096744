import type { UIObject } from '@/platform/ui/object.ts';

interface Figure {
  /** Whether the figure is shown or still loading. */
  readonly isAlive: boolean;
  disponse(): void;
}

/** The figure in each component that shows one, with a text that tells figures apart. */
const figures = new WeakMap<UIObject, { look: string; figure: Figure }>();

/**
 * Puts a figure into a component, in which it replaces the one before. If that has the same look, it stays and is returned: a window that is
 * drawn again mustn't start its animations anew. The figure ends with the component, or with `clearFigure`.
 */
export function placeFigure<F extends Figure>(place: UIObject, look: string, create: () => F): F {
  const before = figures.get(place);
  if (before?.look === look && before.figure.isAlive) return before.figure as F;
  before?.figure.disponse();
  const figure = create();
  figures.set(place, { look, figure });
  return figure;
}
export function clearFigure(place: UIObject): void {
  figures.get(place)?.figure.disponse();
  figures.delete(place);
}
