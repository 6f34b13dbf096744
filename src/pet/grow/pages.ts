import type { UI_背包_精灵 } from './hub.ts';
import type { UI_背包_精灵培养 } from './old-hub.ts';

/** A page of a pet window. It is created with the window (its hub) and finds its controls there. */
export interface PetPage {
  /** Called when the page is opened, or when another pet is shown on it. */
  refreshUI(): void;
  /** Called when the shown pet has become stronger. */
  showNewAddAttr?(): void;
  /** Called when the server has sent pets or items while the page is open. */
  onPetChanged?(): void;
  /** Called for the older window's own buttons: `onPolished` for a new roll, `onDiamondPolished` for the switch to pay with crystals. */
  onPolished?(): void;
  onDiamondPolished?(): void;
  /** Called when the window closes. */
  onDestroy?(): void;
}
type Pages<H> = Record<string, (hub: H) => PetPage>;

/** Pages of the new and of the older pet window. Key: name of the tab. Each feature adds its pages in its `init.ts`; a tab without a page is empty. */
export const pages: { new: Pages<UI_背包_精灵>; old: Pages<UI_背包_精灵培养> } = { new: {}, old: {} };

export function registerPages(family: { new?: Pages<UI_背包_精灵>; old?: Pages<UI_背包_精灵培养> }): void {
  Object.assign(pages.new, family.new);
  Object.assign(pages.old, family.old);
}
