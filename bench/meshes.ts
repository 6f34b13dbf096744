/*
 * Turns each visible mesh of a game scene into separate plain three.js meshes, which a benchmark
 * can draw without the game's own scene code.
 */
import { type Camera, InstancedMesh, Matrix4, Mesh, MeshBasicMaterial, Scene } from 'three';
import type { Node3D, SceneView, UnlitMaterial } from '@/platform/scene3d/index.ts';

/** Copies everything that a scene draws now into a scene of plain three.js meshes, and copies its camera. */
export function copyAsMeshes(scene: SceneView, camera: Node3D): { bare: Scene; eye: Camera } {
  const bare = new Scene(), at = new Matrix4();
  scene.object.updateMatrixWorld(true);
  scene.object.traverseVisible((object) => {
    if (!(object instanceof Mesh)) return;
    const { picture, alpha, transparent } = object.material as UnlitMaterial;
    // An instanced mesh becomes one copy per instance, any other mesh a single copy.
    for (let i = 0; i < (object instanceof InstancedMesh ? object.count : 1); i++) {
      const copy = new Mesh(object.geometry, new MeshBasicMaterial({ map: picture?.texture3d() ?? null, opacity: alpha, transparent, alphaTest: transparent ? 0 : 0.1 }));
      if (object instanceof InstancedMesh) {
        object.getMatrixAt(i, at);
        copy.applyMatrix4(at);
      }
      // The instance matrix has to be applied first: applyMatrix4 multiplies from the left, so the
      // world matrix comes last.
      copy.applyMatrix4(object.matrixWorld);
      bare.add(copy);
    }
  });
  return { bare, eye: camera.object.clone() as Camera };
}
