/*
 * Runs the map of the catching grounds as a scene. `OnInit` names the package, picture and tables
 * it needs, and `OnEnter` then makes the scene current, starts its music and opens the main
 * window.
 */
import { AudioMgr } from '@/framework/audio.ts';
import { QuickPage } from '@/framework/scenes/quick-page.ts';
import { LoadType } from '@/framework/resources/res-info.ts';
import { BaseScene } from '@/framework/scenes/scene.ts';
import { SceneId, SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { showUI } from '@/ui/index.ts';
import { UI_捕捉_主界面 } from './main-window.ts';

const TABLE_NAMES = ['catchMap', 'mapmonster', 'pettype', 'cost', 'normalPetGroup', 'petinit', 'legendPetGroup', 'excellenceComeDate', 'excellenceComeConfig'];

/** Scene in which the player chooses what to catch, and where. */
export class CatchScene extends BaseScene {
  static override readonly key = 'CatchScene';

  override OnInit(): void {
    this.needLoadRes.addPackage('catch', '捕捉', true).add(UrlConst.BigPic_捕捉关卡地图, LoadType.IMAGE, true).addTables(...TABLE_NAMES);
  }
  override OnEnter(): void {
    SceneMgr.getInstance().setCurrentScene(SceneId.catch);
    AudioMgr.inst.playBGM(UrlConst.Audio_BGM_野外捕捉);
    showUI(UI_捕捉_主界面);
    // Comes last, so the scene is already the current one and its main window has been requested
    // when the handler runs.
    QuickPage.inst.callCatchSceneHandler();
  }
}
