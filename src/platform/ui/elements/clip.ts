/*
 * Shows a sequence of pictures in a single sprite. Loading a clip retains its pictures for this
 * viewer, resets the play range and starts the first round. From then on a step on the shared
 * update timer adds up the time passed, moves the frame index and repaints. One method decides
 * whether that timer runs, so every change to playing, stage state or range has to call it again.
 * After the last counted round the clip rests on its end frame and runs the handler once.
 */
import { type Callback, runCallback } from '../../handler.ts';
import { updateTimer } from '../../timer.ts';
import type { Art, ArtViewer } from '../art.ts';
import type { ClipData } from '../files/format.ts';
import { type BoxSprite, createPictureNode } from '../nodes.ts';
import { UIObject } from '../object.ts';
import { findClip, type UIPackage } from '../files/package.ts';

/** Shows pictures one after the other. It uses a timer only while it plays on the stage. */
export class UIMovieClip extends UIObject implements ArtViewer {
  /**
   * Only narrows the type. A plain field could be reset to undefined after the super constructor
   * has stored the node.
   */
  declare display: BoxSprite;
  private frames: Art[] = [];
  private interval = 100;
  private frameIndex = 0;
  private isRunning = true;
  /** Whether all rounds have been played. The clip then shows the frame `endFrame`. */
  private isFinished = false;
  private elapsedMs = 0;
  private firstFrame = 0;
  private lastFrame = -1;
  /** 0: plays without end. */
  private roundsLeft = 0;
  private endFrame = -1;
  private endCallback: Callback = null;
  /** Address that code has set through `src`; null while the clip still shows what the package says. */
  private customSrc: string | null = null;

  constructor(data: ClipData | null = null, owner: UIPackage | null = null) {
    super(createPictureNode(null));
    if (data && owner) this.setClip(data, owner);
  }
  setClip(data: ClipData, owner: UIPackage): void {
    if (this.isDisposed) return;
    this.frames.forEach((f) => f.release(this));
    // Pictures that aren't found are dropped, so frame numbers count only the ones that were.
    this.frames = data.frames.map((f) => owner.findPicture(f)).filter((f) => f !== null);
    this.frames.forEach((f) => f.retain(this));
    this.interval = data.interval;
    if (!this.width) this.setSize(this.frames[0]?.width ?? 0, this.frames[0]?.height ?? 0);
    this.setPlaySettings();
  }
  get src(): string {
    return this.customSrc ?? this.address;
  }
  set src(address: string) {
    this.customSrc = address;
    const found = findClip(address);
    if (found) this.setClip(found.data, found.owner);
  }

  get frameCount(): number {
    return this.frames.length;
  }
  get frame(): number {
    return this.frameIndex;
  }
  set frame(frame: number) {
    this.frameIndex = Math.max(0, Math.min(frame, this.frames.length - 1));
    this.elapsedMs = 0;
    this.paint();
    this.gears?.storeValue('frame', frame);
  }
  get playing(): boolean {
    return this.isRunning && !this.isFinished;
  }
  set playing(on: boolean) {
    this.isRunning = on;
    // Playing again after the end runs one more round, since the round counter still stands at 1.
    // The end handler has been used up and doesn't run again.
    if (on && this.isFinished) {
      this.isFinished = false;
      this.frameIndex = this.firstFrame;
    }
    this.schedule();
  }
  /**
   * Plays the frames from `start` to `end` (-1: the last frame), then shows the frame `endAt` (-1: `end`) and runs the handler.
   * `times`: number of rounds; 0 repeats them forever.
   */
  setPlaySettings(start = 0, end = -1, times = 0, endAt = -1, endHandler: Callback = null): void {
    // With 5 frames `top` is 4: a start of 7 becomes 4, and an end of -1 or 9 becomes 4. Without
    // frames the start is 0 and the end -1.
    const top = this.frames.length - 1;
    this.firstFrame = Math.min(start, Math.max(0, top));
    this.lastFrame = end < 0 || end > top ? top : end;
    this.roundsLeft = times;
    this.endFrame = endAt < 0 ? this.lastFrame : endAt;
    this.endCallback = endHandler;
    this.frameIndex = this.firstFrame;
    this.elapsedMs = 0;
    this.isFinished = false;
    this.paint();
    this.schedule();
  }

  override setOnStage(on: boolean): void {
    super.setOnStage(on);
    this.schedule();
  }
  private schedule(): void {
    // A single picture needs the timer only when rounds are counted, so that the end handler is
    // still reached.
    if (this.playing && this.isOnStage && (this.frames.length > 1 || this.roundsLeft > 0)) updateTimer.frameLoop(1, this, this.step);
    else updateTimer.clear(this, this.step);
  }
  private step(): void {
    this.elapsedMs += updateTimer.delta;
    let turned = false;
    // Catches up after a slow frame: with an interval of 100 and 250 ms gathered, it advances
    // twice and keeps 50 for the next step.
    while (this.elapsedMs >= this.interval && !this.isFinished) {
      this.elapsedMs -= this.interval;
      turned = true;
      // The wrap allows a start behind the end: of 5 frames, start 3 and end 1 play 3, 4, 0, 1.
      if (this.frameIndex !== this.lastFrame && this.frames.length > 1) this.frameIndex = (this.frameIndex + 1) % this.frames.length;
      else if (this.roundsLeft === 1) return this.finish();
      else {
        if (this.roundsLeft > 1) this.roundsLeft--;
        this.frameIndex = this.firstFrame;
      }
    }
    // A hidden clip keeps counting but leaves its texture alone.
    if (turned && this.display.visible) this.paint();
  }
  private finish(): void {
    this.frameIndex = Math.max(0, this.endFrame);
    this.isFinished = true;
    this.schedule();
    this.paint();
    const handler = this.endCallback;
    // Cleared before the call, so that a handler which starts the clip again can set a new one
    // without losing it.
    this.endCallback = null;
    runCallback(handler);
  }

  onArtChanged(): void {
    this.paint();
    this.onSizeChanged();
  }
  private paint(): void {
    if (this.isDisposed) return;
    const art = this.frames[this.frameIndex];
    if (art) this.display.texture = this.looksGray ? art.gray : art.texture;
  }
  protected override onSizeChanged(): void {
    this.display.setBox(this.width, this.height);
  }
  override onGrayChanged(): void {
    this.paint();
  }
  /**
   * A hit on the clip doesn't end the parent's search for a target below it, unless the clip
   * listens to touch itself.
   */
  override get letsTapsThrough(): boolean {
    return true;
  }
  override dispose(): void {
    if (this.isDisposed) return;
    this.frames.forEach((f) => f.release(this));
    super.dispose();
  }
}
