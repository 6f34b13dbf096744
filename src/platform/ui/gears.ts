import { killTweens, tweenValues } from '../tween.ts';
import type { Controller, PageFollower } from './controller.ts';
import type { GearData, GearProperty } from './files/format.ts';
import type { UIObject } from './object.ts';

type Value = number | string | boolean;
type PageValues = Record<string, Value>;

/** Key: property name in the package; value: name in `UIObject`, where it differs. */
const FIELD_NAMES: Partial<Record<string, string>> = { gray: 'grayed' };

export function setProperty(target: UIObject, property: string, value: Value): void {
  const field = FIELD_NAMES[property] ?? property;
  if (field in target) (target as unknown as Record<string, Value>)[field] = value;
}

export function getProperty(target: UIObject, property: string): Value {
  return (target as unknown as Record<string, Value>)[FIELD_NAMES[property] ?? property]!;
}

interface Gear {
  controller: Controller;
  data: GearData;
  /** Values by property and page. They are the package's own data until code changes a value; then they are copied, and `copied` is true. */
  set: Partial<Record<GearProperty, PageValues>>;
  copied: boolean;
}

/** Changes an object with the pages of its parent's controllers: shows or hides it and sets its properties. */
export class Gears implements PageFollower {
  isShown = true;
  private list: Gear[] = [];
  /** The object's own values, used on pages that don't set the property. */
  private ownValues: Partial<Record<string, Value>> = {};
  private isApplying = false;

  constructor(private readonly target: UIObject, data: readonly GearData[], find: (name: string) => Controller | null) {
    for (const d of data) {
      const controller = find(d.controller);
      if (!controller) continue;
      this.list.push({ controller, data: d, set: d.set ?? {}, copied: false });
      controller.follow(this);
      for (const p in d.set) this.ownValues[p] ??= getProperty(target, p);
    }
    target.gears = this;
    this.apply(null);
  }

  onPageChanged(controller: Controller): void {
    this.apply(controller);
  }

  /** Called when code writes a property. If the current page sets that property, the value is kept for this page, otherwise as the object's own. */
  storeValue(property: GearProperty, value: Value): void {
    if (this.isApplying || !(property in this.ownValues)) return;
    for (let i = this.list.length - 1; i >= 0; i--) {
      const gear = this.list[i]!;
      const page = gear.controller.selectedPage;
      if (gear.set[property]?.[page] === undefined) continue;
      if (!gear.copied) gear.set = structuredClone(gear.set);
      gear.copied = true;
      gear.set[property]![page] = value;
      return;
    }
    this.ownValues[property] = value;
  }

  /** Whether the package itself sets a property to this value on one of the pages. */
  isDesigned(property: GearProperty, value: Value): boolean {
    return this.list.some(({ data }) => Object.values(data.set?.[property] ?? {}).includes(value));
  }

  dispose(): void {
    killTweens(this);
    for (const g of this.list) g.controller.unfollow(this);
  }

  private apply(changed: Controller | null): void {
    this.isShown = this.list.every((g) => !g.data.show || g.data.show.includes(g.controller.selectedPage));
    this.target.updateVisible();
    for (const gear of this.list) {
      if (changed && gear.controller !== changed) continue;
      for (const p in gear.set) this.updateProperty(p as GearProperty, changed ? (gear.data.tween ?? 0) : 0);
    }
  }

  private updateProperty(property: GearProperty, seconds: number): void {
    let value = this.ownValues[property]!;
    for (const g of this.list) value = g.set[property]?.[g.controller.selectedPage] ?? value;
    // Stops an older tween first: if the page was turned and turned back at once, the value hasn't moved yet but the tween would still run.
    killTweens(this, property);
    const now = getProperty(this.target, property);
    if (now === value) return;
    if (!seconds || typeof value !== 'number' || typeof now !== 'number') return this.setQuietly(property, value);
    tweenValues(this, now, value, seconds, ([v]) => this.setQuietly(property, v!), [property]);
  }

  /** Sets a property for a page or a transition. Unlike a value written by code, this one isn't stored. */
  setQuietly(property: string, value: Value): void {
    this.isApplying = true;
    setProperty(this.target, property, value);
    this.isApplying = false;
  }
}
