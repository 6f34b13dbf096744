/*
 * Checks whole fights from the outside: that they repeat for a seed, that their records agree with
 * the final health, that speed decides who begins, and that effects show up and help. Teams are
 * made of sample pets from one `World` in a temporary folder. The configuration tables are read
 * before the first test, because pets, skills and equipment are looked up there.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { Item } from '@proto';
import { GetEquipmentTable } from '@/config/index.ts';
import { readTablesFrom } from '@/config/read-tables.ts';
import { BattleActionStatus, ChangeFlag, HitStatus, STATE_NAME_BY_ID, WeatherType } from '@/data/battle/codes.ts';
import { World } from '../world.ts';
import { SeededRandom } from './chance.ts';
import { fight } from './fight.ts';
import { createSamplePets, getSampleEquipment } from './samples.ts';
import { createBattleTeam } from './teams.ts';

/**
 * A fixed seed, so that whatever uses the random numbers of `world` gets the same sequence on each
 * run.
 */
const chance = new SeededRandom(7);
const folder = mkdtempSync(join(tmpdir(), 'pellorin-'));
const world = new World({ folder, clock: () => 0, random: () => chance.next(), debug: true });
const createTeam = (id: string, size: number) => createBattleTeam({ PlayerId: id, PlayerName: id }, createSamplePets(world, size, 30), undefined, getSampleEquipment);

beforeAll(() => readTablesFrom(join(import.meta.dirname, '../../build/world/res/config_data')));
afterAll(() => rmSync(folder, { recursive: true }));

test('the same teams and seed give the same fight, and its actions add up to the final health', () => {
  const [own, other] = [createTeam('1', 8), createTeam('2', 7)];
  const { rounds, remaining, won } = fight(own, other, 5);
  // Fights with the same team objects again, so a first fight that used up their health would show
  // here.
  expect(fight(own, other, 5)).toEqual({ rounds, remaining, won });
  const hp = new Map([...own.PetList, ...other.PetList].map((pet) => [pet.PetData!.Guid, pet.BattleBaseProperty!.Hp]));
  for (const action of rounds.flatMap((round) => round.BattleActionList)) {
    // Checked before the changes of this action are added, so it is the health with which the pet
    // begins its turn.
    if (action.PetStatus === BattleActionStatus.开始行动_1) expect(hp.get(action.ActionPet)).toBeGreaterThan(0);
    for (const change of action.Owner) hp.set(change.Guid, hp.get(change.Guid)! + change.FloatHp);
  }
  // Also compares the order: both maps list the pets of the first team, then those of the second.
  expect([...hp]).toEqual([...remaining].map(([guid, { Hp }]) => [guid, Hp]));
  // One 0 for each round but the last: three rounds must give 0, 0, 1.
  expect(rounds.map((round) => round.Result)).toEqual([...rounds.slice(1).map(() => 0), 1]);
});

test('the quicker pet acts first, on either side', () => {
  const teams = [createTeam('1', 1), createTeam('2', 1)] as const;
  const first = (quick: number) => {
    // The gap is wide on purpose. Chance adds up to a tenth to the speed, so 50 becomes 55 at most
    // and can't overtake 500.
    teams.forEach(({ PetList: [pet] }, i) => (pet!.BattleBaseProperty!.Speed = i === quick ? 500 : 50));
    // Looks for the first turn, because a round opens with an action that hands out energy and
    // traits may act before the turns.
    return fight(...teams, 1).rounds[0]!.BattleActionList.find(({ PetStatus }) => PetStatus === BattleActionStatus.开始行动_1)!.ActionPet;
  };
  expect([first(0), first(1)]).toEqual(teams.map(({ PetList: [pet] }) => pet!.PetData!.Guid));
});

test('200 random fights produce every action, effect, weather and hit result that a battle can show', () => {
  const seen = new Set<string | number>();
  for (let seed = 0; seed < 200; seed++) {
    for (const action of fight(createTeam('1', 8), createTeam('2', 7), seed).rounds.flatMap((round) => round.BattleActionList)) {
      // The words `does` and `hit` keep action numbers and hit numbers apart in the one set.
      seen.add(`does ${action.PetStatus}`);
      for (const { ResultId } of action.SpaceBuff) seen.add(ResultId);
      for (const result of action.Owner) {
        for (const [name, bit] of Object.entries(ChangeFlag)) if (result.ChangePropertyValue & bit) seen.add(name);
        for (const { ResultId } of result.BattleBuffList) seen.add(ResultId);
        seen.add(`hit ${result.SkillStatus}`);
      }
    }
  }
  const { Skills: _, ...changes } = ChangeFlag;
  const hits = [HitStatus.正常, HitStatus.暴击, HitStatus.MISS, HitStatus.免疫].map((status) => `hit ${status}`);
  const deeds = Object.values(BattleActionStatus).map((status) => `does ${status}`);
  const all = [...Object.keys(changes), ...Object.keys(STATE_NAME_BY_ID), ...Object.values(WeatherType), ...hits, ...deeds];
  // Comparing the missing names with an empty list makes a failure show which ones never came up.
  expect(all.filter((one) => !seen.has(one))).toEqual([]);
});

test('each special effect of equipment makes a team win more fights against an equal team', () => {
  const pets = createSamplePets(world, 5, 30), pieces = GetEquipmentTable().all();
  /** Returns how many of 40 fights a team wins with this effect. Each pet has three pieces with it, so that few fights are enough to see a difference. */
  const winsWith = (effect: string) => {
    const Id = pieces.find((row) => row.S_id[0] === effect)?.Id, Equipment = Id ? Array<Item>(3).fill(Item.create({ Id, Quality: 19 })) : [];
    // Both sides get the same pets, so the prefix is needed to tell them apart: results are kept
    // by guid, and equal ones would be mixed up.
    const [own, other] = ['1', '2'].map((PlayerId) => createBattleTeam({ PlayerId, PlayerName: '' }, pets.map((pet) => ({ ...pet, Guid: PlayerId + pet.Guid })), undefined, () => (PlayerId === '1' ? Equipment : [])));
    // Seeds 0 to 39 are used for each effect, so the counts differ by the equipment and not by
    // other seeds.
    return Array.from({ length: 40 }, (_, seed) => fight(own!, other!, seed)).filter(({ won }) => won).length;
  };
  const plain = winsWith('');
  const wins = Object.fromEntries([...new Set(pieces.map((row) => row.S_id[0]!))].map((effect) => [effect, winsWith(effect)]));
  // An equal count isn't enough, so `plain` has to stay below 40 for this to be possible.
  expect(Object.values(wins).every((count) => count > plain)).toBe(true);
});
