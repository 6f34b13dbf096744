import type { PlayerMapImage } from '@proto';
import type { UIObject } from '@/platform/ui/index.ts';
import { Character2D, CharacterDirection } from '@/ui/figures/index.ts';

const FIGURE_SCALE = 2.5;

/** Shows a player's map figure, standing in the middle of the component's lower edge. The caller has to dispose of it. */
export function showFigure(place: UIObject, look: PlayerMapImage | null | undefined): Character2D | null {
  if (!look?.HeadImage) return null;
  const at = { x: place.width / 2, y: place.height };
  return new Character2D().init(look.HeadImage, look.BodyImage, look.FootImage).addToUI(place, at).setScale(FIGURE_SCALE).setDirection(CharacterDirection.Down).startAutoAnimationPlay();
}
