/*
 * Draws the rows that stand for teams and for team members in team-up battles, and adds up the
 * power they show. A team's power is the sum over its members, and a member's is the sum over
 * their pets. A team row has two uses that share one private drawing step: each then sets its own
 * pages and button, so the two must not be mixed on one call.
 */
import type { TeamUpBattlePlayerInfo, TeamUpBattleTeamInfo } from '@proto';
import { CP } from '@/config/queries/formats.ts';
import { getIPetFightPower } from '@/config/queries/pets/pets.ts';
import { TeamUpRole } from '@/data/index.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { showMemberPortraits } from '../ranks/members.ts';
import { kick } from './requests.ts';

/**
 * The sum starts at 0, so a member without pets adds nothing to the team.
 */
const getMemberPower = (member: TeamUpBattlePlayerInfo): number => member.PetList.reduce((sum, pet) => sum + getIPetFightPower(pet), 0);
export const getTeamPower = (team: TeamUpBattleTeamInfo): number => team.PlayerList.reduce((sum, member) => sum + getMemberPower(member), 0);

/** Row of a team that the player can join or fight. */
export class VT_组队战_队伍 extends UIComponent {
  private readonly ui = parts(this, '军团对战/组队_队伍');

  private show(team: TeamUpBattleTeamInfo): void {
    const { name, power, needPower, ctrl } = this.ui;
    name.text = team.TeamName;
    power.text = CP(getTeamPower(team));
    needPower.text = String(team.MinFight);
    // Pages count from 0: one member selects page 0, three select page 2.
    ctrl.playerCount.setPage(team.PlayerList.length - 1);
    showMemberPortraits([this.ui.player1, this.ui.player2, this.ui.player3], team);
  }
  showJoinable(team: TeamUpBattleTeamInfo, join: () => void): void {
    this.show(team);
    this.ui.ctrl.isFight.setPage(false);
    this.ui.ctrl.needPower.setPage(team.MinFight > 0);
    this.ui.send.setClick(join);
  }
  showOpponent(team: TeamUpBattleTeamInfo, isWin: boolean, fight: () => void): void {
    const { ctrl } = this.ui;
    this.show(team);
    ctrl.isFight.setPage(true);
    ctrl.needPower.setPage(false);
    ctrl.isWin.setPage(isWin);
    // The fight callback is passed on just for a team that isn't beaten yet.
    this.ui.fight.setClick(isWin ? null : fight);
  }
}

/** Row of the player's own team: a member, or a free slot. */
export class VT_组队战_队员 extends UIComponent {
  private readonly ui = parts(this, '军团对战/组队_队员');

  show(member: TeamUpBattlePlayerInfo | undefined, byLeader: boolean): void {
    const { ctrl, name, power, pets, kick: button } = this.ui;
    ctrl.iswait.setPage(!member);
    if (!member) return;
    // A leader sees the button on plain members, so not on their own row.
    const { PlayerInfo: player, PlayerStatus, PetList } = member, canKick = byLeader && PlayerStatus === TeamUpRole.member;
    ctrl.master.setPage(PlayerStatus === TeamUpRole.leader);
    ctrl.canKick.setPage(canKick);
    name.text = player?.PlayerName ?? '';
    power.text = CP(getMemberPower(member));
    // Without player info there is no id to send, so the button gets no kick handler.
    button.setClick(canKick && player ? () => kick(player.PlayerId) : null);
    pets.fill(PetList, (cell, pet) => cell.initByIpet(pet));
  }
}
