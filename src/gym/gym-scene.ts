/*
 * Describes the gym scene to ComingScene, which supplies the behaviour: this class only fills in
 * the scene's key, id, title, background, music and folk as constants.
 */
import { SceneId } from '@/framework/scenes/scene-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ComingScene } from '@/ui/scenes/coming-scene.ts';

export class GymScene extends ComingScene {
  static override readonly key = 'GymScene';
  protected readonly id = SceneId.gym;
  protected readonly title = '道馆';
  protected readonly background = UrlConst.BigPic_场景_道馆;
  protected readonly music = UrlConst.Audio_BGM_道馆;
  protected readonly folk = [['me', 60, 350, 90, 45], ['team', 50, 400, 110, 20], ['803004_m', 60, 262, 90, 25], [101051, 60, 285, 90, 15], ['803009_m', 20, 240, 6, 170]] as const;
}
