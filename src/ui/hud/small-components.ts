import { current } from '@/framework/host/bridge.ts';
import { gameTimer } from '@/platform/timer.ts';
import { type Controller, parts, UIComponent, type UIRichText } from '@/platform/ui/index.ts';

/** Empty space as high as the phone's status bar, so that the notch covers nothing. */
export class Extension_刘海屏适配 extends UIComponent {
  override constructFromXML(): void {
    super.constructFromXML();
    gameTimer.callLater(this, this.fixMobileHair);
  }
  /** Sets the height. "Mobile hair" is the notch of the phone's screen. */
  fixMobileHair(): void {
    if (!this.isDisposed) this.height = this.getMobileHairHeight();
  }
  getMobileHairHeight(): number {
    return current.bridge.getStatusBarHeight();
  }
}

export class Extension_通用_红点 extends UIComponent {
  ctrl_type: Controller;
  ctrl_show: Controller;

  override constructFromXML(): void {
    super.constructFromXML();
    const { ctrl } = parts(this, '通用/通用_红点');
    this.ctrl_type = ctrl.type;
    this.ctrl_show = ctrl.show;
  }
}

export class Extension_跑马灯文字 extends UIComponent {
  txt: UIRichText;

  override constructFromXML(): void {
    super.constructFromXML();
    this.txt = parts(this, '通用/跑马灯内容').paomadeng;
  }
}
