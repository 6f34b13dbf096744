import { type Mesh, Vector3 } from 'three';
import { type Node3D, type SceneView, setVerticalSize, getVerticalSize } from '@/platform/scene3d/index.ts';
import { stage } from '@/platform/stage/stage.ts';

/** Overlap of two adjacent pieces of land, in world units. Without it a gap would show between them. */
const OVERLAP = 0.02;
const [DESIGN_WIDTH, DESIGN_HEIGHT] = [640, 1136];
/** Vertical size of each camera as designed, for a screen of `DESIGN_WIDTH` x `DESIGN_HEIGHT`. */
const designedHeights = new WeakMap<Node3D, number>();

/** A loaded map: pieces of land that move towards the team. A piece that has left the screen goes behind the last one, so the land never ends. */
export class Land {
  readonly camera: Node3D;
  readonly root: Node3D;
  readonly segments: Node3D[];
  readonly start: Vector3;
  /** Markers where other players stand beside the road, each with its piece of land. */
  readonly roadsidePlaces: { marker: Node3D; segment: Node3D }[] = [];
  /** World units a second. */
  readonly velocity = new Vector3();

  constructor(readonly view: SceneView) {
    this.camera = view.camera()!;
    this.root = view.child('root')!;
    const player = view.child('Player')!;
    player.active = false;
    this.start = new Vector3(player.localPosition.x, 0, player.localPosition.z);
    this.camera.localPosition.x = this.start.x + 0.5;
    this.segments = this.root.children.toSorted((a, b) => a.position.x - b.position.x);
    for (const [i, segment] of this.segments.entries()) if (i) this.placeBehind(segment, this.segments[i - 1]!);
    for (const segment of this.segments) for (const marker of segment.children) {
      if (!marker.name.startsWith('otherPlayer')) continue;
      marker.active = false;
      this.roadsidePlaces.push({ marker, segment });
    }
    this.fit();
    stage.on('resize', this, this.fit);
  }

  /** Shows the same width of land on every phone. Taller screens show more above and below it. */
  fit(): void {
    const { camera } = this, height = designedHeights.get(camera) ?? getVerticalSize(camera);
    designedHeights.set(camera, height);
    setVerticalSize(camera, (height * stage.height * DESIGN_WIDTH) / (stage.width * DESIGN_HEIGHT));
  }

  set speed(unitsPerSecond: number) {
    this.velocity.set(-unitsPerSecond, 0, 0).applyQuaternion(this.root.localRotation);
  }

  move(seconds: number): void {
    const { root, segments, velocity, camera } = this;
    root.localPosition.addScaledVector(velocity, seconds);
    const left = camera.localPosition.x - (getVerticalSize(camera) * stage.width) / stage.height / 2, first = segments[0]!;
    if (rightEdge(first) > left) return;
    this.placeBehind(first, segments.at(-1)!);
    segments.push(segments.shift()!);
  }
  private placeBehind(segment: Node3D, last: Node3D): void {
    segment.localPosition.x = rightEdge(last) - OVERLAP - this.root.position.x;
  }

  dispose(): void {
    stage.offAll(this);
  }
}

/** World x where the piece's ground ends. The objects on it may reach further. */
function rightEdge(segment: Node3D): number {
  const { geometry } = segment.object as Mesh;
  if (!geometry.boundingBox) geometry.computeBoundingBox();
  return segment.position.x + geometry.boundingBox!.max.x;
}
