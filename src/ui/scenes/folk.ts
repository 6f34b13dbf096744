/*
 * Lets figures stroll at random over a painted place. Each figure, once it is ready, alternates
 * between a rest and a straight walk inside its own ground, and one frame loop drives them all.
 * Positions are kept in texels of the picture and become logical pixels only when a figure is
 * placed. The owner must call `dispose` to end the loop and release the figures.
 */
import { Graphics } from 'pixi.js';
import { GameDataMgr } from '@/data/index.ts';
import { MathUtil } from '@/framework/math.ts';
import { clearTimers, gameTimer } from '@/platform/timer.ts';
import type { UIComponent } from '@/platform/ui/index.ts';
import { Character2D, CharacterDirection, facing, Walker2D } from '../figures/index.ts';

/** Logical pixels of one texel, for the place and those who walk there. */
const TEXEL = 3;
/**
 * In milliseconds. After a long pause a figure moves at most 100 * 0.014 = 1.4 texels in one
 * frame.
 */
const LONGEST_FRAME = 100;

/** The player, a pet of the team, a pet by its id or a person by the sheet's name; and the ground to stroll on, in texels of the picture. */
export type Stroll = readonly [who: 'me' | 'team' | number | string, x: number, y: number, w: number, h: number];

interface Stroller {
  figure: Character2D | Walker2D;
  ground: { x: number; y: number; w: number; h: number };
  at: { x: number; y: number };
  /** Where it is going; nowhere while it rests. */
  to: { x: number; y: number } | null;
  rest: number;
}

/** Those who stroll about in a painted place. */
export class Folk {
  private readonly strollers: Stroller[] = [];
  /** Those still on their way too. */
  private readonly figures: Stroller['figure'][] = [];

  constructor(private readonly place: UIComponent, strolls: readonly Stroll[]) {
    const team = GameDataMgr.getInstance().playerData.GetBattlePets();
    for (const [who, x, y, w, h] of strolls) {
      if (who === 'me') this.addPlayer({ x, y, w, h });
      else {
        // Each 'team' entry takes the next pet off the list, so two entries show two different
        // pets; entries beyond the size of the team stay empty.
        const id = who === 'team' ? team.shift()?.info.ConfigId : who;
        if (id) this.add(new Walker2D(id), { x, y, w, h });
      }
    }
    place.display.sortableChildren = true;
    gameTimer.frameLoop(1, this, this.update);
  }

  private addPlayer(ground: Stroller['ground']): void {
    const { HeadImage = 0, BodyImage = 0, FootImage = 0 } = GameDataMgr.getInstance().playerData.info.Player?.MapImage ?? {};
    if (!HeadImage) return;
    this.add(new Character2D().init(HeadImage, BodyImage, FootImage), ground);
  }
  private add(figure: Character2D | Walker2D, ground: Stroller['ground']): void {
    const at = { x: ground.x + Math.random() * ground.w, y: ground.y + Math.random() * ground.h };
    // Runs at once for a character, but only after loading for a `Walker2D`. Until then the figure
    // is missing from `strollers`, so `update` doesn't touch it.
    const arrive = () => {
      figure.addToUI(this.place, at).setScale(TEXEL).setDirection(CharacterDirection.Down).startAutoAnimationPlay().setStop();
      figure.root2D!.addChildAt(new Graphics().ellipse(0, -1, figure.root2D!.width / TEXEL * 0.34, 3).fill({ color: 0, alpha: 0.2 }), 0);
      this.strollers.push({ figure, ground, at, to: null, rest: Math.random() * 2500 });
      this.stand(figure, at);
    };
    this.figures.push(figure);
    if (figure instanceof Walker2D) figure.load(arrive);
    else arrive();
  }
  /** Whoever is further down stands in front. */
  private stand({ root2D }: Stroller['figure'], { x, y }: { x: number; y: number }): void {
    // Only the drawn position is rounded. `at` keeps its fraction, since a frame of 16 ms moves
    // just 0.22 texels and rounding that would lose the movement.
    root2D?.position.set(Math.round(x) * TEXEL, Math.round(y) * TEXEL);
    if (root2D) root2D.zIndex = y;
  }

  private update(): void {
    const ms = Math.min(gameTimer.delta, LONGEST_FRAME);
    for (const s of this.strollers) {
      if (s.to) this.walk(s, ms * 0.014);
      else if ((s.rest -= ms) <= 0) this.setOut(s);
    }
  }
  private setOut(s: Stroller): void {
    const { at, ground } = s;
    // Chooses the axis in proportion to the sides: ground of 60 by 20 gives a walk across in 3 of
    // 4 cases.
    const across = Math.random() * (ground.w + ground.h) < ground.w;
    s.to = across ? { x: ground.x + Math.random() * ground.w, y: at.y } : { x: at.x, y: ground.y + Math.random() * ground.h };
    s.figure.setPlay();
    s.figure.setDirection(facing(across, across ? s.to.x - at.x : s.to.y - at.y));
  }
  private walk(s: Stroller, step: number): void {
    // A target nearer than one step, even at distance 0, gives `part` 1, which lands exactly on it
    // and avoids dividing by zero.
    const { at, to } = s, [dx, dy] = [to!.x - at.x, to!.y - at.y], way = Math.hypot(dx, dy), part = way > step ? step / way : 1;
    at.x += dx * part;
    at.y += dy * part;
    this.stand(s.figure, at);
    if (part < 1) return;
    s.to = null;
    s.rest = MathUtil.randomInt(800, 4000);
    s.figure.setStop();
  }

  dispose(): void {
    clearTimers(this);
    for (const figure of this.figures) figure.disponse();
    this.figures.length = this.strollers.length = 0;
  }
}
