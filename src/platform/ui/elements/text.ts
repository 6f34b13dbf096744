import { updateTimer } from '../../timer.ts';
import { uiConfig } from '../config.ts';
import type { TextData } from '../files/format.ts';
import { ellipsis, type Layout, layOut } from '../letters/layout.ts';
import { fillTemplate, plainRuns, type Run, type Style } from '../letters/markup.ts';
import { UIObject } from '../object.ts';
import { share } from '../lists/rows.ts';
import { type Drawing, TextNode } from '../letters/textnode.ts';

const SMALLEST = 10;

/** Text in one style. `{name=default}` is a variable, but a text set by code shows it as written until `setVar` is called. */
export class UIText extends UIObject {
  declare display: TextNode;
  private _align: NonNullable<TextData['align']> = 'left';
  private _valign: NonNullable<TextData['valign']> = 'top';
  protected style: Style = { color: '#000000', size: 24, font: '', bold: false, italic: false, underline: false, link: '' };
  private laid: Layout | null = null;
  private content = '';
  private vars: Map<string, unknown> | null = null;
  private templated = false;
  private fit: NonNullable<TextData['fit']> = 'both';
  private look: TextData | null = null;
  private oneLine = false;
  private stale = false;

  constructor() {
    super(new TextNode());
    this.display.source = this;
  }

  setup(data: TextData): void {
    this.look = data;
    this.style = {
      color: data.color, size: data.size, font: data.font ?? '', bold: !!data.bold, italic: !!data.italic, underline: !!data.underline, link: '',
    };
    this._align = data.align ?? 'left';
    this._valign = data.valign ?? 'top';
    this.fit = data.fit ?? 'both';
    this.oneLine = !!data.oneLine;
    this.content = data.value;
    this.templated = true;
    this.refresh();
  }

  override get text(): string {
    return this.content;
  }
  override set text(text: string) {
    const value = text === null || text === undefined ? '' : String(text);
    this.gears?.note('text', value);
    if (value === this.content && !this.templated) return;
    this.content = value;
    this.templated = false;
    this.refresh();
  }
  /** The text that the player sees, with its variables filled in. */
  get shownText(): string {
    return this.templated ? fillTemplate(this.content, this.vars ?? {}) : this.content;
  }
  /** Sets several variables and shows them at once. */
  setVars(values: Record<string, unknown>): this {
    for (const [name, value] of Object.entries(values)) this.setVar(name, value);
    this.flushVars();
    return this;
  }
  /** Sets a variable. The text changes with `flushVars`, or at the end of the frame. */
  setVar(name: string, value: unknown): this {
    (this.vars ??= new Map()).set(name, value);
    this.templated = true;
    if (!this.stale) {
      this.stale = true;
      updateTimer.callLater(this, this.flushVars);
    }
    return this;
  }
  flushVars(): void {
    this.templated = true;
    if (this.isDisposed) return;
    this.stale = false;
    this.refresh();
  }

  get color(): string {
    return this.style.color;
  }
  set color(color: string) {
    this.restyle({ color });
    this.gears?.note('color', color);
  }
  get fontSize(): number {
    return this.style.size;
  }
  set fontSize(size: number) {
    this.restyle({ size });
    this.gears?.note('fontSize', size);
  }
  /** Font family, `ui://` address of a bitmap font, or empty for the default font. */
  get font(): string {
    return this.style.font;
  }
  set font(font: string) {
    this.restyle({ font: font ?? '' });
  }
  get bold(): boolean {
    return this.style.bold;
  }
  set bold(bold: boolean) {
    this.restyle({ bold });
  }
  get align(): NonNullable<TextData['align']> {
    return this._align;
  }
  set align(align: NonNullable<TextData['align']>) {
    this._align = align;
    this.display.invalidate();
  }
  get valign(): NonNullable<TextData['valign']> {
    return this._valign;
  }
  set valign(valign: NonNullable<TextData['valign']>) {
    this._valign = valign;
    this.display.invalidate();
  }
  /** `textWidth`, `textHeight`: size of the text itself, not of its box. */
  get textWidth(): number {
    return Math.ceil(this.layout.width);
  }
  get textHeight(): number {
    return Math.ceil(this.layout.height);
  }

  /** After this, a box that followed its text has a fixed size. If only the width has changed, the height still follows the text. */
  override setSize(width: number, height: number): void {
    if (this.fit === 'both') this.fit = height === this.height ? 'height' : 'none';
    super.setSize(width, height);
  }
  protected override sizeChanged(): void {
    if (this.look || this.content) this.refresh();
  }
  override grayChanged(): void {
    this.display.invalidate();
  }
  override get soft(): boolean {
    return true;
  }
  /** Texts let taps through to whatever lies behind them, unless they have listeners. */
  override hitTest(x: number, y: number): UIObject | null {
    return this.listensToTouch ? super.hitTest(x, y) : null;
  }

  protected runs(text: string, style: Style): Run[] {
    return plainRuns(text, style);
  }

  private restyle(change: Partial<Style>): void {
    this.style = { ...this.style, ...change };
    this.refresh();
  }

  private busy = false;
  /** Lays the text out again: at once if the box follows the text, otherwise when it is next drawn. */
  refresh(): void {
    if (this.busy || this.isDisposed) return;
    this.laid = null;
    this.busy = true;
    if (this.fit === 'both') this.resize(Math.ceil(this.layout.width), Math.ceil(this.layout.height));
    else if (this.fit === 'height') this.resize(this.width, Math.ceil(this.layout.height));
    this.busy = false;
    this.display.invalidate();
  }

  protected get layout(): Layout {
    return (this.laid ??= this.layOut());
  }
  private layOut(): Layout {
    const { fit, width, height } = this;
    const own = this.style.font;
    // Characters that the text's own font lacks come from the default font.
    const font = !own ? uiConfig.defaultFont : own.startsWith('ui://') ? own : `${own}, ${uiConfig.defaultFont}`;
    const spacing = this.look?.letterSpacing ?? 0;
    const text = this.shownText;
    const wrap = fit === 'both' || this.oneLine ? Infinity : width;
    const make = (size: number) => layOut(this.runs(text, { ...this.style, font, size }), { wrap, leading: this.look?.leading ?? 0, spacing });
    let layout = make(this.style.size);
    if (fit === 'cut') return ellipsis(layout, width, height, spacing);
    if (fit !== 'shrink') return layout;
    for (let size = this.style.size - 1; size >= SMALLEST && (layout.width > width + 0.5 || layout.height > Math.max(height, size * 1.3)); size--) layout = make(size);
    return layout;
  }

  protected textTop(): number {
    return (this.height - this.layout.height) * share(this.valign);
  }

  protected get inkAlpha(): number {
    return 1;
  }
  /** Called by the node when it paints. */
  drawing(): Drawing {
    const { look } = this;
    return {
      layout: this.layout, y: this.textTop(), width: this.width, align: this.align,
      stroke: look?.stroke, shadow: look?.shadow, spacing: look?.letterSpacing ?? 0, gray: this.looksGray, alpha: this.inkAlpha,
    };
  }
}
