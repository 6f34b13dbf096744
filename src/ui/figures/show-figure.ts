import type { PlayerMapImage } from '@proto';
import type { UIObject } from '@/platform/ui/index.ts';
import { Character2D, CharacterDirection } from '@/ui/figures/index.ts';
import { clearFigure, placeFigure } from './places.ts';

const FIGURE_SCALE = 2.5;

/** Shows a player's map figure, standing in the middle of the component's lower edge, in place of the one before. */
export function showFigure(place: UIObject, look: PlayerMapImage | null | undefined, scale = FIGURE_SCALE): void {
  const { HeadImage = 0, BodyImage = 0, FootImage = 0 } = look ?? {}, at = { x: place.width / 2, y: place.height };
  if (!HeadImage) return clearFigure(place);
  placeFigure(place, [HeadImage, BodyImage, FootImage].join(), () =>
    new Character2D().init(HeadImage, BodyImage, FootImage).addToUI(place, at).setScale(scale).setDirection(CharacterDirection.Down).startAutoAnimationPlay());
}
