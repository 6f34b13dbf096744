import { getItemNameById, getRarityId, getTrueItem, isShiny } from '@/config/queries/items.ts';
import { getPetTypeId } from '@/config/queries/pets/pets.ts';
import { PetGifAlign } from '@/framework/constants.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { BaseUI, closeUIInstance, Win } from '@/ui/index.ts';
import { setPetGif2Loader } from '@/ui/figures/index.ts';
import { setType02 } from '@/ui/presenters/pets.ts';

/** The sheets are drawn small: so large, a pet fills the light. */
const PET_SIZE = 4;
/** By rarity; the rarest keep the package's own. */
const GROUNDS = ['', UrlConst.BigPic_捉到_绿, UrlConst.BigPic_捉到_蓝, UrlConst.BigPic_捉到_绿, UrlConst.BigPic_捉到_橙, UrlConst.BigPic_捉到_彩];

/** A pet has been caught: it stands there, large, in the light of its rarity. */
export class UI_捕捉_结算_捕捉成功 extends Win('捕捉/捕捉_结算_捕捉成功', BaseUI) {
  override dependencies = ['comm'];
  confirmCallBack: (() => void) | null = null;

  /** Without something to share with there is no button for it. */
  set wechatCallBack(share: () => void) {
    this.ui.btn_wechat.setClick(share);
    this.ui.btn_wechat.visible = true;
  }

  override onAwake(): void {
    const { btn_comfirm, btn_wechat } = this.ui;
    btn_comfirm.onClick(this, () => {
      const done = this.confirmCallBack;
      closeUIInstance(this);
      done?.();
    });
    btn_wechat.visible = false;
  }

  override onShow(pet: number): void {
    const { ui } = this, rarity = getRarityId(pet) ?? 0;
    setPetGif2Loader(ui.graph_pet, pet, PET_SIZE, PetGifAlign.center);
    ui.text_name.text = getItemNameById(pet) ?? '';
    setType02(ui.list_type, getPetTypeId(getTrueItem(pet)) ?? []);
    ui.label_rarity.setRarityId(rarity);
    ui.ctrl.rarity.turn(rarity);
    ui.ctrl.shiny.turn(isShiny(pet) ? 1 : 0);
    ui.loader.url = GROUNDS[rarity] ?? '';
    ui.eff.setPlaySettings(0, -1, 1, -1, () => (ui.eff.visible = false));
    ui.party.play({ title: ui.title, cells: [ui.graph_pet, ui.card, ui.text_name], rarity, sound: UrlConst.Audio_抓到精灵弹窗 });
  }
}
