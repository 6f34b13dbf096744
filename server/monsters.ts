/*
 * Builds the enemy team of a main-line fight from config tables. The NPC's id leads to a monster
 * group, each row of that group becomes a pet, and the pets form a team on the opposing side.
 * Ordinary monsters also get pieces from `outfit`, bosses don't.
 */
import { type BattleInitTeam, Skill } from '@proto';
import { GetMainMonstersBossTable, GetMainMonstersTable, GetMainNpcTable, type MainMonstersBossConfig, type MainMonstersConfig, PetPropertyIndex } from '@/config/index.ts';
import { BattleSide } from '@/data/battle/kinds.ts';
import { battleTeam } from './battle/teams.ts';
import { outfit } from './outfits.ts';
import { newPet, refreshStats, setRow } from './pets.ts';
import type { World } from './world.ts';

type Monster = MainMonstersConfig | MainMonstersBossConfig;
/**
 * Maps stat names to the spelling of the config columns, which differs for two: the individual
 * value of `MAtk` is read from `Matk_init`.
 */
const COLUMNS = { Hp: 'Hp', Atk: 'Atk', Def: 'Def', MAtk: 'Matk', MDef: 'Mdef', Speed: 'Speed' } as const;

function monster(world: World, row: Monster) {
  const pet = newPet(world, row.Petid, {
    Level: row.Monsterlv,
    Star: row.Star,
    AwakeLevel: row.WakeupLv,
    PetSkill: [row.Skill_list, row.Skill_list2].filter(Boolean).map((SkillId) => Skill.create({ SkillId, IsUse: 1 })),
    UseFeaturesList: row.Features ? [row.Features] : [],
  });
  setRow(pet, PetPropertyIndex.individual, (stat) => row[`${COLUMNS[stat]}_init`]);
  setRow(pet, PetPropertyIndex.seer, (stat) => row[`${COLUMNS[stat]}_seer`]);
  setRow(pet, PetPropertyIndex.growth, (stat) => row[`${COLUMNS[stat]}_grow`]);
  refreshStats(pet);
  return pet;
}

/** The team of a main-line trainer or boss. */
export function npcTeam(world: World, npc: number, name: string): BattleInitTeam {
  const group = GetMainNpcTable().Get_npcId(npc)?.[0]?.MonsterGroup;
  // The boss table takes precedence. If neither table has the group, the team has no pets.
  const bosses = GetMainMonstersBossTable().Get_bossID(group), rows: readonly Monster[] = bosses ?? GetMainMonstersTable().Get_monsterGroupID(group) ?? [];
  const pets = rows.map((row) => monster(world, row));
  // Bosses are just as strong as the table says.
  const worn = bosses ? [] : pets.flatMap((pet) => outfit(world, pet));
  // `worn` mixes the pieces of the whole team, so each pet picks out its own by Guid.
  return battleTeam({ PlayerId: String(npc), PlayerName: name }, pets, BattleSide.对方, ({ Guid }) => worn.filter((piece) => piece.UsePetId === Guid));
}
