import type { Pet } from '@proto';
import { PetPropertyIndex } from '@/config/enums.ts';
import { getPetGoodScoreByRarity } from '@/config/queries/pets/growth.ts';
import { getPetIconUrl } from '@/config/queries/icons.ts';
import { getPetGifId } from '@/config/queries/pets/pets.ts';
import { BagPet } from '@/data/bag/items.ts';
import { killTweens, tween } from '@/platform/tween.ts';
import { parts, type UIProgressBar } from '@/platform/ui/index.ts';
import { setType } from '../presenters/pets.ts';
import { setSmallStars } from '../presenters/stars.ts';
import { RedPointConst } from '../red-point-keys.ts';
import { RedPointSystem } from '../red-points.ts';
import { BaseVT } from './item-cell.ts';

const HEIGHT_WITH_TYPES = 150;

/** A pet in a list. Fill the cell before you set its marks: filling it removes the marks of the previous pet. */
export class VT_背包_精灵 extends BaseVT {
  info: BagPet | null = null;
  private normalScale = 0;
  private readonly ui = parts(this, '通用/通用_精灵道具对象');

  override constructFromXML(): void {
    super.constructFromXML();
    if (this.ui.btn_lock) this.ui.btn_lock.changeStateOnClick = false;
    this.onClick(this, this.onClickSelf);
  }

  /** `showGood` marks a pet with an outstanding growth value; `showRed` puts a red dot on a pet that can be raised. */
  init(pet: BagPet, showLock: boolean, selected: boolean, showGood = false, showRed = false): this {
    this.show(pet, getPetIconUrl(getPetGifId(pet)));
    this.ui.ctrl.showOther.setPage(showLock && !!pet.info.Lock);
    this.ui.ctrl.select.setPage(selected);
    this.ui.ctrl.good.setPage(showGood && hasGoodGrowth(pet));
    this.ui.ctrl.red.setPage(showRed && RedPointSystem.isRed(RedPointConst.BAG_KIVARON_FOSTER, pet.guidS) ? 1 : 0);
    return this;
  }

  /** Fills the cell from a pet record of a message. The picture ignores a mega stone that the pet wears. */
  initByIpet(pet: Pet): this {
    this.show(new BagPet().init(pet), getPetIconUrl(pet));
    return this;
  }

  private show(pet: BagPet, icon: string): void {
    const { ConfigId, Level, Rarity, Shiny, Star } = pet.info;
    this.info = pet;
    this.tooltipText = String(ConfigId);
    this.ui.label_lv.text = String(Level);
    this.ui.loader_icon.url = icon;
    this.ui.ctrl.ctrl_rarity.setPage(Rarity);
    this.ui.ctrl.shiny.setPage(Shiny);
    this.setStar(Star);
    const { ctrl } = this.ui;
    for (const mark of [ctrl.showOther, ctrl.select, ctrl.highLightSelect, ctrl.showHP, ctrl.good, ctrl.red, ctrl.showBattle]) mark.setPage(0);
    if (ctrl.select02.selectedIndex > 0) this.set3State('false');
    if (ctrl.showType.selectedIndex > 0) this.showType(true);
  }

  setStar(stars: number): void {
    setSmallStars(this.ui.list_start, stars);
  }
  /** Shows the pet's hit points. Only pets of a battle team (`initByTeamPet`) have them. */
  showHp(): this {
    const bar = this.ui.hp as UIProgressBar | null;
    const record = this.info?.battlePetInfo;
    if (!record || !bar || !this.getController('showHP')) return this;
    this.ui.ctrl.showHP.setPage(true);
    bar.max = record.BattleBaseProperty?.Hp ?? 0;
    bar.value = record.BattleTempProperty?.Hp ?? 0;
    return this;
  }
  /** `showSelected` frames a pet that is chosen already, `showHighLight` the pet that was tapped last. */
  showSelected(): void {
    this.ui.ctrl.select.setPage(true);
  }
  showHighLight(on = true): void {
    this.ui.ctrl.highLightSelect.setPage(on);
  }
  /** Shows a check box (`true`) or none (`false`), or darkens a pet that can't be chosen (`unTouchable`). */
  set3State(page: 'true' | 'false' | 'unTouchable'): void {
    this.ui.ctrl.select02.setPage(page);
    this.touchable = page !== 'unTouchable';
  }
  /** Marks a pet of the player's team. */
  showBattle(on: boolean): void {
    this.ui.ctrl.showBattle.setPage(on ? 1 : 0);
  }
  showType(on: boolean): void {
    this.ui.ctrl.showType.setPage(on ? 1 : 0);
    if (!on || !this.info) return;
    this.height = HEIGHT_WITH_TYPES;
    setType(this.ui.list_type, this.info.id, true);
  }

  /** Plays a short animation: the cell shrinks and springs back. */
  onClickSelf(): void {
    this.normalScale ||= this.scaleX;
    const from = 0.9 * this.normalScale;
    this.setScale(from, from);
    tween(this, { scaleX: this.normalScale, scaleY: this.normalScale }, 0.2).ease('backOut');
  }

  override dispose(): void {
    killTweens(this);
    this.info = null;
    super.dispose();
  }
}

function hasGoodGrowth(pet: BagPet): boolean {
  const least = getPetGoodScoreByRarity(pet.info.Rarity) ?? Infinity;
  return pet.getPropertyArr01(PetPropertyIndex.growth).some((value) => value >= least);
}
