/*
 * Runs the page where a pet's six inborn values are shown as numbers and as a hexagon, locked one
 * by one, and rolled again for crystals or items. Both requests go through `sendPetRequest`, and
 * the numbers, locks and chart change only when an answer leads to `refreshUI`. The pet's data
 * holds values and locks, while the page keeps the current price, the values drawn in the chart
 * and the seconds left of a pause. `showPrice` turns these into the state of the roll button, so
 * changes of pause, payment and locks end there.
 */
import { C2S_PetIndividualLock, C2S_PetIndividualUpdate, S2C_PetIndividualLock, S2C_PetIndividualUpdate } from '@proto';
import { PetPropertyIndex, PetPropertyType, StatDisplayOrder } from '@/config/enums.ts';
import type { CostEntry } from '@/config/queries/costs.ts';
import { clientFormat } from '@/config/queries/formats.ts';
import { MAX_INDIVIDUAL_VALUE, MAX_LOCKED_STATS } from '@/config/queries/pets/pet-costs.ts';
import { GetPetbaptizeTable } from '@/config/tables/index.ts';
import { type BagPet, data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { updateTimer } from '@/platform/timer.ts';
import { killTweens, tweenValues } from '@/platform/tween.ts';
import { type Parts, parts } from '@/platform/ui/index.ts';
import { showRefusal } from '@/ui/windows/window-animations.ts';
import { UIMgr } from '@/ui/index.ts';
import { WindowEffects } from '@/ui/figures/window-effects.ts';
import { setBtnStyle01 } from '@/ui/presenters/costs.ts';
import { DrawSexangle } from './hexagon.ts';
import type { PetPage } from './pages.ts';
import type { PetHub } from './pet-hub.ts';
import { sendPetRequest } from './request.ts';

const REROLL_STONE_ID = 204002;
/** Value at which a vertex reaches the edge of the chart. */
const EDGE_VALUE = 30;
const PAUSE_SECONDS = 3;
const MORPH_SECONDS = 0.25;
/** Effects for good new values, best value first. */
const ROLL_EFFECTS = [[MAX_INDIVIDUAL_VALUE, 'UI_jingling_canshu_02'], [30, 'UI_jingling_canshu_01']] as const;
/**
 * Thresholds that the player can choose from. When a new value reaches the chosen threshold, the roll button is hidden for `PAUSE_SECONDS`, so
 * that a quick second tap doesn't replace that value.
 */
const PAUSE_THRESHOLDS = [20, 25, 28, 30];

/** Page for the values that a pet was born with. The player can roll them again, except those that are locked. */
export class PAGE_个体值 implements PetPage {
  private cost: CostEntry = { id: 0, num: 0 };
  private readonly effects: WindowEffects;
  private readonly lockButtons;
  /**
   * Seconds left until the roll button may return, or 0 when no pause runs. `startPause` sets it
   * and `countDown` lowers it.
   */
  private pauseSeconds = 0;
  /** Values that the chart shows now, in the order of `StatDisplayOrder`. */
  private drawnValues: readonly number[] = [];

  /** `hasVipTip`: if the VIP level is too low to pay with crystals, the player reads the game's own tip instead of the error code's text. */
  constructor(private readonly hub: PetHub, private readonly ui: Parts<'背包/背包_页_个体值'>, private readonly hasVipTip: boolean) {
    const { btn_hp02: Hp, btn_lockatk: Atk, btn_lockdef: Def, btn_lockmatk: MAtk, btn_lockmdef: MDef, btn_lockspeed: Speed } = ui;
    this.effects = new WindowEffects(ui.effect);
    DrawSexangle.getInstance().drawRings(ui.graph_holder);
    this.lockButtons = { Hp, Atk, Def, MAtk, MDef, Speed };
    for (const stat of StatDisplayOrder) {
      // The button must not flip by itself: it shows the lock stored in the pet, which `refreshUI`
      // copies to it once the server has answered.
      this.lockButtons[stat].changeStateOnClick = false;
      this.lockButtons[stat].onClick(this, () => this.toggleLock(stat));
    }
    ui.btn_setting.items = [ConfigHelper.getClientTip('设置条件'), ...PAUSE_THRESHOLDS.map((value) => clientFormat('大于', value))];
    // Runs parallel to `items`: index 0 is the prompt, and index 2, for example, is the threshold
    // 25. `handleRoll` looks up the selected index here.
    ui.btn_setting.values = ['', ...PAUSE_THRESHOLDS.map(String)];
    ui.btn_setting.selectedIndex = 0;
    ui.btn_polished.onClick(this, this.onPolished);
    ui.toggle_usediamond.onClick(this, this.showPrice);
    ui.btn_help.onClick(this, () => UIMgr.getInstance().openExplain('精灵-六维属性'));
  }

  refreshUI(): void {
    const pet = this.hub.getCurrentPetInfo();
    this.hub.setLabelListIds([REROLL_STONE_ID]);
    if (!pet) return;
    const values = pet.getPropertyArr01(PetPropertyIndex.individual);
    StatDisplayOrder.forEach((stat, i) => {
      this.lockButtons[stat].title = String(values[i] ?? 0);
      this.lockButtons[stat].selected = isLocked(pet, stat);
      parts(this.lockButtons[stat]).ctrl.best.setPage((values[i] ?? 0) >= EDGE_VALUE);
    });
    this.animateChart(values);
    this.showPrice();
  }
  /**
   * New items can change whether the player can pay, so only the price is redrawn. The chart isn't
   * animated again.
   */
  onPetChanged(): void {
    this.showPrice();
  }
  /** Animates the chart from its present values to new ones. */
  private animateChart(values: readonly number[]): void {
    // With a height of 300 the scale is 300 / 2 / 30 = 5, so a value of 15 is drawn at 75 and 30
    // at 150.
    const { graph_holder } = this.ui, from = this.drawnValues, scale = graph_holder.height / 2 / EDGE_VALUE;
    // Without this, a morph still running would go on writing `drawnValues` beside the new one.
    // `from` holds the shape at that moment, so the new morph continues from there without a jump.
    killTweens(graph_holder);
    tweenValues(graph_holder, 0, 1, from.length ? MORPH_SECONDS : 0, ([t]) => {
      // From 10 to 30, t = 0.25 gives 10 * 0.75 + 30 * 0.25 = 15. On the first draw `from` is
      // empty, so each value starts at its target. A new array is assigned each time, which leaves
      // `from` unchanged.
      this.drawnValues = values.map((value, i) => (from[i] ?? value) * (1 - t!) + value * t!);
      const [Hp, Atk, Def, MAtk, MDef, Speed] = this.drawnValues.map((value) => value * scale) as [number, number, number, number, number, number];
      DrawSexangle.getInstance().draw(graph_holder, Hp, MAtk, MDef, Speed, Def, Atk);
    });
  }
  /** Whether all unlocked values are the best possible, so that a roll could only lower them. */
  private get isFull(): boolean {
    // If there is no pet or every stat is locked, the list is empty and `every` would return true,
    // hence the check of the length.
    const { unlockedValues } = this;
    return unlockedValues.length > 0 && unlockedValues.every((value) => value >= MAX_INDIVIDUAL_VALUE);
  }
  private get unlockedValues(): number[] {
    const pet = this.hub.getCurrentPetInfo(), values = pet?.getPropertyByType(PetPropertyIndex.individual);
    return pet && values ? StatDisplayOrder.filter((stat) => !isLocked(pet, stat)).map((stat) => values[stat]) : [];
  }
  /**
   * The number of locked stats selects the price row. Without a row the roll button is hidden and
   * the previous `cost` stays.
   */
  private showPrice(): void {
    const { toggle_usediamond, btn_polished, ctrl } = this.ui, locked = this.hub.getCurrentPetInfo()?.info.IndividualLock.length ?? 0;
    const row = GetPetbaptizeTable().Get_lockcount(locked)?.[0], { isFull, pauseSeconds } = this;
    // A pause takes precedence: even if the roll made all unlocked values the best, the page for
    // that appears only when the countdown reaches 0.
    ctrl.full.setPage(isFull && !pauseSeconds);
    btn_polished.visible = !!row && !pauseSeconds && !isFull;
    if (!row) return;
    this.cost = toggle_usediamond.selected ? { id: ItemId.水晶, num: row.Consumecrystal } : { id: row.Consumeid[0] ?? 0, num: row.Consumenum[0] ?? 0 };
    setBtnStyle01(btn_polished, this.cost.num, this.cost.id);
  }

  private toggleLock(stat: (typeof StatDisplayOrder)[number]): void {
    const pet = this.hub.getCurrentPetInfo();
    if (!pet) return;
    const Lock = isLocked(pet, stat) ? 0 : 1;
    // The limit is tested only when a lock is added, so a player who has reached it can still
    // remove one.
    if (Lock && pet.info.IndividualLock.length >= MAX_LOCKED_STATS) {
      showRefusal(this.lockButtons[stat]);
      return UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('最大只能锁定五条'));
    }
    sendPetRequest(this.hub, C2S_PetIndividualLock.create({ Guid: pet.guidS, LockIndex: PetPropertyType[stat], Lock }), S2C_PetIndividualLock, () => this.hub.refreshPage(this), {
      // In the answer `LockIndex` is the pet's whole list of locks, whereas in the request it is
      // the number of one stat. The pet is looked up by its id, because the hub may show another
      // one by now.
      keep({ LockIndex }) {
        const now = data().bagData.GetPetByGuid(pet.guidS);
        if (now) now.info.IndividualLock = LockIndex;
      },
      notEnough: () => UIMgr.getInstance().showGetWayByCost([this.cost]),
      spinner: false,
    });
  }

  // --- new values -------------------------------------------------------------------------------------------------

  /** Requests new random values for the stats that aren't locked. */
  onPolished(): void {
    const pet = this.hub.getCurrentPetInfo();
    // `showPrice` hides the button in these cases too, but this method is public and can be called
    // without a tap on it.
    if (!pet || this.pauseSeconds || this.isFull) return;
    const request = C2S_PetIndividualUpdate.create({ PetGuid: pet.guidS, IsUseDiamond: this.ui.toggle_usediamond.selected });
    sendPetRequest(this.hub, request, S2C_PetIndividualUpdate, () => this.handleRoll(), {
      fail: (code) => (this.hasVipTip && code === ErrorCode.Err_Vip_Level ? UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('vip洗练')) : UIMgr.getInstance().showErrorCode(code)),
    });
  }
  private handleRoll(): void {
    // While the prompt is selected the threshold is Infinity, which no value reaches. With 25
    // selected, unlocked values of 12 and 26 start a pause, but a locked 28 doesn't count.
    const { unlockedValues, ui: { btn_setting } } = this, threshold = btn_setting.selectedIndex > 0 ? Number(btn_setting.values[btn_setting.selectedIndex]) : Infinity;
    if (unlockedValues.some((value) => value >= threshold)) this.startPause();
    // Takes the first entry that some unlocked value equals exactly, so the best value wins if
    // both occur and a value between the two plays nothing.
    const effect = ROLL_EFFECTS.find(([value]) => unlockedValues.includes(value));
    if (effect) void this.effects.play(effect[1]);
    this.refreshUI();
  }

  private startPause(): void {
    this.pauseSeconds = PAUSE_SECONDS;
    this.showPause();
    updateTimer.loop(1000, this, this.countDown);
  }
  /**
   * Runs once a second and takes the count from 3 to 2, 1 and 0. The last step hides the pause
   * button and lets `showPrice` bring the roll button back before the loop is removed.
   */
  private countDown(): void {
    this.pauseSeconds--;
    this.showPause();
    if (!this.pauseSeconds) updateTimer.clear(this, this.countDown);
  }
  private showPause(): void {
    const { btn_pause } = this.ui;
    btn_pause.visible = this.pauseSeconds > 0;
    // At 0 the pause button is hidden, and its title returns to the full length.
    btn_pause.title = clientFormat('暂停', this.pauseSeconds || PAUSE_SECONDS);
    this.showPrice();
  }

  onDestroy(): void {
    // Ends a countdown that is still running, which would otherwise go on changing the controls of
    // a closed window.
    updateTimer.clearAll(this);
  }
}

const isLocked = (pet: BagPet, stat: (typeof StatDisplayOrder)[number]) => pet.info.IndividualLock.includes(PetPropertyType[stat]);
