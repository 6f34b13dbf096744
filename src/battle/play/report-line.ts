import { type BattleRoundResultInfo, BattleReportType, BattleType } from '@/data/index.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';

/** Types of battles against another player, whose portrait is shown. In all other battles the opponent has only a name. */
const PVP_BATTLE_TYPES: readonly (BattleType | null)[] = [BattleType.PVP, BattleType.军团, BattleType.竞技场, BattleType.组队战, BattleType.露波的宝藏, BattleType.战斗记录播放];
/** Height of each type of line, as a factor of the designed height. */
const HEIGHT_FACTORS = { [BattleReportType.战斗信息]: 2, [BattleReportType.回合标题]: 1, [BattleReportType.行动内容]: 0.5 };

/** Shades of red that some texts contain and that are too dark for this background. */
const DARK_REDS = /#(?:990000|ff0000|ff3737)/g;

/** A line of the battle log, in the battle and in the chat. */
export class VT_通用_战报 extends UIComponent {
  private readonly ui = parts(this, '通用/通用_列表对象_战报');
  private designHeight = 0;

  override constructFromXML(): void {
    super.constructFromXML();
    this.designHeight = this.height;
    CopyrightMgr.getInstance().uiCopyright(this);
  }

  init(line: BattleRoundResultInfo): void {
    const { ctrl, player1, player2, team2name, txt_round, content } = this.ui;
    ctrl.type.setPage(line.type);
    this.height = this.designHeight * HEIGHT_FACTORS[line.type];
    if (line.type === BattleReportType.战斗信息) {
      const isAgainstPlayer = PVP_BATTLE_TYPES.includes(line.battleType);
      ctrl.info.setPage(isAgainstPlayer ? 'vsplayer' : 'name');
      player1.RefreshByBattleInitTeam(line.team1);
      if (isAgainstPlayer) player2.RefreshByBattleInitTeam(line.team2);
      else {
        team2name.text = line.team2Name ?? '';
        // The name may be a template that contains the number of a floor.
        team2name.flushVars();
      }
    } else if (line.type === BattleReportType.回合标题) txt_round.setVars({ round: line.roundIndex ?? 0 });
    else {
      content.text = (line.content ?? '').replaceAll(DARK_REDS, '#ff7a66');
      content.flushVars();
      ctrl.teamFlag.setPage(line.contentTeamFlag ?? 0);
      ctrl.intend.setPage(line.contentIndent ? 1 : 0);
    }
  }
}
