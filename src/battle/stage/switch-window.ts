import { LayerName } from '@/framework/constants.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { clearTimers, gameTimer } from '@/platform/timer.ts';
import { parts, type UIComponent } from '@/platform/ui/index.ts';
import { BaseUI, showUI, Win } from '@/ui/index.ts';
import { ignoreTapsOnCover } from '@/ui/windows/window-animations.ts';

const MIN_COVER_MS = 1800;
/** Number of bands: enough for the tallest screens. */
const BAND_INDEXES = Array.from({ length: 11 }, (_, i) => i);

/** Covers the screen with bands while a battle or another land of the main line loads. */
export class UI_战斗切换 extends Win('过场/战斗切换', BaseUI) {
  static isActive = false;
  override layerName = LayerName.SceneLoading;
  /** Runs when the screen has been covered for long enough. */
  callback_animation_end: (() => void) | null = null;

  static Show(parent?: UIComponent): UI_战斗切换 {
    return showUI(UI_战斗切换, parent);
  }

  override onAwake(): void {
    UI_战斗切换.isActive = true;
  }
  override onShow(parent?: UIComponent): void {
    const { ctrl, list, progress } = this.ui;
    if (parent?.isOnStage && parent.isShown) parent.addChild(this.view!);
    this.fitScreen();
    ctrl.way.setPage('fight');
    progress.max = 100;
    progress.value = 0;
    list.fill(BAND_INDEXES, (band, i) => {
      const { ctrl, trans } = parts(band), isRight = i % 2 === 1;
      CopyrightMgr.getInstance().uiCopyright(band);
      ctrl.isRight.setPage(isRight);
      trans[isRight ? 'play2' : 'play1'].play(null, 1, Math.random());
    });
    clearTimers(this);
    gameTimer.once(MIN_COVER_MS, this, this.onCovered);
  }
  /** Shows the name of the land that is loading, instead of the text for battles. */
  showDestination(place: string): void {
    const { ctrl, title } = this.ui;
    ctrl.way.setPage('road');
    title.text = place;
  }
  private onCovered(): void {
    this.callback_animation_end?.();
  }

  /** `fraction`: progress from 0 to 1. The bar never goes back. */
  OnUpdate(fraction: number): void {
    // Loads still report their progress after the window has closed.
    const progress = this.view && !this.view.isDisposed ? this.ui.progress : null, percent = Math.ceil(100 * fraction);
    if (progress && percent > progress.value) progress.value = percent;
  }
  override onDestroy(): void {
    UI_战斗切换.isActive = false;
    this.callback_animation_end = null;
    ignoreTapsOnCover();
  }
}
