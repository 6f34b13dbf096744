import type { S2C_ShopRefreshType } from '@proto';

export class ShopData {
  /** Scroll position of the list of goods, from 0 to 1, when the player last tapped an entry. */
  preListItemPosition = 0;
  redSystemData: S2C_ShopRefreshType | null = null;
  private selectedTab: number | null = null;

  get selectedIndex(): number | null {
    return this.selectedTab;
  }
  set selectedIndex(index: number | null) {
    if (index !== this.selectedTab) this.preListItemPosition = 0;
    this.selectedTab = index;
  }

  updateNoteState(message: S2C_ShopRefreshType): void {
    this.redSystemData = message;
  }
}
