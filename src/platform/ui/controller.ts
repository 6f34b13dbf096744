import { Listeners } from '../listeners.ts';
import { UIEvent, type Listener } from './event.ts';
import type { UIComponent } from './component.ts';

/** Notified of every page change of a controller, also of silent ones. Gears, buttons bound to a page and lists are followers. */
export interface PageFollower {
  onPageChanged(controller: Controller): void;
}

/**
 * Switches a component between named pages. The setter methods are silent; writing `selectedIndex` or `selectedPage`, or a tap, raises
 * the change event. Selecting the current page or one that doesn't exist does nothing.
 */
export class Controller<P extends string = string> {
  readonly pageNames: P[];
  previousIndex = -1;
  private index: number;
  private listeners: Listeners<'change'> | null = null;
  private followers: PageFollower[] = [];

  constructor(readonly parent: UIComponent, readonly name: string, pages: readonly string[], selected = 0) {
    this.pageNames = [...pages] as P[];
    this.index = this.pageNames.length ? selected : -1;
  }

  get pageCount(): number {
    return this.pageNames.length;
  }
  get selectedIndex(): number {
    return this.index;
  }
  set selectedIndex(index: number) {
    if (this.selectPage(index)) this.emitChange();
  }
  get selectedPage(): P {
    return this.pageNames[this.index] ?? ('' as P);
  }
  set selectedPage(name: P) {
    this.selectedIndex = this.indexOf(name);
  }
  get previousPage(): P {
    return this.pageNames[this.previousIndex] ?? ('' as P);
  }
  /** `setSelectedIndex`, `setSelectedPage`: select a page without raising the change event. */
  setSelectedIndex(index: number): void {
    this.selectPage(index);
  }
  setSelectedPage(name: P): void {
    this.selectPage(this.indexOf(name));
  }
  /** Selects a page by index or name without raising the change event. A boolean selects the page named `true` or `false`. */
  setPage(page: P | number | (Extract<P, 'true' | 'false'> extends never ? never : boolean)): void {
    this.selectPage(typeof page === 'number' ? page : this.indexOf(page));
  }
  hasPage(name: string): boolean {
    return this.indexOf(name) >= 0;
  }
  indexOf(name: string | number | boolean): number {
    return this.pageNames.indexOf(String(name) as P);
  }

  onChange(owner: unknown, fn: Listener, args: readonly unknown[] = []): void {
    (this.listeners ??= new Listeners()).on('change', owner, fn, args);
  }

  follow(follower: PageFollower): void {
    if (!this.followers.includes(follower)) this.followers.push(follower);
  }
  unfollow(follower: PageFollower): void {
    this.followers = this.followers.filter((f) => f !== follower);
  }
  dispose(): void {
    this.listeners = null;
    this.followers = [];
  }

  private selectPage(index: number): boolean {
    if (index === this.index || !(index in this.pageNames)) return false;
    this.previousIndex = this.index;
    this.index = index;
    for (const f of this.followers) f.onPageChanged(this);
    return true;
  }
  private emitChange(): void {
    this.listeners?.emit('change', new UIEvent('change', this.parent, 0, 0, this));
  }
}
