import { QuickPage } from '@/framework/quick-page.ts';
import { SceneId } from '@/framework/scene-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ComingScene } from '@/ui/scenes/coming-scene.ts';

export class CatchScene extends ComingScene {
  static override readonly key = 'CatchScene';
  protected readonly id = SceneId.catch;
  protected readonly title = '野外捕捉';
  protected readonly background = UrlConst.BigPic_捕捉关卡地图;
  protected readonly music = UrlConst.Audio_BGM_野外捕捉;

  protected override arrive(): void {
    QuickPage.inst.callCatchSceneHandler();
  }
}
