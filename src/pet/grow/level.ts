import { C2S_Upgrade, S2C_Upgrade } from '@proto';
import { PetPropertyIndex } from '@/config/enums.ts';
import type { CostEntry } from '@/config/queries/costs.ts';
import { getEnableLv, getPetMaxLvByStar, getUpgradeFullLvCost, getUpgradeOneLvCost, getMaxPetLevel } from '@/config/queries/pets/pet-costs.ts';
import { type BagPet, data } from '@/data/index.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { ItemId } from '@/framework/ids.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { killTweens } from '@/platform/tween.ts';
import { type Parts, parts, type UIList, type UIObject } from '@/platform/ui/index.ts';
import { countUp } from '@/ui/celebration.ts';
import { showUIWithQueue, UIMgr, UIQueueName } from '@/ui/index.ts';
import { WindowEffects } from '@/ui/figures/window-effects.ts';
import { setListBtnStyle } from '@/ui/presenters/costs.ts';
import { setStartList } from '@/ui/presenters/stars.ts';
import { isFullyAwake } from '../evolve/awakening/awake-rules.ts';
import type { PetPage } from './pages.ts';
import type { PetHub } from './pet-hub.ts';
import { sendPetRequest } from './request.ts';
import { getMaxStars, getShownStarCount, UI_背包_精灵升星 } from './star-up.ts';

const ONE_LEVEL = 1, ALL_LEVELS = -1;
/** Whether the pet has the highest level that its stars allow. */
const isAtLevelCap = ({ info }: BagPet): boolean => info.Level >= (getPetMaxLvByStar(info.Star) ?? Infinity);

/** What differs between the two windows that hold this page. */
interface PageControls {
  page: Parts<'背包/背包_页_等级_底'>;
  stars: UIList;
  starEffectPlace: UIObject;
  /** The new window says when a pet needs an awakening to get more stars. In the older one the player learns it when the star-up is refused. */
  isNewWindow: boolean;
}

/** Page for levels, which cost candy. At the highest level that the pet's stars allow, it offers the next star. */
export class PAGE_等级 implements PetPage {
  private costOnce: CostEntry[] = [];
  private costFull: CostEntry[] = [];
  private readonly effects: WindowEffects;
  /** Values that the six stats show, or are counting up to. */
  private shownStats: readonly number[] = [];

  constructor(private readonly hub: PetHub, private readonly controls: PageControls) {
    const { btn_levelup, btn_fulllevel, btn_starUp } = controls.page;
    this.effects = new WindowEffects(controls.starEffectPlace);
    btn_levelup.onClick(this, () => this.levelUp(ONE_LEVEL));
    btn_fulllevel.onClick(this, () => this.levelUp(ALL_LEVELS));
    btn_starUp.onClick(this, () => showUIWithQueue(UI_背包_精灵升星, UIQueueName.背包_精灵培养));
  }

  refreshUI(): void {
    const { hub, controls } = this, { page, isNewWindow } = controls, pet = hub.getCurrentPetInfo();
    hub.setLabelListIds([ItemId.精灵糖果]);
    if (!pet) return;
    const { Level, Star } = pet.info, cap = getPetMaxLvByStar(Star), isFull = isAtLevelCap(pet), hasAllStars = Star >= getMaxStars(pet);
    // No awakening can raise the star limit of a fully awakened pet any more.
    const isHighest = Level >= getMaxPetLevel() || (isFull && hasAllStars && isFullyAwake(pet));
    page.ctrl.max.setPage(isHighest);
    if (!isHighest) this.showPrices(Level, cap ?? Level);
    setStartList(controls.stars, Star, isNewWindow ? getShownStarCount(pet, Star) : undefined);
    page.text_lv.setVar('lv', Level);
    if (cap) page.text_lv.setVar('max', `/${cap}`);
    page.text_lv.flushVars();
    this.showStats(pet);
    page.ctrl.ctrl_page.setPage(!isFull ? 'Lv' : isNewWindow && hasAllStars ? 'Limit' : 'Star');
    parts(page.btn_starUp).ctrl.showNote.setPage(isFull && data().bagData.checkIsPetCanStarUp(pet.guidS));
    this.playStarEffect();
  }
  onPetChanged(): void {
    this.refreshUI();
  }
  private showPrices(level: number, cap: number): void {
    const { page, isNewWindow } = this.controls, { Lv } = data().playerData;
    this.costOnce = getUpgradeOneLvCost(level);
    this.costFull = getUpgradeFullLvCost(level, isNewWindow ? cap : Math.min(Lv, cap));
    setListBtnStyle(page.btn_levelup, this.costOnce, Lv > level);
    setListBtnStyle(page.btn_fulllevel, this.costFull, Lv > level);
  }
  private playStarEffect(): void {
    const game = data();
    if (game.hasStarEffect) void this.effects.play('UI_jinglingpeiyang');
    game.hasStarEffect = false;
  }

  // --- the six stats ----------------------------------------------------------------------------------------------

  /** Shows the six stats. A stat that has grown counts up to its new value. */
  private showStats(pet: BagPet): void {
    const { bagData } = data(), stats = pet.getPropertyArr01(PetPropertyIndex.level), before = this.getLastStats(pet);
    this.rows.forEach(({ text_num, text_add }, i) => {
      const now = stats[i] ?? 0, old = before[i] ?? now;
      // The gain of the pet before may still float here.
      if (!before.length) text_add.text = '';
      if (now === this.shownStats[i]) return;
      killTweens(text_num);
      if (old < now) countUp(text_num, old, now, (value) => (text_num.text = String(value)), 0.4);
      else text_num.text = String(now);
    });
    this.shownStats = stats;
    bagData.lastAttr = stats;
    bagData.lastAttrPetGuid = pet.guidS;
  }
  /** Shows beside each stat how much it has grown. */
  showNewAddAttr(): void {
    const pet = this.hub.getCurrentPetInfo();
    if (!pet) return;
    const before = this.getLastStats(pet), stats = pet.getPropertyArr01(PetPropertyIndex.level);
    this.rows.forEach(({ text_add, trans }, i) => {
      const gain = (stats[i] ?? 0) - (before[i] ?? Infinity);
      if (gain <= 0) return;
      text_add.text = `+${gain}`;
      trans.Numtrans.play();
    });
  }
  /** Stats of the pet when they were last shown. Empty if another pet was shown since. */
  private getLastStats(pet: BagPet): readonly number[] {
    const { lastAttr, lastAttrPetGuid: lastAttrGuid } = data().bagData;
    return lastAttrGuid === pet.guidS ? lastAttr : [];
  }
  private get rows() {
    const { Hp, Atk, Def, MAtk, MDef, Speed } = parts(this.controls.page.list_baseOfLv);
    return [Hp, Atk, Def, MAtk, MDef, Speed].map((row) => parts(row));
  }

  // --- levels -----------------------------------------------------------------------------------------------------

  private levelUp(Times: number): void {
    const { hub } = this, pet = hub.getCurrentPetInfo();
    if (!pet) return;
    const { Level, Star } = pet.info;
    const expected = Times === ONE_LEVEL ? Level + 1 : getEnableLv(Level, getPetMaxLvByStar(Star) ?? Level);
    sendPetRequest(hub, C2S_Upgrade.create({ PetGuid: pet.guidS, Times }), S2C_Upgrade, () => {
      AudioMgr.inst.playSound(UrlConst.Audio_精灵升级);
      this.showNewAddAttr();
      hub.refreshPage(this);
      // The player may have gone on to the next pet.
      if (hub.getCurrentPetInfo()?.guidS === pet.guidS) hub.playEffect();
      if (!this.controls.isNewWindow && hub.getCurrentPetInfo()?.info.Level !== expected) console.warn('!升级数量不一致........');
    }, {
      // The present price: it has risen since the tap if earlier taps have raised the level.
      notEnough: () => UIMgr.getInstance().showGetWayByCost(Times === ONE_LEVEL ? this.costOnce : this.costFull),
      // Players who tap quickly also tap after the last possible level. That error needs no tip, because the page already shows what comes next.
      isExpected(code) {
        const now = data().bagData.GetPetByGuid(pet.guidS);
        return code === ErrorCode.Err_Pet_Limit && !!now && isAtLevelCap(now);
      },
      spinner: false,
    });
  }
}
