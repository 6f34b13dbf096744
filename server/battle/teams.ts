import { BattleInitPet, BattleInitTeam, BattlePetProperty, type Item, type Pet } from '@proto';
import { GetPetskillTable, PetPropertyIndex } from '@/config/index.ts';
import { getIPetFightPower } from '@/config/queries/pets/pets.ts';
import { BattleSide } from '@/data/battle/kinds.ts';
import type { Character } from '../character/character.ts';
import { team } from '../character/team.ts';
import { rowOf, wornBy } from '../character/pets.ts';

const ENERGY = 100;
const FIRST_ENERGY = 30;
/** What a pet wears into the fight. */
type Worn = (pet: Pet) => Item[];
type Who = Pick<BattleInitTeam, 'PlayerId' | 'PlayerName'> & Partial<BattleInitTeam>;

/** Prepares a pet for a fight. It can use the plain move of its species and the skills that the player has equipped. */
function battlePet(pet: Pet, TeamType: BattleSide, worn: Worn): BattleInitPet {
  const { Hp, Atk, MAtk, Def, MDef, Speed } = rowOf(pet, PetPropertyIndex.level);
  const blow = GetPetskillTable().Get(pet.ConfigId)?.Skill[0] ?? 0;
  const armed = pet.PetSkill.filter((skill) => skill.IsUse && skill.SkillId !== blow).map((skill) => skill.SkillId);
  return BattleInitPet.create({
    PetData: pet,
    BattleBaseProperty: BattlePetProperty.create({ Hp, Atk, MAtk, Def, MDef, Speed }),
    MaxActionPoint: ENERGY,
    CurActionPoint: FIRST_ENERGY,
    Skills: [blow, ...armed].map((SkillId) => ({ SkillId })),
    Fight: getIPetFightPower(pet),
    TeamType,
    Equipment: worn(pet),
  });
}

export function battleTeam(who: Who, pets: readonly Pet[], side: BattleSide = BattleSide.对方, worn: Worn = () => []): BattleInitTeam {
  return BattleInitTeam.create({ ...who, PetList: pets.map((pet) => battlePet(pet, side, worn)) });
}

/** Makes a team of a player's pets. Default: the main-line team. */
export function playerTeam(who: Character, pets: readonly Pet[] = team(who), side: BattleSide = BattleSide.对方, worn: Worn = (pet) => wornBy(who, pet)): BattleInitTeam {
  const { Id: PlayerId, Name: PlayerName, Level: PlayerLevel, Icon: PlayerIcon, HeadBorderId: PlayerHeadBorderId, Sex: PlayerSex, VipLevel: PlayerVip } = who.player;
  return battleTeam({ PlayerId, PlayerName, PlayerLevel, PlayerIcon, PlayerHeadBorderId, PlayerSex, PlayerVip }, pets, side, worn);
}

export const ownTeam = (me: Character, pets?: readonly Pet[], worn?: Worn): BattleInitTeam => playerTeam(me, pets, BattleSide.正方, worn);
