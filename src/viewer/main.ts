/*
 * Starts a page with a 3D village and a panel that shows pets. The top-level awaits run strictly
 * in order: stage, UI packages, font, data and 3D files, and only then are the village and the
 * panel built from them. From then on clicks drive everything, by calling the pet stand or the
 * village.
 */
import { getConfigJson } from '@/framework/resources/config-json.ts';
import { tables } from '@/framework/higher-layers.ts';
import { UrlConst } from '@/framework/url-const.ts';
import * as configTables from '@/config/tables/index.ts';
import { tableSource } from '@/config/table.ts';
import { loader } from '@/platform/load/loader.ts';
import { sound } from '@/platform/sound.ts';
import { stage } from '@/platform/stage/stage.ts';
import { tween } from '@/platform/tween.ts';
import { parts, uiConfig, UIPackage, uiRoot, type UIComponent } from '@/platform/ui/index.ts';
import { playerSheet } from '@/ui/figures/walking/player-look.ts';
import { PetStand } from './pet-stand.ts';
import { Village, SCENE_URL } from './village.ts';

const FONT_URL = 'res/font/fzcys.ttf';
const data = ['item', 'petdirection', 'npcdirection', 'skin'].map((t) => ({ url: `res/config_data/${t}.json`, type: 'json' as const }));

// Set before the first load, because the `res/` and `scene/` paths below are relative.
loader.basePath = new URL('build/world/', location.href).href;
await stage.init(document.querySelector('canvas')!);
tableSource.getConfigJson = getConfigJson;
Object.assign(tables, configTables);
uiConfig.defaultFont = 'fzcys';
await loadPackages();
await loader.load([{ url: FONT_URL, type: 'font' }, ...data, { url: playerSheet.picture, type: 'image' }, { url: playerSheet.meta, type: 'json' }]);
await loader.create3d([SCENE_URL, UrlConst.getPrefabPlayerShadowUrl(), UrlConst.getPrefabPlayerExclaimUrl()]);

/**
 * The constructor takes the scene from the loader at once, so `create3d` must have finished with
 * `SCENE_URL`.
 */
const village = new Village();
const view = uiRoot.addChild(UIPackage.createObject('查看器', '查看器') as UIComponent);
view.makeFullScreen();
const panel = parts(view, '查看器/查看器');
const petStand = new PetStand(panel.pet, panel.effect, panel.name, panel.note);

// The handlers of these three read `selected` as an on/off state.
for (const button of [panel.btn_shiny, panel.btn_back, panel.btn_run]) button.mode = 'check';
panel.btn_prev.onClick(petStand, () => petStand.switchPet(-1));
panel.btn_next.onClick(petStand, () => petStand.switchPet(1));
panel.btn_shiny.onClick(petStand, () => {
  petStand.shiny = panel.btn_shiny.selected;
  petStand.show();
});
panel.btn_back.onClick(petStand, () => {
  petStand.isBackShown = panel.btn_back.selected;
  petStand.show();
});
panel.btn_effect.onClick(petStand, () => void petStand.play());
panel.btn_sound.onClick(petStand, () => sound.play(UrlConst.Audio_感叹号));
panel.btn_run.onClick(village, () => village.run(panel.btn_run.selected));
panel.btn_clothes.onClick(village, () => village.changeClothes());
panel.btn_tween.onClick(view, () => tween(panel.head, { y: 60 }, 0.35).ease('backOut').repeat(2, true));
// Only clicks more than 250 above the top of the pet's name move the player: with the name at y
// 900, a click at 600 counts and one at 700 doesn't. So using the panel's lower part sends nobody
// walking.
stage.on('click', village, (e) => e.y < panel.name.localToStage(0, 0).y - 250 && village.goTo(e.x, e.y));
Object.assign(window, { village, stand: petStand, stage });

/** Loads the packages that contain the panel and the components in it. */
async function loadPackages(): Promise<void> {
  for (const name of ['comm', 'viewer']) {
    const path = `res/uipk/${name}`;
    // The description must be there before `add` is called with the same path, without its
    // extension.
    await loader.load([{ url: `${path}.txt`, type: 'text' }]);
    await UIPackage.add(path)?.loadAssets();
  }
}
