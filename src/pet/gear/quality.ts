/*
 * Draws the forge's quality tab and sends the request that raises the quality. `refreshUI` shows
 * the present quality beside the next and builds a cell for each cost. Tapping a cell opens the
 * material window, which edits a selection array held by `BagMgr` and calls `refreshUI` when it
 * closes. `raiseQuality` then sends everything selected there. The forge must set `guid` before
 * the first refresh and call `onDestroy` at the end.
 */
import { C2S_EquipQualityUp, S2C_EquipQualityUp } from '@proto';
import { arr2Cost } from '@/config/queries/costs.ts';
import { getEquipEffectText, getEquipmentInfo, getEquipQualityName, getEquipQualityPercent, getEquipQualityRow } from '@/config/queries/pets/equipment.ts';
import { BagMgr, data, type Equipment } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { clearTimers, gameTimer } from '@/platform/timer.ts';
import { parts } from '@/platform/ui/index.ts';
import { showUI } from '@/ui/index.ts';
import { WindowEffects } from '@/ui/figures/window-effects.ts';
import { showPrice } from '@/ui/presenters/costs.ts';
import { initEquipmentVT } from '@/ui/presenters/equipment.ts';
import { sendPetRequest } from '../grow/request.ts';
import type { UI_背包_装备锻造_新 } from './forge.ts';
import { UI_背包_装备升品选择 } from './materials.ts';
import { EquipCost } from './quality-cost.ts';
import { findPiece } from './wear.ts';

const EFFECT_MS = 500;
const GAIN_COLOR = '#37773a';
const RARITY_NAMES: Partial<Record<number, string>> = { 3: '史诗', 4: '传说', 5: '超越' };

const getBagMgr = () => BagMgr.getInstance();
const has = (chosen: readonly Equipment[], { guidS }: Equipment) => chosen.some((piece) => piece.guidS === guidS);

/** The forge's second tab: raises a piece's quality. That costs pieces of the same kind, other pieces, and gold. */
export class PageQuality {
  guid = '';
  private readonly ui = this.host.ui;
  private piece: Equipment | null = null;
  private effects: WindowEffects[] = [];

  constructor(private readonly host: UI_背包_装备锻造_新) {
    this.ui.btn_quality.onClick(this, this.raiseQuality);
  }

  refreshUI(): void {
    clearTimers(this);
    // The window that selects materials calls this when it closes, which may be after the forge has closed.
    if (!this.host.view) return;
    // Lifts the block that `raiseQuality` sets after a success. It stands before the check for a
    // missing piece, so that the list is unlocked in that case too.
    this.ui.list_cost.touchable = true;
    this.piece = findPiece(this.guid);
    if (!this.piece) return;
    // Quality is at its best when the table has no row for the next one.
    const { ui, piece: { id, rarity, quality } } = this, isBest = !getEquipQualityRow(rarity, quality + 1);
    ui.desc1.text = getEquipEffectText(id, quality) ?? getEquipmentInfo(id)?.Des ?? '';
    ui.ctrl.quality.setPage(isBest ? 1 : 0);
    if (isBest) return this.showQuality(ui.max, ui.list_max, quality);
    this.showQuality(ui.left, ui.list_left, quality);
    this.showQuality(ui.right, ui.list_right, quality + 1, GAIN_COLOR);
    this.showMoney();
    this.showCosts();
  }

  /**
   * Draws one side of the comparison. Each stat of the piece shows the same gain, as the bonus is
   * one percentage for the whole piece: 10 gives `+10%`. A `color` wraps the gain in colour
   * markup, which only the next quality uses.
   */
  private showQuality(button: typeof this.ui.left, list: typeof this.ui.list_left, quality: number, color?: string): void {
    const { id, rarity, star, level } = this.piece!, gain = `+${getEquipQualityPercent(rarity, quality)}%`;
    initEquipmentVT(button, rarity, star, level, id);
    button.title = getEquipQualityName(id, quality);
    list.fill(getEquipmentInfo(id)?.N_id ?? [], (row, stat) => parts(row).title.setVars({ name: ConfigHelper.getClientTip(stat), num: color ? `&nbsp;[color=${color}]${gain}[/color]` : gain }));
  }
  private showMoney(): void {
    // The row of the present quality holds the price of the step to the next one. Without a row
    // the list is empty.
    const row = getEquipQualityRow(this.piece!.rarity, this.piece!.quality), price = (row && arr2Cost(row.ExConsumeid, row.ExConsumenum)) ?? [];
    this.ui.list_money.fill(price, showPrice);
  }

  // --- pieces to give up --------------------------------------------------------------------------------------------

  private showCosts(): void {
    const { ui, piece } = this, { id, rarity, quality } = piece!, row = getEquipQualityRow(rarity, quality);
    // `SelfCost` holds the number of copies and the stars each must have. If it is missing, both
    // are 0 and no cell is added.
    const [copies = 0, copyStar = 0] = row?.SelfCost ?? [], rows: ((cell: EquipCost) => void)[] = [];
    if (copies > 0) {
      rows.push((cell) => {
        // The cell and the material window get the same array, so the next draw counts exactly
        // what the player selected.
        cell.showCopies(id, copies, copyStar, getBagMgr().selfSelect);
        cell.setTapHandler(() => this.choose(`选择${copies}件装备`, getBagMgr().selfSelect, copies, (other) => other.id === id && other.star === copyStar));
      });
    }
    // The index ties count, rarity, stars and selection together, and skipped entries keep theirs.
    // Counts of [0, 2] give one cell, which uses selection 1.
    row?.OtherCostNum.forEach((count, i) => {
      if (!count) return;
      // For two pieces of rarity 4 with one star the title is 选择2件传说1星装备; a rarity without a name
      // gives just 选择2件.
      const kind = row.OtherCostRarity[i] ?? 0, star = row.OtherCostStar[i] ?? 0, chosen = getBagMgr().getOtherSelect(i), name = RARITY_NAMES[kind];
      rows.push((cell) => {
        cell.showOthers(kind, count, star, chosen);
        cell.setTapHandler(() => this.choose(`选择${count}件${name ? `${name}${star}星装备` : ''}`, chosen, count, (other) => other.rarity === kind && other.star === star));
      });
    });
    // Each row is a function that draws its own cell, so both kinds of cost fit in one list.
    ui.list_cost.fill(rows, (cell, show) => show(new EquipCost(cell)));
  }
  /** Opens the window in which the player selects pieces for one cost. Leaves out the piece to be upgraded and pieces selected for another cost. */
  private choose(title: string, chosen: Equipment[], most: number, fits: (other: Equipment) => boolean): void {
    // The array being edited is left out by identity. Its pieces therefore stay on offer and can
    // be deselected.
    const taken = [getBagMgr().selfSelect, ...getBagMgr().otherSelect.values()].filter((list) => list !== chosen).flat();
    // `filter` returns a new array, so the sort below does not reorder the bag's own data.
    const offered = data().bagData.equipData.filter((other) => other.guidS !== this.guid && fits(other) && !has(taken, other));
    // Pieces that no pet wears come first, then those with the lowest quality and level.
    offered.sort((a, b) => Number(a.isArm) - Number(b.isArm) || a.quality - b.quality || a.level - b.level);
    showUI(UI_背包_装备升品选择, title, offered, chosen, most, () => this.refreshUI());
  }

  private raiseQuality(): void {
    const done = () => {
      // Runs only on success: after a refusal the chosen materials stay selected.
      getBagMgr().clearEquipSelect();
      // Until the refresh the list shows the costs that were just paid: pieces selected for them would be lost.
      this.ui.list_cost.touchable = false;
      // Must run before the refresh, while the cells of the paid costs are still there to carry
      // the effects.
      this.playEffects();
      clearTimers(this);
      gameTimer.once(EFFECT_MS, this, this.refreshUI);
    };
    // Copies and other pieces travel in one list of guids.
    sendPetRequest(this.host, C2S_EquipQualityUp.create({ EquipGuid: this.guid, UseItemGuid: getBagMgr().getAllSelectGuids() }), S2C_EquipQualityUp, done);
  }
  private playEffects(): void {
    const { list_cost, list_right } = this.ui;
    // `splice(0)` empties the array as it hands the effects over, so none is cleared twice.
    for (const effect of this.effects.splice(0)) effect.clear();
    this.effects = list_cost.children.map((cell) => new WindowEffects(parts(cell).eff));
    for (const effect of this.effects) void effect.play('UI_juexing_01');
    for (const row of list_right.children) {
      const { eff } = parts(row);
      eff.visible = true;
      // The clip is hidden again by the callback at the end of its run.
      eff.setPlaySettings(0, -1, 1, -1, () => (eff.visible = false));
      eff.playing = true;
    }
  }

  onDestroy(): void {
    // Stops a refresh that is still waiting for the effect to end.
    clearTimers(this);
    for (const effect of this.effects.splice(0)) effect.clear();
  }
}
