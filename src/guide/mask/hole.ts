import { gameTimer } from '@/platform/timer.ts';
import { killTweens, tweenValues } from '@/platform/tween.ts';
import type { Parts, UIObject } from '@/platform/ui/index.ts';
import { WindowEffects } from '@/ui/figures/window-effects.ts';
import { setHandDirection } from '../hand.ts';
import { GuideHandDir } from '../kinds.ts';
import { isVisibleOnStage } from './target.ts';

/** Distance in pixels between the target and the edge of the hole. */
const HOLE_MARGIN = 9;
const FADE_SECONDS = 0.35, DARK_ALPHA = 0.8, CLEAR_ALPHA = 0.01;
/** Vertical position of the skip button. If the button would cover the hole, it moves below the hole. */
const SKIP_BUTTON_Y = 232;

interface HoleOptions {
  direction: number;
  /** Whether the screen around the hole stays bright. */
  isBright: boolean;
  /** Whether the hole opens at once, without a fade. */
  isQuick: boolean;
}

/** The hole in the mask over the object that the player should tap: dark strips around it, a ring and a hand. */
export class Hole {
  /** Whether the hole has opened completely. Earlier taps don't count. */
  isOpen = false;
  private target: UIObject | null = null;
  private options: HoleOptions = { direction: GuideHandDir.无, isBright: true, isQuick: true };
  private readonly effects: WindowEffects;
  private readonly shades: UIObject[];

  constructor(private readonly ui: Parts<'通用/通用_引导组合'>, private readonly view: UIObject) {
    this.effects = new WindowEffects(ui.effect);
    this.shades = [ui.graph_up, ui.graph_down, ui.graph_left, ui.graph_right];
  }

  open(target: UIObject, options: HoleOptions): void {
    this.target = target;
    this.options = options;
    gameTimer.frameLoop(1, this, this.follow);
    this.follow();
    if (options.direction !== GuideHandDir.三选一) void this.effects.play('UI_guangquan');
    this.fadeIn();
  }
  fadeIn(): void {
    const { ui, options: { direction, isBright, isQuick } } = this;
    this.isOpen = false;
    ui.ctrl.handpos.setPage(GuideHandDir.无);
    killTweens(this);
    tweenValues(this, CLEAR_ALPHA, isBright ? CLEAR_ALPHA : DARK_ALPHA, isQuick ? 0.01 : FADE_SECONDS, ([alpha]) => this.setShadeAlpha(alpha!)).onEnd(() => {
      this.isOpen = true;
      ui.ctrl.handpos.setPage(direction);
      ui.hand.getController('pos')!.selectedIndex = direction;
      setHandDirection(ui.hand, direction);
      this.placeHand();
    });
  }
  /** Removes the hole, so that the mask blocks all taps. */
  close(): void {
    this.stop();
    this.isOpen = false;
    this.target = null;
    this.setShadeAlpha(CLEAR_ALPHA);
    this.placeShades();
    this.ui.ctrl.handpos.setPage(GuideHandDir.无);
  }
  clearRing(): void {
    this.effects.clear();
  }
  stop(): void {
    killTweens(this);
    gameTimer.clearAll(this);
    this.clearRing();
  }

  /** Called in every frame, because the target's window may still move or grow. */
  private follow(): void {
    const { ui, target } = this;
    if (!target || !isVisibleOnStage(target)) return;
    const corner = target.localToStage(), end = target.localToStage(target.width, target.height);
    const { x, y } = this.view.stageToLocal(corner.x, corner.y), opposite = this.view.stageToLocal(end.x, end.y);
    const w = opposite.x - x, h = opposite.y - y;
    this.placeShades(x - HOLE_MARGIN, y - HOLE_MARGIN, w + 2 * HOLE_MARGIN, h + 2 * HOLE_MARGIN);
    // Twice as large as the target, so that inexact taps count too.
    setRect(ui.targetGraph, x - w / 2, y - h / 2, 2 * w, 2 * h);
    ui.effect.setXY(x + w / 2, y + h / 2);
    if (this.isOpen) this.placeHand();
  }
  private placeHand(): void {
    const { targetGraph, hand } = this.ui;
    hand.setXY(targetGraph.x + targetGraph.width / 2, targetGraph.y + targetGraph.height / 2);
  }
  private setShadeAlpha(alpha: number): void {
    for (const shade of this.shades) shade.alpha = alpha;
  }
  /** Places the dark strips around a rectangle. Without arguments they cover the whole screen. */
  placeShades(x = 0, y = this.view.height, w = this.view.width, h = 0): void {
    const { ui, view: { width, height } } = this;
    setRect(ui.graph_up, 0, 0, width, Math.max(0, y));
    setRect(ui.graph_down, 0, y + h, width, Math.max(0, height - y - h));
    setRect(ui.graph_left, 0, y, Math.max(0, x), h);
    setRect(ui.graph_right, x + w, y, Math.max(0, width - x - w), h);
    ui.targetGraph.visible = h > 0;
    const { btn_skip: skip } = ui, isInTheWay = h > 0 && y < SKIP_BUTTON_Y + skip.height && y + h > SKIP_BUTTON_Y && x + w > skip.x;
    skip.y = isInTheWay ? y + h : SKIP_BUTTON_Y;
  }
}
function setRect(graph: UIObject, x: number, y: number, w: number, h: number): void {
  graph.setXY(x, y);
  graph.setSize(w, h);
}
