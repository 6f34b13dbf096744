/*
 * Turns the state of the search bar into a list of pets and passes it to `show`. A new page of
 * `comboxCtrl` goes through `choose`, which resets the tabs and the text. Changes of a tab or of
 * the text go straight to `filter`, which picks the group for the selected page.
 */
import { type CatchablePetEntry } from '@/data/catch/catch-scene-data.ts';
import { data } from '@/data/index.ts';
import { type Parts, parts } from '@/platform/ui/index.ts';

const sceneData = () => data().catchSceneData;

/** Filters the list of pets that can be caught: by rarity, by how often they appear, by time of day or by name. */
export class PetFilters {
  private readonly ui: Parts<'捕捉/捕捉_主界面.com_search'>;

  constructor(bar: Parts<'捕捉/捕捉_主界面'>['com_search'], private readonly show: (pets: CatchablePetEntry[]) => void) {
    const { by, ctrl } = (this.ui = parts(bar));
    by.on('change', this, () => (ctrl.comboxCtrl.selectedIndex = by.selectedIndex));
    // The reverse of the line above: the drop-down also follows when code changes the page, as
    // `reset` does.
    ctrl.comboxCtrl.follow({ onPageChanged: () => (by.selectedIndex = ctrl.comboxCtrl.selectedIndex) });
    ctrl.comboxCtrl.onChange(this, this.choose);
    for (const tab of [ctrl.tab_rarity, ctrl.tab_property, ctrl.tab_time]) tab.onChange(this, this.filter);
    this.ui.text_input.on('change', this, this.filter);
  }

  showFirstRarity(): void {
    this.ui.ctrl.tab_rarity.setPage(0);
    this.filter();
  }
  reset(): void {
    this.ui.ctrl.comboxCtrl.setPage(0);
  }

  private choose(): void {
    const { ctrl } = this.ui;
    for (const tab of [ctrl.tab_rarity, ctrl.tab_property, ctrl.tab_time]) tab.setPage(0);
    this.ui.text_input.text = '';
    this.filter();
  }
  filter(): void {
    const { ctrl, text_input } = this.ui, wanted = text_input.text.trim();
    // The player may have reached another map since the last call.
    sceneData().initData();
    // The keys are page names of `comboxCtrl`. The values are functions, so that only the selected
    // group is computed.
    const groups = {
      稀有度: () => sceneData().getPetRarityGroup(Math.max(0, ctrl.tab_rarity.selectedIndex)),
      概率: () => sceneData().getPetPropertyGroup(ctrl.tab_property.selectedIndex),
      出没时间: () => sceneData().getPetTimeGroup(ctrl.tab_time.selectedIndex),
      // Without the check, an empty search would match every pet, since each name includes an
      // empty string.
      搜索: () => (wanted ? sceneData().catchMapInfo.filter(({ name }) => name.includes(wanted)) : []),
    };
    this.show(groups[ctrl.comboxCtrl.selectedPage]());
  }
}
