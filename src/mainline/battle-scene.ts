import { QuickPage } from '@/framework/quick-page.ts';
import { SceneId } from '@/framework/scene-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ComingScene } from '@/ui/scenes/coming-scene.ts';

export class BattleScene extends ComingScene {
  static override readonly key = 'BattleScene';
  protected readonly id = SceneId.battle;
  protected readonly title = '冒险';
  protected readonly background = UrlConst.BigPic_寻宝队背景;
  protected readonly music = UrlConst.Audio_BGM_挂机行走;

  protected override arrive(): void {
    QuickPage.inst.callBattleSceneFirstHandler();
  }
}
