import { DynamicDrawUsage, InstancedMesh, Mesh } from 'three';
import { Node3D } from './node.ts';

/** Draws many flat copies of one mesh at once, such as a crowd's shadows. In each frame call `begin`, `addCopy` for every copy, and `end`. */
export class Instances extends Node3D {
  private count = 0;
  private readonly mesh: InstancedMesh;

  /** The copies take their size and height above the ground from `model`, but not its rotation. */
  constructor(private readonly model: Node3D, private readonly maxCount: number) {
    const { geometry } = model.object as Mesh;
    const mesh = new InstancedMesh(geometry, model.currentMaterial!, maxCount);
    super(model.name, mesh);
    this.mesh = mesh;
    mesh.instanceMatrix.setUsage(DynamicDrawUsage);
    // The copies move in every frame, so three.js can't know whether they are in view.
    mesh.frustumCulled = false;
    mesh.count = 0;
  }

  begin(): void {
    this.count = 0;
  }
  addCopy(x: number, z: number, size: number): void {
    if (this.count >= this.maxCount) return;
    const { scale, position } = this.model.object, at = this.count++ * 16, matrix = this.mesh.instanceMatrix.array;
    matrix[at] = scale.x * size;
    matrix[at + 5] = 1;
    matrix[at + 10] = scale.z * size;
    matrix[at + 12] = x;
    matrix[at + 13] = position.y;
    matrix[at + 14] = z;
    matrix[at + 15] = 1;
  }
  end(): void {
    this.mesh.count = this.count;
    const { instanceMatrix } = this.mesh;
    instanceMatrix.clearUpdateRanges();
    instanceMatrix.addUpdateRange(0, this.count * 16);
    instanceMatrix.needsUpdate = true;
  }

  override destroy(): void {
    super.destroy();
    this.mesh.dispose();
    this.model.destroy();
  }
}
