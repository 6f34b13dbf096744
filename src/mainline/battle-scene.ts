/*
 * Sets up the battle scene on the shared scene base through a few constants, and on arrival
 * prepares the battle data before `QuickPage` runs its handler for the first battle scene.
 */
import { GameDataMgr } from '@/data/index.ts';
import { QuickPage } from '@/framework/quick-page.ts';
import { SceneId } from '@/framework/scene-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ComingScene } from '@/ui/scenes/coming-scene.ts';

export class BattleScene extends ComingScene {
  static override readonly key = 'BattleScene';
  protected readonly id = SceneId.battle;
  protected readonly title = '冒险';
  protected readonly background = UrlConst.BigPic_场景_冒险;
  protected readonly music = UrlConst.Audio_BGM_挂机行走;
  protected readonly folk = [['me', 92, 385, 40, 40], ['team', 60, 405, 40, 20], ['team', 110, 385, 60, 30], [101022, 20, 380, 60, 20], ['803004_m', 128, 352, 16, 14]] as const;

  protected override arrive(): void {
    // Comes first, so that the handler below finds the battle data initialized.
    GameDataMgr.getInstance().battleData.initOnce();
    QuickPage.inst.callBattleSceneFirstHandler();
  }
}
