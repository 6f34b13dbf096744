import { getRoleMode } from '@/config/queries/modes/modes.ts';
import type { UIObject } from '@/platform/ui/index.ts';
import type { Character2D } from '@/ui/figures/index.ts';
import { showFigure } from '@/ui/figures/show-figure.ts';

/** Figure of an opponent. It wears a standard suit, because the server sends only the opponent's sex. */
export class OpponentFigure {
  private figure: Character2D | null = null;
  private sex: number | undefined;

  show(place: UIObject, sex: number | undefined): void {
    if (sex === this.sex) return;
    this.sex = sex;
    this.figure?.disponse();
    const suit = sex === undefined ? 0 : (getRoleMode(sex)?.Rolesuitid ?? 0);
    this.figure = showFigure(place, { HeadImage: suit, BodyImage: suit, FootImage: suit });
  }
}
