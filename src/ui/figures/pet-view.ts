import { PetGifAlign } from '@/framework/constants.ts';
import { Handler } from '@/platform/handler.ts';
import type { UIObject } from '@/platform/ui/object.ts';
import { GifPet } from './GifPet.ts';
import { placeFigure } from './places.ts';

/**
 * Returns the wanted scale, or a smaller one (but at least 1) if the pet would be higher than `room`. The smaller scale is a multiple of 1/3:
 * the dots of the pixel art are three pixels wide in the sheet, so they still cover whole pixels.
 */
function getFittingScale(pet: GifPet, scale: number, room: number): number {
  const { height, sprites } = pet.meta!, tall = height * pet.privot_y - Math.min(...sprites.map(({ offsety }) => offsety));
  return Math.min(scale, Math.max(1, Math.floor((3 * room) / tall) / 3));
}

/**
 * Shows a pet's animation in a component, standing on its lower edge or in its middle. It replaces the one before; an equal one goes on.
 * `room` is the height that the pet may take: the largest creatures are drawn smaller, so that they don't cover what lies above.
 */
export function setPetGif2Loader(com: UIObject, id: number, scale = 1, align: PetGifAlign = PetGifAlign.bottom, black = false, back = false, room = Infinity): GifPet {
  return placeFigure(com, [id, scale, align, black, back, room].join(), () => {
    const pet = new GifPet(back ? `${id}_b` : String(id));
    const show = () => {
      if (com.isDisposed) return pet.disponse();
      const y = align === PetGifAlign.bottom ? com.height : com.height / 2;
      pet.addToUI(com, { x: com.width / 2, y }).setScale(getFittingScale(pet, scale, room)).setSpriteIndex(0).startAutoAnimationPlay();
      if (black) pet.turnBlack();
    };
    pet.startInitAsync(Handler.create(null, show));
    return pet;
  });
}
