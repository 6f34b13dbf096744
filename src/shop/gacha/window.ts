/*
 * Shows the gacha machine of the chosen tab and sends draws for it. Pictures, pets, coin icons and
 * counters are all drawn from the machine getter, which combines the tab, the chosen generation
 * and the event machine found in onShow. A paid draw and an ad draw both note their machine in
 * drawnMachine before the request goes out, and both end in onS2c_Lottery, which shows what was
 * won and updates that machine's count. The window owns the pet animations and big pictures it has
 * loaded, and releases them in onDestroy.
 */
import { C2S_Lottery, S2C_Lottery } from '@proto';
import { AdType } from '@/config/enums.ts';
import { playerState } from '@/config/higher-layers.ts';
import { unitConversion } from '@/config/queries/formats.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { getItemTypeById, getRarityId } from '@/config/queries/items.ts';
import { getGashaponPreview } from '@/config/queries/shop.ts';
import { ActBackType, data } from '@/data/index.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { ItemId } from '@/framework/ids.ts';
import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { parts } from '@/platform/ui/index.ts';
import { ADMgr } from '@/systems/ad-mgr.ts';
import { type GifPet, setPetGif2Loader } from '@/ui/figures/index.ts';
import { FullWin, openWindow, showRedPoint, showUI, showUIWithNewInstance, UIMgr, Win } from '@/ui/index.ts';
import { setRewardTargets } from '@/ui/notices/rewards.ts';
import { UI_扭蛋机_兑换弹窗 } from './coins.ts';
import { getCoinId, findEventMachine, getFixedMachines, GENERATION_NAMES, getEventIcon, type Machine, getPetMachine, DRAWS_TO_GUARANTEE } from './machines.ts';
import { UI_扭蛋机_奖池预览 } from './pool.ts';
import { UI_扭蛋机_获得精灵 } from './reveal.ts';

const FIXED_TAB_NAMES = ['精灵', '装备', '学习机'];
const WELFARE_ACTIVITY_TYPE = ActBackType.Act_Back_Type_十连福利;
/**
 * The fixed tabs take the indexes 0 to 2, so an event tab appended after them gets 3. This number
 * must change together with FIXED_TAB_NAMES.
 */
const EVENT_TAB_INDEX = 3;
const PET_SCALE = 1.6;

/** The gacha machines, one per tab. */
export class UI_扭蛋机_主界面 extends Win('扭蛋机/扭蛋机_主界面', FullWin, { loader_bg: UrlConst.BigPic_新背景 }) {
  override configRes = ['gashapon', 'gashaponlucky', 'getgashapon', 'kivamart', 'advertising', 'exgashapon'];
  private generation = 0;
  private eventMachine: Machine | undefined;
  /** Machine of the last draw. The player may choose another one before the answer arrives. */
  private drawnMachine = 0;
  /**
   * Animations now on screen. They must be disposed of before the array is replaced, because the
   * window keeps no other reference to them.
   */
  private pets: GifPet[] = [];
  /** Urls of the big pictures that were shown. They are freed when the window closes. */
  private readonly shownPictures = new Set<string>();

  override onAwake(): void {
    super.onAwake();
    const { ui } = this, { label_coin, label_gem } = ui, [one, ten] = ui.list_btn.children;
    const currencies = [[label_coin, ItemId.扭蛋币, () => showUI(UI_扭蛋机_兑换弹窗, this.machine.type)], [label_gem, ItemId.水晶, () => openWindow('UI_通用_充值界面')]] as const;
    for (const [label, item, add] of currencies) {
      parts(label).btn_add.onClick(this, add);
      parts(label).btn_bg.onClick(this, () => UIMgr.getInstance().open获取途径(item));
    }
    setRewardTargets(this.view!, { icon_gold: label_coin, icon_gold_scale: label_coin.scaleX, icon_gem: label_gem, icon_gem_scale: label_gem.scaleX });
    one!.onClick(this, this.draw, [1]);
    ten!.onClick(this, this.draw, [DRAWS_TO_GUARANTEE]);
    ui.btn_preview.onClick(this, () => showUI(UI_扭蛋机_奖池预览, this.machine.type));
    ui.btn_welfare.icon = UrlConst.BigPic_扭蛋十连;
    ui.btn_welfare.onClick(this, () => openWindow('UI_活动中心_主界面', WELFARE_ACTIVITY_TYPE));
    ui.btn_ad.icon = UrlConst.BigPic_广告扭蛋;
    ui.btn_ad.onClick(this, this.watchAd);
    ui.ctrl.menu.onChange(this, this.showMachine);
    this.bindGenerations();
  }
  private bindGenerations(): void {
    const { btn_gen, com_gen } = this.ui, { bg, list } = parts(com_gen), open = (on: boolean) => (com_gen.visible = on);
    btn_gen.onClick(this, open, [true]);
    bg.onClick(this, open, [false]);
    list.fill(GENERATION_NAMES, (row, name, i) => {
      row.title = name;
      row.setClick(() => {
        // Stored before showMachine runs, because the machine getter reads it to find the pet
        // machine.
        this.generation = i;
        open(false);
        this.showMachine();
      });
    });
  }

  override onShow(chosen = this.ui.ctrl.menu.selectedIndex): void {
    const { ui } = this, { activity } = data();
    this.eventMachine = findEventMachine();
    const tabs = this.eventMachine ? [...FIXED_TAB_NAMES, ''] : FIXED_TAB_NAMES;
    ui.ctrl.hasActivity.setPage(!!this.eventMachine);
    ui.list_menu.fill(tabs, (tab, name) => {
      tab.title = name;
      parts(tab).ctrl.hasIcon.setPage(!name);
      if (!name) tab.icon = getEventIcon(this.eventMachine!.type);
    });
    // The event may have ended since the tab was chosen: index 3 with only three tabs left becomes
    // 2.
    ui.list_menu.selectedIndex = Math.min(chosen, tabs.length - 1);
    ui.btn_welfare.visible = activity.checkActIsActiveState(WELFARE_ACTIVITY_TYPE);
    // Has to come after eventMachine and the tab are set, because the machine getter depends on
    // both.
    this.showMachine();
    this.follow(this.showCounts);
  }

  /**
   * Tab 0 looks up index -1, which no array element has, so it falls through to the pet machine of
   * the chosen generation. Tabs 1 and 2 give the fixed machines 0 and 1. The result is worked out
   * anew on each read, so code that waits for an answer must store the type first, as draw does.
   */
  get machine(): Machine {
    const tab = this.ui.ctrl.menu.selectedIndex;
    if (tab === EVENT_TAB_INDEX && this.eventMachine) return this.eventMachine;
    return getFixedMachines()[tab - 1] ?? getPetMachine(this.generation);
  }
  private showMachine(): void {
    const { ui, machine } = this;
    ui.loader_title.url = machine.title;
    ui.loader_machine.url = machine.picture;
    // Collected over all tabs visited, since a switch replaces the url while the earlier texture
    // still has to be cleared in onDestroy.
    for (const url of [machine.title, machine.picture]) this.shownPictures.add(url);
    ui.ctrl.showGen.setPage(ui.ctrl.menu.selectedIndex === 0);
    ui.btn_gen.title = GENERATION_NAMES[this.generation]!;
    for (const button of ui.list_btn.children) button.icon = getIconUrlById(getCoinId(machine.type));
    this.showPets();
    this.showCounts();
  }
  /** Shows the machine's two rarest pets beside it. */
  private showPets(): void {
    for (const pet of this.pets) pet.disponse();
    const pets = (getGashaponPreview(this.machine.type) ?? []).map((row) => row.ItemId).filter((id) => getItemTypeById(id) === ItemClassify.PET);
    // Sorts the new array made by map and filter, so the preview rows keep their order. A missing
    // rarity counts as 0. Rarities 3, 5 and 4 leave the pets with 5 and 4; a machine without pets
    // leaves the array empty.
    const best = pets.sort((a, b) => (getRarityId(b) ?? 0) - (getRarityId(a) ?? 0)).slice(0, 2);
    this.pets = best.map((id, i) => setPetGif2Loader(i ? this.ui.pet_1 : this.ui.pet_0, id, PET_SCALE));
  }
  private showCounts(): void {
    const { ui, machine } = this, { lotteryData, playerData, activity } = data();
    // A machine without a record counts as 0 draws. If the guarantee took 10 draws and Count were
    // 7, left would be 3 and the bar would stand at 7; at a Count of 10, left is 0 and isLegend is
    // switched on.
    const left = DRAWS_TO_GUARANTEE - (lotteryData.data.get(machine.type)?.Count ?? 0);
    for (const [label, item] of [[ui.label_coin, ItemId.扭蛋币], [ui.label_gem, ItemId.水晶]] as const) label.title = unitConversion(playerState.itemAmount(item));
    ui.ctrl.isLegend.setPage(left === 0);
    ui.txt_count.setVars({ count: left });
    ui.bar_count.value = DRAWS_TO_GUARANTEE - left;
    showRedPoint(ui.btn_welfare, activity.getActIsRed(WELFARE_ACTIVITY_TYPE));
    ui.ctrl.showAd.setPage(playerData.canWatchAD(AdType.免费扭蛋机));
  }

  /** The answer is shown by `onS2c_Lottery`, like that of a free draw. The draws are counted here too, because a change of scene may close the window before. */
  private draw(Count: number): void {
    const { lotteryData } = data(), Type = (this.drawnMachine = this.machine.type);
    this.ui.trans.shake.play();
    // The fail callback is empty because onS2c_Lottery reports the error code itself.
    ask(lotteryData, C2S_Lottery.create({ Count, Type }), S2C_Lottery, undefined, { keep: (answer) => lotteryData.updateData(Type, answer), fail: () => {} });
  }
  onS2c_Lottery(answer: S2C_Lottery): void {
    // A refused draw shows its error, then opens the coin dialog for the machine that was drawn
    // from, which may no longer be the one on screen. It returns before updateData, so the count
    // stays as it was.
    if (answer.Code !== ErrorCode.Sucess) {
      UIMgr.getInstance().showErrorCode(answer.Code);
      return void showUI(UI_扭蛋机_兑换弹窗, this.drawnMachine);
    }
    // A new window, because a free draw may be answered while the pets of another draw are still shown.
    showUIWithNewInstance(UI_扭蛋机_获得精灵, answer.ItemList);
    data().lotteryData.updateData(this.drawnMachine, answer);
  }
  private watchAd(): void {
    this.drawnMachine = this.machine.type;
    ADMgr.getInstance().SendWatchAD(AdType.免费扭蛋机, this.drawnMachine, ({ Code }) => {
      if (Code !== ErrorCode.Sucess) UIMgr.getInstance().showErrorCode(Code);
    });
  }

  override onDestroy(): void {
    super.onDestroy();
    for (const pet of this.pets) pet.disponse();
    // The two banner pictures are set in onAwake and never enter shownPictures, so they are added
    // here.
    for (const url of [...this.shownPictures, UrlConst.BigPic_扭蛋十连, UrlConst.BigPic_广告扭蛋]) ResMgr.getInstance().clearBigTexture(url);
  }
}
