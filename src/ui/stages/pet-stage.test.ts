/*
 * Checks the pet stages on sample data: what remains of a pet when another replaces it, when the
 * shiny flash plays, and that disposal stops the animation. Much of this depends on loads that
 * finish later, so the tests wait or poll before they compare.
 */
import { beforeAll, expect, test } from 'vitest';
import { Pet } from '@proto';
import { getPetTypeId } from '@/config/queries/pets/pets.ts';
import { GetPetevolutionTable } from '@/config/tables/index.ts';
import { BagPet } from '@/data/bag/items.ts';
import { loader } from '@/platform/load/loader.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { getTimerCount } from '@/platform/timer.ts';
import { place, sampleWorld } from '../fixture.ts';
import { init } from '../init.ts';
import type { Extension_通用_精灵舞台, Extension_通用_精灵舞台03 } from './pet-stage.ts';

beforeAll(async () => {
  await sampleWorld('comm', 'item');
  init();
});

/**
 * The Guid stays '1' unless a test overrides it, and the stage tells by the Guid whether it shows
 * another pet.
 */
const pet = (fields: Partial<Pet>) => new BagPet().init(Pet.create({ Guid: '1', ConfigId: 101001, Level: 5, Star: 4, Sex: 2, ...fields }));
const SPARKLE = 'scene/MeshScene_UIEffect/Conventional/UI_jingling_star.lh';

test('showing another pet on the stage removes all marks and effects of the shiny pet before it', async () => {
  const stage = place<Extension_通用_精灵舞台>('通用/通用_精灵舞台');
  stage.initPetStageInfo(pet({ Shiny: 1, AwakeLevel: 2, Lock: 1 }), 60, true);
  expect([stage.text_name.text, stage.text_lv.shownText, stage.load_sex.url, stage.effect!.visible]).toEqual(['青芽蛙仔+1', 'Lv.5/60', 'ui://通用/符号_男', true]);
  // The sparkle of the first pet is still loading.
  stage.initPetStageInfo(pet({ Guid: '2', ConfigId: 101005, Sex: 1 }), null);
  // Waits for the sparkle's load and then one more turn of the event loop, so that the stage's own
  // continuation has run. Without this, `effScene` would be null merely because nothing had loaded
  // yet.
  await loader.create3d([SPARKLE]);
  await new Promise((done) => setTimeout(done));
  expect([stage.text_name.text, stage.text_lv.shownText, stage.load_sex.url, stage.effect!.visible]).toEqual(['焰尾蜥', 'Lv.5', '', false]);
  expect([stage.effScene, stage.btn_lock.selected, stage.ctrl_awake!.selectedPage, stage.ctrl_showCamp.selectedPage]).toEqual([null, false, 'white', 'false']);

  stage.initPetStageInfo(pet({ Shiny: 1 }), null);
  await expect.poll(() => stage.effScene?.active).toBe(true);
  // Showing by id leaves the level alone, hence 'Lv.5' from the pet before. The sparkle is
  // switched off but kept for reuse. The caller disposes of the returned animation, because the
  // stage doesn't keep it.
  stage.initPetStageById(101005).disponse();
  expect([stage.effScene!.active, stage.text_name.text, stage.text_lv.shownText]).toEqual([false, '焰尾蜥', 'Lv.5']);
  stage.dispose();
});

test('a shiny pet flashes once, not at each of its changes', () => {
  const stage = place<Extension_通用_精灵舞台>('通用/通用_精灵舞台');
  const isFlashing = [5, 6].map((Level) => {
    // Both pets have the same Guid and are shiny, so the second call skips the flash; the first
    // flash has ended within the 3000 ms.
    stage.initPetStageInfo(pet({ Shiny: 1, Level }), null);
    const { visible } = stage.effect!;
    passTime(3000);
    return visible;
  });
  expect(isFlashing).toEqual([true, false]);
  stage.dispose();
});

test('disposing of a pet stage ends the animation on it', async () => {
  const timers = getTimerCount();
  const stage = place<Extension_通用_精灵舞台>('通用/通用_精灵舞台');
  const animation = stage.initPetStageById(101005);
  // The animation starts its timer only after loading, so the count is polled; otherwise the check
  // after disposal could pass without any animation.
  await expect.poll(() => getTimerCount()).toBe(timers + 1);
  stage.dispose();
  expect([getTimerCount(), animation.sourceImg]).toEqual([timers, null]);
});

test("the third pet stage shows a mega form's own types, and a tap doesn't change its lock", () => {
  const mega = GetPetevolutionTable().all().find((row) => row.Megaevolution > 0)!;
  const stage = place<Extension_通用_精灵舞台03>('通用/通用_精灵舞台03');
  // `PetRaceType` is what the base stage would show; this stage must look up the types of the form
  // that the stone gives.
  const worn = pet({ ConfigId: 101003, EquipStoneConfigId: mega.Megaevolution, PetRaceType: [1] });
  stage.initPetStageInfo(worn, null);
  const types = stage.list_type.children.map((badge) => (badge as unknown as Extension_通用_精灵舞台03).getController('rarityId')!.selectedIndex);
  expect(types).toEqual(getPetTypeId(mega.Id));
  stage.btn_lock.click();
  expect(stage.btn_lock.selected).toBe(false);
});
