import { C2S_SetLegionDefendTeam, LegionTeam, S2C_SetLegionDefendTeam } from '@proto';
import { LEGION_SIZE } from '@/config/queries/modes/arena.ts';
import { getLvSortOrderGroup } from '@/config/queries/sorting.ts';
import { data, FormationType } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ask } from '@/net/ask.ts';
import { openWindow, showUI, UIMgr, Win } from '@/ui/index.ts';

/** Fills up the teams with the given pets, one for each team in turn. */
function distributePets(teams: string[][], guids: readonly string[]): void {
  const left = [...guids];
  while (left.length && teams.some((team) => team.length < LEGION_SIZE.pets)) for (const team of teams) if (team.length < LEGION_SIZE.pets && left.length) team.push(left.shift()!);
}

/** Editor for the three teams that defend the player's flags, or for the three that attack other players. */
export class UI_阵容多组 extends Win('通用/通用_阵容多组') {
  override configRes = ['item', 'pet'];
  private kind: FormationType = FormationType.军团防守阵容;
  /** The pets of each team, as guids. */
  private teams: string[][] = [];

  static Show(kind: FormationType): void {
    showUI(UI_阵容多组, kind);
  }
  override onAwake(): void {
    super.onAwake();
    this.ui.auto.onClick(this, this.fillUp);
    this.ui.confirm.onClick(this, this.confirm);
  }
  override onShow(kind: FormationType): void {
    const { bagData, pvpData: { pvpLegionTeamInfo: legion } } = data(), isDefence = kind === FormationType.军团防守阵容, savedTeams = isDefence ? legion?.DefendTeamList : legion?.LastAtkTeamList;
    this.kind = kind;
    // Leaves out pets that are no longer in the bag.
    this.teams = Array.from({ length: LEGION_SIZE.teams }, (_, i) => bagData.getPetsByGuids(savedTeams?.[i]?.PetIdList ?? []).map((pet) => pet.guidS));
    this.ui.ctrl.type.setPage(isDefence ? 0 : 1);
    this.redraw();
  }
  private redraw(): void {
    const { teams } = this;
    this.ui.teams.fill(teams, (row, guids, i) => row.show(data().bagData.getPetsByGuids(guids), teams, i, () => this.redraw(), () => this.edit(i)));
  }

  private edit(i: number): void {
    const { bagData } = data(), others = this.teams.flatMap((team, at) => (at === i ? [] : team)), free = bagData.petsData.filter((pet) => !others.includes(pet.guidS));
    openWindow('UI_我的阵容防守', FormationType.军团防守阵容, bagData.getPetsByGuids(this.teams[i]!), free, false, true, (guids = []) => {
      this.teams[i] = guids;
      if (this.view) this.redraw();
    });
  }
  private fillUp(): void {
    const used = this.teams.flat();
    distributePets(this.teams, getLvSortOrderGroup(false, data().bagData.petsData.filter((pet) => !used.includes(pet.guidS))).map((pet) => pet.guidS));
    this.redraw();
  }

  private confirm(): void {
    if (this.teams.some((team) => !team.length)) return UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('阵容至少保留一位'));
    const list = this.teams.map((PetIdList) => LegionTeam.create({ PetIdList })), { pvpData } = data();
    if (this.kind !== FormationType.军团防守阵容) {
      if (pvpData.pvpLegionTeamInfo) pvpData.pvpLegionTeamInfo.LastAtkTeamList = list;
      return this.closeWin();
    }
    ask(this, C2S_SetLegionDefendTeam.create({ DefendTeamList: list }), S2C_SetLegionDefendTeam, () => this.closeWin(), { keep({ DefendTeamList }) {
      // Read only now, because a new day may have replaced the record since the request.
      const { pvpLegionTeamInfo: legion } = pvpData;
      if (legion) {
        legion.DefendTeamList = DefendTeamList;
        // The first teams that the player saves also become the attacking ones, so that attacks are possible at once.
        if (!legion.LastAtkTeamList.length) legion.LastAtkTeamList = DefendTeamList;
      }
    } });
  }
}
