import { C2S_PetStriveAllot, S2C_PetStriveAllot } from '@proto';
import { PetPropertyIndex, PetPropertyType, StatDisplayOrder } from '@/config/enums.ts';
import { getSeerBreakThroughCost, getSeerSingleMax, MAX_EFFORT_VALUE } from '@/config/queries/pets/pet-costs.ts';
import { GetPetseerlimitTable } from '@/config/tables/index.ts';
import { type BagPet, data } from '@/data/index.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { stage, type StagePointer } from '@/platform/stage/stage.ts';
import { updateTimer } from '@/platform/timer.ts';
import { parts, type UIList, type UIText } from '@/platform/ui/index.ts';
import { showRefusal } from '@/ui/windows/window-animations.ts';
import { showUIWithQueue, UIMgr, UIQueueName } from '@/ui/index.ts';
import { setConsumeBtn } from '@/ui/presenters/costs.ts';
import { UI_背包_努力值突破 } from './effort-break.ts';
import type { PetPage } from './pages.ts';
import type { PetHub } from './pet-hub.ts';
import { sendPetRequest } from './request.ts';

const POINT_INTERVAL_MS = 100;
/** Number of sounds, each higher than the last, that play one after the other while a button is held. */
const TONE_COUNT = 8;

const bag = () => data().bagData;
const getMaxEffortSum = () => GetPetseerlimitTable().Get(1)?.Sumlimit ?? 0;

/** The effort points of one stat, with their row on the page. */
class Effort {
  readonly ui;
  /** Item id of the fruit that a point costs. */
  readonly item: number;
  readonly statType: number;
  value = 0;
  /** How often the stat's limit has been lifted. */
  limitLevel = 0;
  /** Points that the player has added to the shown pet by holding the button, and that the server hasn't confirmed yet. */
  addedPoints = 0;
  /** Fruits that the points of all pets cost which the server hasn't confirmed yet. */
  spentFruits = 0;

  constructor(list: UIList, place: number) {
    const row = list.getChildAt(place)!;
    this.ui = parts(row, '背包/背包_努力值行');
    this.item = Number(row.name);
    this.statType = PetPropertyType[StatDisplayOrder[place]!];
  }
  get currentPoints(): number {
    return this.value + this.addedPoints;
  }
  get limit(): number | undefined {
    return getSeerSingleMax(this.limitLevel, this.statType);
  }
  get fruitsLeft(): number {
    return bag().getItemAmount(this.item) - this.spentFruits;
  }
  showValue(): void {
    const { bar, btn_add } = this.ui;
    bar.max = this.limit ?? 0;
    bar.value = this.currentPoints;
    setConsumeBtn(btn_add, this.fruitsLeft, 1, this.item);
  }
  /** Shows the button that adds points or, at the stat's limit, the one that lifts it. `isFull`: the pet can't get any more points. */
  showButtons(isFull: boolean): void {
    const { btn_add, btn_breakthrough } = this.ui, { currentPoints, limit } = this, atLimit = currentPoints === limit;
    const price = getSeerBreakThroughCost(this.limitLevel, this.statType) ?? [], canBreak = !isFull && atLimit && currentPoints < MAX_EFFORT_VALUE && price.length > 0;
    btn_add.visible = !isFull && !atLimit && limit !== undefined;
    btn_breakthrough.visible = canBreak;
    parts(btn_breakthrough).ctrl.showNote.setPage(canBreak && price.every(({ id, num }) => bag().getItemAmount(id) >= num));
  }
}

interface Press {
  effort: Effort;
  pet: BagPet;
  /** Number of points that the player has added so far. */
  count: number;
}

/** Page for effort points, which cost a fruit each. They are added while the player holds a button, and sent to the server when it is released. */
export class PAGE_努力值 implements PetPage {
  private readonly efforts: readonly Effort[];
  private currentPress: Press | null = null;
  /** The current press, and earlier ones whose points the server hasn't confirmed yet. */
  private readonly presses = new Set<Press>();

  constructor(private readonly hub: PetHub, list: UIList, private readonly full: UIText) {
    this.efforts = StatDisplayOrder.map((_, place) => new Effort(list, place));
    for (const effort of this.efforts) {
      effort.ui.btn_add.on('down', this, () => this.press(effort));
      effort.ui.btn_breakthrough.onClick(this, () => showUIWithQueue(UI_背包_努力值突破, UIQueueName.背包_精灵培养, effort.statType));
    }
  }

  refreshUI(): void {
    const pet = this.hub.getCurrentPetInfo(), values = pet?.getPropertyByType(PetPropertyIndex.seer), levels = pet?.getPropertyByType(PetPropertyIndex.seerMax);
    // Ends the press if another finger has gone on to the next pet.
    if (this.currentPress?.pet.guidS !== pet?.guidS) this.release();
    this.efforts.forEach((effort, place) => {
      const stat = StatDisplayOrder[place]!;
      effort.value = values?.[stat] ?? 0;
      effort.limitLevel = levels?.[stat] ?? 0;
      effort.addedPoints = effort.spentFruits = 0;
    });
    for (const { effort, pet: { guidS }, count } of this.presses) {
      effort.spentFruits += count;
      if (guidS === pet?.guidS) effort.addedPoints += count;
    }
    const isFull = this.sum >= getMaxEffortSum();
    this.full.visible = isFull;
    this.hub.setLabelListIds([]);
    for (const effort of this.efforts) {
      effort.showValue();
      effort.showButtons(isFull);
    }
  }
  /** Doesn't redraw while points wait for the server's answer: the pet arrives first, so they would count twice for a moment. */
  onPetChanged(): void {
    if (this.efforts.every(({ addedPoints }) => !addedPoints)) this.refreshUI();
  }
  private get sum(): number {
    return this.efforts.reduce((sum, { currentPoints }) => sum + currentPoints, 0);
  }

  // --- holding a button -------------------------------------------------------------------------------------------

  private press(effort: Effort): void {
    const pet = this.hub.getCurrentPetInfo();
    this.release();
    if (!pet) return;
    this.currentPress = { effort, pet, count: 0 };
    this.presses.add(this.currentPress);
    updateTimer.fixedLoop(POINT_INTERVAL_MS, this, this.tick);
    for (const end of ['up', 'blur'] as const) stage.on(end, this, this.onUp);
  }
  private tick(): void {
    if (!this.step()) this.release();
  }
  /** Adds a point. Returns false if the fruits have run out or a limit is reached. */
  private step(): boolean {
    const { currentPress: press } = this;
    if (!press) return false;
    const { effort } = press;
    if (effort.fruitsLeft <= 0) {
      showRefusal(effort.ui.btn_add);
      if (!press.count) UIMgr.getInstance().open获取途径(effort.item);
      return false;
    }
    if (effort.currentPoints >= (effort.limit ?? 0) || this.sum >= getMaxEffortSum()) return false;
    effort.addedPoints++;
    effort.spentFruits++;
    effort.showValue();
    AudioMgr.inst.playSound(UrlConst.getToneUrl(Math.min(++press.count, TONE_COUNT)));
    return true;
  }
  /** A short press adds one point, unless the system has cancelled the touch. */
  private onUp(e?: StagePointer): void {
    if (e && !e.isCancelled && this.currentPress?.count === 0) this.step();
    this.release();
  }
  private release(): void {
    const { currentPress: press } = this;
    this.currentPress = null;
    updateTimer.clear(this, this.tick);
    stage.offAll(this);
    if (!press) return;
    const { effort, pet, count } = press;
    if (!count) return void this.presses.delete(press);
    const done = () => {
      this.presses.delete(press);
      this.hub.refreshPage(this);
    };
    const refused = (code: number) => {
      done();
      UIMgr.getInstance().showErrorCode(code);
    };
    sendPetRequest(this.hub, C2S_PetStriveAllot.create({ PetGuid: pet.guidS, Index: effort.statType, ItemCount: count }), S2C_PetStriveAllot, done, { fail: refused, lost: done, spinner: false });
  }
  onDestroy(): void {
    this.release();
  }
}
