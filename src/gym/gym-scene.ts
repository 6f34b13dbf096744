import { SceneId } from '@/framework/scene-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ComingScene } from '@/ui/scenes/coming-scene.ts';

export class GymScene extends ComingScene {
  static override readonly key = 'GymScene';
  protected readonly id = SceneId.gym;
  protected readonly title = '道馆';
  protected readonly background = UrlConst.BigPic_道馆地图背景;
  protected readonly music = UrlConst.Audio_BGM_道馆;
}
