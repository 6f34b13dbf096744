/*
 * Sets up a battle with a pet on each position, lets it run for a while and then times its frames
 * against a still copy of the same scene. Both sides draw with the same renderer, and the copy
 * reuses the geometries of the battle. So the copy is taken only after the pets have been set up,
 * and the battle is destroyed only after the last measurement. At the end the draw calls of both
 * sides are compared, because a ratio between different pictures would mean nothing.
 */
import { Battle3D } from '@/battle/stage/battle-3d.ts';
import { positionLayouts } from '@/battle/stage/position-layouts.ts';
import { SkillSheets } from '@/battle/stage/skill-effect.ts';
import { StagedPet } from '@/battle/stage/staged-pet.ts';
import { tableSource } from '@/config/table.ts';
import { getConfigJson } from '@/framework/resources/config-json.ts';
import { runFrame } from '@/platform/stage/frame.ts';
import { loader } from '@/platform/load/loader.ts';
import { loadScene } from '@/platform/scene3d/index.ts';
import { stage } from '@/platform/stage/stage.ts';
import { gameTimer } from '@/platform/timer.ts';
import { stepTweens } from '@/platform/tween.ts';
import { BattleInitPet, Pet } from '@proto';
import { measureRatio } from '../compare.ts';
import { copyAsMeshes } from '../meshes.ts';
import type { Row } from '../row.ts';

const FRAME_MS = 16.7;
const speciesIds = [101001, 101005, 101010, 101014, 101021, 101022, 101023, 101024, 101025, 101026, 101027, 101028];

/** Compares a battle, with six breathing pets on each side, with the same pictures as still meshes. */
export const row: Row = {
  title: 'frame of a battle of 6 against 6 against the same sprites in bare three.js',
  goal: 1.3,
  async run() {
    tableSource.getConfigJson = getConfigJson;
    const url = `scene/MeshScene_${Battle3D.VAILD_SCENES[0]}/Conventional/${Battle3D.VAILD_SCENES[0]}.ls`;
    await loader.load(['pet', 'item', 'petdirection'].map((t) => ({ url: `res/config_data/${t}.json`, type: 'json' as const })));
    await loader.create3d([url]);
    const scene = loadScene(url)!.show(), camera = scene.camera()!;
    for (const curtain of ['dazhao_self', 'dazhao_enemy']) scene.child(curtain)!.active = false;
    const field = { scene, camera, sheets: new SkillSheets() };
    // The order of the map decides the species: the third position gets speciesIds[2], which is
    // 101010.
    const pets = [...positionLayouts.keys()].map((position, i) => {
      const pet = new StagedPet(BattleInitPet.create({ PetData: Pet.create({ ConfigId: speciesIds[i]! }), BattleBaseProperty: { Hp: 1, Atk: 1, MAtk: 1, Def: 1, MDef: 1, Speed: 1 } }), position < 11 ? 1 : 2);
      pet.posIndex = position;
      pet.startInstanceAsync(scene.find(`Position/${position}`)!, 0, field);
      return pet;
    });
    // Frames and short real pauses alternate, so that loading can go on between them. The loop
    // ends early once each pet is ready, and after 600 passes in any case.
    for (let i = 0; i < 600 && !pets.every((pet) => pet.isInstance); i++) {
      runFrame(FRAME_MS);
      await new Promise((next) => setTimeout(next, 5));
    }
    // Another 120 frames, about 2 s of game time, pass before the copy is taken.
    for (let i = 0; i < 120; i++) runFrame(FRAME_MS);

    const renderer = stage.renderer3d!, { bare, eye } = copyAsMeshes(scene, camera);
    const result = await measureRatio({
      run() {
        gameTimer.tick(FRAME_MS);
        stepTweens(FRAME_MS);
        scene.render(renderer, stage);
      },
    }, {
      run() {
        renderer.clearDepth();
        renderer.render(bare, eye);
      },
    });
    scene.render(renderer, stage);
    // The renderer's counter starts again with the next render, so this count is kept before the
    // copy is drawn. The lower limit of 25 also rejects two scenes that are equally empty.
    const drawn = renderer.info.render.calls;
    renderer.render(bare, eye);
    if (drawn < 25 || drawn !== renderer.info.render.calls) throw new Error(`${drawn} sprites against ${renderer.info.render.calls}`);
    for (const pet of pets) pet.disponse();
    scene.destroy();
    return result;
  },
};
