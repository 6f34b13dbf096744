import { Mesh, OrthographicCamera, PlaneGeometry, Scene } from 'three';
import { loader } from '@/platform/loader.ts';
import { Node3D, Particles, UnlitMaterial } from '@/platform/scene3d/index.ts';
import { stage } from '@/platform/stage.ts';

type Variants = Record<string, { defineNames: string[] }[]>;

/** One object drawn by each shader that the content's list may name. */
const samples: Record<string, (defines: string[]) => Mesh> = {
  Unlit: (defines) => new Mesh(new PlaneGeometry(), new UnlitMaterial({ vertexColors: defines.includes('COLOR') })),
  Particle: (defines) => new Particles(new Node3D(), { count: 1, duration: 0, life: 1, size: 1, trail: defines.includes('TRAIL') }, null).mesh,
};

/** Compiles ahead what the first 3D scene would wait for; without the list it compiles by itself. */
export async function compileShaders(): Promise<void> {
  const list = (await loader.read('res/config_data/shadercompile.json', 'json').catch(() => ({}))) as Variants;
  const scene = new Scene();
  for (const [name, variants] of Object.entries(list)) {
    for (const { defineNames } of variants) {
      const sample = samples[name]?.(defineNames);
      if (sample) scene.add(sample);
    }
  }
  await stage.renderer3d?.compileAsync(scene, new OrthographicCamera());
}
