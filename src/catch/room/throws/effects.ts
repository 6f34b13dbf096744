import type { Vector3 } from 'three';
import { data } from '@/data/index.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { Handler } from '@/platform/handler.ts';
import type { Node3D } from '@/platform/scene3d/index.ts';
import { Effect, EffectInfo } from '@/ui/figures/index.ts';

type EffectCallback = ((effect: Effect) => void) | null;

/** URL of the effect that plays when a ball of this kind has caught something. */
export const getCatchEffectUrl = (ball: number) =>
  CopyrightMgr.getInstance().isCopyright ? UrlConst.getParticleEffect(`ball_${ball}_guoshen`) : UrlConst.getPrefabEffect(`Ball_${ball}_n`);

function playNewEffect(scene: Node3D, url: string, at: Vector3, ready: EffectCallback, store?: (effect: Effect) => void): Effect {
  const effect = new Effect(), place = at.clone();
  effect.init(new EffectInfo().setScene(scene).addUrl(url, 1), Handler.create(null, () => {
    // The room has closed meanwhile. If the effect were kept, it would stay invisible in the next room.
    if (scene.destroyed) return effect.destroy();
    store?.(effect);
    effect.playAt(place);
    ready?.(effect);
  }));
  return effect;
}

/** The room's effects: each is loaded once and then played wherever it is wanted. */
export const roomEffects = {
  /** Plays the effect with this URL. `ready` is called when the effect has loaded. */
  playEffectByInfo(url: string, at: Vector3, ready: EffectCallback = null): Effect | null {
    const { effects, scene } = data().roomData, cached = effects.get(url);
    if (!cached) return scene && playNewEffect(scene, url, at, ready, (effect) => effects.set(url, effect));
    cached.playAt(at);
    ready?.(cached);
    return cached;
  },
  playBallEffect: (ball: number, at: Vector3, ready: EffectCallback = null) => roomEffects.playEffectByInfo(getCatchEffectUrl(ball), at, ready),
  playPrefabEffect: (name: string, at: Vector3, ready: EffectCallback = null) => roomEffects.playEffectByInfo(UrlConst.getPrefabEffect(name), at, ready),
  /** Plays the effect of a catch in any scene. It isn't kept for reuse: the caller has to destroy it. */
  playerEffectAt: (scene: Node3D, ball: number, at: Vector3, ready: EffectCallback = null): Effect => playNewEffect(scene, getCatchEffectUrl(ball), at, ready),
  clearEffect(): void {
    const { effects } = data().roomData;
    for (const effect of effects.values()) effect.destroy();
    effects.clear();
  },
};
