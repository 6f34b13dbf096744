import { sound } from '../../sound.ts';
import { tween, killTweens } from '../../tween.ts';
import { uiConfig } from '../config.ts';
import type { Controller, PageFollower } from '../controller.ts';
import { UIEvent } from '../event.ts';
import { UILabel } from './label.ts';

type ButtonMode = 'plain' | 'check' | 'radio';

/** A pressed button moves down by DEPTH pixels and is tinted with SHADE. */
const DEPTH = 3;
const SHADE = 0xe6e6e6;
const DOWN_SECONDS = 0.05;
const UP_SECONDS = 0.14;

/**
 * A button. Its controller named `button` shows its state. Setting `selected` from code is silent; a tap that changes `selected` raises
 * `change` before the click listeners run.
 */
export class UIButton extends UILabel implements PageFollower {
  mode: ButtonMode = 'plain';
  /** Whether a tap changes the state of the button. If not, only code does. */
  changeStateOnClick = true;
  /** Path of the click sound; null: the default one; empty: silent. */
  sound: string | null = null;
  /** Path of the sound for a tap that switches the button off; empty: the same as `sound`. */
  soundOff = '';
  /** Scale while pressed; 1 switches the press animation off. */
  pressScale = 0.98;
  /** Called with the value of `press` whenever it changes, for things that move with the button. */
  onPress: ((depth: number) => void) | null = null;
  private chosen = false;
  private pressed = false;
  private over = false;
  private states: Controller | null = null;
  private related: Controller | null = null;
  private page = '';
  private plainTitle = '';
  private plainIcon = '';
  /** `selectedTitle`, `selectedIcon`: shown while the button is selected; empty: the usual ones. */
  selectedTitle = '';
  selectedIcon = '';

  override constructFromXML(): void {
    this.solid = true;
    super.constructFromXML();
    this.states = this.getController('button');
    const data = this.definition?.button;
    this.mode = data?.mode ?? 'plain';
    this.sound = data?.sound ?? null;
    this.soundOff = data?.soundOff ?? '';
    this.pressScale = data?.pressScale ?? this.pressScale;
    this.selectedTitle = data?.selectedTitle ?? '';
    this.selectedIcon = data?.selectedIcon ?? '';
    this.plainTitle = super.title;
    this.plainIcon = super.icon;
    this.showState();
  }

  override get title(): string {
    return this.plainTitle;
  }
  override set title(title: string) {
    this.plainTitle = title;
    this.showTexts();
  }
  override get icon(): string {
    return this.plainIcon;
  }
  override set icon(icon: string) {
    this.plainIcon = icon;
    this.showTexts();
    this.gears?.note('icon', icon);
  }
  private showTexts(): void {
    super.title = (this.chosen && this.selectedTitle) || this.plainTitle;
    super.icon = (this.chosen && this.selectedIcon) || this.plainIcon;
  }

  get selected(): boolean {
    return this.chosen;
  }
  set selected(on: boolean) {
    if (!this.choose(on) || !this.related) return;
    if (on) this.related.setSelectedPage(this.page);
    else if (this.mode === 'check' && this.related.selectedPage === this.page) this.related.setSelectedIndex(this.related.indexOf(this.page) > 0 ? 0 : 1);
  }

  /** Controller that the button is bound to: a tap selects `relatedPage`, and the button is selected while that page is. */
  get relatedController(): Controller | null {
    return this.related;
  }
  set relatedController(controller: Controller | null) {
    this.related?.unfollow(this);
    this.related = controller;
    controller?.follow(this);
    if (controller) this.pageChanged(controller);
  }
  get relatedPage(): string {
    return this.page;
  }
  set relatedPage(page: string) {
    this.page = page;
    if (this.related) this.pageChanged(this.related);
  }
  pageChanged(controller: Controller): void {
    this.choose(controller.selectedPage === this.page);
  }
  /** Returns whether the state has changed. */
  private choose(on: boolean): boolean {
    if (this.mode === 'plain' || this.chosen === on) return false;
    this.chosen = on;
    if (this.selectedTitle || this.selectedIcon) this.showTexts();
    this.showState();
    return true;
  }

  protected override clicked(event: UIEvent): void {
    const path = (this.chosen && this.soundOff) || (this.sound ?? uiConfig.buttonSound);
    if (path && !event.sounded) {
      sound.play(path);
      uiConfig.soundedAt = performance.now();
    }
    event.sounded = true;
    if (this.changeStateOnClick) this.turn();
    super.clicked(event);
  }
  private turn(): void {
    const { related, page } = this;
    if (this.mode === 'plain') {
      if (related) related.selectedPage = page;
      return;
    }
    if (this.mode === 'radio' && this.chosen) return;
    // Select the page, not the button: this raises the controller's change event, and the button follows the page.
    if (related && !this.chosen) related.selectedPage = page;
    else if (related?.selectedPage === page) related.selectedIndex = related.indexOf(page) > 0 ? 0 : 1;
    else this.selected = !this.chosen;
    this.emit('change', this);
  }

  /** Called by the touch handling when the pointer presses, releases, enters or leaves the button. */
  setPointer(pressed: boolean, over: boolean): void {
    if (this.isDisposed) return;
    if (this.pressed !== pressed && this.pressScale !== 1) {
      killTweens(this, 'press');
      const move = tween(this, { press: pressed ? 1 : 0 }, pressed ? DOWN_SECONDS : UP_SECONDS);
      if (!pressed) move.ease('backOut');
    }
    this.pressed = pressed;
    this.over = over;
    this.showState();
  }
  private depth = 0;
  /** How far the button is pressed, 0 to 1. After the release it is below 0 for a moment, which draws the button larger than at rest. */
  get press(): number {
    return this.depth;
  }
  set press(depth: number) {
    this.depth = depth;
    if (!this.isDisposed) this.display.tint = depth > 0.5 ? SHADE : 0xffffff;
    this.place();
    this.onPress?.(depth);
  }
  protected override place(): void {
    super.place();
    const { depth, display } = this;
    if (!depth || this.isDisposed) return;
    const factor = depth > 0 ? 1 - (1 - this.pressScale) * depth : 1 - depth * 0.3;
    // Scale about the middle, wherever the pivot is.
    const dx = (0.5 - this._pivotX) * this._width * this._scaleX * (1 - factor);
    const dy = (0.5 - this._pivotY) * this._height * this._scaleY * (1 - factor);
    display.position.set(display.x + dx, display.y + dy + Math.max(0, depth) * DEPTH);
    display.scale.set(this._scaleX * factor, this._scaleY * factor);
  }

  private showState(): void {
    const { states } = this;
    if (!states) return;
    const down = this.chosen || (this.pressed && this.mode === 'plain');
    const wanted = this.looksGray
      ? [this.chosen ? 'selectedDisabled' : 'disabled', down ? 'down' : 'up']
      : [this.over ? (down ? 'selectedOver' : 'over') : '', down ? 'down' : 'up'];
    const page = wanted.find((p) => p && states.hasPage(p));
    if (page) states.setSelectedPage(page);
  }

  /** If the button has a page for the gray state, that page decides the look. */
  override get graysChildren(): boolean {
    return this.looksGray && !this.states?.hasPage('disabled');
  }
  override grayChanged(): void {
    this.showState();
    super.grayChanged();
  }

  override dispose(): void {
    if (this.isDisposed) return;
    this.related?.unfollow(this);
    super.dispose();
  }
}
