import { getItemNameById, getRarityId, getTrueItem, isShiny } from '@/config/queries/items.ts';
import { getPetTypeId } from '@/config/queries/pets/pets.ts';
import { PetGifAlign } from '@/framework/constants.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { BaseUI, closeUIInstance, Win } from '@/ui/index.ts';
import { setPetGif2Loader } from '@/ui/figures/index.ts';
import { setType02 } from '@/ui/presenters/pets.ts';

/** Scale of the pet. Its sheet is small: enlarged like this, the pet fills the light behind it. */
const PET_SCALE = 4;
/** Backgrounds. Index: rarity. The highest rarities have none here and keep the background of the window's own file. */
const BACKGROUNDS = ['', UrlConst.BigPic_捉到_绿, UrlConst.BigPic_捉到_蓝, UrlConst.BigPic_捉到_绿, UrlConst.BigPic_捉到_橙, UrlConst.BigPic_捉到_彩];

/** Shows a pet that was caught, in the light of its rarity. */
export class UI_捕捉_结算_捕捉成功 extends Win('捕捉/捕捉_结算_捕捉成功', BaseUI) {
  override dependencies = ['comm'];
  confirmCallBack: (() => void) | null = null;

  /** Shows the share button, which is hidden until this callback is set. */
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
    const { ui } = this, rarity = getRarityId(pet) ?? 0, background = BACKGROUNDS[rarity];
    setPetGif2Loader(ui.graph_pet, pet, PET_SCALE, PetGifAlign.center);
    ui.text_name.text = getItemNameById(pet) ?? '';
    setType02(ui.list_type, getPetTypeId(getTrueItem(pet)) ?? []);
    ui.label_rarity.setRarityId(rarity);
    ui.ctrl.rarity.setPage(rarity);
    ui.ctrl.shiny.setPage(isShiny(pet) ? 1 : 0);
    if (background) ui.loader.url = background;
    ui.eff.setPlaySettings(0, -1, 1, -1, () => (ui.eff.visible = false));
    ui.party.play({ title: ui.title, cells: [ui.graph_pet, ui.card, ui.text_name], rarity, sound: UrlConst.Audio_抓到精灵弹窗 });
  }
}
