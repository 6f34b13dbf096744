/*
 * Runs the species index as two pages of one window, the generations and the species of one of
 * them. The controller `categoryType` holds the page and `subType` in the shared dex data holds
 * the generation; `refresh` reads both and draws the matching list. Since `subType` lives outside
 * the window, the reward window opened from here shows the same generation without being given it.
 */
import { GetKivadex_typeTable } from '@/config/tables/index.ts';
import { data } from '@/data/index.ts';
import { PET_CATEGORY, DexBoxState } from '@/data/side/kiva-dex-data.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { parts } from '@/platform/ui/index.ts';
import { FullWin, openWindow, RedPointConst, RedPointSystem, Win } from '@/ui/index.ts';
import { claimSpeciesReward, markSpeciesSeen } from './requests.ts';

const getDexData = () => data().kivaDexData;

/** The pet index: a list of generations, then the species of the chosen one. */
export class UI_图鉴_主界面 extends Win('图鉴/图鉴_主界面', FullWin, { loader_bg: UrlConst.BigPic_图鉴大底图 }) {
  override configRes = ['Kivadex', 'Kivadex_type', 'Kivadex_reward'];

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.return.onClick(this, this.closeWin);
    ui.back.onClick(this, () => this.showPage('精灵'));
    // The generation is read when the button is clicked, as it changes while the window stays
    // open.
    ui.btn_get_all.onClick(this, () => claimSpeciesReward(0, getDexData().subType));
    parts(ui.head).btn_box.onClick(this, () => openWindow('UI_图鉴_奖励'));
    ui.ctrl.fillter.onChange(this, this.refresh);
  }
  override onShow(): void {
    AudioMgr.inst.playSound(UrlConst.Audio_图鉴打开);
    this.follow(this.refresh);
  }

  private showPage(page: '精灵' | '精灵列表'): void {
    this.ui.ctrl.categoryType.setPage(page);
    this.refresh();
  }
  private refresh(): void {
    const { ctrl, list_gen, txt_title } = this.ui, generations = GetKivadex_typeTable().Get_category(PET_CATEGORY) ?? [], { subType } = getDexData();
    if (ctrl.categoryType.selectedPage === '精灵列表') {
      txt_title.text = generations.find((row) => row.Sub_type === subType)?.Sub_type_name ?? '';
      return this.showSpecies();
    }
    txt_title.text = '精灵图鉴';
    list_gen.fill(generations, (row, generation) => {
      row.show(generation);
      // `subType` is the value from the last drawing of this list. The back button draws it again,
      // so the comparison is with the generation opened last.
      row.setClick(() => {
        // A generation that is opened again stays where the player has left it.
        if (generation.Sub_type !== subType) this.ui.list.scroll?.scrollToTop();
        // Must come before `showPage`, which refreshes at once and would otherwise draw the
        // species of the previous generation.
        getDexData().subType = generation.Sub_type;
        this.showPage('精灵列表');
      });
    });
  }

  private showSpecies(): void {
    const { list, head, btn_get_all, ctrl } = this.ui, { bar, btn_box } = parts(head), { subType } = getDexData();
    // The map gives each cell its record by species id and serves as the count of collected
    // species for the bar.
    const all = getDexData().getCategoryBaseInfo(subType), held = new Map(getDexData().getCollectedPets(subType).map((record) => [record.ItemId, record]));
    bar.max = all.length;
    bar.value = held.size;
    ctrl.boxstate.setPage(getDexData().getBoxStates(subType).includes(DexBoxState.claimable));
    RedPointSystem.setRedPoint(btn_box, RedPointConst.ATLAS_REWARD);
    // One collected species whose reward hasn't been taken is enough to show the button.
    btn_get_all.visible = [...held.values()].some(({ IsGet }) => !IsGet);
    const filter = ctrl.fillter.selectedPage;
    // Besides the unfiltered page there are two cases: `仅新增` keeps held species still marked as
    // new, and any other page keeps whatever is held. Species that aren't held appear only without
    // a filter.
    const shown = filter === '全部' ? all : all.filter(({ Item_id }) => (filter === '仅新增' ? held.get(Item_id)?.IsNew : held.has(Item_id)));
    list.fill(shown, (cell, { Item_id }) => {
      cell.show(Item_id, held.get(Item_id));
      cell.setClick(() => {
        openWindow('UI_图鉴_精灵信息', Item_id);
        // The details open for an unknown species too, but only a held one has a record that can
        // be marked as seen.
        if (held.has(Item_id)) markSpeciesSeen(Item_id, subType);
      });
    });
  }

  override onDestroy(): void {
    super.onDestroy();
    AudioMgr.inst.playSound(UrlConst.Audio_储存中心电脑关闭);
  }
}
