import { PetGifAlign } from '@/framework/constants.ts';
import { Handler } from '@/platform/handler.ts';
import type { UIObject } from '@/platform/ui/object.ts';
import { GifPet } from './GifPet.ts';

/** The largest scale up to the wanted one at which the pet stays below a height. A texel of the sheets is three pixels: thirds keep it even. */
function fitting(pet: GifPet, scale: number, room: number): number {
  const { height, sprites } = pet.meta!, tall = height * pet.privot_y - Math.min(...sprites.map(({ offsety }) => offsety));
  return Math.min(scale, Math.max(1, Math.floor((3 * room) / tall) / 3));
}

/**
 * Shows a pet's animation in a component, standing on its lower edge or in its middle. Who fills the component again disposes of the answer first.
 * With `room` the largest creatures are drawn smaller, so that they don't grow over what stands above.
 */
export function setPetGif2Loader(com: UIObject, id: number, scale = 1, align: PetGifAlign = PetGifAlign.bottom, black = false, back = false, room = Infinity): GifPet {
  const pet = new GifPet(back ? `${id}_b` : String(id));
  const show = () => {
    if (com.isDisposed) return pet.disponse();
    const y = align === PetGifAlign.bottom ? com.height : com.height / 2;
    pet.addToUI(com, { x: com.width / 2, y }).setScale(fitting(pet, scale, room)).setSpriteIndex(0).startAutoAnimationPlay();
    if (black) pet.turnBlack();
  };
  pet.startInitAsync(Handler.create(null, show));
  return pet;
}
