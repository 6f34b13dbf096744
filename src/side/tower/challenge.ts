/*
 * Leads the player from a floor to its fight in three steps: a preview of the enemies, the choice
 * of a team, and the request to the server. Each step hands the floor number to the next through a
 * callback, so nothing is stored until `fight` writes `chosenFloor`. A missing ticket ends the
 * path between the first two windows.
 */
import { C2S_ChallengeSkyTower, Pet, S2C_ChallengeSkyTower } from '@proto';
import { GetSkyTowerMonstersTable, GetSkyTowerTable } from '@/config/index.ts';
import { clientFormat } from '@/config/queries/formats.ts';
import { creatRewardItem, getName, getTrueItem } from '@/config/queries/items.ts';
import { getPetInfo, getPetTypeId } from '@/config/queries/pets/pets.ts';
import { BagPet, BattleType, data, FormationType } from '@/data/index.ts';
import { ItemId } from '@/framework/ids.ts';
import { NetHelper } from '@/net/net-helper.ts';
import { closeWindow, openWindow, UIMgr } from '@/ui/index.ts';
import { startFight } from '@/ui/navigation/fight.ts';

const TICKET_ID = ItemId.爬塔入场券;

/** Returns the elemental types of the pets, beginning with the type that the fewest pets have. */
function sortTypesByRarity(pets: readonly number[]): number[] {
  // A pet without a known type adds nothing. If two pets have type 1 and one of them also has type
  // 2, the counts are 2 and 1, and the result is [2, 1]. Types with equal counts stay in the order
  // in which they first appeared.
  const counts = new Map<number, number>();
  for (const type of pets.flatMap((pet) => getPetTypeId(pet) ?? [])) counts.set(type, (counts.get(type) ?? 0) + 1);
  return [...counts].sort((a, b) => a[1] - b[1]).map(([type]) => type);
}

/** `counts` may be shorter than `ids`. */
const toRewards = (ids: readonly number[], counts: readonly number[]) => ids.map((id, i) => creatRewardItem(id, counts[i] ?? 0));

/** Shows the pets that guard the floor, then lets the player choose a team and fight. */
export function challenge(floor: number): void {
  const enemies = GetSkyTowerMonstersTable().Get_towerFloor(floor) ?? [], row = GetSkyTowerTable().Get(floor), info = data().skyTowerData.skyTowerInfo;
  if (!row || !info) return;
  // The enemies come from a config table, but the window takes pets, so each row is turned into a
  // `BagPet`.
  const pets = enemies.map(({ PetId, Monsterlv, Star, Equip }) => new BagPet().init(Pet.create({ ConfigId: PetId, Level: Monsterlv, Star, EquipConfigId: Equip, Rarity: getPetInfo(getTrueItem(PetId))?.Petrarity })));
  const rewards = NetHelper.mergeRewardItems([...toRewards(row.PassReward, row.PassRewardNum), ...toRewards(row.PassExtendReward, row.PassExtendRewardNum)]);
  // The list of enemy strengths begins with the floor after the last one passed: with 12 floors
  // passed, floor 14 has index 1. Just the two rarest enemy types are handed over.
  openWindow(
    'UI_挑战阵容', info.CurBattleFloorEnemyFight[floor - info.CurPassFloor - 1], sortTypesByRarity(enemies.map(({ PetId }) => PetId)).slice(0, 2), pets,
    rewards, true, () => chooseTeam(floor), null, TICKET_ID,
  );
}

function chooseTeam(floor: number): void {
  closeWindow('UI_挑战阵容');
  const { bagData, playerData } = data();
  // The preview is closed by now, so a player without a ticket sees the tip and no window for the
  // team.
  if (bagData.getItemAmount(TICKET_ID) < 1) return UIMgr.getInstance().showListTip(clientFormat('_不足', getName(TICKET_ID) ?? ''));
  openWindow('UI_我的阵容协战', FormationType.爬塔, playerData.GetBattlePets(), bagData.petsData, false, () => fight(floor));
}

function fight(Floor: number): void {
  const { playerData, helpPetData, skyTowerData } = data();
  skyTowerData.chosenFloor = Floor;
  startFight(BattleType.爬塔, {
    request: C2S_ChallengeSkyTower.create({ Floor, HelpPetPlayerId: helpPetData.skyHelpPet?.PlayerId, PetLst: playerData.teamGuids }),
    answer: S2C_ChallengeSkyTower,
    // The chosen helper is part of the request, so it may be reset only after the request has been
    // built.
    onGranted: () => helpPetData.resetFriendHelpData(),
  });
}
