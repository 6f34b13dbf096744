import type { BattleRecordSimpleData, S2C_GetBattleRecord } from '@proto';
import { clientFormat } from '@/config/queries/formats.ts';
import { BattleType, data, TeamUpState } from '@/data/index.ts';
import { Helper } from '@/framework/helper.ts';
import { type Parts, parts } from '@/platform/ui/index.ts';
import { openWindow, Win } from '@/ui/index.ts';
import { UI_对战详情 } from './details.ts';

function openHistory(window: 'UI_对战记录' | 'UI_组队战记录', kind: BattleType): void {
  data().pvpData.getPvpHistoryByTypeId(kind, (history) => openWindow(window, kind, history));
}

/** Fills the row of one battle. The attacker stands on the left. */
function fillRecord({ ctrl, player1, player2, player1win, player2win, score, time, view }: Parts<'军团对战/对战_记录'>, record: BattleRecordSimpleData, kind: BattleType): void {
  const { StartAtk, MyTeamName, IsWin, EnemyInfo, ChangeValue1 } = record, { playerData } = data();
  const isOwn = StartAtk === playerData.id || (!!MyTeamName && StartAtk === MyTeamName), names = [kind === BattleType.组队战 ? MyTeamName : playerData.name, EnemyInfo?.PlayerName ?? ''];
  ctrl.state.setPage(isOwn ? (IsWin ? 0 : 1) : IsWin ? 3 : 2);
  [player1.text, player2.text] = isOwn ? [names[0]!, names[1]!] : [names[1]!, names[0]!];
  ctrl.showScore.setPage(isOwn && ChangeValue1 > 0);
  score.setVars({ score: ChangeValue1 });
  parts(player1win).ctrl.win.setPage(IsWin);
  parts(player2win).ctrl.win.setPage(!IsWin);
  time.text = Helper.timeToStrMin(record.BattleEndTime);
  view.setClick(() => UI_对战详情.Show(record, kind));
}
type RecordsUi = Pick<Parts<'军团对战/军团_对战历史'>, 'items'> & { ctrl: Pick<Parts<'军团对战/军团_对战历史'>['ctrl'], 'isEmpty'> };
function fillRecords({ items, ctrl }: RecordsUi, kind: BattleType, list: readonly BattleRecordSimpleData[]): void {
  items.setVirtual();
  // A copy, because battles that are reported while the list is open would shift its rows.
  items.fill([...list], (row, record, i) => {
    fillRecord(parts(row), record, kind);
    parts(row).ctrl.bgColor.setPage(i % 2);
  });
  ctrl.isEmpty.setPage(!list.length);
  // The newest battles are at the end.
  items.scroll?.scrollToBottom();
}

/** The player's past battles in the league or in the legion mode. */
export class UI_对战记录 extends Win('军团对战/军团_对战历史') {
  override dependencies = ['comm'];
  static Show = (kind: BattleType): void => openHistory('UI_对战记录', kind);

  override onShow(kind: BattleType, history: S2C_GetBattleRecord): void {
    fillRecords(this.ui, kind, history.List);
  }
}

/** Past battles of the player's team, with the points that each member has won for it. */
export class UI_组队战记录 extends Win('军团对战/组队_对战历史') {
  override dependencies = ['comm'];
  static Show = (kind: BattleType): void => openHistory('UI_组队战记录', kind);

  override onShow(kind: BattleType, history: S2C_GetBattleRecord): void {
    const { txt_score, list_player } = this.ui, info = data().pvpData.pvpTeamInfo, members = info?.State === TeamUpState.None ? [] : (info?.TeamInfo?.PlayerList ?? []);
    fillRecords(this.ui, kind, history.List);
    txt_score.setVars({ score: info?.Score ?? 0 });
    list_player.fill(members, (row, { PlayerInfo: player }) => {
      const { icon, title, score } = parts(row);
      if (player) icon.init(player.Icon, player.HeadBorderId, player.Sex);
      title.text = player?.PlayerName ?? '';
      score.text = clientFormat('贡献积分', info?.List.find((one) => one.PlayerId === player?.PlayerId)?.TotalScore ?? 0);
    });
  }
}
