/*
 * Shows the result of a camp season and hands out the player's reward for it. `Show` loads the
 * season's data before it opens the result window, whose reward button loads the data again and
 * passes it to the reward window. Both windows draw from the answer they are given, while the list
 * of top players comes from a separate request.
 */
import { C2S_GymCampSeasonRewardGet, S2C_GymCampSeasonRewardGet, type S2C_GymCampInfoGet } from '@proto';
import { data } from '@/data/index.ts';
import { ItemId } from '@/framework/ids.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask } from '@/net/ask.ts';
import { parts } from '@/platform/ui/index.ts';
import { FullWin, showUI, showUIAsync, UIMgr, Win } from '@/ui/index.ts';

/**
 * Index into the rankings that the rows use. Page 0 reads the four gym counts of each record.
 */
const GYM_COUNT_BOARD = 0;

/** Result of a season, shown until the next one begins. */
export class UI_道馆_赛季奖励 extends Win('道馆/道馆赛季结束奖励', FullWin, { bg: UrlConst.BigPic_场景_道馆 }) {
  static Show(): void {
    data().gymData.getCampSeasonEndInfo((info) => showUIAsync(UI_道馆_赛季奖励, info));
  }
  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.listTop.setVirtual();
    // Loads the data anew, so that the reward window gets the present value of `GetSeasonReward`.
    ui.reward.onClick(this, () => data().gymData.getCampSeasonEndInfo((info) => showUI(UI_道馆_赛季奖励结算, info)));
  }
  override onShow(info: S2C_GymCampInfoGet): void {
    const { ui } = this, lands = [ui.map0, ui.map1, ui.map2, ui.map3, ui.map4, ui.map5, ui.map6, ui.map7];
    // The position of a plate is the index into `LandLeadCamp`. A land without an entry gets page
    // 0.
    for (const [i, land] of lands.entries()) parts(land).ctrl.camp.setPage(info.LandLeadCamp[i] ?? 0);
    // The camp number is just the position in `CampScore`, so it is attached before sorting.
    // Scores [10, 30, 20] give the camps 1, 2, 0 and a total of 60. `map` also makes a new array,
    // so the answer itself isn't reordered.
    const scores = info.CampScore.map((score, camp) => ({ score, camp })).sort((a, b) => b.score - a.score), total = scores.reduce((sum, { score }) => sum + score, 0);
    ui.listCamp.fill(scores, (row, { score, camp }) => {
      const { camp: plate, progress } = parts(row);
      parts(plate).ctrl.camp.setPage(camp);
      // All bars share the total as their maximum and so show shares: 30 of 60 fills half.
      progress.max = total;
      progress.value = score;
    });
    data().rankData.getGymSeasonTopRankData(({ PlayerList }) => this.view && ui.listTop.fill(PlayerList, (row, record) => row.showPlayer(record, GYM_COUNT_BOARD)));
  }
}

/** The player's reward for a season. */
export class UI_道馆_赛季奖励结算 extends Win('道馆/道馆赛季奖励') {
  override onShow(info: S2C_GymCampInfoGet): void {
    const { current, get, ctrl } = this.ui;
    // Adds up just the entries of this one item. Entries of 50 and 30 show "80", and other items
    // in the list don't count.
    current.text = String(info.RewardList.reduce((sum, { ItemId: id, ItemNum }) => (id === ItemId.水晶 ? sum + ItemNum : sum), 0));
    ctrl.canGet.setPage(info.GetSeasonReward === 0);
    // `keep` marks the claim in `info` itself, while the callback shows the rewards and switches
    // the open window to its claimed page.
    get.setClick(() => ask(this, C2S_GymCampSeasonRewardGet.create(), S2C_GymCampSeasonRewardGet, ({ RewardList }) => {
      UIMgr.getInstance().showRewardItemsPopup(RewardList);
      ctrl.canGet.setPage(false);
    }, { keep: () => (info.GetSeasonReward = 1) }));
  }
}
