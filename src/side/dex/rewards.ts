/*
 * Fills the reward list for the generation now chosen in the shared dex data. Reward rows and box
 * states are paired by index, so both lists must keep the same order, and each row measures its
 * goal against one count of collected species.
 */
import { data } from '@/data/index.ts';
import { Win } from '@/ui/index.ts';
import { claimCountReward } from './requests.ts';

/** Rewards for collecting a number of species of one generation. */
export class UI_图鉴_奖励 extends Win('图鉴/图鉴_收集奖励') {
  override configRes = ['Kivadex_reward'];

  override onShow(): void {
    this.follow(this.showRewards);
  }
  private showRewards(): void {
    const { kivaDexData } = data(), { subType } = kivaDexData, states = kivaDexData.getBoxStates(subType), count = kivaDexData.getCollectedPets(subType).length;
    this.ui.list.fill(kivaDexData.getCollectRewardData(subType), (cell, row, i) => cell.show(row, states[i]!, count, i, () => claimCountReward(row.Goal, subType)));
  }
}
