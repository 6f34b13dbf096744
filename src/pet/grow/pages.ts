import type { UI_背包_精灵 } from './hub.ts';
import type { UI_背包_精灵培养 } from './old-hub.ts';

/** One page of a pet window. It finds its controls in the hub that it is made with. */
export interface PetPage {
  /** The page is opened, or another pet shown on it. */
  refreshUI(): void;
  /** The pet that is shown has become stronger. */
  showNewAddAttr?(): void;
  /** The server has sent the pet that is shown, or items, while the page is open. */
  onPetChanged?(): void;
  /** The old hub's own re-roll button, and its choice to pay with crystals. */
  onPolished?(): void;
  onDiamondPolished?(): void;
  /** Its hub ends. */
  onDestroy?(): void;
}
type Pages<H> = Record<string, (hub: H) => PetPage>;

/** By the names of the tabs. Whoever builds a page adds it in its `init.ts`; a tab without one stays empty. */
export const pages: { new: Pages<UI_背包_精灵>; old: Pages<UI_背包_精灵培养> } = { new: {}, old: {} };

export function registerPages(family: { new?: Pages<UI_背包_精灵>; old?: Pages<UI_背包_精灵培养> }): void {
  Object.assign(pages.new, family.new);
  Object.assign(pages.old, family.old);
}
