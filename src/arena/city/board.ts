/*
 * Shows the ranking of the selected tab as a list and puts its first three players on a podium.
 * `showPage` finds the ranking by the tab's index and requests it, and the answer passes through
 * `showRanking`, which drops it if it no longer fits. Rows are drawn from the records of that
 * answer. A like changes the record itself, so drawing the rows again shows the new count without
 * another request.
 */
import type { RankPlayerInfo, S2C_QueRank } from '@proto';
import { clientFormat, CP } from '@/config/queries/formats.ts';
import { data, RankType } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { LoadGruopInfo } from '@/framework/resources/load-group.ts';
import { LoadType } from '@/framework/resources/res-info.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { type Parts, parts } from '@/platform/ui/index.ts';
import { FullWin, UIMgr, Win } from '@/ui/index.ts';
import { praisePlayer } from '@/ui/friend-actions.ts';

/**
 * Places that get a medal. Only these rows have a visible button for likes.
 */
const MEDAL_COUNT = 3;
/** The rankings, in the order of their tabs. `score`: key of the text template for a player's value. */
const BOARDS = [
  { kind: RankType.战力, title: UrlConst.BigPic_战力排行榜, page: 'fight' },
  { kind: RankType.图鉴, title: UrlConst.BigPic_图鉴排行榜, page: 'kivadex', score: '图鉴排行榜' },
  { kind: RankType.成就, title: UrlConst.BigPic_成就排行榜, page: 'achv', score: '成就排行榜' },
  { kind: RankType.鲜花, title: UrlConst.BigPic_鲜花排行榜, page: 'flower', score: '鲜花排行榜' },
] as const;
type Board = (typeof BOARDS)[number];
type Row = Parts<'主城/主城_排行榜'>['list_item']['children'][number];

/** The city's four rankings, one per tab. */
export class UI_主城_排行榜 extends Win('主城/主城_排行榜', FullWin, { loader_bg: UrlConst.BigPic_pvp联赛大底图, loader_rank: UrlConst.BigPic_排行榜 }) {
  override dependencies = ['comm', 'item'];
  /**
   * The titles of all tabs are preloaded, because `showPage` swaps them in the same loader.
   */
  override otherPreloadUrls = BOARDS.reduce((group, { title }) => group.add(title, LoadType.IMAGE), new LoadGruopInfo());

  override onAwake(): void {
    super.onAwake();
    this.ui.txt_tips.text = ConfigHelper.getClientTip('排行榜每周结算');
    this.ui.ctrl.page.onChange(this, this.showPage);
    this.ui.list_item.setVirtual();
  }
  override onShow(): void {
    this.showPage();
    this.follow(this.drawRows);
  }
  private drawRows(): void {
    this.ui.list_item.refresh();
  }

  private get board() {
    // The pages of the controller must keep the order of BOARDS: page 0 is the first entry.
    return BOARDS[this.ui.ctrl.page.selectedIndex]!;
  }
  private showPage(): void {
    const { rankData } = data(), { kind, title } = this.board, show = (answer: S2C_QueRank) => this.showRanking(answer);
    this.ui.loader_type.url = title;
    // This ranking has a request of its own. The others share one that takes the kind.
    if (kind === RankType.战力) rankData.getFightRankData(show);
    else rankData.getSingleRankData(kind, show);
  }
  /** Shows a ranking, unless the player has changed the tab since it was requested. */
  private showRanking({ Type, Rank, PlayerList }: S2C_QueRank): void {
    // The window may have closed before the answer came. An answer of another kind belongs to a
    // tab left meanwhile and would put the wrong records under the new title.
    if (!this.view || Type !== this.board.kind) return;
    const { ui, board } = this;
    // A rank of 0 or less means that the player isn't ranked, so a text takes the number's place.
    ui.txt_rank.setVars({ rank: Rank > 0 ? Rank : ConfigHelper.getClientTip('未上榜') });
    ui.list_item.fill(PlayerList, (row, record, i) => this.fill(row, record, i, board));
    [ui.btn_rank1, ui.btn_rank2, ui.btn_rank3].forEach((step, i) => {
      const { icon, txt_power, txt_playerName, ctrl } = parts(step), leader = PlayerList[i];
      // With only two players in the ranking, the third step shows its empty page and takes no
      // taps.
      ctrl.empty.setPage(!leader);
      step.touchable = !!leader;
      if (!leader) return;
      icon.init(leader.Icon, leader.HeadBorderId, leader.Sex);
      txt_power.setVars({ p: CP(leader.MaxFight) });
      txt_playerName.text = leader.PlayerName;
      step.setClick(() => openPlayerCard(leader));
    });
  }

  /** `board`: the ranking in the list. It belongs to the previous tab while the one of a new tab is being requested. */
  private fill(row: Row, record: RankPlayerInfo, i: number, board: Board): void {
    const { ctrl, player, txt_name, txt_power, txt_other, txt_rank, btn_good } = parts(row), { playerData, friendData } = data();
    ctrl.type.setPage(board.page);
    if ('score' in board) txt_other.text = clientFormat(board.score, record.Value);
    // Page 0 has no medal. Index 0 gives page 1, index 2 gives page 3, and index 3 falls back to
    // page 0.
    ctrl.rank.setPage(i < MEDAL_COUNT ? i + 1 : 0);
    player.RefreshByGlobalRankPlayerInfo(record);
    txt_name.text = record.PlayerName;
    txt_power.setVars({ power: CP(record.MaxFight, 1, false) });
    txt_rank.text = String(i + 1);
    btn_good.visible = i < MEDAL_COUNT;
    btn_good.title = String(record.Like);
    // Disabled on the player's own row and for players already praised, whose index is 0 or
    // higher.
    btn_good.enabled = record.PlayerId !== playerData.id && friendData.getFriendPraisePlayerIdIndex(record.PlayerId) < 0;
    btn_good.setClick(() => this.like(row, record, board.kind));
  }
  private like(row: Row, record: RankPlayerInfo, kind: RankType): void {
    praisePlayer(record.PlayerId, ({ RewardList }) => {
      record.Like++;
      // In the flower ranking a like also counts towards the ranked value, so both numbers rise
      // together.
      if (kind === RankType.鲜花) record.Value++;
      // The row may have been disposed of while the request was running. The reward then has no
      // button to fly from.
      if (RewardList && !row.isDisposed) UIMgr.getInstance().PlayUIRewardItemFlyStartAtUI(parts(row).btn_good, [RewardList]);
    }, true);
  }
}
const openPlayerCard = ({ PlayerId }: RankPlayerInfo) => UIMgr.getInstance().OpenOtherPlayerInfoWindow(PlayerId, 0);
