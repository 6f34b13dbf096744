/*
 * Describes particle effects as plain data. Five small builders each give an emitter for one kind
 * of motion, and the tables combine these emitters into named parts of an effect. Effects for
 * windows are sized for a view 10 units high, those for rooms and the map for figures about 2
 * units high, so the second group replaces most default sizes with smaller ones. The two tables
 * are joined under the folder of their prefabs, while effects that hang below a child node are
 * exported separately, together with that child's name.
 */
import type { Emitter } from '../../src/platform/scene3d/particles.ts';
import type { EffectParts } from '../../tools/content/scenes/effect-writer.ts';

/**
 * A pair of exactly two colours. The named pairs below need this annotation, because a bare array
 * of strings would be inferred as string[], which the builders do not accept. Builders that take a
 * single colour, for waves and halos, write it twice to fill the pair.
 */
type Colors = [string, string];
/**
 * Changes to a builder's defaults. They are spread last, so they win over every default, even
 * picture and colour: a burst with count 9 gives 9 particles instead of 18 but keeps its life of
 * 0.4 to 0.9. The spread is shallow, so a new shape replaces the old one as a whole and must name
 * both kind and size. Rising, twinkling and halo emitters loop unless loop is set to false. Bursts
 * and waves set no loop, and a wave that is made to loop also needs its own duration, since its
 * default is 0.
 */
type More = Partial<Emitter>;

/** All particles are born at once and fly apart. */
const burst = (picture: string, color: Colors, more: More = {}): Emitter => ({ picture, color, count: 18, duration: 0.1, life: [0.4, 0.9], size: [0.35, 0.7], speed: [2.5, 5.5], grow: [1, 0.3], spin: [-4, 4], blend: 'blend', ...more });
/** One ring or flash that grows and fades. */
const wave = (picture: string, color: string, more: More = {}): Emitter => ({ picture, color: [color, color], count: 1, duration: 0, life: 0.6, size: 6, grow: [0.15, 1.3], upright: true, fadeIn: 0.05, ...more });
/** Particles that keep rising. */
const rise = (picture: string, color: Colors, more: More = {}): Emitter => ({ picture, color, count: 16, duration: 1.6, loop: true, life: [1, 1.6], size: [0.2, 0.45], shape: { kind: 'ring', size: 2.4 }, push: [0, 2.6, 0], spread: 0.3, grow: [1, 0.2], blend: 'blend', ...more });
/** Sparks that twinkle around the middle. */
const twinkle = (color: Colors, more: More = {}): Emitter => ({ picture: 'spark', color, count: 10, duration: 1.6, loop: true, life: [0.5, 0.9], size: [0.7, 1.5], shape: { kind: 'ball', size: 3.6 }, upright: true, fadeIn: 0.4, blend: 'blend', ...more });
/** A picture that turns slowly in the middle. */
const halo = (picture: string, color: string, more: More = {}): Emitter => ({ picture, color: [color, color], count: 3, duration: 2.4, loop: true, life: 2.4, size: 7, spin: 0.8, alpha: 0.6, fadeIn: 0.5, ...more });

/**
 * In each of these pairs the pale colour comes first and the strong one second. The builders store
 * the array itself, not a copy, so many emitters share one pair. Treat it as constant: changing an
 * element would recolour every effect that uses it. This pair also colours the stars of the jinse
 * capsule.
 */
const GOLD: Colors = ['#fff3b0', '#ffb52e'];
/**
 * Also serves the lanse capsule. There the pair goes to the stars, while the separate light colour
 * #8fd4ff goes to the rays and, with white, to the dust. In the effect ending in _01 the dust
 * waits 0.45 and the stars 0.5, so the rays are seen first.
 */
const SKY: Colors = ['#ffffff', '#6cc8ff'];
/**
 * Used in windows and on the map alike, so a change shows at both scales. On the map the
 * chaoyue_tx sparks rise from a ring of size 0.8 instead of 2.4, with an upward push of 1.4
 * instead of 2.6.
 */
const ROSE: Colors = ['#ffe3f1', '#ff6fa8'];
/**
 * Used by UI_jingling_canshu_01 alone. Its counterpart ending in _02 has the same timing and
 * differs only in taking the rose pair and a pink ring, so keep the two in step.
 */
const LEAF: Colors = ['#efffc2', '#63c95a'];
/**
 * In UI_jinglingjuexing these sparks fly out with the first ring, and a white ring follows 0.18
 * later.
 */
const VIOLET: Colors = ['#f1dcff', '#a36bff'];

/** Effects over components of windows. The view is 10 units high, and its middle is the origin. */
const windows: Record<string, EffectParts> = {
  UI_UP_1: { light: wave('beam', '#ffe58a', { size: 9, life: 0.9, grow: [0.8, 1.1] }), up: rise('spark', GOLD, { loop: false, duration: 0.8, count: 24, push: [0, 5, 0], size: [0.4, 0.9] }), ring: wave('ring', '#fff3b0') },
  UI_jinglingpeiyang: { stars: burst('star', ['#ffffff', '#ffffff'], { count: 9, size: [0.7, 1.2], blend: 'blend' }), ring: wave('ring', '#ffd75e') },
  UI_jinglingjuexing: { ring: wave('ring', '#d9b8ff'), ring2: wave('ring', '#ffffff', { delay: 0.18 }), sparks: burst('spark', VIOLET, { count: 26, size: [0.5, 1.3] }) },
  UI_juexing_01: { sparks: burst('spark', VIOLET, { size: [0.8, 1.8] }), flash: wave('dot', '#e8d4ff', { life: 0.35 }) },
  UI_jiesuo_tx: { flash: wave('dot', '#fff3b0', { life: 0.35 }), sparks: burst('spark', GOLD, { size: [0.8, 1.6], speed: [4, 7] }) },
  UI_beijing_luoxuan: { swirl: halo('claw', '#a7d8ff', { count: 8, size: 9, spin: 2.4 }), dust: rise('dot', SKY, { count: 30, shape: { kind: 'ring', size: 4 }, push: [0, 1.6, 0] }) },
  UI_evolution_1: { glow: halo('dot', '#ffffff', { size: 8 }), rays: halo('rays', '#bfe7ff', { size: 9.5, spin: 1.4 }), up: rise('dot', SKY, { count: 34, push: [0, 4, 0] }) },
  UI_duanzao: { sparks: burst('spark', ['#fff3b0', '#ff7a2e'], { count: 30, gravity: 12, push: [0, 4, 0] }), flash: wave('dot', '#ffd08a', { life: 0.25 }) },
  UI_ronglian: { fire: rise('fire', ['#ffffff', '#ffffff'], { loop: false, blend: 'blend', count: 12, duration: 0.6, size: [0.7, 1.3], upright: true }), sparks: burst('spark', GOLD, { delay: 0.5, count: 24 }) },
  UI_jingling_canshu_01: { up: rise('spark', LEAF, { loop: false, duration: 0.6 }), ring: wave('ring', '#b7f08a') },
  UI_jingling_canshu_02: { up: rise('spark', ROSE, { loop: false, duration: 0.6 }), ring: wave('ring', '#ffb3cf') },
  UI_jingling_star: { stars: twinkle(GOLD, { loop: false, duration: 1.6, count: 22, size: [1.6, 3.2], life: [0.7, 1.2] }) },
  UI_xunlianshi_tx: { ring: wave('ring', '#8fd4ff'), sparks: burst('spark', SKY) },
  skiil_X: { claw: wave('claw', '#ffffff', { life: 0.45, size: 8, grow: [0.5, 1.1] }), sparks: burst('spark', GOLD, { count: 14, size: [0.8, 1.6], speed: [4, 8] }), flash: wave('dot', '#fff3b0', { life: 0.2, size: 5 }) },
  skiil_Y: { hit: wave('star', '#ffd08a', { life: 0.4, size: 7, grow: [0.3, 1.2] }), sparks: burst('dot', ['#ffffff', '#ff9a6a'], { count: 12, size: [0.5, 1] }) },
  ...Object.fromEntries(Object.entries({ lanse: [SKY, '#8fd4ff'], jinse: [GOLD, '#ffe58a'], caise: [ROSE, '#ffc9e6'] } as const).flatMap(([name, [colors, light]]) => [
    // Plays while the capsule falls and waits to be opened.
    [`ui_jinglinqiu_${name}_01`, { glow: halo('rays', light, { size: 9, spin: 0.6 }), dust: burst('dot', ['#ffffff', light], { delay: 0.45, size: [0.3, 0.7] }), stars: twinkle([...colors], { delay: 0.5 }) }],
    // Plays when the capsule opens. The rays stay until the creature appears.
    [`ui_jinglinqiu_${name}_02`, { glow: halo('rays', light, { size: 9, spin: 0.6 }), flash: wave('dot', '#ffffff', { life: 0.5, size: 9 }), ring: wave('ring', light, { size: 8, life: 0.7 }), stars: burst('spark', [...colors], { count: 36, size: [0.6, 1.6], speed: [4, 8] }) }],
  ])),
  UI_guanbi_tx: { ring: wave('ring', '#ffffff', { grow: [1.2, 0.1] }), sparks: burst('dot', SKY, { count: 10 }) },
  UI_win: { rays: halo('rays', '#ffe58a', { size: 9.5 }), paper: burst('confetti-ball', ['#ffffff', '#ffffff'], { blend: 'blend', count: 6, gravity: 5 }), stars: twinkle(GOLD) },
  UI_guangzhu_x: { beam: halo('beam', '#ffe58a', { size: 9.5, spin: 0, upright: true, count: 2 }), up: rise('dot', GOLD, { shape: { kind: 'ring', size: 1.4 } }) },
  UI_guangquan: { ring: wave('ring', '#ffe58a', { loop: true, duration: 1.1, life: 1.1, size: 8, grow: [0.5, 1.1], count: 2 }) },
  UI_CYLX_tb: { glow: halo('dot', '#ff9ec7', { size: 8 }), stars: twinkle(ROSE) },
  UI_chuanshuochumo: { rays: halo('rays', '#c79bff', { size: 9.5, spin: 1 }), stars: twinkle(VIOLET, { count: 16 }), ring: wave('ring', '#f1dcff', { loop: true, duration: 1.6, life: 1.4 }) },
  UI_buzhuopk_01: { glow: halo('dot', '#ffd75e', { size: 9 }), stars: twinkle(GOLD) },
  UI_buzhuopk_01_1: { up: rise('dot', GOLD, { shape: { kind: 'ring', size: 4 } }) },
  UI_buzhuopk_03: { stars: twinkle(SKY, { count: 14 }) },
};
/** Effects whose particles are not below the top node, but below its child node `child`. */
export const nestedEffects: Record<string, { child: string; parts: EffectParts }> = {
  UI_CY_donghua: { child: 'eff', parts: { rays: halo('rays', '#ff9ec7', { loop: false, size: 9.5 }), ring: wave('ring', '#ffe3f1'), stars: burst('spark', ROSE, { count: 34, size: [0.5, 1.5] }) } },
  UI_buzhuopk_02: { child: 'e', parts: { flash: wave('dot', '#ffffff', { life: 0.4 }), stars: burst('spark', GOLD, { count: 26 }) } },
};

/** Effects in the catch rooms and on the map, where figures are about 2 units high. */
const map: Record<string, EffectParts> = {
  buzhuo_star: { stars: twinkle(GOLD, { count: 6, size: [0.3, 0.6], shape: { kind: 'ball', size: 1 } }) },
  chaoyue_tx: { glow: halo('ring', '#ff8fc0', { size: 2.4 }), up: rise('spark', ROSE, { shape: { kind: 'ring', size: 0.8 }, push: [0, 1.4, 0], size: [0.2, 0.4] }) },
  jinglingqiu_tx_001: { ring: wave('ring', '#ff8fc0', { size: 3 }), stars: burst('spark', ROSE, { speed: [1.5, 3] }) },
  ball_aim: { ring: wave('ring', '#fff3b0', { size: 1.5, life: 0.5, grow: [1.2, 0.35] }), dot: wave('dot', '#ffffff', { size: 0.3, life: 0.5, grow: [1, 1] }) },
  ball_hit: { flash: wave('ring', '#ffffff', { size: 1.8, life: 0.3 }), stars: burst('star', ['#ffffff', '#ffffff'], { count: 6, size: [0.25, 0.5], speed: [2, 3.5], life: [0.3, 0.5] }) },
  ball_dust: { dust: burst('dot', ['#f4f1d0', '#b9cf8a'], { count: 8, size: [0.2, 0.45], speed: [0.8, 1.8], life: [0.25, 0.5], shape: { kind: 'ring', size: 0.2 }, push: [0, 0.6, 0] }) },
  highLight: { glow: halo('ring', '#fff3b0', { size: 0.9, alpha: 0.8 }) },
  BallTrail: { trail: { picture: 'dot', color: ['#fff7cf', '#ffb52e'], count: 26, duration: 0.4, loop: true, life: 0.4, size: 0.32, grow: [1, 0.1], fadeIn: 0.01, trail: true } },
};

/** All effects. Key: folder of their prefabs. */
export const effects: Record<string, Record<string, EffectParts>> = {
  UIEffect: windows,
  Prefab: map,
};
