import { type Callback, tell } from '../../handler.ts';
import { updateTimer } from '../../timer.ts';
import type { Art, ArtViewer } from '../art.ts';
import type { ClipData } from '../files/format.ts';
import { type BoxSprite, pictureNode } from '../nodes.ts';
import { UIObject } from '../object.ts';
import { findClip, type UIPackage } from '../files/package.ts';

/** Shows pictures one after the other. It uses a timer only while it plays on the stage. */
export class UIMovieClip extends UIObject implements ArtViewer {
  declare display: BoxSprite;
  private frames: Art[] = [];
  private interval = 100;
  private at = 0;
  private runs = true;
  /** Whether all rounds have been played. The clip then shows the frame `endAt`. */
  private over = false;
  private wait = 0;
  private first = 0;
  private last = -1;
  private rounds = 0;
  private endAt = -1;
  private ended: Callback = null;
  /** Address that code has set through `src`; null while the clip still shows what the package says. */
  private source: string | null = null;

  constructor(data: ClipData | null = null, owner: UIPackage | null = null) {
    super(pictureNode(null));
    if (data && owner) this.setClip(data, owner);
  }
  setClip(data: ClipData, owner: UIPackage): void {
    if (this.isDisposed) return;
    this.frames.forEach((f) => f.release(this));
    this.frames = data.frames.map((f) => owner.picture(f)).filter((f) => f !== null);
    this.frames.forEach((f) => f.hold(this));
    this.interval = data.interval;
    if (!this.width) this.setSize(this.frames[0]?.width ?? 0, this.frames[0]?.height ?? 0);
    this.setPlaySettings();
  }
  get src(): string {
    return this.source ?? this.address;
  }
  set src(address: string) {
    this.source = address;
    const found = findClip(address);
    if (found) this.setClip(found.data, found.owner);
  }

  get frameCount(): number {
    return this.frames.length;
  }
  get frame(): number {
    return this.at;
  }
  set frame(frame: number) {
    this.at = Math.max(0, Math.min(frame, this.frames.length - 1));
    this.wait = 0;
    this.paint();
    this.gears?.note('frame', frame);
  }
  get playing(): boolean {
    return this.runs && !this.over;
  }
  set playing(on: boolean) {
    this.runs = on;
    if (on && this.over) {
      this.over = false;
      this.at = this.first;
    }
    this.schedule();
  }
  /** Plays the frames `start` to `end` (-1: the last) `times` times (0: without end), stops at `endAt` (-1: `end`) and runs the handler. */
  setPlaySettings(start = 0, end = -1, times = 0, endAt = -1, endHandler: Callback = null): void {
    const top = this.frames.length - 1;
    this.first = Math.min(start, Math.max(0, top));
    this.last = end < 0 || end > top ? top : end;
    this.rounds = times;
    this.endAt = endAt < 0 ? this.last : endAt;
    this.ended = endHandler;
    this.at = this.first;
    this.wait = 0;
    this.over = false;
    this.paint();
    this.schedule();
  }

  override setStaged(on: boolean): void {
    super.setStaged(on);
    this.schedule();
  }
  private schedule(): void {
    if (this.playing && this.onStage && (this.frames.length > 1 || this.rounds > 0)) updateTimer.frameLoop(1, this, this.step);
    else updateTimer.clear(this, this.step);
  }
  private step(): void {
    this.wait += updateTimer.delta;
    let turned = false;
    while (this.wait >= this.interval && !this.over) {
      this.wait -= this.interval;
      turned = true;
      if (this.at !== this.last && this.frames.length > 1) this.at = (this.at + 1) % this.frames.length;
      else if (this.rounds === 1) return this.end();
      else {
        if (this.rounds > 1) this.rounds--;
        this.at = this.first;
      }
    }
    if (turned && this.display.visible) this.paint();
  }
  private end(): void {
    this.at = Math.max(0, this.endAt);
    this.over = true;
    this.schedule();
    this.paint();
    const handler = this.ended;
    this.ended = null;
    tell(handler);
  }

  artChanged(): void {
    this.paint();
    this.sizeChanged();
  }
  private paint(): void {
    if (this.isDisposed) return;
    const art = this.frames[this.at];
    if (art) this.display.texture = this.looksGray ? art.gray : art.texture;
  }
  protected override sizeChanged(): void {
    this.display.setBox(this.width, this.height);
  }
  override grayChanged(): void {
    this.paint();
  }
  override get soft(): boolean {
    return true;
  }
  override dispose(): void {
    if (this.isDisposed) return;
    this.frames.forEach((f) => f.release(this));
    super.dispose();
  }
}
