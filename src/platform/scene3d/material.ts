import { Color, CustomBlending, DoubleSide, OneFactor, ShaderMaterial, SrcAlphaFactor, Vector2, Vector4, ZeroFactor } from 'three';
import './renderer.ts';
import type { Picture } from '../stage/texture.ts';

/** `cutout`: each texel is either opaque or invisible, which needs no sorting. `add`: additive blending, which only brightens what is behind. */
export type Blend = 'solid' | 'cutout' | 'blend' | 'add';

export interface MaterialOptions {
  blend?: Blend;
  /** Texels with an alpha below this value are not drawn. */
  cutoff?: number;
  color?: string | number;
  alpha?: number;
  picture?: Picture | null;
  vertexColors?: boolean;
  /** Speed at which the picture moves over the surface, in picture widths and heights per second. */
  flow?: [number, number];
  /** How far the wind bends the mesh sideways, as a fraction of its height. */
  sway?: number;
}

/** Additive blending. It keeps the alpha of the background, so that a glow in an `Embedded3D` view also brightens the window behind the view. */
export const ADDITIVE_BLENDING = { blending: CustomBlending, blendSrc: SrcAlphaFactor, blendDst: OneFactor, blendSrcAlpha: ZeroFactor, blendDstAlpha: OneFactor } as const;

/** Time in seconds that moves flowing pictures and swaying meshes, shared by all materials. */
export const flowTime = { value: 0 };

const vertexShader = `
uniform vec4 uvWindow;
uniform vec2 flow;
uniform float time;
uniform float sway;
varying vec2 vUv;
varying vec4 vTint;
void main() {
  vUv = uv * uvWindow.xy + uvWindow.zw + flow * time;
  vTint = vec4(1.0);
#if defined( USE_COLOR_ALPHA )
  vTint = color;
#elif defined( USE_COLOR )
  vTint.rgb = color;
#endif
  vec4 place = vec4(position, 1.0);
  // The phase depends on z, not on x: a tree on the edge between two pieces of land belongs to both, and its two copies must bend alike.
  place.x += sway * place.y * sin(time * 1.5 + place.z * 1.7) * (0.7 + 0.3 * sin(time * 0.4));
#ifdef USE_INSTANCING
  place = instanceMatrix * place;
#endif
  gl_Position = projectionMatrix * modelViewMatrix * place;
}`;

/**
 * Shader function that reads a texel. Decoded pictures begin with the top row, and their colours are multiplied by alpha.
 * A pixel exactly between two texels gets the upper one, because the lower one may belong to the next figure of a sprite sheet.
 */
export const texelShaderCode = `
vec4 texelOf(sampler2D map, vec2 at) {
  vec4 texel = texture2D(map, vec2(at.x, 0.999999 - at.y));
  return vec4(texel.rgb / max(texel.a, 0.001), texel.a);
}`;

const fragmentShader = `${texelShaderCode}
uniform sampler2D map;
uniform float hasMap;
uniform vec4 tint;
uniform float cutoff;
varying vec2 vUv;
varying vec4 vTint;
void main() {
  vec4 texel = hasMap > 0.5 ? texelOf(map, vUv) : vec4(1.0);
  if (texel.a < cutoff) discard;
  gl_FragColor = texel * tint * vTint;
}`;

const TRANSPARENT_QUEUE = 3000;

/** A material without lighting. All instances share one shader program; each has its own picture, tint and section of the picture. */
export class UnlitMaterial extends ShaderMaterial {
  readonly blend: Blend;
  private shownPicture: Picture | null = null;
  private order: number;
  private readonly tint: Vector4;
  private readonly window: Vector4;
  private readonly options: MaterialOptions;

  constructor(options: MaterialOptions = {}) {
    const { blend = 'solid', color = '#ffffff', alpha = 1, flow = [0, 0] } = options;
    const c = new Color(color);
    const tint = new Vector4(c.r, c.g, c.b, alpha);
    const window = new Vector4(1, 1, 0, 0);
    super({
      vertexShader,
      fragmentShader,
      side: DoubleSide,
      ...(blend === 'add' ? ADDITIVE_BLENDING : {}),
      vertexColors: options.vertexColors ?? false,
      uniforms: {
        map: { value: null }, hasMap: { value: 0 }, tint: { value: tint }, uvWindow: { value: window },
        cutoff: { value: options.cutoff ?? (blend === 'cutout' ? 0.1 : 0) }, flow: { value: new Vector2(...flow) }, time: flowTime, sway: { value: options.sway ?? 0 },
      },
    });
    this.options = options;
    this.blend = blend;
    this.tint = tint;
    this.window = window;
    this.order = blend === 'solid' ? 2000 : blend === 'cutout' ? 2450 : TRANSPARENT_QUEUE;
    this.picture = options.picture ?? null;
    this.depthWrite = blend === 'solid' || blend === 'cutout';
    this.updateTransparency();
  }

  get picture(): Picture | null {
    return this.shownPicture;
  }
  set picture(picture: Picture | null) {
    this.shownPicture = picture;
    this.uniforms.map!.value = picture?.texture3d() ?? null;
    this.uniforms.hasMap!.value = picture ? 1 : 0;
  }

  get alpha(): number {
    return this.tint.w;
  }
  set alpha(alpha: number) {
    this.tint.w = alpha;
    this.updateTransparency();
  }

  setColor(color: string | number): void {
    const c = new Color(color);
    this.tint.set(c.r, c.g, c.b, this.tint.w);
  }

  /** Makes the picture brighter (above 1) or darker (below 1). */
  setBrightness(factor: number): void {
    this.tint.set(factor, factor, factor, this.tint.w);
  }

  /** The part of the picture that is drawn: its size and its left bottom corner, as fractions of the picture. */
  setCrop(width: number, height: number, x: number, y: number): void {
    this.window.set(width, height, x, y);
  }

  /** Drawing order of transparent surfaces: those with a higher queue are drawn later, within a queue the farthest first. From 3000 on a surface counts as transparent. */
  get queue(): number {
    return this.order;
  }
  set queue(queue: number) {
    this.order = queue;
    this.updateTransparency();
  }

  /** Returns a copy that can be changed independently. */
  createCopy(): UnlitMaterial {
    const copy = new UnlitMaterial({ ...this.options, picture: this.shownPicture });
    copy.tint.copy(this.tint);
    copy.window.copy(this.window);
    copy.queue = this.order;
    return copy;
  }

  private updateTransparency(): void {
    this.transparent = this.order >= TRANSPARENT_QUEUE || this.tint.w < 1;
  }
}
