/*
 * Gives a component one set of properties for its title and icon, and passes them on to the
 * children. Setters also hand the value to `gears`, even when the child is missing. Styles and
 * variables go through `titleText`; without it, reading gives an empty string or 0 and variables
 * are dropped.
 */
import { UIComponent } from '../component.ts';
import { UIText } from './text.ts';

/** A component with a title and an icon, shown by its children `title` and `icon`. */
export class UILabel extends UIComponent {
  get title(): string {
    return this.getChild('title')?.text ?? '';
  }
  set title(title: string) {
    const child = this.getChild('title');
    if (child) child.text = title;
    this.gears?.storeValue('text', title);
  }
  override get text(): string {
    return this.title;
  }
  override set text(text: string) {
    this.title = text;
  }
  override get icon(): string {
    return this.getChild('icon')?.icon ?? '';
  }
  override set icon(icon: string) {
    const child = this.getChild('icon');
    if (child) child.icon = icon;
    this.gears?.storeValue('icon', icon);
  }
  get titleText(): UIText | null {
    const child = this.getChild('title');
    // The title may itself be a label, so the search goes down through nested titles until it
    // meets a text, or ends with null.
    return child instanceof UIText ? child : child instanceof UILabel ? child.titleText : null;
  }
  get color(): string {
    return this.titleText?.color ?? '';
  }
  set color(color: string) {
    if (this.titleText) this.titleText.color = color;
    this.gears?.storeValue('color', color);
  }
  get fontSize(): number {
    return this.titleText?.fontSize ?? 0;
  }
  set fontSize(size: number) {
    if (this.titleText) this.titleText.fontSize = size;
    this.gears?.storeValue('fontSize', size);
  }
  setVars(values: Record<string, unknown>): this {
    this.titleText?.setVars(values);
    return this;
  }
  /** Sets a `{name}` variable in the title. */
  setVar(name: string, value: unknown): this {
    this.titleText?.setVar(name, value);
    return this;
  }
  flushVars(): void {
    this.titleText?.flushVars();
  }
}
