/*
 * Lists the pets of the room and asks the server to catch the chosen one. `showPets` refills the
 * rows whenever the pets change and carries the choice over, while a click on a row only stores
 * it. When the server accepts the request of `catchChosenPet`, the pet is removed from the room
 * and recorded, and the animation window replaces this one.
 */
import { C2S_CatchPet_Master, S2C_CatchPet_Master } from '@proto';
import { CatchRoomScene } from '@/catch/room/scene.ts';
import { getPetMiniUrl } from '@/config/queries/icons.ts';
import { getItemNameById, getRarityId, getTrueItem, isShiny } from '@/config/queries/items.ts';
import { data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { GameEventType } from '@/framework/events.ts';
import { ItemId } from '@/framework/ids.ts';
import { ask } from '@/net/ask.ts';
import { parts } from '@/platform/ui/index.ts';
import { showUIAsync, UIMgr, Win } from '@/ui/index.ts';
import { UI_捕捉_大师球动画界面 } from './master-ball.ts';

/** The master ball isn't thrown: in this window the player chooses the pet that it catches. */
export class UI_捕捉_大师球选择精灵界面 extends Win('捕捉/捕捉_大师球捕捉界面') {
  /**
   * Holds ids and not a row number, because rows shift when pets come and go. With null,
   * `catchChosenPet` only shows a tip.
   */
  private chosenPet: { PetIndex: number; PetId: number } | null = null;

  override onAwake(): void {
    super.onAwake();
    const { ui } = this, name = getItemNameById(ItemId.大师球) ?? '';
    for (const text of [parts(ui.frame).title, ui.txt_desc]) text.setVars({ item: name });
    CopyrightMgr.getInstance().uiCopyright(this.view);
    ui.list.setVirtual();
    ui.btn.onClick(this, this.catchChosenPet);
    this.listen(GameEventType.Bag_item, this.showCount);
    this.listen(GameEventType.CatchRoom_UpdatePet, this.showPets);
  }
  override onShow(): void {
    this.showCount();
    this.showPets();
  }

  private showCount(): void {
    this.ui.vt_ballIcon.setBasic(ItemId.大师球, data().bagData.getItemAmount(ItemId.大师球));
  }
  private showPets(): void {
    const pets = [...data().roomData.petMap.values()].map(({ info }) => info).sort((a, b) => a.PetIndex - b.PetIndex), { list } = this.ui;
    list.fill(pets, (row, { PetIndex, PetId, IsExcellencePet }) => {
      row.title = getItemNameById(PetId) ?? '';
      row.icon = getPetMiniUrl(getTrueItem(PetId));
      // Excellence pets are listed, but their rows are disabled.
      row.enabled = IsExcellencePet === 0;
      const { rarity, shiny } = parts(row).ctrl;
      rarity.setPage(getRarityId(PetId) ?? 0);
      shiny.setPage(isShiny(PetId) ? 1 : 0);
      row.setClick(() => (this.chosenPet = { PetIndex, PetId }));
    });
    // The chosen pet may be in another row now, or may have left the room. Its `PetIndex` may then belong to a new pet.
    const at = pets.findIndex(({ PetIndex, PetId }) => PetIndex === this.chosenPet?.PetIndex && PetId === this.chosenPet.PetId);
    // If 12 is chosen from 11 and 12 and 11 leaves, `at` goes from 1 to 0. If the chosen pet
    // itself leaves, `at` is -1, which clears the selection, and `pets[-1]` is undefined, so the
    // choice becomes null.
    list.selectedIndex = at;
    this.chosenPet = pets[at] ?? null;
  }

  private catchChosenPet(): void {
    const { chosenPet: pet } = this;
    if (!pet) return UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('请选择一个精灵'));
    ask(this, C2S_CatchPet_Master.create({ PetIndex: pet.PetIndex }), S2C_CatchPet_Master, () => {
      showUIAsync(UI_捕捉_大师球动画界面, pet.PetId);
      this.closeWin();
    }, { keep({ PetIndex, PetId }) {
      // Runs even if the window was closed before the answer came, so that the catch isn't lost.
      // The scene may be gone by then too.
      CatchRoomScene.getInstance()?.removePet(PetIndex);
      data().recordCatch(PetId, ItemId.大师球);
    } });
  }
}
