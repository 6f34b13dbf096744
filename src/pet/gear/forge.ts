/*
 * Upgrades one piece on two tabs: this class handles levels and stars, and `PageQuality` the
 * quality. `refreshUI` finds the piece by its guid, derives the page from level and stars, and
 * fills in the prices that the page needs. Those prices stay in fields, because the handlers for a
 * failed payment show them again. A new star is drawn as soon as the answer arrives, a new level
 * only after its effect.
 */
import { C2S_EquipStarUp, C2S_UpgradeEquip, S2C_EquipStarUp, S2C_UpgradeEquip } from '@proto';
import type { CostEntry } from '@/config/queries/costs.ts';
import { getEquipEffectText, getEquipLvUpPerCost, getEquipLvUpTotolCost, getEquipmentInfo, getEquipmentLvMax, getEquipQualityName, getEquipStarCost, hasEquipStar } from '@/config/queries/pets/equipment.ts';
import { clientFormat } from '@/config/queries/formats.ts';
import { BagMgr, type Equipment } from '@/data/index.ts';
import { clearTimers, gameTimer } from '@/platform/timer.ts';
import { showUI, UIMgr, Win } from '@/ui/index.ts';
import { WindowEffects } from '@/ui/figures/window-effects.ts';
import { setListBtnStyle } from '@/ui/presenters/costs.ts';
import { initEquipmentVT, showEquipLines } from '@/ui/presenters/equipment.ts';
import { setStartList } from '@/ui/presenters/stars.ts';
import { sendPetRequest } from '../grow/request.ts';
import { PageQuality } from './quality.ts';
import { UI_背包_装备技能说明 } from './quality-effects.ts';
import { findPiece, unequipPiece } from './wear.ts';

/**
 * Page numbers of the `ctrl_page` controller; `Page` decides between them.
 */
const [LEVEL_PAGE, STAR_PAGE, MAX_PAGE] = [0, 1, 2];
const EFFECT_MS = 1000;
const QUALITY_TAB = 1;

/** Puts some space between a stat's name and its value. */
const addSpacing = (line: string) => line.replace('+', '&nbsp;&nbsp;&nbsp;+');

/** Raises the level and the stars of a piece of equipment and, on the second tab, its quality. */
export class UI_背包_装备锻造_新 extends Win('背包/背包_装备_锻造新') {
  private guid = '';
  private piece: Equipment | null = null;
  private quality: PageQuality;
  private effects: WindowEffects;
  private onceCost: CostEntry[] = [];
  private fullCost: CostEntry[] = [];
  private starCost: CostEntry[] = [];

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    this.quality = new PageQuality(this);
    this.effects = new WindowEffects(ui.effect);
    ui.ctrl.type.onChange(this, this.refreshTab);
    ui.btn_forgeOnce.onClick(this, () => this.forge(1));
    ui.btn_forgeFull.onClick(this, () => this.forge(-1));
    ui.btn_starUp.onClick(this, this.addStar);
    ui.btn_takeOff.onClick(this, () => this.piece && unequipPiece(this, this.piece, () => this.refreshUI()));
    ui.btn_skill_help.onClick(this, () => this.piece && showUI(UI_背包_装备技能说明, this.piece));
  }
  override onShow(guid: string): void {
    this.guid = guid;
    // The tab has its own copy of the guid, which must be set before `refreshTab` can draw it.
    this.quality.guid = guid;
    this.refreshTab();
  }
  private refreshTab(): void {
    if (this.ui.ctrl.type.selectedIndex === QUALITY_TAB) this.quality.refreshUI();
    else this.refreshUI();
  }

  /**
   * The cap depends on the stars, so a new star opens further levels. Needs a piece; a missing
   * table entry counts as 0.
   */
  private get levelLimit(): number {
    const { star, rarity } = this.piece!;
    return getEquipmentLvMax(star, rarity) ?? 0;
  }
  /**
   * A bracelet at level 9 gets page 0. At level 10 without a star it has reached its cap and gets
   * page 1; with one star the cap is higher, so it is back on page 0. At level 200 with twelve
   * stars no star is left, which gives page 2.
   */
  get Page(): number {
    const { level, star, rarity } = this.piece!, hasNext = hasEquipStar(star + 1, rarity);
    if (level !== this.levelLimit) return LEVEL_PAGE;
    if (!hasNext) return MAX_PAGE;
    // Here the level equals the cap, so level 0 means a cap of 0, and no star is offered.
    return level ? STAR_PAGE : LEVEL_PAGE;
  }

  refreshUI(): void {
    // Drops a refresh that `forge` has scheduled, since this one replaces it.
    clearTimers(this);
    this.piece = findPiece(this.guid);
    // Must come before the next line, which reads `Page` and so needs a piece.
    if (!this.piece) return;
    const { ui, piece: { id, level, star, rarity, quality, isArm }, Page: page } = this;
    ui.btn_takeOff.visible = isArm;
    initEquipmentVT(ui.icon_equipment, rarity, star, level, id);
    ui.icon_equipment.title = getEquipQualityName(id, quality);
    ui.ctrl.ctrl_page.setPage(page);
    ui.desc.text = getEquipEffectText(id, quality) ?? getEquipmentInfo(id)?.Des ?? '';
    ui.txt_curLvl.text = `Lv.${level}`;
    ui.txt_curMax.text = ` / ${this.levelLimit}`;
    ui.bar_level.max = this.levelLimit;
    ui.bar_level.value = level;
    if (page === STAR_PAGE) this.showStars();
    else {
      showEquipLines(ui.list, id, level, quality, page === LEVEL_PAGE);
      // Must follow `showEquipLines`, which sets the titles.
      for (const line of ui.list.children) line.title = addSpacing(line.title);
    }
    if (page === LEVEL_PAGE) this.showPrices();
  }
  private showPrices(): void {
    const { ui, piece, levelLimit } = this, { id, level } = piece!;
    // The price is looked up by the level to be reached: at level 9, that of level 10.
    this.onceCost = getEquipLvUpPerCost(level + 1, id) ?? [];
    this.fullCost = getEquipLvUpTotolCost(level, levelLimit, id);
    setListBtnStyle(ui.btn_forgeOnce, this.onceCost, true);
    setListBtnStyle(ui.btn_forgeFull, this.fullCost, true);
  }
  private showStars(): void {
    const { ui, piece, levelLimit } = this, { star, rarity } = piece!;
    ui.lvl_cur.text = clientFormat('等级上限', levelLimit);
    // `Page` gives the star page only if the next star exists, so `star + 1` is a valid star here.
    ui.lvl_next.text = clientFormat('等级上限', getEquipmentLvMax(star + 1, rarity) ?? '');
    setStartList(ui.list_star_cur, star);
    setStartList(ui.list_star_next, star + 1);
    this.starCost = getEquipStarCost(star + 1, rarity);
    setListBtnStyle(ui.btn_starUp, this.starCost, true);
  }

  /**
   * `Times` is 1 for a single level. The other button sends -1, and its price covers all levels up
   * to the cap.
   */
  private forge(Times: number): void {
    // Until the effect of the last level has been seen, the window still shows the level before it, with its prices.
    this.refreshUI();
    // The refresh can reveal that an earlier request has already reached the cap. A press during
    // the effect then sends nothing, although the level button was still showing.
    if (!this.piece || this.Page !== LEVEL_PAGE) return;
    const done = () => {
      void this.effects.play('UI_duanzao');
      // Keeps one refresh pending: a second success restarts the wait instead of adding another
      // timer.
      clearTimers(this);
      gameTimer.once(EFFECT_MS, this, this.refreshUI);
    };
    sendPetRequest(this, C2S_UpgradeEquip.create({ EquipGuid: this.guid, Times }), S2C_UpgradeEquip, done, { notEnough: () => UIMgr.getInstance().showGetWayByCost(Times === 1 ? this.onceCost : this.fullCost) });
  }
  private addStar(): void {
    const done = () => {
      this.refreshUI();
      void this.effects.play('UI_duanzao');
    };
    sendPetRequest(this, C2S_EquipStarUp.create({ EquipGuid: this.guid }), S2C_EquipStarUp, done, { notEnough: () => UIMgr.getInstance().showGetWayByCost(this.starCost) });
  }

  override onDestroy(): void {
    super.onDestroy();
    // The tab is not a window, so its timer and effects end only if this window tells it.
    this.quality.onDestroy();
    // The selected materials are held by the shared `BagMgr` and would otherwise still be selected
    // when the forge opens for another piece.
    BagMgr.getInstance().clearEquipSelect();
  }
}
