import { CP } from '@/config/queries/formats.ts';
import { BagMgr, data } from '@/data/index.ts';
import { GameEventType } from '@/framework/events.ts';
import { updateTimer } from '@/platform/timer.ts';
import { killTweens } from '@/platform/tween.ts';
import type { Controller, UIButton, UIList } from '@/platform/ui/index.ts';
import { countUp } from '@/ui/celebration.ts';
import { RedPointConst, type RedPointKey, RedPointSystem, showRedPoint } from '@/ui/index.ts';
import { WindowEffects } from '@/ui/figures/window-effects.ts';
import type { PetPage } from './pages.ts';
import { PetWindow } from './pet-window.ts';

const LEVEL_TAB = '等级';

/** Base of the pet windows that have a page for each way to raise the pet. The pages come from `pages.ts`. */
export class PetHub extends PetWindow {
  ctrl_tab: Controller;
  /** The window's tabs. */
  list_prob: UIList;
  protected readonly pagesByTab = new Map<string, PetPage>();
  private levelUpEffect: WindowEffects;

  override onAwake(): void {
    super.onAwake();
    this.ctrl_tab = this.view!.getController('tab_sprite')!;
    this.list_prob = this.getChild<UIList>('list_prob')!;
    this.levelUpEffect = new WindowEffects(this.ui.graph_lvUp);
    for (const [tab, page] of this.makePages()) this.pagesByTab.set(tab, page);
    this.ctrl_tab.onChange(this, this.onTab);
    // Updates the prices, which are red while the player can't pay. Deferred, because many items can arrive together.
    this.listen(GameEventType.Bag_item, () => updateTimer.callLater(this, this.redrawPage));
  }
  /** Creates the pages. Each window overrides this. */
  protected makePages(): [tab: string, page: PetPage][] {
    return [];
  }

  override onShow(): void {
    // If the remembered page has been locked since, the window opens at the first one.
    const tab = this.getTab(this.rememberedTab);
    this.ctrl_tab.setPage(tab?.grayed ? 0 : this.rememberedTab);
    this.refreshUp();
    this.page?.refreshUI();
    this.follow(this.checkRedPoint);
  }

  // --- pages ------------------------------------------------------------------------------------------------------

  /** Index of the tab that is selected when the window is opened again. Reset when the player closes the window. */
  protected get rememberedTab(): number {
    return BagMgr.getInstance().tabIndex;
  }
  protected set rememberedTab(index: number) {
    BagMgr.getInstance().tabIndex = index;
  }
  get page(): PetPage | undefined {
    return this.pagesByTab.get(this.ctrl_tab.selectedPage);
  }
  /** Redraws a page after an answer, unless the player has opened another page meanwhile: the bar shows the currencies of the page drawn last. */
  refreshPage(page: PetPage): void {
    if (page === this.page) page.refreshUI();
  }
  private getTab(index: number): UIButton | null {
    return this.list_prob.getChildAt(index) as UIButton | null;
  }

  protected onTab(): void {
    const { ctrl_tab } = this, tab = this.getTab(ctrl_tab.selectedIndex);
    // A locked tab tells the player itself how to unlock it.
    if (tab?.grayed) return ctrl_tab.setPage(ctrl_tab.previousIndex);
    this.rememberedTab = ctrl_tab.selectedIndex;
    this.page?.refreshUI();
    this.checkRedPoint();
  }

  override closeWin(): void {
    super.closeWin();
    this.rememberedTab = 0;
  }
  override onDestroy(): void {
    super.onDestroy();
    for (const page of this.pagesByTab.values()) page.onDestroy?.();
  }

  // --- the pet ----------------------------------------------------------------------------------------------------

  /** Updates everything but the page. */
  refreshUp(): void {
    this.showPet();
    this.ui.com_petStage.ctrl_showLv.setPage(1);
    this.showGain();
  }
  protected override redraw(): void {
    this.refreshUp();
    this.redrawPage();
  }
  private redrawPage(): void {
    this.page?.onPetChanged?.();
  }
  protected override onStep(moved: boolean): void {
    if (!moved) return;
    this.refreshUp();
    this.page?.refreshUI();
    this.checkRedPoint();
  }

  /** Shows how much battle power the pet has gained since it was last shown, in this window or another one. */
  private showGain(): void {
    const pet = this.getCurrentPetInfo(), { bagData } = data(), stage = this.ui.com_petStage;
    if (!pet) return;
    const { lastBP: before, lastPetGuid } = bagData, now = pet.getBattle;
    bagData.lastBP = now;
    bagData.lastPetGuid = pet.guidS;
    killTweens(stage.text_battle);
    if (lastPetGuid !== pet.guidS) stage.text_add.text = '';
    if (before <= 0 || before >= now || lastPetGuid !== pet.guidS) return;
    stage.text_add.text = `+${now - before}`;
    stage.getTransition('transNum')?.play();
    countUp(stage.text_battle, before, now, (power) => (stage.text_battle.text = CP(power)));
    this.pagesByTab.get(LEVEL_TAB)?.showNewAddAttr?.();
  }
  playEffect(): void {
    void this.levelUpEffect.play('UI_UP_1');
  }

  protected checkRedPoint(): void {
    this.checkTab('LVLUP', RedPointConst.BAG_KIVARON_LVLUP);
    this.checkTab('STRIVE', RedPointConst.BAG_KIVARON_STRIVE);
  }
  /** Shows or hides the dot of a tab. The open tab needs none. */
  protected checkTab(name: string, key: RedPointKey, pet: unknown = this.getCurrentPetInfo()?.guidS): void {
    const tab = this.list_prob.getChild(name);
    if (tab === this.getTab(this.ctrl_tab.selectedIndex)) showRedPoint(tab, false);
    else RedPointSystem.setRedPoint(tab, key, pet);
  }
}
