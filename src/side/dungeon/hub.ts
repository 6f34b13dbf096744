import { parts } from '@/platform/ui/index.ts';
import { showUI, Win } from '@/ui/index.ts';
import { isOpen, stageKinds, getVisitsLeft } from './stages.ts';
import { UI_露波的宝藏_副本界面 } from './window.ts';

/** Main window of the treasure dungeon, with its three kinds of stages. */
export class UI_露波的宝藏_主界面 extends Win('露波的宝藏/露波的宝藏_主界面') {
  override configRes = ['lumboTreasure', 'btnlimit'];

  override onAwake(): void {
    super.onAwake();
    for (const { kind, entry } of stageKinds) this.ui[entry].onClick(this, () => this.enter(kind));
  }
  /** If a kind is given, its stages open at once. */
  override onShow(kind = 0): void {
    this.follow(this.refresh);
    if (kind) this.enter(kind);
  }
  private refresh(): void {
    for (const { kind, entry } of stageKinds) {
      const { ctrl, txt_times } = parts(this.ui[entry]);
      ctrl.pageType.setPage(kind);
      ctrl.isOpen.setPage(Number(isOpen(kind)));
      txt_times.setVars({ count: getVisitsLeft(kind) });
    }
  }
  private enter(kind: number): void {
    if (isOpen(kind, 1, true)) showUI(UI_露波的宝藏_副本界面, kind);
  }
}
