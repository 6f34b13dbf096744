/*
 * Gathers what the bag needs and opens its main window. OnInit queues the packages, tables and
 * pictures on needLoadRes. OnEnter starts the music, marks the scene as current and shows the
 * window.
 */
import { AudioMgr } from '@/framework/audio.ts';
import { QuickPage } from '@/framework/scenes/quick-page.ts';
import { LoadType } from '@/framework/resources/res-info.ts';
import { BaseScene } from '@/framework/scenes/scene.ts';
import { SceneId, SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { showUI } from '@/ui/index.ts';
import { UI_背包_主界面 } from './screen.ts';

/** Tables for all windows that raise a pet. They are loaded with the scene, before any of these windows opens. */
const TABLE_NAMES = [
  'pettype', 'petcharacter', 'petbaptize', 'petcharconsume', 'randomPetGrowth', 'item', 'skill', 'petskill', 'petevolution', 'petinit',
  'equipment', 'global', 'lvup_consumed', 'starup_consumed', 'petseerlimit', 'petMixRate', 'petexperience', 'petStarLevel', 'petStarUp', 'merge',
  'petreset', 'petMixGrowth', 'petBagExtend', 'drop', 'kivarondrop', 'petAwakeRise', 'equipQualityLevel', 'equipQualityParam',
];

export class BagScene extends BaseScene {
  static override readonly key = 'BagScene';

  override OnInit(): void {
    // TABLE_NAMES includes item and merge, the two tables that the window for mega stones names in
    // its configRes.
    this.needLoadRes.addPackage('bag', '背包', true).addPackage('kivaicon', '精灵头像', true).addPackage('petsprites', '精灵序列切图', true).addTables(...TABLE_NAMES);
    // These are the two backgrounds that the main window sets in its onShow.
    for (const picture of [UrlConst.BigPic_通用背景, UrlConst.BigPic_深蓝背景]) this.needLoadRes.add(picture, LoadType.IMAGE, true);
  }
  override OnEnter(): void {
    AudioMgr.inst.playBGM(UrlConst.Audio_BGM_主角家);
    SceneMgr.getInstance().setCurrentScene(SceneId.bag);
    showUI(UI_背包_主界面);
    // Comes last, so the main window has already been requested when the handler runs.
    QuickPage.inst.callBagSceneHandler();
  }
}
