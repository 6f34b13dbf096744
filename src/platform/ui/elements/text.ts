import { updateTimer } from '../../timer.ts';
import { uiConfig } from '../config.ts';
import type { TextData } from '../files/format.ts';
import { cutWithEllipsis, type Layout, layOutText } from '../letters/layout.ts';
import { fillTemplate, splitPlainText, type Run, type Style } from '../letters/markup.ts';
import { UIObject } from '../object.ts';
import { getAlignFactor } from '../lists/rows.ts';
import { type Drawing, TextNode } from '../letters/textnode.ts';

const MIN_FONT_SIZE = 10;

/** Text in one style. `{name=default}` is a variable in texts of the package. Any other text shows it as written until `setVar` is called: players may have typed it. */
export class UIText extends UIObject {
  declare display: TextNode;
  protected align: NonNullable<TextData['align']> = 'left';
  private valign: NonNullable<TextData['valign']> = 'top';
  protected style: Style = { color: '#000000', size: 24, font: '', bold: false, italic: false, underline: false, link: '' };
  private cachedLayout: Layout | null = null;
  private content = '';
  private vars: Map<string, unknown> | null = null;
  private isTemplate = false;
  private fitMode: NonNullable<TextData['fit']> = 'both';
  private settings: TextData | null = null;
  private isOneLine = false;
  private hasPendingVars = false;

  constructor() {
    super(new TextNode());
    this.display.source = this;
  }

  setup(data: TextData): void {
    this.settings = data;
    this.style = {
      color: data.color, size: data.size, font: data.font ?? '', bold: !!data.bold, italic: !!data.italic, underline: !!data.underline, link: '',
    };
    this.align = data.align ?? 'left';
    this.valign = data.valign ?? 'top';
    this.fitMode = data.fit ?? 'both';
    this.isOneLine = !!data.oneLine;
    this.content = data.value;
    this.isTemplate = true;
    this.refresh();
  }

  override get text(): string {
    return this.content;
  }
  override set text(text: string) {
    const value = text === null || text === undefined ? '' : String(text);
    this.gears?.storeValue('text', value);
    if (value === this.content) return;
    this.content = value;
    this.isTemplate = value === this.settings?.value || !!this.gears?.isDesigned('text', value);
    this.refresh();
  }
  /** The text that the player sees, with its variables filled in. */
  get shownText(): string {
    return this.isTemplate ? fillTemplate(this.content, this.vars ?? {}) : this.content;
  }
  /** Sets several variables and shows them at once. */
  setVars(values: Record<string, unknown>): this {
    for (const [name, value] of Object.entries(values)) this.setVar(name, value);
    this.flushVars();
    return this;
  }
  /** Sets a variable. The text changes with `flushVars`, or at the end of the frame. */
  setVar(name: string, value: unknown): this {
    this.vars ??= new Map();
    if (this.isTemplate && this.vars.get(name) === value) return this;
    this.vars.set(name, value);
    this.isTemplate = true;
    if (!this.hasPendingVars) {
      this.hasPendingVars = true;
      updateTimer.callLater(this, this.flushVars);
    }
    return this;
  }
  flushVars(): void {
    if (this.isTemplate && !this.hasPendingVars) return;
    this.isTemplate = true;
    this.hasPendingVars = false;
    this.refresh();
  }

  get color(): string {
    return this.style.color;
  }
  set color(color: string) {
    this.restyle('color', color);
    this.gears?.storeValue('color', color);
  }
  get fontSize(): number {
    return this.style.size;
  }
  set fontSize(size: number) {
    this.restyle('size', size);
    this.gears?.storeValue('fontSize', size);
  }
  /** Font family, `ui://` address of a bitmap font, or empty for the default font. */
  get font(): string {
    return this.style.font;
  }
  set font(font: string) {
    this.restyle('font', font ?? '');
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
    if (this.fitMode === 'both') this.fitMode = height === this.height ? 'height' : 'none';
    super.setSize(width, height);
  }
  protected override onSizeChanged(): void {
    if (this.settings || this.content) this.refresh();
  }
  override onGrayChanged(): void {
    this.display.invalidate();
  }
  override get letsTapsThrough(): boolean {
    return true;
  }
  /** Texts let taps through to whatever lies behind them, unless they have listeners. */
  override hitTest(x: number, y: number): UIObject | null {
    return this.listensToTouch ? super.hitTest(x, y) : null;
  }

  protected createRuns(text: string, style: Style): Run[] {
    return splitPlainText(text, style);
  }

  private restyle<K extends keyof Style>(key: K, value: Style[K]): void {
    if (this.style[key] === value) return;
    this.style = { ...this.style, [key]: value };
    this.refresh();
  }

  private isRefreshing = false;
  /** Lays the text out again: at once if the box follows the text, otherwise when it is next drawn. */
  refresh(): void {
    if (this.isRefreshing || this.isDisposed) return;
    this.cachedLayout = null;
    this.isRefreshing = true;
    if (this.fitMode === 'both') this.resize(Math.ceil(this.layout.width), Math.ceil(this.layout.height));
    else if (this.fitMode === 'height') this.resize(this.width, Math.ceil(this.layout.height));
    this.isRefreshing = false;
    this.display.invalidate();
  }

  protected get layout(): Layout {
    return (this.cachedLayout ??= this.createLayout());
  }
  private createLayout(): Layout {
    const { fitMode, width, height } = this;
    const own = this.style.font;
    // Characters that the text's own font lacks come from the default font.
    const font = !own ? uiConfig.defaultFont : own.startsWith('ui://') ? own : `${own}, ${uiConfig.defaultFont}`;
    const text = this.shownText;
    const wrap = fitMode === 'both' || this.isOneLine ? Infinity : width;
    const make = (size: number) => layOutText(this.createRuns(text, { ...this.style, font, size }), { wrap, leading: this.settings?.leading ?? 0 });
    let layout = make(this.style.size);
    if (fitMode === 'cut') return cutWithEllipsis(layout, width, height);
    if (fitMode !== 'shrink') return layout;
    for (let size = this.style.size - 1; size >= MIN_FONT_SIZE && (layout.width > width + 0.5 || layout.height > Math.max(height, size * 1.3)); size--) layout = make(size);
    return layout;
  }

  protected getTextTop(): number {
    return (this.height - this.layout.height) * getAlignFactor(this.valign);
  }

  protected get textAlpha(): number {
    return 1;
  }
  /** Called by the node when it paints. */
  getDrawing(): Drawing {
    const { settings } = this;
    return {
      layout: this.layout, y: this.getTextTop(), width: this.width, align: this.align,
      stroke: settings?.stroke, shadow: settings?.shadow, gray: this.looksGray, alpha: this.textAlpha,
    };
  }
}
