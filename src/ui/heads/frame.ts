import { UrlConst } from '@/framework/url-const.ts';
import { UIButton } from '@/platform/ui/index.ts';
import { child, turn, write } from '../presenters/host.ts';

/** A head picture in its frame; the frame is the button's own icon. */
export class Extension_头像和头像框 extends UIButton {
  /** Without a picture of their own, players have the one of their sex. */
  init(headId: string | null | undefined, frameId: number | undefined, sex: number): void {
    this.showHead(UrlConst.getPlayerIconUrl(headId, sex));
    this.setFrame(frameId);
  }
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
    write(this, 'lv', level);
    turn(this, 'showLv', 'true');
  }
  private showHead(url: string): void {
    const head = child(this, 'head');
    if (head) head.icon = url;
  }
}

/** A frame to choose. */
export class VT_玩家信息_头像框 extends UIButton {
  init(frameId: number, locked: boolean): void {
    this.icon = UrlConst.getFrameUrl(frameId);
    this.setLock(locked);
  }
  setLock(locked: boolean): void {
    turn(this, 'isLock', locked);
  }
}
