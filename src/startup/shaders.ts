import { InstancedMesh, type Mesh, OrthographicCamera, Scene } from 'three';
import { loader } from '@/platform/load/loader.ts';
import { createQuad, Node3D, Particles } from '@/platform/scene3d/index.ts';
import { stage } from '@/platform/stage/stage.ts';

type Variants = Record<string, { defineNames: string[] }[]>;

/** Objects drawn by each shader that the content's list may name. */
const samples: Record<string, (defines: string[]) => Mesh[]> = {
  Unlit: (defines) => (['solid', 'blend'] as const).map((blend) => {
    const quad = createQuad('', { blend, vertexColors: defines.includes('COLOR') }).object as Mesh;
    return defines.includes('INSTANCING') ? new InstancedMesh(quad.geometry, quad.material, 1) : quad;
  }),
  Particle: (defines) => [new Particles(new Node3D(), { count: 1, duration: 0, life: 1, size: 1, trail: defines.includes('TRAIL') }, null).mesh],
};

/**
 * Compiles ahead what the first 3D scene would wait for; without the list it compiles by itself. The samples are never disposed:
 * three.js throws a shader away with the last thing that it draws, and the next one, a thrown ball's trail say, would wait again.
 */
export async function compileShaders(): Promise<void> {
  const list = (await loader.read('res/config_data/shadercompile.json', 'json').catch(() => ({}))) as Variants;
  const scene = new Scene();
  for (const [name, variants] of Object.entries(list)) {
    for (const { defineNames } of variants) scene.add(...(samples[name]?.(defineNames) ?? []));
  }
  const three = stage.renderer3d;
  await three?.compileAsync(scene, new OrthographicCamera());
  // At its first use three.js asks each shader what it is made of, and the game stands still for the answers.
  for (const shader of three?.info.programs ?? []) {
    await new Promise((next) => setTimeout(next));
    shader.getUniforms();
  }
}
