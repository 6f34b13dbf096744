/*
 * Shows the opponent of an expedition floor and starts the fight against him. The button leads to
 * `chooseTeam`, which opens the team window and hands it `fight` as a callback. `fight` takes no
 * arguments: it reads the chosen pets and the helper from the shared data when it runs.
 */
import { C2S_ChallengeExpedition, type ExpeditionData, S2C_ChallengeExpedition } from '@proto';
import { GetExpeditionWarTable } from '@/config/index.ts';
import { arr2Cost } from '@/config/queries/costs.ts';
import { CP } from '@/config/queries/formats.ts';
import { BagPet, BattleType, data, FormationType } from '@/data/index.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { openWindow } from '@/ui/index.ts';
import { startFight } from '@/ui/navigation/fight.ts';

/**
 * Adds up the power of the defending pets before formatting, so pets of 1200 and 800 are formatted
 * as 2000. A floor without a team counts as 0.
 */
export const getPowerText = ({ DefendTeam }: ExpeditionData): string => CP((DefendTeam?.DefendPetList ?? []).reduce((sum, pet) => sum + pet.Fight, 0));

/** Shows the opponent of a floor with team and rewards. */
export class Extension_远征挑战 extends UIComponent {
  private readonly ui = parts(this, '远征/远征_挑战');

  override constructFromXML(): void {
    super.constructFromXML();
    this.ui.btn_enter.onClick(this, chooseTeam);
  }
  init(floor: ExpeditionData): void {
    // The opponent comes from the floor's data, but the rewards come from the config table. If the
    // floor has no row there, the reward list is empty.
    const { head, playerName, power, pets, rewards } = this.ui, { DefendTeam: team } = floor, row = GetExpeditionWarTable().Get(floor.Floor);
    head.RefreshByExpeditionInfo(team);
    playerName.text = team?.PlayerName ?? '';
    power.text = getPowerText(floor);
    pets.fill(team?.DefendPetList ?? [], (cell, pet) => parts(cell).pet.init(new BagPet().initByTeamPet(pet), false, false));
    rewards.fill(arr2Cost(row?.PassReward ?? [], row?.PassRewardNum ?? []) ?? [], (cell, { id, num }) => cell.initByIdNum(id, num));
  }
}

export function chooseTeam(): void {
  const { expeditionData } = data();
  openWindow('UI_我的阵容协战', FormationType.远征, expeditionData.getExpeditionUpTeamPets(), expeditionData.getExpeditionBagPets(), true, fight);
}
function fight(): void {
  const { expeditionData, helpPetData } = data(), PetGuidList = (expeditionData.expeditionInfo?.PetList ?? []).map((pet) => pet.PetData!.Guid);
  // Without pets no request is sent and no fight starts.
  if (!PetGuidList.length) return;
  startFight(BattleType.远征, {
    request: C2S_ChallengeExpedition.create({ PetGuidList, HelpPetPlayerId: helpPetData.expeditionHelpPet?.PlayerId }),
    answer: S2C_ChallengeExpedition,
    // The request above takes the helper's id from this data, so it is cleared only through this
    // callback and not while the fight is being set up.
    onGranted: () => helpPetData.resetFriendHelpData(),
  });
}
