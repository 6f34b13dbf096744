import { QuickPage } from '@/framework/quick-page.ts';
import { SceneId } from '@/framework/scene-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ComingScene } from '@/ui/scenes/coming-scene.ts';

export class BagScene extends ComingScene {
  static override readonly key = 'BagScene';
  protected readonly id = SceneId.bag;
  protected readonly title = '背包';
  protected readonly background = UrlConst.BigPic_通用背景;
  protected readonly music = UrlConst.Audio_BGM_主城;

  protected override arrive(): void {
    QuickPage.inst.callBagSceneHandler();
  }
}
