import { UrlConst } from '@/framework/url-const.ts';
import { parts, UIButton } from '@/platform/ui/index.ts';

/** A player's portrait in its frame. The frame is the button's own icon. */
export class Extension_头像和头像框 extends UIButton {
  private readonly ui = parts(this, '通用/主城_头像和头像框');

  /** Players without a picture of their own get the default one of their sex. */
  init(headId: string | null | undefined, frameId: number | undefined, sex: number): void {
    this.showHead(UrlConst.getPlayerIconUrl(headId, sex));
    this.setFrame(frameId);
  }
  /** Unlike `init`, has no default picture for players without one. */
  init02(headId: number | string, frameId: number): void {
    this.setIcon(headId);
    this.setFrame(frameId);
  }
  setFrame(frameId: number | undefined): void {
    this.icon = UrlConst.getFrameUrl(frameId);
  }
  setIcon(headId: number | string): void {
    this.showHead(UrlConst.getHeadIconUrl(Number(headId)));
  }
  setLv(level: number): void {
    this.ui.lv.title = String(level);
    this.ui.ctrl.showLv.setPage(true);
  }
  private showHead(url: string): void {
    this.ui.head.icon = url;
  }
}

/** A portrait frame that the player can choose. */
export class VT_玩家信息_头像框 extends UIButton {
  private readonly ui = parts(this, '玩家信息/玩家信息_VT_头像框');

  init(frameId: number, locked: boolean): void {
    this.icon = UrlConst.getFrameUrl(frameId);
    this.setLock(locked);
  }
  setLock(locked: boolean): void {
    this.ui.ctrl.isLock.setPage(locked);
  }
}
