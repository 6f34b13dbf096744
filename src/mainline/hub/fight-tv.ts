/*
 * Plays a short scene of two pets trading blows and then reports the fight as over. `start` resets
 * the picture through `stop`, then puts the whole show on timers: three strikes, the victory and
 * the closing. These steps share the pets, one effect scene for each spot, and `loadId`, by which
 * an effect that loads late can tell whether its picture is still running. `stop` ends the show
 * without a report; only `close` goes on to call `OnFinishMainTVFight`.
 */
import { data } from '@/data/index.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { loader } from '@/platform/load/loader.ts';
import type { Node3D } from '@/platform/scene3d/index.ts';
import { clearTimers, gameTimer } from '@/platform/timer.ts';
import { killTweens, tween, tweenValues } from '@/platform/tween.ts';
import { type Parts, parts, type UIObject } from '@/platform/ui/index.ts';
import { type GifPet, QoViTool, setPetGif2Loader } from '@/ui/figures/index.ts';
import { setDrawOffset } from '@/ui/windows/window-animations.ts';
import { walk } from '../hub-and-walk.ts';

type View = Parts<'战斗/战斗_主界面'>['zhandou_tv'];
type Spot = 'eff' | 'eff1' | 'eff2';

const MAP_COUNT = 5;
const CLOSE_AFTER_MS = 3700;
const FADE_OUT_MS = 400;
const EFFECT_NAMES = ['skiil_X', 'skiil_Y', 'UI_win', 'UI_guanbi_tx'] as const;
type Effect = (typeof EFFECT_NAMES)[number];

/** Small animated picture that stands for a fight with a trainer. It ends after a fixed time, even if its effects haven't loaded yet. */
export class FightTv {
  private readonly pets: GifPet[] = [];
  private readonly scenes = new Map<Spot, Node3D>();
  /** Changes whenever the picture starts or stops. Effects that were requested before that are dropped when they have loaded. */
  private loadId = 0;

  constructor(private readonly view: View) {}

  start(): void {
    // Without this, a second start would add its pets and timers to those of a picture that is
    // still running.
    this.stop();
    const { view } = this, { loader_pet1: mine, loader_pet2: other, win, ctrl } = parts(view), [pet1, pet2] = walk.rivals();
    ctrl.close.setPage(0);
    // The review edition, which the app stores' reviewers see, has only one land.
    ctrl.place.setPage(CopyrightMgr.getInstance().isCopyright ? 0 : (data().hangupData.getCurrentMapId() - 1) % MAP_COUNT);
    win.visible = false;
    view.visible = true;
    parts(view).trans.show.play();
    if (pet1) this.pets.push(setPetGif2Loader(mine, pet1, 0.7, undefined, false, true));
    if (pet2) this.pets.push(setPetGif2Loader(other, pet2, 0.55));
    // Requests the effects ahead of the first strike. Nothing waits for the result, because `play`
    // requests its own effect again.
    void loader.create3d(EFFECT_NAMES.map(getEffectUrl));
    this.runAfter(200, () => this.strike('skiil_X', 'eff', mine, other));
    this.runAfter(900, () => this.strike('skiil_Y', 'eff1', other, mine));
    this.runAfter(1600, () => this.strike('skiil_X', 'eff', mine, other));
    this.runAfter(2300, () => this.win(other));
    // The fade comes on top of this: 3700 + 400, so the fight is reported over 4100 ms after the
    // start.
    this.runAfter(CLOSE_AFTER_MS, () => this.close());
  }
  private runAfter(ms: number, step: () => void): void {
    gameTimer.once(ms, this, step);
  }

  private strike(effect: Effect, spot: Spot, attacker: UIObject, target: UIObject): void {
    this.play(effect, spot);
    const way = target.x > attacker.x ? 1 : -1;
    // Half a sine wave carries the attacker towards the target and back: the offset is 46 across
    // at t = 0.5 and 0 again at t = 1.
    tweenValues(attacker, 0, 1, 0.36, ([t]) => setDrawOffset(attacker, way * 46 * Math.sin(t! * Math.PI), -way * 22 * Math.sin(t! * Math.PI)));
    // The factor 1 - t lets the shaking die down to 0. The delay lets the attacker set out first.
    tweenValues(target, 0, 1, 0.4, ([t]) => setDrawOffset(target, Math.sin(t! * Math.PI * 7) * 9 * (1 - t!), 0)).delay(0.14);
  }
  private win(loser: UIObject): void {
    const { win } = parts(this.view);
    this.play('UI_win', 'eff');
    tweenValues(loser, 0, 1, 0.5, ([t]) => setDrawOffset(loser, 60 * t!, 40 * t! * t!));
    tween(loser, { alpha: 0 }, 0.5);
    win.visible = true;
    win.setPivot(0.5, 0.5);
    win.setScale(2.2, 2.2);
    tween(win, { scaleX: 1, scaleY: 1 }, 0.3).ease('backOut');
  }
  private play(effect: Effect, spot: Spot): void {
    const { loadId: ownId } = this, url = getEffectUrl(effect);
    void loader.create3d([url]).then((ok) => {
      if (!ok || ownId !== this.loadId) return;
      // A spot holds one scene at a time: the third strike plays in `eff` again and replaces the
      // scene of the first.
      QoViTool.garbageScene(this.scenes.get(spot));
      this.scenes.set(spot, QoViTool.add3dToCom(parts(this.view)[spot], url));
    });
  }

  /** Fades the picture out, then ends the fight. */
  close(): void {
    this.play('UI_guanbi_tx', 'eff2');
    parts(this.view).ctrl.close.setPage(1);
    this.freePets();
    tween(this.view, { alpha: 0 }, FADE_OUT_MS / 1000);
    this.runAfter(FADE_OUT_MS, () => {
      // Resets the picture before the report, so that whatever the report sets off finds no timers
      // of this fight.
      this.stop();
      data().battleData.OnFinishMainTVFight();
    });
  }
  private freePets(): void {
    // `splice(0)` empties the list, so when `stop` follows `close`, no pet is freed twice.
    for (const pet of this.pets.splice(0)) pet.disponse();
  }

  /** Removes the picture at once, with its timers, effects and animations. */
  stop(): void {
    this.loadId++;
    clearTimers(this);
    this.freePets();
    for (const scene of this.scenes.values()) QoViTool.garbageScene(scene);
    this.scenes.clear();
    const { view } = this;
    // Timers, pets and scenes are released even if the view is gone, but its parts can't be reset
    // then.
    if (view.isDisposed) return;
    const { loader_pet1, loader_pet2, win } = parts(view);
    for (const part of [view, loader_pet1, loader_pet2, win]) {
      // A fade that is still running would overwrite the alpha set next.
      killTweens(part);
      part.alpha = 1;
    }
    // A strike that was cut short leaves its pet displaced.
    for (const pet of [loader_pet1, loader_pet2]) setDrawOffset(pet, 0, 0);
    view.visible = false;
  }
}

const getEffectUrl = (effect: Effect) => UrlConst.getPrefabEffectUIEffect(effect);
