/*
 * Describes the scene for catching wild pets by its title, background, music and figures, and
 * turns a tap on the background into entering a catch room.
 */
import { GameDataMgr } from '@/data/index.ts';
import { QuickPage } from '@/framework/quick-page.ts';
import { SceneId } from '@/framework/scene-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ends } from '@/ui/above.ts';
import { getUI } from '@/ui/functions.ts';
import { ComingScene } from '@/ui/scenes/coming-scene.ts';
import { UI_场景 } from '@/ui/scenes/coming-window.ts';

export class CatchScene extends ComingScene {
  static override readonly key = 'CatchScene';
  protected readonly id = SceneId.catch;
  protected readonly title = '野外捕捉';
  protected readonly background = UrlConst.BigPic_场景_野外;
  protected readonly music = UrlConst.Audio_BGM_野外捕捉;
  protected readonly folk = [['me', 70, 385, 35, 45], [101070, 88, 205, 50, 30], [101048, 70, 275, 50, 40], [101015, 66, 330, 60, 20], [101025, 100, 400, 60, 30], [101068, 140, 305, 30, 10]] as const;

  protected override note = () => '点一点草地，去捉精灵';

  /**
   * The map is looked up inside the tap handler, so a tap uses the idle map of that moment, not of
   * the arrival. The scene's window must already be open, as it is used without a check.
   */
  protected override arrive(): void {
    // The map that the player idles on, until he can choose one.
    getUI(UI_场景)!.ui.bg.onClick(this, () => ends.enterCatchRoom(GameDataMgr.hangupData.getCurrentMapId()));
    QuickPage.inst.callCatchSceneHandler();
  }
}
