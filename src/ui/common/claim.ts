import type { RewardItem } from '@proto';
import type { CostEntry } from '@/config/queries/costs.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';

/** `go`: still to be earned; `get`: ready to be claimed; `done`: claimed; `wait`: out of reach for now. */
export type ClaimState = 'go' | 'get' | 'done' | 'wait';

export interface ClaimOptions {
  title: string;
  rewards: readonly (RewardItem | CostEntry)[];
  state: ClaimState;
  /** The player's progress: `have` out of `need`. Set both or neither. */
  have?: number;
  need?: number;
  /** Leads to where the reward is earned. Without it, a row in the state `go` looks like one in the state `wait`. */
  go?(): void;
  get?(): void;
}

/** The button in the corner of a row: leads to where the reward is earned, then claims it. */
export class VT_通用_领取 extends UIComponent {
  private readonly ui = parts(this, '通用/通用_领取');

  show({ state, go, get }: Pick<ClaimOptions, 'state' | 'go' | 'get'>): void {
    this.ui.ctrl.state.setPage(state === 'go' && !go ? 'wait' : state);
    this.ui.btn_go.setClick(go ?? null);
    this.ui.btn_get.setClick(get ?? null);
  }
}

/** A row with a goal, the player's progress, the rewards, and a button that leads to the goal or claims the rewards. */
export class VT_通用_领取行 extends UIComponent {
  private readonly ui = parts(this, '通用/listitem_通用_领取');

  show(claim: ClaimOptions): void {
    const { title, bar, rewards, claim: corner, ctrl } = this.ui, { have = 0, need = 0 } = claim;
    title.text = claim.title;
    ctrl.state.setPage(claim.state);
    ctrl.bar.setPage(need > 0 && claim.state !== 'done');
    bar.max = need;
    bar.value = Math.min(have, need);
    rewards.fill(claim.rewards, (cell, reward) => ('ItemId' in reward ? cell.Init(reward) : cell.initByIcost(reward)));
    corner.show(claim);
  }
}
