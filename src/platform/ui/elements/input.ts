import { stage } from '../../stage/stage.ts';
import { systemTimer } from '../../timer.ts';
import { uiConfig } from '../config.ts';
import type { UIEvent } from '../event.ts';
import type { TextData } from '../files/format.ts';
import { roots, type UIObject } from '../object.ts';
import { UIText } from './text.ts';

type InputElement = HTMLInputElement | HTMLTextAreaElement;

const INPUT_MODES = { text: 'text', chat: 'text', number: 'numeric', tel: 'tel' };

/** A field loses the focus when something covers it for longer than this. A request's spinner is shorter, so the keyboard stays open meanwhile. */
const MAX_COVERED_MS = 500;

/**
 * A text field. While it has the focus, an HTML field lies over it, so that keyboards of every language work.
 * Raises `focus`, `change` at every letter, `submit` at Enter and `blur`; writing `text` is silent.
 */
export class UIInput extends UIText {
  prompt = '';
  maxLength = 0;
  password = false;
  /** Characters allowed, as a character class (`0-9`). */
  allowedCharacters = '';
  keyboard: NonNullable<TextData['keyboard']> = 'text';
  editable = true;
  private isSingleLine = true;
  private field: InputElement | null = null;
  /** Whether the player has typed the current text. */
  private isTyped = false;

  override setup(data: TextData): void {
    this.prompt = data.prompt ?? '';
    this.maxLength = data.maxLength ?? 0;
    this.password = !!data.password;
    this.allowedCharacters = data.restrict ?? '';
    this.keyboard = data.keyboard ?? 'text';
    this.isSingleLine = data.oneLine !== false;
    super.setup({ ...data, fit: 'none', oneLine: this.isSingleLine });
  }

  override get text(): string {
    return super.text;
  }
  /** Also replaces what the player is typing. */
  override set text(text: string) {
    super.text = text;
    this.isTyped = false;
    if (this.field && this.field.value !== this.text) this.field.value = this.text;
  }
  override get shownText(): string {
    if (this.field) return '';
    const { text } = this;
    if (!text) return this.prompt;
    return this.password ? '●'.repeat(text.length) : text;
  }
  protected override get textAlpha(): number {
    return this.text ? 1 : 0.5;
  }

  focus(): void {
    if (this.field || !this.editable || typeof document === 'undefined' || !stage.canvas || !this.isOnStage) return;
    const field: InputElement = document.createElement(this.isSingleLine ? 'input' : 'textarea');
    this.field = field;
    if (field instanceof HTMLInputElement) field.type = this.password ? 'password' : this.keyboard === 'tel' ? 'tel' : 'text';
    field.inputMode = INPUT_MODES[this.keyboard];
    if (this.maxLength) field.maxLength = this.maxLength;
    // Outside of chats, autocorrect does harm: it would capitalize names, accounts and codes, or replace them with real words.
    if (this.keyboard !== 'chat') for (const [help, none] of Object.entries({ autocapitalize: 'none', autocomplete: 'off', autocorrect: 'off', spellcheck: 'false' })) field.setAttribute(help, none);
    field.value = this.text;
    this.placeField(field);
    // Letters count at once, even while a word is being composed, because phone keyboards compose each word until the next space.
    // But the field's text is corrected only after the composition, because Chinese words begin as Latin letters.
    const take = (e: Event) => {
      if (this.field !== field) return;
      this.handleTyping(field.value);
      if (!(e as InputEvent).isComposing && field.value !== this.text) field.value = this.text;
    };
    field.addEventListener('input', take);
    field.addEventListener('compositionend', take);
    field.addEventListener('keydown', (e) => {
      const { key, keyCode } = e as KeyboardEvent;
      // Key code 229: this Enter only ends the composition of a word. On phones, Enter has its own code even during a composition.
      if (key !== 'Enter' || keyCode === 229 || !this.isSingleLine) return;
      this.blur();
      this.emit('submit', this.text);
    });
    field.addEventListener('blur', () => this.blur());
    document.body.append(field);
    stage.on('resize', this, () => this.placeField(field));
    systemTimer.loop(MAX_COVERED_MS, this, this.blurIfCovered);
    field.focus();
    if (!this.isTyped) this.selectAll(field);
    this.refresh();
    this.emit('focus');
  }
  blur(): void {
    const { field } = this;
    if (!field) return;
    this.field = null;
    stage.offAll(this);
    systemTimer.clearAll(this);
    field.remove();
    if (this.isDisposed) return;
    this.refresh();
    this.emit('blur');
  }
  /** Called with what the player has typed; drops the characters that aren't allowed. */
  handleTyping(value: string): void {
    let text = this.allowedCharacters ? value.replace(new RegExp(`[^${this.allowedCharacters}]`, 'g'), '') : value;
    if (this.maxLength) text = text.slice(0, this.maxLength);
    if (text === this.text) return;
    super.text = text;
    this.isTyped = true;
    this.emit('change', text);
  }

  /** The HTML field lies above the whole canvas, so it must go when a window or a scene covers this object. */
  private blurIfCovered(): void {
    const { x, y } = this.localToStage(this.width / 2, this.height / 2), there = roots.main!.hitTest(x, y);
    if (there !== this && performance.now() - (there?.addedToStageAt ?? 0) > MAX_COVERED_MS) this.blur();
  }
  /** Selects a text that the player hasn't typed, so that the first letter replaces it. Another tap sets the cursor instead. */
  private selectAll(field: InputElement): void {
    const select = () => field.select();
    select();
    // On phones, the click of the tap that opened the field also reaches the field and sets a cursor there: select again.
    field.addEventListener('click', select);
    field.addEventListener('pointerdown', () => {
      field.removeEventListener('click', select);
      // In Chrome, a tap on selected text only shows the selection handles, so remove the selection first.
      field.setSelectionRange(field.value.length, field.value.length);
    }, { once: true });
  }
  private placeField(field: InputElement): void {
    const box = stage.canvas!.getBoundingClientRect();
    const a = this.localToStage(0, 0);
    const b = this.localToStage(this.width, this.height);
    const letter = (this.fontSize * (b.y - a.y)) / this.height;
    Object.assign(field.style, {
      position: 'fixed', left: `${box.left + a.x * stage.scale}px`, top: `${box.top + a.y * stage.scale}px`,
      width: `${(b.x - a.x) * stage.scale}px`, height: `${(b.y - a.y) * stage.scale}px`,
      font: `${letter * stage.scale}px ${this.font || uiConfig.defaultFont}`, color: this.color, textAlign: this.align,
      margin: '0', padding: '0', border: '0', outline: 'none', background: 'transparent', resize: 'none', zIndex: '10',
    });
  }

  protected override handleClick(event: UIEvent): void {
    super.handleClick(event);
    this.focus();
  }
  override get letsTapsThrough(): boolean {
    return false;
  }
  override hitTest(x: number, y: number): UIObject | null {
    return x >= 0 && y >= 0 && x < this.width && y < this.height ? this : null;
  }
  override setOnStage(on: boolean): void {
    super.setOnStage(on);
    if (!on) this.blur();
  }
}
