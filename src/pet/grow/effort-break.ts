/*
 * Shows what lifting the effort limit of one stat costs and how far it raises that limit, then
 * sends the request for the selected pet. `onShow` must run first, since it sets the stat and the
 * cost that `lift` uses later.
 */
import { C2S_PetStriveBreak, S2C_PetStriveBreak } from '@proto';
import { PetPropertyIndex } from '@/config/enums.ts';
import type { CostEntry } from '@/config/queries/costs.ts';
import { getSeerBreakThroughCost, getSeerSingleMax } from '@/config/queries/pets/pet-costs.ts';
import { BagMgr } from '@/data/index.ts';
import { UIMgr, Win } from '@/ui/index.ts';
import { setListCost } from '@/ui/presenters/costs.ts';
import { sendPetRequest } from './request.ts';

/** Names of the stats. Index: `PetPropertyType`. */
const STAT_NAMES = ['', '血量', '物攻', '特攻', '速度', '物防', '特防'];

/** Lifts the limit of effort points of one stat. */
export class UI_背包_努力值突破 extends Win('背包/背包_精灵_努力值突破') {
  private statType = 0;
  private cost: CostEntry[] = [];

  override onAwake(): void {
    super.onAwake();
    this.ui.btn_breakthrough.onClick(this, this.lift);
    this.ui.btn_cancel.onClick(this, this.closeWin);
  }
  override onShow(kind: number): void {
    // `kind` counts from 1 and the array from 0, so kind 2 reads entry 1. Without a selected pet
    // the level is 0.
    const { ui } = this, level = BagMgr.getInstance().PetSelected?.getPropertyArr02(PetPropertyIndex.seerMax)[kind - 1] ?? 0;
    this.statType = kind;
    this.cost = getSeerBreakThroughCost(level, kind) ?? [];
    ui.text_title.setVars({ name: STAT_NAMES[kind]! });
    setListCost(ui.list, this.cost);
    ui.text_current.text = String(getSeerSingleMax(level, kind) ?? '');
    ui.text_target.text = String(getSeerSingleMax(level + 1, kind) ?? '');
  }
  private lift(): void {
    const PetGuid = BagMgr.getInstance().PetSelected?.guidS;
    // If the items don't suffice, the window stays open and the ways to get them appear.
    sendPetRequest(this, C2S_PetStriveBreak.create({ PetGuid, Index: this.statType }), S2C_PetStriveBreak, () => this.closeWin(), { notEnough: () => UIMgr.getInstance().showGetWayByCost(this.cost) });
  }
}
