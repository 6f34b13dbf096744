import { PetGifAlign } from '@/framework/constants.ts';
import { Handler } from '@/platform/handler.ts';
import type { UIObject } from '@/platform/ui/object.ts';
import { GifPet } from './GifPet.ts';

/** Shows a pet's animation in a component, standing on its lower edge or in its middle. Who fills the component again disposes of the answer first. */
export function setPetGif2Loader(com: UIObject, id: number, scale = 1, align: PetGifAlign = PetGifAlign.bottom, black = false, back = false): GifPet {
  const pet = new GifPet(back ? `${id}_b` : String(id));
  const show = () => {
    if (com.isDisposed) return pet.disponse();
    const y = align === PetGifAlign.bottom ? com.height : com.height / 2;
    pet.addToUI(com, { x: com.width / 2, y }).setScale(scale).setSpriteIndex(0).startAutoAnimationPlay();
    if (black) pet.turnBlack();
  };
  pet.startInitAsync(Handler.create(null, show));
  return pet;
}
