/*
 * Shows the ranking of the main line and the prizes for its places. Both windows ask for the same
 * board and pass it to `showOwn`, and they ignore an answer that comes after closing or belongs to
 * another board. For the prizes, `places` and `medalOf` read `Condition` as the last place that a
 * row covers.
 */
import { type BackActCommItem, type RankPlayerInfo, type S2C_QueRank } from '@proto';
import { CP } from '@/config/queries/formats.ts';
import { getMainLevel } from '@/config/queries/mainline.ts';
import { ActBackType, GameDataMgr, RankType } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { parts, type UIButton, type UIText } from '@/platform/ui/index.ts';
import { UIMgr, Win } from '@/ui/index.ts';
import { praise } from '@/ui/roads/friends.ts';

const MEDALS = 3;

/** The player's own place and the level that he has reached. */
function showOwn({ txt_rank, txt_pass }: { txt_rank: UIText; txt_pass: UIText }, board: S2C_QueRank): void {
  // A place of 0 or less means unranked and shows a text instead. The level below comes from the
  // player's own data, not from the board, so unranked players see theirs too.
  txt_rank.setVars({ rank: board.Rank > 0 ? board.Rank : ConfigHelper.getClientTip('未上榜') });
  txt_pass.setVars({ pass: getMainLevel(GameDataMgr.getInstance().hangupData.getMaxHangupLevelId())?.MapName ?? '' });
}

/** Who has come furthest on the main line. The first three can be praised. */
export class UI_战斗_通关奖励_排行榜 extends Win('战斗/战斗_通关奖励_排行榜') {
  override onAwake(): void {
    super.onAwake();
    this.ui.list_item.setVirtual();
  }
  override onShow(): void {
    // Empties the list, so that no older rows are visible while the answer is on its way.
    this.ui.list_item.fill([], () => {});
    GameDataMgr.getInstance().rankData.getMainPassRankData((board) => {
      if (!this.view || board.Type !== RankType.主线通关) return;
      showOwn(this.ui, board);
      this.ui.list_item.fill(board.PlayerList, (row, who, i) => {
        const { ctrl, btn_good, txt_power, txt_addr, txt_name, txt_rank, player } = parts(row);
        const hasMedal = i < MEDALS;
        // The place follows from the position in the list, not from a field of the entry: index 0
        // gets medal page 1, while index 3 gets page 0, the text 4 and no praise button.
        ctrl.rank.turn(hasMedal ? i + 1 : 0);
        btn_good.visible = hasMedal;
        player.RefreshByNetPlayer(who);
        txt_name.text = who.PlayerName;
        txt_power.setVars({ power: CP(who.MaxFight, 1, false) });
        txt_rank.text = String(i + 1);
        // `Value` is a level id. If the config doesn't know it, the bare id is shown.
        txt_addr.setVars({ id: getMainLevel(who.Value)?.MapName ?? who.Value });
        btn_good.title = String(who.Like);
        btn_good.enabled = GameDataMgr.getInstance().playerData.getFriendPraisePlayerIdIndex(who.PlayerId) < 0;
        btn_good.setClick(() => this.praise(who, btn_good));
      });
    });
  }

  private praise(who: RankPlayerInfo, button: UIButton): void {
    const show = () => {
      button.title = String(who.Like);
      button.enabled = false;
    };
    praise(who.PlayerId, ({ RewardList: reward }) => {
      // Raised on the list's own entry and before the check of the button, so the new number is
      // there when the virtual list draws this row again.
      who.Like++;
      if (button.isDisposed) return;
      show();
      if (reward) UIMgr.getInstance().PlayUIRewardItemFlyStartAtUI(button, [reward]);
    }, () => button.isDisposed || show());
  }
}

/** What a place brings at the end of a week. */
export class UI_战斗_通关奖励_排行榜奖励 extends Win('战斗/战斗_通关奖励_周奖励') {
  override onShow(): void {
    const { activity, rankData } = GameDataMgr.getInstance(), type = ActBackType.Act_Back_Type_通关奖励排行榜;
    activity.getActDetailByType(type, (detail) => {
      if (!this.view || detail.Code !== ErrorCode.Sucess || detail.ActType !== type) return;
      activity.updateActDetail(detail);
      this.ui.list_item.fill(detail.Items, (row, { Items }, i) => {
        const { ctrl, txt_rank, list_item } = parts(row);
        ctrl.rank.turn(medalOf(detail.Items, i));
        txt_rank.text = places(detail.Items, i);
        list_item.fill(Items, (cell, item) => cell.Init(item));
      });
    }, true);
    rankData.getMainPassRankData((board) => this.view && board.Type === RankType.主线通关 && showOwn(this.ui, board));
  }
}

/** Each row covers the places behind the one before, down to its own. */
export function places(rows: readonly Pick<BackActCommItem, 'Condition'>[], i: number): string {
  // The rows must be in ascending order. With the conditions 1, 2, 3 and 10, the last row starts
  // behind 3 and gives "4-10", while the others give a single number. The first row has no row
  // before it, so it shows just its own `Condition`.
  const from = (rows[i - 1]?.Condition ?? rows[i]!.Condition - 1) + 1, to = rows[i]!.Condition;
  return to > from ? `${from}-${to}` : String(to);
}
/**
 * A medal needs a single place among the first three. With the conditions 1 and 3, the second row
 * covers "2-3" and gets page 0.
 */
const medalOf = (rows: readonly BackActCommItem[], i: number): number => (rows[i]!.Condition <= MEDALS && !places(rows, i).includes('-') ? rows[i]!.Condition : 0);
