/*
 * Shows the ranking on the main line and the rewards for its places. Both windows get the board
 * from `rankData` and share `showOwnRank` for the player's own line. The ranking window keeps the
 * board in a field, because `draw` reads it from there, and a successful praise raises the count
 * in that same record. The rewards window fills its list from the activity data instead, and needs
 * the board just for the player's own rank.
 */
import { type RankPlayerInfo, type S2C_QueRank } from '@proto';
import { CP } from '@/config/queries/formats.ts';
import { getMainLevel } from '@/config/queries/mainline.ts';
import { ActBackType, data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { type Parts, parts, type UIRichText } from '@/platform/ui/index.ts';
import { requestActivity } from '@/ui/activities.ts';
import { UIMgr, Win } from '@/ui/index.ts';
import { praisePlayer } from '@/ui/friend-actions.ts';

const MEDAL_COUNT = 3;
/**
 * A level without a config entry is shown by its number.
 */
const getLevelName = (level: number) => getMainLevel(level)?.MapName ?? String(level);

/**
 * The level comes from the player's local data, the rank from the board. A rank of 0 or less shows
 * the text for unranked players.
 */
function showOwnRank({ txt_pass, txt_rank }: { txt_pass: UIRichText; txt_rank: UIRichText }, { Rank }: S2C_QueRank): void {
  txt_pass.setVars({ pass: getLevelName(data().hangupData.getMaxHangupLevelId()) });
  txt_rank.setVars({ rank: Rank > 0 ? Rank : ConfigHelper.getClientTip('未上榜') });
}

/** Ranking of the players who have come furthest on the main line. */
export class UI_战斗_通关奖励_排行榜 extends Win('战斗/战斗_通关奖励_排行榜') {
  private board: S2C_QueRank | null = null;

  override onAwake(): void {
    super.onAwake();
    this.ui.list_item.setVirtual();
  }
  override onShow(): void {
    data().rankData.getMainPassRankData((board) => {
      this.board = board;
      // The board must be stored before `draw` runs, since `draw` relies on it not being null.
      if (this.view) this.follow(this.draw);
    });
  }
  private draw(): void {
    const board = this.board!;
    showOwnRank(this.ui, board);
    this.ui.list_item.fill(board.PlayerList, (row, player, i) => this.fill(parts(row), player, i));
  }
  private fill({ ctrl, player, txt_rank, txt_name, txt_power, txt_addr, btn_good }: Parts<'战斗/战斗_通关名次'>, record: RankPlayerInfo, i: number): void {
    const isBest = i < MEDAL_COUNT, { playerData, friendData } = data();
    // The first three rows get pages 1 to 3 and the like button; the rest use page 0.
    ctrl.rank.setPage(isBest ? i + 1 : 0);
    txt_rank.text = String(i + 1);
    player.RefreshByRankPlayerInfo(record);
    txt_name.text = record.PlayerName;
    txt_power.setVars({ power: CP(record.MaxFight, 1, false) });
    txt_addr.setVars({ id: getLevelName(record.Value) });
    btn_good.visible = isBest;
    btn_good.title = String(record.Like);
    // Players can't like themselves, nor anybody already in their praise list; a negative index
    // means not found.
    btn_good.enabled = record.PlayerId !== playerData.id && friendData.getFriendPraisePlayerIdIndex(record.PlayerId) < 0;
    btn_good.setClick(() => this.praise(btn_good, record));
  }
  private praise(button: Parts<'战斗/战斗_通关名次'>['btn_good'], record: RankPlayerInfo): void {
    praisePlayer(record.PlayerId, ({ RewardList }) => {
      // The like is counted even if the window has closed meanwhile; only the flying reward needs
      // a button that still exists.
      record.Like++;
      if (RewardList && !button.isDisposed) UIMgr.getInstance().PlayUIRewardItemFlyStartAtUI(button, [RewardList]);
    }, true);
  }
}

/** Weekly rewards for each rank. */
export class UI_战斗_通关奖励_排行榜奖励 extends Win('战斗/战斗_通关奖励_周奖励') {
  override onAwake(): void {
    super.onAwake();
    this.ui.list_item.setVirtual();
  }
  override onShow(): void {
    requestActivity(this, ActBackType.Act_Back_Type_通关奖励排行榜, ({ Items: places }) => {
      this.ui.list_item.fill(places, (row, { Condition: last, Items }, i) => {
        // `Condition` is the last rank of a step, and the step starts just after the previous one,
        // so the steps must be in ascending order. With 1, 2, 3, 10 the fourth row starts at 3 + 1
        // = 4 and reads "4-10". The first row has no predecessor and shows its own number alone.
        const { ctrl, txt_rank, list_item } = parts(row), from = i ? places[i - 1]!.Condition + 1 : last;
        // Medal pages are for single ranks up to 3. A step from 2 to 3 gets page 0.
        ctrl.rank.setPage(from >= last && last <= MEDAL_COUNT ? last : 0);
        txt_rank.text = from >= last ? String(last) : `${from}-${last}`;
        list_item.fill(Items, (cell, item) => cell.Init(item));
      });
    });
    data().rankData.getMainPassRankData((board) => this.view && showOwnRank(this.ui, board));
  }
}
