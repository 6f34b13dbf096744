import type { BackActCommItem } from '@proto';
import { ActBackType, data } from '@/data/index.ts';
import { LayerName } from '@/framework/constants.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { parts } from '@/platform/ui/index.ts';
import { requestActivity, formatDatesByType } from '@/ui/activities.ts';
import { setPetGif2Loader } from '@/ui/figures/index.ts';
import { BaseUI, closeUIInstance, Win } from '@/ui/index.ts';
import { isSoldOut } from './rows.ts';

/** Base of the windows that sell packs for money. */
class PackPage extends BaseUI {
  override layerName = LayerName.Fixed;
  override configRes = ['tovani_recharge'];
  protected type = 0;
  protected keeperPetId = 0;

  override onAwake(): void {
    // Both windows have children with these names, so the type of one of them is used for both.
    const { btn_close, block, pet } = parts(this.view, '活动/自选礼包_主界面');
    for (const part of [btn_close, block]) part.onClick(this, () => closeUIInstance(this));
    setPetGif2Loader(pet, this.keeperPetId, 1.8);
  }
  override onShow(): void {
    requestActivity(this, this.type, () => this.follow(this.draw));
  }
  protected draw(): void {
    // The player may confirm a choice after this window has closed.
    if (!this.view) return;
    parts(this.view, '活动/自选礼包_主界面').txt_time.text = formatDatesByType(this.type);
    this.showPacks(data().activity.getDetail(this.type)?.Items ?? []);
  }
  protected showPacks(_packs: readonly BackActCommItem[]): void {}
}

export class UI_自选礼包_主界面 extends Win('活动/自选礼包_主界面', PackPage, { loader_banner: UrlConst.BigPic_自选礼包, loader_title: UrlConst.BigPic_自选礼包文字, loader_title2: UrlConst.BigPic_自选礼包文字2 }) {
  override type = ActBackType.Act_Back_Type_自选礼包;
  override keeperPetId = 101075;
  /** The items that the player has chosen for each pack. Key: `Idx` of the pack; value: indexes into its `Items`. */
  private readonly picksByPack = new Map<number, readonly number[]>();

  override showPacks(packs: readonly BackActCommItem[]): void {
    this.ui.list.fill(packs, (row, pack) => {
      // A new day may put the pack on sale again: the player then chooses anew.
      if (isSoldOut(pack)) this.picksByPack.delete(pack.Idx);
      row.init(pack, this.picksByPack.get(pack.Idx) ?? [], (picks) => {
        this.picksByPack.set(pack.Idx, picks);
        this.draw();
      });
    });
  }
}

export class UI_直购礼包_主界面 extends Win('活动/直购礼包_主界面', PackPage, { loader_banner: UrlConst.BigPic_直购礼包, loader_title: UrlConst.BigPic_直购礼包文字 }) {
  override type = ActBackType.Act_Back_Type_直购礼包;
  override keeperPetId = 101058;

  override showPacks(packs: readonly BackActCommItem[]): void {
    this.ui.list.fill(packs, (row, pack) => row.init(pack));
  }
}
