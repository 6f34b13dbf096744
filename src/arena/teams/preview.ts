/*
 * Shows teams of players with their pets: one window just displays a team, the other also lets the
 * player arrange their own team against an enemy. The second works on its own copy of the member
 * list: the move buttons swap entries in it and redraw, and confirming hands the result to the
 * callback given on opening.
 */
import type { TeamUpBattlePlayerInfo, TeamUpBattleTeamInfo } from '@proto';
import { escapeMarkup } from '@/platform/ui/index.ts';
import { showUI, Win } from '@/ui/index.ts';

/** A team of players with the pets of each. */
export class UI_阵容多组预览 extends Win('通用/通用_阵容多组预览') {
  override configRes = ['item', 'pet'];

  static Show(team: TeamUpBattleTeamInfo): void {
    showUI(UI_阵容多组预览, team);
  }
  override onAwake(): void {
    super.onAwake();
    this.ui.confirm.onClick(this, () => this.closeWin());
  }
  override onShow({ TeamName, PlayerList }: TeamUpBattleTeamInfo): void {
    // The name goes into a text template, so markup characters in it are escaped and not read as
    // formatting.
    this.ui.title.setVars({ team: escapeMarkup(TeamName) });
    this.ui.teams.fill(PlayerList, (row, { PlayerInfo, PetList }, i) => row.show(i, PlayerInfo?.PlayerName ?? '', PetList));
  }
}

type OrderCallback = (members: TeamUpBattlePlayerInfo[]) => void;
/** Lets the player choose the order in which the team's members fight. Confirming the order doesn't close the window: `onChosen` does. */
export class UI_阵容多组挑战 extends Win('通用/通用_阵容多组挑战排序') {
  override configRes = ['item', 'pet'];
  private orderedMembers: TeamUpBattlePlayerInfo[] = [];
  private onChosen: OrderCallback | null = null;

  static Show(enemy: TeamUpBattleTeamInfo, own: TeamUpBattleTeamInfo, onChosen: OrderCallback): void {
    showUI(UI_阵容多组挑战, enemy, own, onChosen);
  }
  override onAwake(): void {
    super.onAwake();
    // Hands over a copy, so that moving rows afterwards can't change the list the callback
    // received.
    this.ui.confirm.onClick(this, () => this.onChosen?.([...this.orderedMembers]));
  }
  override onShow(enemy: TeamUpBattleTeamInfo, own: TeamUpBattleTeamInfo, onChosen: OrderCallback): void {
    this.onChosen = onChosen;
    // The move buttons swap entries in place; without this copy they would reorder the team's own
    // player list.
    this.orderedMembers = [...own.PlayerList];
    this.ui.enemy.fill(enemy.PlayerList, (row, { PlayerInfo, PetList }, i) => row.show(i, PlayerInfo?.PlayerName ?? '', PetList));
    this.showOwn();
  }
  private showOwn(): void {
    this.ui.player.fill(this.orderedMembers, (row, { PlayerInfo, PetList }, i) => {
      row.show(i, PlayerInfo?.PlayerName ?? '', PetList);
      // Has to come after `show`, which hides both buttons. In a team of three, the first row then
      // gets just the down button, the last just the up button.
      row.showMoveButtons(this.orderedMembers, i, () => this.showOwn());
    });
  }
}
