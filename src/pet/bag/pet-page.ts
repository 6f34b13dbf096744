/*
 * Switches one pet list between opening a single pet and collecting several for release or reset.
 * The state controller decides what a tap does: on page 0 it opens a window, on other pages it
 * only updates the counts on the buttons. startSelection sets this page along with the list's
 * flags and refresh takes them back, so page and flags have to change together. The preview
 * handlers send the guids of the selected pets, then open a confirmation window with those pets
 * and the server's answer.
 */
import { C2S_ReleasePetPreview, C2S_ResetPetPreview, S2C_ReleasePetPreview, S2C_ResetPetPreview } from '@proto';
import { requestEnableDecomposeInfo } from '@/config/queries/busy-pets.ts';
import { getVipPrivilege } from '@/config/queries/vip.ts';
import { SwitchMgr } from '@/config/switches.ts';
import { BagMgr, data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { ask } from '@/net/ask.ts';
import { type Extension_精灵列表, PetListMode } from '@/ui/cells/pet-list.ts';
import { openWindow, showUI, UIMgr } from '@/ui/index.ts';
import { showRefusal } from '@/ui/windows/window-animations.ts';
import { UI_背包_预览放生精灵 } from './release-preview.ts';
import { RESET_PERCENT_ID, UI_背包_预览重置精灵 } from './reset-preview.ts';
import type { UI_背包_主界面 } from './screen.ts';

/** First page of the bag: the player's pets. A tap opens a pet; several pets can be released or reset together. */
export class PAGE_精灵 {
  readonly extension_petList: Extension_精灵列表;

  constructor(private readonly screen: UI_背包_主界面) {
    const { ui } = screen, list = ui.list_pets;
    this.extension_petList = list;
    // BagMgr gets the same list object, and openPetAt later gives it the index of the pet to open.
    BagMgr.getInstance().petList = list;
    ui.btn_release.onClick(this, this.onRelease);
    ui.btn_reset.onClick(this, this.onReset);
    ui.btn_cancel.onClick(this, this.onCancel);
    ui.btn_release_preview.onClick(this, this.onClickReleasePreview);
    ui.btn_reset_preview.onClick(this, this.onClickResetPreview);
    list.init(PetListMode.玩家, () => this.onClickPetItem(), () => this.showCount());
    list.selectedMode = false;
    list.style_showBattle = true;
    list.refresh(true);
  }

  private get state() {
    return this.screen.ui.ctrl.state;
  }

  /** Ends the selection of several pets. From now on a tap on a pet opens its window. */
  refresh(): void {
    const list = this.extension_petList;
    list.selectedMode = false;
    list.style_show3State = list.style_LockUnresetable = list.style_LockBattlePets = false;
    this.state.setPage('normal');
    list.refresh(true);
  }
  onCancel(): void {
    // refresh resets the other selection flags but not this one, so it is cleared here, before the
    // list is redrawn.
    this.extension_petList.isRelease = false;
    this.refresh();
  }

  onRelease(): void {
    this.startSelection('release');
  }
  onReset(): void {
    this.startSelection('reset');
  }
  /**
   * Both modes use the same flags, except that style_LockUnresetable is on for a reset only.
   * isRelease is true for a reset too, so only the state page tells the two modes apart.
   */
  private startSelection(state: 'release' | 'reset'): void {
    const list = this.extension_petList;
    this.state.setPage(state);
    list.style_LockUnresetable = state === 'reset';
    list.isRelease = list.selectedMode = list.style_show3State = list.style_LockBattlePets = true;
    list.refresh(true);
    this.showCount();
    // Pets that a game mode needs can't be given up. Request the lists of such pets that are missing: a mode may have been unlocked since the bag
    // was opened.
    requestEnableDecomposeInfo();
  }
  private showCount(): void {
    // Updates both buttons whatever the mode is. With 3 pets selected the titles end in "3 只",
    // with none they are the bare verb.
    const { ui } = this.screen, count = this.extension_petList.selectedArr.length;
    ui.btn_release_preview.title = count ? `放生 ${count} 只` : '放生';
    ui.btn_reset_preview.title = count ? `重置 ${count} 只` : '重置';
  }

  onClickPetItem(): void {
    // Any page but 0 means that a selection is running, so the tap must not open the pet's window.
    if (this.state.selectedIndex !== 0) return this.showCount();
    this.openPetAt(this.extension_petList.selectedIndex);
  }
  /** Opens the window of the pet at this index of the list. */
  private openPetAt(index: number): void {
    BagMgr.getInstance().setCurrentPetSelectedIndex(index);
    openWindow(SwitchMgr.getInstance().isShowKivaron() ? 'UI_背包_精灵' : 'UI_背包_精灵信息');
  }
  openPet(guid: string): void {
    this.openPetAt(this.extension_petList.datas_selectedGroup.findIndex(({ guidS }) => guidS === guid));
  }

  onClickReleasePreview(): void {
    // The window gets this same array, not a new reading of selectedArr at the time the answer
    // arrives.
    const pets = this.extension_petList.selectedArr;
    ask(this.screen, C2S_ReleasePetPreview.create({ PetGuidList: pets.map((pet) => pet.guidS) }), S2C_ReleasePetPreview, ({ List }) => showUI(UI_背包_预览放生精灵, pets, List));
  }
  onClickResetPreview(): void {
    const pets = this.extension_petList.selectedArr;
    if (!pets.length) return showRefusal(this.screen.ui.btn_reset_preview);
    const used = data().playerData.getVariable(PlayerVariableId.重置精灵次数);
    // The whole selection has to fit into the resets that are left. With a privilege of 10 and 8
    // used, 2 pets pass, but 3 lead to the VIP window and no request is sent.
    if (getVipPrivilege('PetReset') - used < pets.length) return UIMgr.getInstance().openVipForMore(ConfigHelper.getClientTip('精灵重置'));
    const request = C2S_ResetPetPreview.create({ PetGuidList: pets.map((pet) => pet.guidS), ResetPercentId: RESET_PERCENT_ID });
    // Items come first, then pets, in one array. The window tells them apart by the ItemId field.
    ask(this.screen, request, S2C_ResetPetPreview, ({ ResList, petList }) => showUI(UI_背包_预览重置精灵, pets, [...ResList, ...petList]));
  }
}
