import { type BattleInitTeam, type Item, type Pet, Skill } from '@proto';
import { GetMainMonstersBossTable, GetMainMonstersTable, GetMainNpcTable, type MainMonstersConfig, PetPropertyIndex } from '@/config/index.ts';
import { BattleSide } from '@/data/battle/codes.ts';
import { createBattleTeam } from './teams.ts';
import { equipForLevel, equip } from '../people/outfits.ts';
import { newPet, refreshStats, setStatRow } from '../character/pets.ts';
import type { World } from '../world.ts';

/** A row of any monster table. Depending on the table, the species is in `Petid` or `PetId`. */
type Monster = Omit<MainMonstersConfig, 'MonsterGroupID' | 'Petid'> & ({ Petid: number } | { PetId: number });
const COLUMN_BY_STAT = { Hp: 'Hp', Atk: 'Atk', Def: 'Def', MAtk: 'Matk', MDef: 'Mdef', Speed: 'Speed' } as const;

function createMonster(world: World, row: Monster): Pet {
  const pet = newPet(world, 'PetId' in row ? row.PetId : row.Petid, {
    Level: row.Monsterlv,
    Star: row.Star,
    AwakeLevel: row.WakeupLv,
    PetSkill: [row.Skill_list, row.Skill_list2].filter(Boolean).map((SkillId) => Skill.create({ SkillId, IsUse: 1 })),
    UseFeaturesList: row.Features ? [row.Features] : [],
    ...(row.Character && { Character: row.Character }),
  });
  setStatRow(pet, PetPropertyIndex.individual, (stat) => row[`${COLUMN_BY_STAT[stat]}_init`]);
  setStatRow(pet, PetPropertyIndex.seer, (stat) => row[`${COLUMN_BY_STAT[stat]}_seer`]);
  setStatRow(pet, PetPropertyIndex.growth, (stat) => row[`${COLUMN_BY_STAT[stat]}_grow`]);
  refreshStats(pet);
  return pet;
}

/**
 * Makes a team from rows of a monster table. The pets wear the equipment in their row.
 * If `dressed`, pets without equipment in their row get what players' pets of that level usually wear.
 */
export function createMonsterTeam(world: World, PlayerId: string, PlayerName: string, rows: readonly Monster[], dressed = false): BattleInitTeam {
  const worn = new Map<string, Item[]>();
  const pets = rows.map((row) => {
    const pet = createMonster(world, row);
    worn.set(pet.Guid, row.Equip ? equip(world, pet, row.Equip, row.Equiplevel) : dressed ? equipForLevel(world, pet) : []);
    return pet;
  });
  return createBattleTeam({ PlayerId, PlayerName, PlayerLevel: Math.max(1, ...rows.map(({ Monsterlv }) => Monsterlv)) }, pets, BattleSide.对方, ({ Guid }) => worn.get(Guid)!);
}

/** The team of a main-line trainer or boss. */
export function createNpcTeam(world: World, npc: number, name: string): BattleInitTeam {
  const group = GetMainNpcTable().Get_npcId(npc)?.[0]?.MonsterGroup;
  const bosses = GetMainMonstersBossTable().Get_bossID(group), rows = bosses ?? GetMainMonstersTable().Get_monsterGroupID(group) ?? [];
  // Bosses get no extra equipment, so that they are exactly as strong as their table says.
  return createMonsterTeam(world, String(npc), name, rows, !bosses);
}
