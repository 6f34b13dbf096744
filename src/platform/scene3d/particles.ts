import { InstancedBufferAttribute, InstancedBufferGeometry, Mesh, PlaneGeometry, Vector3 } from 'three';
import type { Picture } from '../stage/texture.ts';
import { type Updatable, startUpdating, stopUpdating } from './frame-updates.ts';
import type { Node3D } from './node.ts';
import { ParticleMaterial } from './particle-material.ts';

export type Range = number | [number, number];

/** Settings of a particle emitter, stored in the `extras` of a prefab's node. Times are in seconds, lengths in world units. */
export interface Emitter {
  picture?: string;
  /**
   * Number of animation frames that lie side by side in the picture. They play once in a particle's life.
   * If `frames` is set, even to 1, the particles don't fade in and out.
   */
  frames?: number;
  count: number;
  /** Time within which all particles are born; 0 for a single burst. */
  duration: number;
  loop?: boolean;
  delay?: number;
  life: Range;
  /** Size at birth: a number, or a range from which each particle gets a random size. */
  size: Range;
  /** Where particles are born: in a ball, on a horizontal ring or in a box around the node. */
  shape?: { kind: 'ball' | 'ring' | 'box'; size: number | [number, number, number] };
  /** Speed away from the middle of the shape. In a box, each particle flies in a random direction instead. */
  speed?: Range;
  /** `push` is added to the velocity of every particle, varied at random by up to `spread` along each axis. */
  push?: [number, number, number];
  spread?: number;
  gravity?: number;
  /** Rotation in radians per second. */
  spin?: Range;
  /** Particles are born upright instead of randomly rotated. */
  upright?: boolean;
  /** Factors by which the size is multiplied at birth and at the end of a particle's life. */
  grow?: [number, number];
  color?: [string, string];
  alpha?: number;
  /** Fraction of its life in which a particle fades in; during the rest it fades out. */
  fadeIn?: number;
  blend?: 'blend' | 'add';
  /** Particles don't follow the emitter when it moves on after their birth. */
  trail?: boolean;
  queue?: number;
}

/**
 * A particle emitter. The video card computes each particle's flight from the time and position of its birth, so a running emitter
 * only has to pass on the time in each frame. With `trail`, it also stores its own position at each particle's birth.
 */
export class Particles implements Updatable {
  readonly mesh: Mesh<InstancedBufferGeometry, ParticleMaterial>;
  private time = 0;
  private playing = false;
  private readonly birthTimes: Float32Array;

  constructor(private readonly node: Node3D, readonly emitter: Emitter, readonly picture: Picture | null, geometry?: InstancedBufferGeometry) {
    const own = !geometry || emitter.trail;
    const shape = own ? createParticleGeometry(emitter) : geometry;
    this.birthTimes = shape.getAttribute('birth').array as Float32Array;
    this.mesh = new Mesh(shape, new ParticleMaterial(emitter, picture));
    // Only the shader knows where the particles are, so three.js can't tell whether they are in view.
    this.mesh.frustumCulled = false;
    this.mesh.visible = false;
    node.object.add(this.mesh);
    node.particles = this;
  }

  /** Size of the particles at birth, see `Emitter`. */
  get size(): Range {
    const { x, y } = this.mesh.material.sizes;
    return Array.isArray(this.emitter.size) ? [x, y] : x;
  }
  set size(size: Range) {
    const [low, high] = typeof size === 'number' ? [size, size] : size;
    this.mesh.material.sizes.set(low, high);
  }

  get isPlaying(): boolean {
    return this.playing;
  }

  /** Starts the emitter from its beginning. */
  play(): void {
    this.playing = true;
    this.time = 0;
    this.mesh.material.time = 0;
    this.mesh.visible = true;
    if (this.node.isVisible) startUpdating(this);
  }

  /** Stops at once; particles in flight disappear. */
  stop(): void {
    this.playing = false;
    this.mesh.visible = false;
    stopUpdating(this);
  }

  update(seconds: number): void {
    const before = this.time;
    this.time += seconds;
    this.mesh.material.time = this.time;
    if (this.emitter.trail) this.storeOrigins(before);
    if (!this.emitter.loop && this.time > this.mesh.material.totalSeconds) this.stop();
  }

  copyTo(node: Node3D): Particles {
    const copy = new Particles(node, this.emitter, this.picture, this.mesh.geometry);
    copy.size = this.size;
    return copy;
  }

  destroy(): void {
    this.stop();
    this.mesh.removeFromParent();
    this.mesh.material.dispose();
    if (this.emitter.trail) this.mesh.geometry.dispose();
  }

  private storeOrigins(before: number): void {
    const { loopSeconds } = this.mesh.material;
    const origins = this.mesh.geometry.getAttribute('origin') as InstancedBufferAttribute;
    const here = this.node.object.getWorldPosition(scratchPosition);
    const countRounds = (age: number) => (age < 0 ? -1 : this.emitter.loop ? Math.floor(age / loopSeconds) : 0);
    for (let i = 0; i < this.birthTimes.length; i++) {
      const birth = this.birthTimes[i]!;
      if (countRounds(this.time - birth) !== countRounds(before - birth) || before === 0) {
        origins.setXYZ(i, here.x, here.y, here.z);
        origins.needsUpdate = true;
      }
    }
  }
}

const scratchPosition = new Vector3();

function pickFromRange(range: Range | undefined, part: number, otherwise = 0): number {
  if (range === undefined) return otherwise;
  return typeof range === 'number' ? range : range[0] + (range[1] - range[0]) * part;
}

/** Creates random start positions, velocities and looks for all particles. Clones of a prefab share them, except those with `trail`. */
function createParticleGeometry(e: Emitter): InstancedBufferGeometry {
  const quad = new PlaneGeometry(1, 1);
  const geometry = new InstancedBufferGeometry();
  geometry.index = quad.index;
  geometry.setAttribute('position', quad.getAttribute('position'));
  geometry.setAttribute('uv', quad.getAttribute('uv'));
  const birth = new Float32Array(e.count);
  const start = new Float32Array(e.count * 3);
  const velocity = new Float32Array(e.count * 3);
  const traits = new Float32Array(e.count * 4);
  const random = Math.random;
  const at = new Vector3();
  const move = new Vector3();
  for (let i = 0; i < e.count; i++) {
    birth[i] = (e.delay ?? 0) + (e.duration * i) / e.count;
    const away = pickStartPosition(e, at);
    move.copy(away).multiplyScalar(pickFromRange(e.speed, random()));
    const [px, py, pz] = e.push ?? [0, 0, 0];
    const spread = e.spread ?? 0;
    move.set(move.x + px + (random() * 2 - 1) * spread, move.y + py + (random() * 2 - 1) * spread, move.z + pz + (random() * 2 - 1) * spread);
    at.toArray(start, i * 3);
    move.toArray(velocity, i * 3);
    traits.set([pickFromRange(e.life, random()), random(), e.upright ? 0 : random() * Math.PI * 2, pickFromRange(e.spin, random())], i * 4);
  }
  geometry.setAttribute('birth', new InstancedBufferAttribute(birth, 1));
  geometry.setAttribute('start', new InstancedBufferAttribute(start, 3));
  geometry.setAttribute('velocity', new InstancedBufferAttribute(velocity, 3));
  geometry.setAttribute('traits', new InstancedBufferAttribute(traits, 4));
  if (e.trail) geometry.setAttribute('origin', new InstancedBufferAttribute(new Float32Array(e.count * 3), 3));
  geometry.instanceCount = e.count;
  return geometry;
}

/** Sets `at` to a random start position and returns the direction of flight: away from the middle, or random in a box. */
function pickStartPosition(e: Emitter, at: Vector3): Vector3 {
  const { kind, size } = e.shape ?? { kind: 'ball', size: 0 };
  const direction = new Vector3().randomDirection();
  if (kind === 'ring') {
    const angle = Math.random() * Math.PI * 2;
    direction.set(Math.cos(angle), 0, Math.sin(angle));
  }
  if (typeof size === 'number') at.copy(direction).multiplyScalar(kind === 'ring' ? size : size * Math.cbrt(Math.random()));
  else at.set((Math.random() - 0.5) * size[0], (Math.random() - 0.5) * size[1], (Math.random() - 0.5) * size[2]);
  return direction;
}
