/*
 * Shows a legion opponent's teams and sends the challenge. Opening the window stores the
 * opponent's id, which the challenge later combines with the player's saved attacking teams; those
 * can be changed from here through the team editor.
 */
import { C2S_ChallengeLegion, type LegionEnemy, S2C_ChallengeLegion } from '@proto';
import { BattleType, data, FormationType } from '@/data/index.ts';
import { ask } from '@/net/ask.ts';
import { showUI, Win } from '@/ui/index.ts';
import { showFight } from '@/ui/navigation/fight.ts';
import { prepareSeries } from '../series.ts';
import { UI_阵容多组 } from './editor.ts';

/** An opponent in legion battles with their three teams, and a button that challenges them. */
export class UI_阵容多组对手 extends Win('通用/通用_阵容多组对手信息') {
  override configRes = ['item', 'pet'];
  private enemyId = '';

  static Show(enemy: LegionEnemy): void {
    showUI(UI_阵容多组对手, enemy);
  }
  override onAwake(): void {
    super.onAwake();
    this.ui.atkTeam.onClick(this, () => UI_阵容多组.Show(FormationType.军团攻击阵容));
    this.ui.confirm.onClick(this, this.challenge);
  }
  override onShow({ PlayerInfo, AllPetList }: LegionEnemy): void {
    const { playerIcon, playerName, teams } = this.ui;
    this.enemyId = PlayerInfo?.PlayerId ?? '';
    playerIcon.RefreshByGlobalRankPlayerInfo(PlayerInfo);
    playerName.text = PlayerInfo?.PlayerName ?? '';
    // The name stays empty because these rows are teams of one player, who is already named above.
    teams.fill(AllPetList, (row, { List }, i) => row.show(i, '', List));
  }
  private challenge(): void {
    const all = data();
    prepareSeries(BattleType.军团);
    // The attacking teams are read at the tap, so a change confirmed in the editor while this
    // window was open is included.
    ask(all.battleData, C2S_ChallengeLegion.create({ EnemyPlayerId: this.enemyId, AtkTeamList: all.pvpData.pvpLegionTeamInfo?.LastAtkTeamList }), S2C_ChallengeLegion, ({ TeamList }) => {
      // The window stays open if `showFight` returns a falsy value.
      if (showFight(BattleType.军团, TeamList)) this.closeWin();
    });
  }
}
