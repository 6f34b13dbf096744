/*
 * Turns stored pets into the team messages that a battle starts from. The general path takes an
 * owner, pets, a side and a callback that finds each pet's equipment, so teams without a player
 * behind them can use it too. For players, the owner's profile and worn equipment are filled in
 * first, and the same path follows. A player's team stands on the opposing side unless the caller
 * says otherwise.
 */
import { BattleInitPet, BattleInitTeam, BattlePetProperty, type Item, type Pet } from '@proto';
import { GetPetskillTable, PetPropertyIndex } from '@/config/index.ts';
import { getIPetFightPower } from '@/config/queries/pets/pets.ts';
import { BattleSide } from '@/data/battle/codes.ts';
import type { Character } from '../character/character.ts';
import { getMainTeam } from '../character/team.ts';
import { getStatRow, getWornEquipment } from '../character/pets.ts';

const MAX_ENERGY = 100;
const FIRST_ENERGY = 30;
/** What a pet wears into the fight. */
type EquipmentGetter = (pet: Pet) => Item[];
/**
 * Only the id and name are required, since monsters have no profile. A `PetList` given here is
 * replaced by the converted pets.
 */
type TeamOwner = Pick<BattleInitTeam, 'PlayerId' | 'PlayerName'> & Partial<BattleInitTeam>;

/** Prepares a pet for a fight. It can use the plain move of its species and the skills that the player has equipped. */
function createBattlePet(pet: Pet, TeamType: BattleSide, worn: EquipmentGetter): BattleInitPet {
  const { Hp, Atk, MAtk, Def, MDef, Speed } = getStatRow(pet, PetPropertyIndex.level);
  const basicSkill = GetPetskillTable().Get(pet.ConfigId)?.Skill[0] ?? 0;
  // The basic skill is left out here because it is put first in `Skills` below: with basic skill 7
  // and equipped skills 7 and 9, the list is 7, 9.
  const equippedSkills = pet.PetSkill.filter((skill) => skill.IsUse && skill.SkillId !== basicSkill).map((skill) => skill.SkillId);
  return BattleInitPet.create({
    PetData: pet,
    BattleBaseProperty: BattlePetProperty.create({ Hp, Atk, MAtk, Def, MDef, Speed }),
    MaxActionPoint: MAX_ENERGY,
    CurActionPoint: FIRST_ENERGY,
    Skills: [basicSkill, ...equippedSkills].map((SkillId) => ({ SkillId })),
    Fight: getIPetFightPower(pet),
    TeamType,
    Equipment: worn(pet),
  });
}

export function createBattleTeam(who: TeamOwner, pets: readonly Pet[], side: BattleSide = BattleSide.对方, worn: EquipmentGetter = () => []): BattleInitTeam {
  return BattleInitTeam.create({ ...who, PetList: pets.map((pet) => createBattlePet(pet, side, worn)) });
}

/** Makes a team of a player's pets. Default: the main-line team. */
export function createPlayerTeam(who: Character, pets: readonly Pet[] = getMainTeam(who), side: BattleSide = BattleSide.对方, worn: EquipmentGetter = (pet) => getWornEquipment(who, pet)): BattleInitTeam {
  const { Id: PlayerId, Name: PlayerName, Level: PlayerLevel, Icon: PlayerIcon, HeadBorderId: PlayerHeadBorderId, Sex: PlayerSex, VipLevel: PlayerVip } = who.player;
  return createBattleTeam({ PlayerId, PlayerName, PlayerLevel, PlayerIcon, PlayerHeadBorderId, PlayerSex, PlayerVip }, pets, side, worn);
}

/**
 * Omitted `pets` or `worn` are passed on as undefined, so the defaults of `createPlayerTeam`
 * apply.
 */
export const createOwnTeam = (me: Character, pets?: readonly Pet[], worn?: EquipmentGetter): BattleInitTeam => createPlayerTeam(me, pets, BattleSide.正方, worn);
