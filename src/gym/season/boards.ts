/*
 * Shows four rankings of players in one window, plus a row for the player. The `rankings` table
 * holds, for each page, how to request the board and how to get its numbers from a record or from
 * the player's own data. Switching the page draws the own row at once from local data and fills
 * the list when the answer arrives. The page index therefore has to match the table and the pages
 * of the row's `board` controller.
 */
import type { GlobalRankPlayerInfo, GymInfo, RankPlayerInfo } from '@proto';
import { GymType } from '@/config/queries/modes/gyms.ts';
import { data } from '@/data/index.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { showUIWithQueue, UIQueueName, Win } from '@/ui/index.ts';

type RankRecord = RankPlayerInfo | GlobalRankPlayerInfo;
type Numbers = readonly number[];

const getVariable = (id: number) => data().playerData.getVariable(id);
/**
 * Lowest tier first, the same order as in `countOwnGyms`, because the row assigns numbers to its
 * texts by position.
 */
const getGymCounts = (record: RankPlayerInfo): Numbers => [record.NormalGymCount, record.SeniorGymCount, record.EliteGymCount, record.ChampionGymCount];
/** Tier of a gym. Any type outside of the three lower tiers counts as a champion's gym. */
const getTier = ({ GymType: type }: GymInfo) => (type >= GymType.Normal && type <= GymType.Elite ? type : GymType.Champion);
/**
 * Counts locally known gyms, so the own row needs no answer. Before the gyms are loaded, all four
 * counts are 0.
 */
const countOwnGyms = (): Numbers =>
  [GymType.Normal, GymType.Senior, GymType.Elite, GymType.Champion].map((tier) => (data().gymData.myGymList ?? []).filter((gym) => getTier(gym) === tier).length);

/**
 * Recipe for one page. `getNumbers` and `getOwnNumbers` must return the same figures in the same
 * order, or the own row wouldn't match the column heads.
 */
interface Ranking {
  fetch(done: (board: { PlayerList: readonly RankRecord[] }) => void): void;
  /**
   * `any` lets each entry declare the record type of its own board, since three boards use
   * `RankPlayerInfo` and one uses `GlobalRankPlayerInfo`.
   */
  getNumbers(record: any): Numbers;
  getOwnNumbers(): Numbers;
}
/** Index: page of the window. */
const rankings: readonly Ranking[] = [
  { fetch: (done) => data().rankData.getGymNumRankData(done), getNumbers: getGymCounts, getOwnNumbers: countOwnGyms },
  {
    // Two figures: times trained and prestige added. `getOwnNumbers` reads the same two from the
    // player's variables.
    fetch: (done) => data().rankData.getGymTrainRankData(done), getNumbers: (record: RankPlayerInfo) => [record.TrainTimes, record.AddPrestige],
    getOwnNumbers: () => [getVariable(PlayerVariableId.道馆训练次数), getVariable(PlayerVariableId.道馆训练增加声望值)],
  },
  {
    fetch: (done) => data().rankData.getGymChallengeRankData(done), getNumbers: (record: RankPlayerInfo) => [record.ChallengeTimes, record.ReducePrestige],
    getOwnNumbers: () => [getVariable(PlayerVariableId.道馆挑战次数), getVariable(PlayerVariableId.道馆挑战扣除声望值)],
  },
  {
    fetch: (done) => data().rankData.getGymActiveRankData(done), getNumbers: (record: GlobalRankPlayerInfo) => [record.OccupiedGymTotalCount, record.TrainTimes, record.ChallengeTimes],
    // Held gyms, trainings and attacks, in the order of the record's fields above.
    getOwnNumbers: () => [data().gymData.myGymList?.length ?? 0, getVariable(PlayerVariableId.道馆训练次数), getVariable(PlayerVariableId.道馆挑战次数)],
  },
];

/** Row for one player in a ranking. */
export class VT_道馆_排行榜 extends UIComponent {
  private readonly ui = parts(this, '道馆/listitem_道馆排行榜');

  show(board: number, numbers: Numbers): void {
    const { ctrl, num1, num2, num3, num4 } = this.ui;
    ctrl.board.setPage(board);
    // Missing figures become "0", so a board with two numbers sets `num3` and `num4` to "0" and
    // leaves nothing from an earlier use of the row.
    for (const [i, text] of [num1, num2, num3, num4].entries()) text.text = String(numbers[i] ?? 0);
  }
  showPlayer(record: RankRecord, board: number): void {
    const { rank, playerIcon, name } = this.ui;
    rank.SetRank(record.Rank);
    playerIcon.RefreshByNetPlayer(record);
    name.text = record.PlayerName;
    this.show(board, rankings[board]!.getNumbers(record));
  }
  /**
   * Fills the row from the player's own data. It doesn't set `rank`, because the own numbers are
   * read locally and not from a ranking.
   */
  showMe(board: number): void {
    const { playerIcon, name } = this.ui, { info } = data().playerData;
    playerIcon.RefreshByNetPlayer(info.Player);
    name.text = info.Player!.Name;
    this.show(board, rankings[board]!.getOwnNumbers());
  }
}

/** Rankings of players: by gyms held, by training, by attacks, and by all three together. */
export class UI_道馆_排行榜 extends Win('道馆/道馆_排行榜') {
  override onAwake(): void {
    super.onAwake();
    this.ui.items.setVirtual();
    this.ui.ctrl.page.onChange(this, this.showPage);
  }
  override onShow(): void {
    // The listener reacts to a change of page, so the page that is selected on opening needs this
    // call.
    this.showPage();
  }
  override onClickHelp(): void {
    showUIWithQueue(UI_道馆_赛季奖励规则, UIQueueName.道馆排行榜);
  }
  private showPage(): void {
    const { items, my, ctrl } = this.ui, page = ctrl.page.selectedIndex;
    // Puts the list into its waiting state first, so that rows of the previous page don't stand
    // under the new one until the answer comes.
    items.awaitRecords();
    my.showMe(page);
    rankings[page]!.fetch(({ PlayerList }) => {
      // An answer that comes late must not be shown on another page.
      if (this.view && ctrl.page.selectedIndex === page) items.fill(PlayerList, (row, record) => row.showPlayer(record, page));
    });
  }
}

/**
 * Needs no code of its own. The ranking window opens it from its help button.
 */
export class UI_道馆_赛季奖励规则 extends Win('道馆/道馆_赛季奖励规则') {}
