import { data } from '@/data/index.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { loader } from '@/platform/load/loader.ts';
import type { Node3D } from '@/platform/scene3d/index.ts';
import { clearTimers, gameTimer } from '@/platform/timer.ts';
import { killTweens, tween, tweenValues } from '@/platform/tween.ts';
import { type Parts, parts, type UIObject } from '@/platform/ui/index.ts';
import { type GifPet, QoViTool, setPetGif2Loader } from '@/ui/figures/index.ts';
import { shift } from '@/ui/windows/motion.ts';
import { walk } from '../seams.ts';

type View = Parts<'战斗/战斗_主界面'>['zhandou_tv'];
type Spot = 'eff' | 'eff1' | 'eff2';

const MAPS = 5;
const CLOSING_MS = 3700;
const CLOSED_MS = 400;
const effects = ['skiil_X', 'skiil_Y', 'UI_win', 'UI_guanbi_tx'] as const;
type Effect = (typeof effects)[number];

/** Small animated picture that stands for a fight with a trainer. It ends after a fixed time, even if its effects haven't loaded yet. */
export class FightTv {
  private readonly pets: GifPet[] = [];
  private readonly scenes = new Map<Spot, Node3D>();
  /** Changes whenever the picture starts or stops. Effects that were requested before that are dropped when they have loaded. */
  private round = 0;

  constructor(private readonly view: View) {}

  start(): void {
    this.stop();
    const { view } = this, { loader_pet1: mine, loader_pet2: other, win, ctrl } = parts(view), [pet1, pet2] = walk.rivals();
    ctrl.close.turn(0);
    // The review edition, which the app stores' reviewers see, has only one land.
    ctrl.place.turn(CopyrightMgr.getInstance().isCopyright ? 0 : (data().hangupData.getCurrentMapId() - 1) % MAPS);
    win.visible = false;
    view.visible = true;
    parts(view).trans.show.play();
    if (pet1) this.pets.push(setPetGif2Loader(mine, pet1, 0.7, undefined, false, true));
    if (pet2) this.pets.push(setPetGif2Loader(other, pet2, 0.55));
    void loader.create3d(effects.map(urlOf));
    this.at(200, () => this.strike('skiil_X', 'eff', mine, other));
    this.at(900, () => this.strike('skiil_Y', 'eff1', other, mine));
    this.at(1600, () => this.strike('skiil_X', 'eff', mine, other));
    this.at(2300, () => this.win(other));
    this.at(CLOSING_MS, () => this.close());
  }
  private at(ms: number, step: () => void): void {
    gameTimer.once(ms, this, step);
  }

  private strike(effect: Effect, spot: Spot, by: UIObject, at: UIObject): void {
    this.play(effect, spot);
    const way = at.x > by.x ? 1 : -1;
    tweenValues(by, 0, 1, 0.36, ([t]) => shift(by, way * 46 * Math.sin(t! * Math.PI), -way * 22 * Math.sin(t! * Math.PI)));
    tweenValues(at, 0, 1, 0.4, ([t]) => shift(at, Math.sin(t! * Math.PI * 7) * 9 * (1 - t!), 0)).delay(0.14);
  }
  private win(loser: UIObject): void {
    const { win } = parts(this.view);
    this.play('UI_win', 'eff');
    tweenValues(loser, 0, 1, 0.5, ([t]) => shift(loser, 60 * t!, 40 * t! * t!));
    tween(loser, { alpha: 0 }, 0.5);
    win.visible = true;
    win.setPivot(0.5, 0.5);
    win.setScale(2.2, 2.2);
    tween(win, { scaleX: 1, scaleY: 1 }, 0.3).ease('backOut');
  }
  private play(effect: Effect, spot: Spot): void {
    const { round } = this, url = urlOf(effect);
    void loader.create3d([url]).then((ok) => {
      if (!ok || round !== this.round) return;
      QoViTool.garbageScene(this.scenes.get(spot));
      this.scenes.set(spot, QoViTool.add3dToCom(parts(this.view)[spot], url));
    });
  }

  /** Fades the picture out, then ends the fight. */
  close(): void {
    this.play('UI_guanbi_tx', 'eff2');
    parts(this.view).ctrl.close.turn(1);
    this.freePets();
    tween(this.view, { alpha: 0 }, CLOSED_MS / 1000);
    this.at(CLOSED_MS, () => {
      this.stop();
      data().battleData.OnFinishMainTVFight();
    });
  }
  private freePets(): void {
    for (const pet of this.pets.splice(0)) pet.disponse();
  }

  /** Removes the picture at once, with its timers, effects and animations. */
  stop(): void {
    this.round++;
    clearTimers(this);
    this.freePets();
    for (const scene of this.scenes.values()) QoViTool.garbageScene(scene);
    this.scenes.clear();
    const { view } = this;
    if (view.isDisposed) return;
    const { loader_pet1, loader_pet2, win } = parts(view);
    for (const part of [view, loader_pet1, loader_pet2, win]) {
      killTweens(part);
      part.alpha = 1;
    }
    for (const pet of [loader_pet1, loader_pet2]) shift(pet, 0, 0);
    view.visible = false;
  }
}

const urlOf = (effect: Effect) => UrlConst.getPrefabEffectUIEffect(effect);
