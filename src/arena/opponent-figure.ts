import { getRoleMode } from '@/config/queries/modes/modes.ts';
import type { UIObject } from '@/platform/ui/index.ts';
import { showFigure } from '@/ui/figures/show-figure.ts';

/** Shows the figure of an opponent. It wears a standard suit, because the server sends only the opponent's sex. */
export function showOpponentFigure(place: UIObject, sex: number | undefined): void {
  const suit = sex === undefined ? 0 : (getRoleMode(sex)?.Rolesuitid ?? 0);
  showFigure(place, { HeadImage: suit, BodyImage: suit, FootImage: suit });
}
