import type { EffectParts, PlacedEmitter } from '../../../tools/content/scenes/effect-writer.ts';
import { FRAME_COUNT, type FlipbookShape } from '../../../tools/content/scenes/flip-art.ts';
import type { Point } from '../../../tools/content/scenes/shape.ts';
import type { PetType } from '../../art/species.ts';

/** Size of a texel in world units. Texels of effects are as large as those of pets. */
export const TEXEL = 0.7 / 16;
/** Width of an animation frame in texels. */
const FRAME_SIZE = 64;

/** An animation that plays once, upright and unscaled. */
const flipbook = (shape: FlipbookShape, color: string, more: Partial<PlacedEmitter> = {}): PlacedEmitter => ({
  picture: `${shape}-${color}`, frames: FRAME_COUNT, count: 1, duration: 0, life: 0.6, size: FRAME_SIZE * TEXEL, upright: true, blend: 'blend', queue: 3500, ...more,
});
/** Small drawings that fly off and fall. */
const pieces = (icon: string, texels: number, more: Partial<PlacedEmitter> = {}): PlacedEmitter => ({
  picture: `${icon}@${texels}`, frames: 1, count: 7, duration: 0.05, life: [0.35, 0.6], size: (texels + 2) * TEXEL, upright: true, speed: [1.6, 3.2], push: [0, 2.2, 0], gravity: 9, blend: 'blend', queue: 3501, ...more,
});

/** Look of the skill effects of each elemental type. A new type needs one line here. A new skill uses the effects of its type. */
const looks: Record<PetType, { name: string; shape: FlipbookShape; color: string; icon: string }> = {
  普通: { name: 'putong', shape: 'blow', color: 'ffc98a', icon: 'star' },
  火: { name: 'huo', shape: 'flames', color: 'ff7a2e', icon: 'fire' },
  水: { name: 'shui', shape: 'splash', color: '4fb4ee', icon: 'droplet' },
  木: { name: 'mu', shape: 'swirl', color: '7ed957', icon: 'leaf-fluttering-in-wind' },
  雷: { name: 'lei', shape: 'bolt', color: 'ffd83a', icon: 'high-voltage' },
  冰: { name: 'bing', shape: 'shards', color: '8fdcf5', icon: 'snowflake' },
  土: { name: 'tu', shape: 'shards', color: 'c9905a', icon: 'rock' },
  岩: { name: 'yan', shape: 'burst', color: 'a89c8e', icon: 'rock' },
  风: { name: 'feng', shape: 'swirl', color: '9be8d4', icon: 'dashing-away' },
  虫: { name: 'chong', shape: 'slash', color: 'b9d94a', icon: 'fallen-leaf' },
  毒: { name: 'du', shape: 'bubbles', color: 'b565e0', icon: 'bubbles' },
  金: { name: 'jin', shape: 'slash', color: 'a9bccf', icon: 'gear' },
  光: { name: 'guang', shape: 'beam', color: 'ffe27a', icon: 'star' },
  暗: { name: 'an', shape: 'vortex', color: '6c4fae', icon: 'new-moon' },
  灵: { name: 'ling', shape: 'vortex', color: 'e884d8', icon: 'crystal-ball' },
  龙: { name: 'long', shape: 'flames', color: '6f7dff', icon: 'comet' },
  音: { name: 'yin', shape: 'rings', color: 'ff8fc0', icon: 'musical-note' },
  武: { name: 'wu', shape: 'blow', color: 'ff9a5c', icon: 'collision' },
};

const MIDDLE: Point = [0, 1, 0.4];
/** Effects over a single pet. The origin is at the pet's feet, and z points to the viewer. */
export const skills: Record<string, EffectParts> = Object.fromEntries(Object.values(looks).flatMap(({ name, shape, color, icon }): [string, EffectParts][] => [
  [`${name}_cast`, { aura: flipbook('aura', color, { life: 0.5, at: MIDDLE }) }],
  [`${name}_hit`, { shape: flipbook(shape, color, { at: MIDDLE }), pieces: pieces(icon, 9, { at: [0, 1, 0.5] }) }],
]));
/** Effects over a whole side of the battle, two seconds long. The origin is the middle of that side. */
export const fieldEffects: Record<string, EffectParts> = Object.fromEntries(Object.values(looks).map(({ name, shape, color, icon }): [string, EffectParts] => [
  `${name}_full`, {
    wave: flipbook('rings', color, { size: FRAME_SIZE * 2 * TEXEL, life: 0.7 }),
    rain: pieces(icon, 18, { count: 26, duration: 1.3, life: 0.5, speed: 0, push: [-2.4, -9, 0], gravity: 0, shape: { kind: 'box', size: [9.6, 4.4, 0] }, at: [1, 3.4, 0.1] }),
    shapes: flipbook(shape, color, { count: 16, duration: 1.35, delay: 0.15, shape: { kind: 'box', size: [8.4, 4.2, 0] }, at: [0, 0.3, 0.2] }),
  },
]));

/** Effects over a pet that arrives, faints or recovers. */
export const petEventEffects: Record<string, EffectParts> = {
  Normal: { dust: flipbook('puff', 'e9dcc0', { life: 0.5, at: [0, 1, 0.4] }) },
  Heal: { light: flipbook('aura', '7ee08a', { life: 0.8, at: MIDDLE }), signs: pieces('sparkling-heart', 9, { count: 5, duration: 0.5, life: [0.5, 0.7], speed: 0, push: [0, 1.8, 0], gravity: 0, shape: { kind: 'box', size: [1.8, 0.6, 0] }, at: [0, 0.8, 0.5] }) },
};

/** Effects that are built only as sprite sheets, not as particles. */
export const sheetOnlyEffects: Record<string, EffectParts> = {
  dazhaoqishou: {
    halo: flipbook('vortex', 'ffd75e', { life: 0.7, at: MIDDLE }),
    light: flipbook('beam', 'fff0a8', { delay: 0.22, life: 0.45, at: MIDDLE }),
    stars: pieces('star', 9, { count: 12, delay: 0.36, life: 0.5, speed: [3, 5], push: [0, 1, 0], at: MIDDLE }),
  },
};
