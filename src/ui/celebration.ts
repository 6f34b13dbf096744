import { AudioMgr } from '@/framework/audio.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { tween, tweenValues } from '@/platform/tween.ts';
import { parts, UIComponent, type UIObject } from '@/platform/ui/index.ts';
import { setDrawOffset } from './windows/window-animations.ts';

const POP_SECONDS = 0.22;
const POP_INTERVAL_SECONDS = 0.07;
const POP_SOUND_COUNT = 8;
/** Colour of the light. Index: rarity; 0 for rewards without a rarity. */
const LIGHT_COLORS = ['#fff0b8', '#fff0b8', '#bfe4ff', '#dcc4ff', '#ffd98a', '#ffc2dc', '#ffab9a'];
const MIN_FLASH_RARITY = 4;

interface CelebrationOptions {
  /** Title that drops in from above. */
  title?: UIObject;
  /** Cells that pop up one after the other, each with a higher tone. */
  cells?: readonly UIObject[];
  /** Highest rarity among the rewards: sets the colour of the light. From 4 on there is also a flash. */
  rarity?: number;
  sound?: string;
}

/** The light behind a reward, a catch, an evolution or a victory. `play` also animates the title and the cells in front of it. */
export class Celebration extends UIComponent {
  private readonly ui = parts(this, '通用/通用_庆祝');

  play({ title, cells = [], rarity = 0, sound }: CelebrationOptions): void {
    const { beams, glow, flash } = this.ui;
    if (sound) AudioMgr.inst.playSound(sound);
    for (const light of [beams, glow, flash]) light.color = LIGHT_COLORS[rarity]!;
    this.setPivot(0.5, 0.5, this.pivotAsAnchor);
    this.setScale(0.4, 0.4);
    this.alpha = 0;
    tween(this, { scaleX: 1, scaleY: 1, alpha: 1 }, 0.45).ease('cubicOut');
    flash.visible = rarity >= MIN_FLASH_RARITY;
    if (flash.visible) tweenValues(flash, 1, 0, 0.7, ([a]) => (flash.alpha = a!)).onEnd(() => (flash.visible = false));
    if (title) dropIn(title);
    cells.forEach((cell, i) => pop(cell, 0.2 + i * POP_INTERVAL_SECONDS, i));
  }
}

function dropIn(title: UIObject): void {
  title.setPivot(0.5, 1, title.pivotAsAnchor);
  title.alpha = 0;
  tween(title, { alpha: 1 }, 0.08);
  tweenValues(title, 0, 1, 0.5, ([t]) => {
    const down = Math.min(1, t! / 0.45), squash = t! < 0.45 ? 0 : Math.sin((t! - 0.45) * 10) * 0.22 * (1 - t!) * 1.8;
    title.setScale(1 + squash, 1 - squash);
    setDrawOffset(title, 0, -180 * (1 - down * down));
  }).ease('linear');
}

function pop(cell: UIObject, after: number, i: number): void {
  cell.setPivot(0.5, 0.5, cell.pivotAsAnchor);
  cell.setScale(0, 0);
  tween(cell, { scaleX: 1, scaleY: 1 }, POP_SECONDS).ease('backOut').delay(after);
  if (i < POP_SOUND_COUNT) tweenValues(cell, 0, 1, after).onEnd(() => AudioMgr.inst.playSound(UrlConst.getToneUrl(i + 1)));
}

/** Counts from one number to another and calls `show` at every step. */
export function countUp(owner: object, from: number, to: number, show: (value: number) => void, seconds = 0.6): void {
  show(from);
  tweenValues(owner, from, to, seconds, ([value]) => show(Math.round(value!)));
}
