import { road } from '@/framework/above.ts';
import { LoadType } from '@/framework/res-info.ts';
import { BaseScene } from '@/framework/scene.ts';
import { SceneMgr } from '@/framework/scene-mgr.ts';
import { versionText } from '@/framework/settings.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { UILoader, UIText, uiRoot } from '@/platform/ui/index.ts';
import { LayerName, UIManager } from '@/ui/index.ts';

/** The first scene: the title picture and the client's version. */
export class LoginScene extends BaseScene {
  static override readonly key = 'LoginScene';
  override _is_need_comm_assets = false;
  private shown: (UILoader | UIText)[] = [];

  override OnInit(): void {
    this.needLoadRes.add(UrlConst.BigPic_登录背景图, LoadType.IMAGE);
  }

  override OnEnter(): void {
    SceneMgr.getInstance().setCurrentScene(null);
    const picture = new UILoader();
    picture.setSize(uiRoot.width, uiRoot.height);
    picture.fill = 'cover';
    picture.url = UrlConst.BigPic_登录背景图;
    const text = new UIText();
    text.text = versionText();
    text.setXY(16, 16);
    this.shown = [picture, text];
    for (const o of this.shown) UIManager.getInstance().getLayer(LayerName.Normal).addChild(o);
    void road.gameReady();
  }

  override OnLeave(): void {
    for (const o of this.shown) o.dispose();
    this.shown = [];
  }
}
