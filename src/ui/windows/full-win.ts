import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { SceneId, SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { BaseWin } from './base-win.ts';
import { coverScene, uncoverScene } from '../scenes/cover-scene.ts';

const BACK_BUTTON_NAMES = ['btn_close', 'btn_back', 'btn_return', 'close'];

/** A window that fills the screen, with back and help buttons. The city behind it is paused. */
export class FullWin extends BaseWin {
  override defaultSize = false;

  override onAwake(...args: any[]): void {
    super.onAwake(...args);
    const view = this.view!;
    if (!this.frame) CopyrightMgr.getInstance().uiCopyright(view);
    if (!this.btn_close) {
      this.btn_close = BACK_BUTTON_NAMES.map((name) => view.getChild(name)).find((button) => !!button) ?? null;
      this.btn_close?.onClick(this, this.onCloseTap);
    }
    if (!this.btn_help) {
      this.btn_help = view.getChild('btn_help');
      this.btn_help?.onClick(this, () => this.onClickHelp());
    }
    if (this.getExplainKey()) this.ShowHelp();
  }
  /** Pauses the city only when the window has grown to the whole screen. */
  override onAnimationComplete(): void {
    if (SceneMgr.getInstance().CurrentScene === SceneId.home) coverScene(this);
  }
  override onDestroy(): void {
    super.onDestroy();
    uncoverScene(this);
  }
}
