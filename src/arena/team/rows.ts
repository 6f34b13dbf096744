import type { TeamUpBattlePlayerInfo, TeamUpBattleTeamInfo } from '@proto';
import { CP } from '@/config/queries/formats.ts';
import { getIPetFightPower } from '@/config/queries/pets/pets.ts';
import { TeamUpRole } from '@/data/index.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { showMembers } from '../ranks/members.ts';
import { kick } from './requests.ts';

const memberPower = (member: TeamUpBattlePlayerInfo): number => member.PetList.reduce((sum, pet) => sum + getIPetFightPower(pet), 0);
export const teamPower = (team: TeamUpBattleTeamInfo): number => team.PlayerList.reduce((sum, member) => sum + memberPower(member), 0);

/** Row of a team that the player can join or fight. */
export class VT_组队战_队伍 extends UIComponent {
  private readonly ui = parts(this, '军团对战/组队_队伍');

  private show(team: TeamUpBattleTeamInfo): void {
    const { name, power, needPower, ctrl } = this.ui;
    name.text = team.TeamName;
    power.text = CP(teamPower(team));
    needPower.text = String(team.MinFight);
    ctrl.playerCount.turn(team.PlayerList.length - 1);
    showMembers([this.ui.player1, this.ui.player2, this.ui.player3], team);
  }
  toJoin(team: TeamUpBattleTeamInfo, join: () => void): void {
    this.show(team);
    this.ui.ctrl.isFight.turn(false);
    this.ui.ctrl.needPower.turn(team.MinFight > 0);
    this.ui.send.setClick(join);
  }
  toFight(team: TeamUpBattleTeamInfo, isWin: boolean, fight: () => void): void {
    const { ctrl } = this.ui;
    this.show(team);
    ctrl.isFight.turn(true);
    ctrl.needPower.turn(false);
    ctrl.isWin.turn(isWin);
    this.ui.fight.setClick(isWin ? null : fight);
  }
}

/** Row of the player's own team: a member, or a free slot. */
export class VT_组队战_队员 extends UIComponent {
  private readonly ui = parts(this, '军团对战/组队_队员');

  show(member: TeamUpBattlePlayerInfo | undefined, byLeader: boolean): void {
    const { ctrl, name, power, pets, kick: button } = this.ui;
    ctrl.iswait.turn(!member);
    if (!member) return;
    const { PlayerInfo: player, PlayerStatus, PetList } = member, canKick = byLeader && PlayerStatus === TeamUpRole.member;
    ctrl.master.turn(PlayerStatus === TeamUpRole.leader);
    ctrl.canKick.turn(canKick);
    name.text = player?.PlayerName ?? '';
    power.text = CP(memberPower(member));
    button.setClick(canKick && player ? () => kick(player.PlayerId) : null);
    pets.fill(PetList, (cell, pet) => cell.initByIpet(pet));
  }
}
