import type { RewardItem } from '@proto';
import type { CostEntry } from '@/config/queries/costs.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';

/** To be earned elsewhere, to be claimed, claimed, out of reach. */
export type ClaimState = 'go' | 'get' | 'done' | 'wait';

export interface Claim {
  title: string;
  rewards: readonly (RewardItem | CostEntry)[];
  state: ClaimState;
  /** How far the player has come; both or none. */
  have?: number;
  need?: number;
  /** Without a way there, the row only waits. */
  go?(): void;
  get?(): void;
}

/** The corner of a row that leads to what is to be done, then gives the reward. */
export class VT_通用_领取 extends UIComponent {
  private readonly ui = parts(this, '通用/通用_领取');

  show({ state, go, get }: Pick<Claim, 'state' | 'go' | 'get'>): void {
    this.ui.ctrl.state.turn(state === 'go' && !go ? 'wait' : state);
    this.ui.btn_go.setClick(go ?? null);
    this.ui.btn_get.setClick(get ?? null);
  }
}

/** Something to be earned, its rewards, and the button that fits. */
export class VT_通用_领取行 extends UIComponent {
  private readonly ui = parts(this, '通用/listitem_通用_领取');

  show(claim: Claim): void {
    const { title, bar, rewards, claim: corner, ctrl } = this.ui, { have = 0, need = 0 } = claim;
    title.text = claim.title;
    ctrl.state.turn(claim.state);
    ctrl.bar.turn(need > 0 && claim.state !== 'done');
    bar.max = need;
    bar.value = Math.min(have, need);
    rewards.fill(claim.rewards, (cell, reward) => ('ItemId' in reward ? cell.Init(reward) : cell.initByIcost(reward)));
    corner.show(claim);
  }
}
