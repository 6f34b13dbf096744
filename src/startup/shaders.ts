import { InstancedMesh, type Mesh, OrthographicCamera, Scene } from 'three';
import { loader } from '@/platform/load/loader.ts';
import { createQuad, Node3D, Particles } from '@/platform/scene3d/index.ts';
import { stage } from '@/platform/stage/stage.ts';

type Variants = Record<string, { defineNames: string[] }[]>;

/** Functions that create sample objects, for which three.js then compiles the shader. Key: the shader's name in `shadercompile.json`. */
const sampleFactories: Record<string, (defines: string[]) => Mesh[]> = {
  Unlit: (defines) => (['solid', 'blend'] as const).map((blend) => {
    const quad = createQuad('', { blend, vertexColors: defines.includes('COLOR') }).object as Mesh;
    return defines.includes('INSTANCING') ? new InstancedMesh(quad.geometry, quad.material, 1) : quad;
  }),
  Particle: (defines) => [new Particles(new Node3D(), { count: 1, duration: 0, life: 1, size: 1, trail: defines.includes('TRAIL') }, null).mesh],
};

/**
 * Compiles the shaders listed in `shadercompile.json` ahead of time, so that the first 3D scene doesn't have to wait. Other shaders are compiled when first used.
 * The samples are never disposed of: three.js deletes a shader with the last object that uses it, and the next such object would wait again.
 */
export async function compileShaders(): Promise<void> {
  const list = (await loader.read('res/config_data/shadercompile.json', 'json').catch(() => ({}))) as Variants;
  const scene = new Scene();
  for (const [name, variants] of Object.entries(list)) {
    for (const { defineNames } of variants) scene.add(...(sampleFactories[name]?.(defineNames) ?? []));
  }
  const three = stage.renderer3d;
  await three?.compileAsync(scene, new OrthographicCamera());
  // At a shader's first use three.js asks the video card for its uniforms, and the game has to wait. This does it ahead of time, one by one.
  for (const shader of three?.info.programs ?? []) {
    await new Promise((next) => setTimeout(next));
    shader.getUniforms();
  }
}
