import { type Interpolant, NumberKeyframeTrack, QuaternionKeyframeTrack, VectorKeyframeTrack } from 'three';
import { type Updatable, startUpdating, stopUpdating } from './frame-updates.ts';
import type { Node3D } from './node.ts';

export interface Track {
  /** Path of the animated node, starting below the animator's own node; '' for that node itself. */
  path: string;
  property: 'translation' | 'rotation' | 'scale' | 'alpha';
  times: ArrayLike<number>;
  values: ArrayLike<number>;
}

export interface Clip {
  name: string;
  seconds: number;
  loop: boolean;
  tracks: Track[];
}

interface Playback {
  clip: Clip;
  parts: { node: Node3D; property: Track['property']; curve: Interpolant }[];
}

/** Plays the animation clips of a node and its descendants. The first clip is the default one; it starts whenever the node becomes visible. */
export class Animator implements Updatable {
  /** 0 freezes the pose. */
  speed = 1;
  private readonly loopOverrides = new Map<Clip, boolean>();
  private playback: Playback | null = null;
  private time = 0;

  constructor(private readonly node: Node3D, readonly clips: readonly Clip[]) {
    node.animator = this;
  }

  get state(): string {
    return this.playback?.clip.name ?? '';
  }

  /** Plays a clip from its beginning: the default one if no name is given. An unknown name changes nothing. */
  play(state = this.clips[0]?.name): void {
    const clip = this.clips.find((c) => c.name === state);
    if (!clip) return;
    this.time = 0;
    if (this.playback?.clip !== clip) this.playback = { clip, parts: this.bindTracks(clip) };
    this.applyPose();
    if (this.node.isVisible) startUpdating(this);
  }

  /** Sets whether a clip repeats: the default one if no name is given. */
  setLoop(loop: boolean, state = this.clips[0]?.name): void {
    const clip = this.clips.find((c) => c.name === state);
    if (clip) this.loopOverrides.set(clip, loop);
  }

  update(seconds: number): void {
    const clip = this.playback?.clip;
    if (!clip || this.speed === 0) return;
    this.time += seconds * this.speed;
    if (this.time >= clip.seconds) {
      if (this.loopOverrides.get(clip) ?? clip.loop) this.time %= clip.seconds || 1;
      else {
        this.time = clip.seconds;
        stopUpdating(this);
      }
    }
    this.applyPose();
  }

  /** The node calls `enable` when it becomes visible, and `disable` when it is hidden. */
  enable(): void {
    this.play();
  }
  disable(): void {
    stopUpdating(this);
  }

  copyTo(node: Node3D): Animator {
    const copy = new Animator(node, this.clips);
    copy.speed = this.speed;
    for (const [clip, loop] of this.loopOverrides) copy.loopOverrides.set(clip, loop);
    return copy;
  }

  private bindTracks(clip: Clip): Playback['parts'] {
    const parts: Playback['parts'] = [];
    for (const track of clip.tracks) {
      const node = track.path ? this.node.find(track.path) : this.node;
      if (node) parts.push({ node, property: track.property, curve: createCurve(track) });
    }
    return parts;
  }

  private applyPose(): void {
    for (const { node, property, curve } of this.playback!.parts) {
      const v = curve.evaluate(this.time) as ArrayLike<number>;
      if (property === 'translation') node.localPosition.fromArray(v);
      else if (property === 'scale') node.localScale.fromArray(v);
      else if (property === 'rotation') node.localRotation.set(v[0]!, v[1]!, v[2]!, v[3]!);
      else if (node.material) node.material.alpha = v[0]!;
    }
  }
}

function createCurve({ property, times, values }: Track): Interpolant {
  const Keys = property === 'rotation' ? QuaternionKeyframeTrack : property === 'alpha' ? NumberKeyframeTrack : VectorKeyframeTrack;
  const track = new Keys(property, Array.from(times), Array.from(values));
  return (track as unknown as { createInterpolant(): Interpolant }).createInterpolant();
}
