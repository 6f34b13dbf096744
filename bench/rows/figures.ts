/*
 * Places walking figures on a grid in an emptied scene and times their frames against quads at the
 * same spots. The figures share one sheet, and the quads use its picture, so both sides draw from
 * the same texture. The timing starts only when all figures are in the scene and animated.
 * Afterwards one more frame is drawn to check the number of draw calls.
 */
import { Mesh, MeshBasicMaterial, OrthographicCamera, PlaneGeometry, Scene, Vector3 } from 'three';
import { tableSource } from '@/config/table.ts';
import { getConfigJson } from '@/framework/resources/config-json.ts';
import { Handler } from '@/platform/handler.ts';
import { loader } from '@/platform/load/loader.ts';
import { loadScene } from '@/platform/scene3d/index.ts';
import { stage } from '@/platform/stage/stage.ts';
import type { Picture } from '@/platform/stage/texture.ts';
import { gameTimer } from '@/platform/timer.ts';
import { NPC3D } from '@/ui/figures/index.ts';
import { measureRatio } from '../compare.ts';
import type { Row } from '../row.ts';

const FIGURE_COUNT = 100;
const SCENE = 'scene/MeshScene_viewer/Conventional/viewer.ls';
const SHEET = '803001_m';
/**
 * A grid of ten by ten around the origin, 1 apart: for i = 37, x is 7 - 4.5 = 2.5 and z is 3 - 4.5
 * = -1.5.
 */
const spots = Array.from({ length: FIGURE_COUNT }, (_, i) => new Vector3((i % 10) - 4.5, 0, Math.floor(i / 10) - 4.5));

/** Compares walking figures, with their timers, with quads that stand still. */
export const row: Row = {
  title: `frame with ${FIGURE_COUNT} walking figures against as many bare three.js quads`,
  goal: 1.3,
  async run() {
    tableSource.getConfigJson = getConfigJson;
    await loader.load([{ url: 'res/config_data/npcdirection.json', type: 'json' }]);
    await loader.create3d([SCENE]);
    const view = loadScene(SCENE)!;
    const camera = view.camera()!;
    // Only the camera stays, so that nothing but figures is drawn and counted. The loop goes over
    // a copy of the list, which stays the same while children are destroyed.
    for (const child of view.children.slice()) if (child !== camera) child.destroy();
    // Each promise is fulfilled after its figure has been added and its animation started.
    const figures = await Promise.all(spots.map((spot) => new Promise<NPC3D>((ready) => {
      new NPC3D(SHEET).startInitAsync(Handler.create(null, (f: NPC3D) => ready(f.addToScene(view, camera, spot).startAutoAnimationPlay())));
    })));
    const renderer = stage.renderer3d!;
    const bare = createBareScene(loader.get<Picture>(`res/sprites/npc/${SHEET}.png`)!);
    const bareCamera = camera.object.clone() as OrthographicCamera;
    const result = await measureRatio(
      {
        run: () => {
          gameTimer.tick(16.7);
          view.render(renderer, stage);
        },
      },
      {
        run: () => {
          renderer.clearDepth();
          renderer.render(bare, bareCamera);
        },
      },
    );
    view.render(renderer, stage);
    // Each figure must take exactly one draw call. A missing figure, or one drawn in several
    // parts, would make the ratio useless.
    if (renderer.info.render.calls !== FIGURE_COUNT) throw new Error(`${renderer.info.render.calls} figures drawn`);
    for (const f of figures) f.disponse();
    view.destroy();
    return result;
  },
};

function createBareScene(picture: Picture): Scene {
  const scene = new Scene();
  const geometry = new PlaneGeometry();
  for (const spot of spots) {
    const quad = new Mesh(geometry, new MeshBasicMaterial({ map: picture.texture3d(), alphaTest: 0.1 }));
    quad.position.copy(spot);
    // Tilts the quad back by about 38 degrees, so that its face points partly upwards.
    quad.rotation.x = -0.67;
    scene.add(quad);
  }
  return scene;
}
