import { sound } from '../../sound.ts';
import { tween, killTweens } from '../../tween.ts';
import { uiConfig } from '../config.ts';
import type { Controller, PageFollower } from '../controller.ts';
import { UIEvent } from '../event.ts';
import { UILabel } from './label.ts';

type ButtonMode = 'plain' | 'check' | 'radio';

/** A pressed button moves down by PRESS_DEPTH pixels and is tinted with PRESSED_TINT. */
const PRESS_DEPTH = 3;
const PRESSED_TINT = 0xe6e6e6;
const PRESS_SECONDS = 0.05;
const RELEASE_SECONDS = 0.14;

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
  deselectSound = '';
  /** Scale while pressed; 1 switches the press animation off. */
  pressScale = 0.98;
  /** Called with the value of `press` whenever it changes, for things that move with the button. */
  onPressChanged: ((depth: number) => void) | null = null;
  private isSelected = false;
  private isPressed = false;
  private isHovered = false;
  private states: Controller | null = null;
  private boundController: Controller | null = null;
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
    this.deselectSound = data?.soundOff ?? '';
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
    this.showTitleAndIcon();
  }
  override get icon(): string {
    return this.plainIcon;
  }
  override set icon(icon: string) {
    this.plainIcon = icon;
    this.showTitleAndIcon();
    this.gears?.storeValue('icon', icon);
  }
  private showTitleAndIcon(): void {
    super.title = (this.isSelected && this.selectedTitle) || this.plainTitle;
    super.icon = (this.isSelected && this.selectedIcon) || this.plainIcon;
  }

  get selected(): boolean {
    return this.isSelected;
  }
  set selected(on: boolean) {
    if (!this.updateSelected(on) || !this.boundController) return;
    if (on) this.boundController.setSelectedPage(this.page);
    else if (this.mode === 'check' && this.boundController.selectedPage === this.page) this.boundController.setSelectedIndex(this.boundController.indexOf(this.page) > 0 ? 0 : 1);
  }

  /** Controller that the button is bound to: a tap selects `relatedPage`, and the button is selected while that page is. */
  get relatedController(): Controller | null {
    return this.boundController;
  }
  set relatedController(controller: Controller | null) {
    this.boundController?.unfollow(this);
    this.boundController = controller;
    controller?.follow(this);
    if (controller) this.onPageChanged(controller);
  }
  get relatedPage(): string {
    return this.page;
  }
  set relatedPage(page: string) {
    this.page = page;
    if (this.boundController) this.onPageChanged(this.boundController);
  }
  onPageChanged(controller: Controller): void {
    this.updateSelected(controller.selectedPage === this.page);
  }
  /** Returns whether the state has changed. */
  private updateSelected(on: boolean): boolean {
    if (this.mode === 'plain' || this.isSelected === on) return false;
    this.isSelected = on;
    if (this.selectedTitle || this.selectedIcon) this.showTitleAndIcon();
    this.showState();
    return true;
  }

  protected override handleClick(event: UIEvent): void {
    const path = (this.isSelected && this.deselectSound) || (this.sound ?? uiConfig.buttonSound);
    if (path && !event.hasPlayedSound) {
      sound.play(path);
      uiConfig.soundedAt = performance.now();
    }
    event.hasPlayedSound = true;
    if (this.changeStateOnClick) this.changeState();
    super.handleClick(event);
  }
  private changeState(): void {
    const { boundController, page } = this;
    if (this.mode === 'plain') {
      if (boundController) boundController.selectedPage = page;
      return;
    }
    if (this.mode === 'radio' && this.isSelected) return;
    // Select the page, not the button: this raises the controller's change event, and the button follows the page.
    if (boundController && !this.isSelected) boundController.selectedPage = page;
    else if (boundController?.selectedPage === page) boundController.selectedIndex = boundController.indexOf(page) > 0 ? 0 : 1;
    else this.selected = !this.isSelected;
    this.emit('change', this);
  }

  /** Called by the touch handling when the pointer presses, releases, enters or leaves the button. */
  setPointerState(pressed: boolean, over: boolean): void {
    if (this.isDisposed) return;
    if (this.isPressed !== pressed && this.pressScale !== 1) {
      killTweens(this, 'press');
      const move = tween(this, { press: pressed ? 1 : 0 }, pressed ? PRESS_SECONDS : RELEASE_SECONDS);
      if (!pressed) move.ease('backOut');
    }
    this.isPressed = pressed;
    this.isHovered = over;
    this.showState();
  }
  private pressDepth = 0;
  /** How far the button is pressed, 0 to 1. After the release it is below 0 for a moment, which draws the button larger than at rest. */
  get press(): number {
    return this.pressDepth;
  }
  set press(depth: number) {
    this.pressDepth = depth;
    if (!this.isDisposed) this.display.tint = depth > 0.5 ? PRESSED_TINT : 0xffffff;
    this.applyTransform();
    this.onPressChanged?.(depth);
  }
  protected override applyTransform(): void {
    super.applyTransform();
    const { pressDepth, display } = this;
    if (!pressDepth || this.isDisposed) return;
    const factor = pressDepth > 0 ? 1 - (1 - this.pressScale) * pressDepth : 1 - pressDepth * 0.3;
    // Scale about the middle, wherever the pivot is.
    const dx = (0.5 - this._pivotX) * this._width * this._scaleX * (1 - factor);
    const dy = (0.5 - this._pivotY) * this._height * this._scaleY * (1 - factor);
    display.position.set(display.x + dx, display.y + dy + Math.max(0, pressDepth) * PRESS_DEPTH);
    display.scale.set(this._scaleX * factor, this._scaleY * factor);
  }

  private showState(): void {
    const { states } = this;
    if (!states) return;
    const down = this.isSelected || (this.isPressed && this.mode === 'plain');
    const wanted = this.looksGray
      ? [this.isSelected ? 'selectedDisabled' : 'disabled', down ? 'down' : 'up']
      : [this.isHovered ? (down ? 'selectedOver' : 'over') : '', down ? 'down' : 'up'];
    const page = wanted.find((p) => p && states.hasPage(p));
    if (page) states.setSelectedPage(page);
  }

  /** If the button has a page for the gray state, that page decides the look. */
  override get graysChildren(): boolean {
    return this.looksGray && !this.states?.hasPage('disabled');
  }
  override onGrayChanged(): void {
    this.showState();
    super.onGrayChanged();
  }

  override dispose(): void {
    if (this.isDisposed) return;
    this.boundController?.unfollow(this);
    super.dispose();
  }
}
