/*
 * Gives each background component a picture chosen in code: the base class puts the address from
 * `picture` into the child `bg` once the component is built.
 */
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { UIComponent, type UILoader } from '@/platform/ui/index.ts';

/** A component whose picture never changes. */
abstract class Backdrop extends UIComponent {
  protected abstract picture(): string;

  /**
   * `picture` is a field in the subclasses, set only after the base constructor, so this mustn't
   * run from there.
   */
  override constructFromXML(): void {
    super.constructFromXML();
    const bg = this.getChild('bg') as UILoader | null;
    if (bg) bg.url = this.picture();
  }
}

export class Extension_淡蓝色背景 extends Backdrop {
  protected picture = () => UrlConst.BigPic_通用背景;
}
export class Extension_深蓝色背景 extends Backdrop {
  protected picture = () => UrlConst.BigPic_深蓝背景;
}
export class Extension_精灵球剪影 extends Backdrop {
  protected picture = () => (CopyrightMgr.getInstance().isCopyright ? UrlConst.BigPic_精灵球剪影提审 : UrlConst.BigPic_精灵球剪影);
}
