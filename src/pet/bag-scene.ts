/*
 * Supplies `ComingScene` with the bag's title, picture, music and figures, and computes a status
 * line from the player's data. Reaching the scene passes control on to `QuickPage`.
 */
import { GameDataMgr } from '@/data/index.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { QuickPage } from '@/framework/quick-page.ts';
import { SceneId } from '@/framework/scene-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ComingScene } from '@/ui/scenes/coming-scene.ts';

export class BagScene extends ComingScene {
  static override readonly key = 'BagScene';
  protected readonly id = SceneId.bag;
  protected readonly title = '背包';
  protected readonly background = UrlConst.BigPic_场景_营地;
  protected readonly music = UrlConst.Audio_BGM_主城;
  protected readonly folk = [['me', 72, 370, 80, 12], ['team', 42, 318, 40, 20], ['team', 130, 318, 40, 20], ['team', 60, 392, 90, 25], [101058, 150, 385, 40, 30]] as const;

  protected override note = () => {
    const { petsData, itemMap } = GameDataMgr.getInstance().bagData;
    // Counts entries, not amounts: two entries of 50 pieces each add 2. A missing list of props
    // counts as 0.
    return `精灵 ${petsData.length} 只　道具 ${itemMap.get(ItemClassify.PROP)?.length ?? 0} 种　整理中`;
  };

  protected override arrive(): void {
    QuickPage.inst.callBagSceneHandler();
  }
}
