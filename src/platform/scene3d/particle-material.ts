/*
 * Draws all particles of an emitter as instanced squares whose flight, size, turn and colour the
 * vertex shader derives from per-particle attributes and `time`. The constructor turns the
 * emitter's settings into uniforms once, and from then on the running emitter passes in the time.
 * It also reads the two durations kept here, to tell when a looping particle is reborn and when to
 * stop.
 */
import { Color, ShaderMaterial, Vector2, Vector4 } from 'three';
import type { Picture } from '../stage/texture.ts';
import { ADDITIVE_BLENDING, texelShaderCode } from './material.ts';
import type { Emitter } from './particles.ts';

/**
 * Unborn and expired particles are placed outside the clip volume, so they aren't drawn. A
 * negative age isn't wrapped, which keeps a looping particle hidden until its first birth; later,
 * with period 2, age 4.5 becomes 0.5. Corners are added in view space, so the squares face the
 * camera.
 */
const vertexShader = `
attribute float birth;
attribute vec3 start;
attribute vec3 velocity;
attribute vec4 traits; // seconds of life, size (0: the smallest, 1: the largest), rotation at birth, rotation per second
#ifdef TRAIL
attribute vec3 origin;
#endif
uniform float time, period, gravity, fadeIn, frames;
uniform vec2 sizes, grow;
uniform vec4 fromColor, toColor;
varying vec2 vUv;
varying vec4 vColor;
void main() {
  float age = time - birth;
  if (period > 0.0 && age > 0.0) age = mod(age, period);
  float part = age / traits.x;
  if (part < 0.0 || part >= 1.0) { gl_Position = vec4(0.0, 0.0, 2.0, 1.0); return; }
  vec3 local = start + velocity * age - vec3(0.0, 0.5 * gravity * age * age, 0.0);
  float scale = length(modelMatrix[1].xyz);
#ifdef TRAIL
  vec4 seen = viewMatrix * vec4(origin + local * scale, 1.0);
#else
  vec4 seen = modelViewMatrix * vec4(local, 1.0);
#endif
  float turn = traits.z + traits.w * age;
  vec2 corner = mat2(cos(turn), sin(turn), -sin(turn), cos(turn)) * position.xy;
  seen.xy += corner * mix(sizes.x, sizes.y, traits.y) * mix(grow.x, grow.y, part) * scale;
  vColor = mix(fromColor, toColor, part);
  if (frames < 0.5) vColor.a *= min(part / max(fadeIn, 0.001), (1.0 - part) / max(1.0 - fadeIn, 0.001));
  float shown = max(frames, 1.0);
  vUv = vec2((uv.x + floor(part * shown)) / shown, uv.y);
  gl_Position = projectionMatrix * seen;
}`;

const fragmentShader = `${texelShaderCode}
uniform sampler2D map;
uniform float hasMap;
varying vec2 vUv;
varying vec4 vColor;
void main() {
  // Without a picture: a soft round dot.
  vec4 texel = hasMap > 0.5 ? texelOf(map, vUv) : vec4(vec3(1.0), smoothstep(0.5, 0.1, distance(vUv, vec2(0.5))));
  gl_FragColor = texel * vColor;
  if (gl_FragColor.a < 0.004) discard;
}`;

export class ParticleMaterial extends ShaderMaterial {
  /**
   * The same vector as the uniform's value: change it in place, since another vector wouldn't
   * reach the shader.
   */
  readonly sizes: Vector2;
  /** Drawing order among transparent surfaces: those with a higher queue are drawn later. */
  readonly queue: number;
  /** Seconds until a looping emitter starts again; 0 if it doesn't loop. */
  readonly loopSeconds: number;
  /** Seconds from the start until the last particle has disappeared, if the emitter doesn't loop. */
  readonly totalSeconds: number;

  constructor(e: Emitter, picture: Picture | null) {
    const color = (text: string) => {
      const c = new Color(text);
      return new Vector4(c.r, c.g, c.b, e.alpha ?? 1);
    };
    const [from, to] = e.color ?? ['#ffffff', '#ffffff'];
    const longest = Array.isArray(e.life) ? e.life[1] : e.life;
    // Each particle has a single instance, so a round must outlast the longest life: duration 1
    // with lives up to 3 gives 3. A period of 1 would cut particles off at age 1.
    const period = e.loop ? Math.max(e.duration, longest) : 0;
    const sizes = new Vector2(...(Array.isArray(e.size) ? e.size : [e.size, e.size]));
    // Any `blend` but 'blend', even none, means additive.
    super({
      vertexShader,
      fragmentShader,
      transparent: true,
      depthWrite: false,
      ...(e.blend === 'blend' ? {} : ADDITIVE_BLENDING),
      defines: e.trail ? { TRAIL: '' } : {},
      uniforms: {
        map: { value: picture?.texture3d() ?? null }, hasMap: { value: picture ? 1 : 0 }, time: { value: 0 }, period: { value: period }, gravity: { value: e.gravity ?? 0 }, frames: { value: e.frames ?? 0 },
        fadeIn: { value: e.fadeIn ?? 0.1 }, sizes: { value: sizes }, grow: { value: new Vector2(...(e.grow ?? [1, 1])) },
        fromColor: { value: color(from) }, toColor: { value: color(to) },
      },
    });
    this.sizes = sizes;
    this.queue = e.queue ?? 3000;
    this.loopSeconds = period;
    // An upper bound: delay 1, duration 2 and lives up to 3 give 6.
    this.totalSeconds = (e.delay ?? 0) + e.duration + longest;
  }

  set time(seconds: number) {
    this.uniforms.time!.value = seconds;
  }
}
