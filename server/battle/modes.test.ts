/*
 * Tests what surrounds a fight: tickets that refill with time, wounds carried into the next fight,
 * and saved fights that a client can list and replay. The tests share one world and one player, so
 * tickets, history and the clock moved by `jump` carry over from test to test. Replays are
 * requested through the visitor's connection, while the rest calls the server's functions
 * directly.
 */
import { expect, test } from 'vitest';
import { type BattleRoundRecord, C2S_GetBaseBattleRecord, C2S_GetBattleRecord, C2S_GetBattleRecordData, S2C_GetBaseBattleRecord, S2C_GetBattleRecord, S2C_GetBattleRecordData } from '@proto';
import { BattleType } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { amount, pay } from '../character/bag.ts';
import { fight } from './fight.ts';
import { createSamplePets } from './samples.ts';
import { createBattleTeam, createOwnTeam } from './teams.ts';
import { prepareNextFight, saveWounds, type Wounds } from './wounds.ts';
import { getNextRefillTime, registerRefill, addDueRefills } from '../character/refills.ts';
import { saveFight, addToHistory } from './replays.ts';
import { enterNewWorld } from '../test-world.ts';

const { server: { world }, visitor, me } = await enterNewWorld('climber');
const createTeam = (id: string) => createBattleTeam({ PlayerId: id, PlayerName: id }, createSamplePets(world, 8, 30));

test('spent tickets refill one by one up to their limit', () => {
  const TICKET = 12, countTickets = () => amount(me, TICKET);
  registerRefill(TICKET, { getInterval: () => 100, getLimit: () => 5 });
  addDueRefills(me);
  // A time of 0 means that no refill is pending, because the limit is reached.
  expect([countTickets(), getNextRefillTime(me, TICKET)]).toEqual([5, 0]);
  pay(me, [[TICKET, 4]]);
  addDueRefills(me);
  expect(getNextRefillTime(me, TICKET)).toBe(world.second + 100);
  world.jump(250);
  // One ticket was left after paying. In 250 seconds two intervals of 100 are completed, which
  // makes 3, and 50 seconds of the third remain.
  expect([countTickets(), getNextRefillTime(me, TICKET) - world.second]).toEqual([3, 50]);
  // Time enough for 100 tickets, but the count stops at 5.
  world.jump(10_000);
  expect([countTickets(), getNextRefillTime(me, TICKET)]).toEqual([5, 0]);
});

test('pets start a fight with the health left from the last one, and defeated pets are left out', () => {
  const pets = createSamplePets(world, 8, 30), own = () => createOwnTeam(me, pets), wounds: Wounds = {};
  saveWounds(wounds, fight(own(), createTeam('2'), 3));
  const left = Object.fromEntries(pets.map(({ Guid }) => [Guid, wounds[Guid]!.Hp])), next = prepareNextFight(own(), wounds);
  // Makes sure that this seed does defeat a pet. Otherwise the next check would say nothing about
  // leaving pets out.
  expect(next.PetList.length).toBeLessThan(8);
  expect(next.PetList.map((pet) => pet.PetData!.Guid)).toEqual(pets.map(({ Guid }) => Guid).filter((guid) => left[guid]! > 0));
  const { rounds, remaining } = fight(next, createTeam('3'), 4);
  const changes = rounds.flatMap((round) => round.BattleActionList).flatMap((action) => action.Owner);
  for (const { PetData } of next.PetList) {
    const lost = changes.reduce((sum, change) => (change.Guid === PetData!.Guid ? sum + change.FloatHp : sum), 0);
    // Starts from the health left by the first fight, not from full health. `toBeCloseTo` allows
    // for tiny differences in floating-point sums.
    expect(remaining.get(PetData!.Guid)!.Hp).toBeCloseTo(left[PetData!.Guid]! + lost);
  }
});

test('a saved fight can be replayed in full, and the history lists only the latest 20 fights', async () => {
  const teams = [createOwnTeam(me, createSamplePets(world, 8, 30)), createTeam('2')], outcome = fight(teams[0]!, teams[1]!, 5), id = saveFight(world, teams, outcome);
  // With the fight added below these make 21, one more than the history keeps. The newest is
  // expected at the end of the list.
  for (let earlier = 0; earlier < 20; earlier++) addToHistory(me, BattleType.竞技场, {});
  addToHistory(me, BattleType.竞技场, { RecordId: [id], StartAtk: me.id, IsWin: outcome.won });
  const { List: history } = await visitor.request(C2S_GetBattleRecord.create({ BattleType: BattleType.竞技场 }), S2C_GetBattleRecord);
  expect(history).toHaveLength(20);
  const { List: [line] } = await visitor.request(C2S_GetBaseBattleRecord.create({ RecordIdList: history.at(-1)!.RecordId }), S2C_GetBaseBattleRecord);
  expect([line!.WinId === me.id, line!.TeamList.length]).toEqual([outcome.won, 2]);
  const rounds: BattleRoundRecord[] = [];
  // Set up before the request is sent, so that no part of the answer is missed. The condition also
  // collects: `push` returns the new length, so waiting ends with the message marked `IsEnd`,
  // provided that rounds have arrived.
  const last = visitor.waitForMessage(S2C_GetBattleRecordData, ({ RecordList, IsEnd }) => rounds.push(...RecordList) > 0 && !!IsEnd);
  visitor.net.Send(C2S_GetBattleRecordData.create({ RecordId: id }));
  await last;
  expect(rounds).toEqual(outcome.rounds);
  // An id that is a path to another file must be answered with an error code.
  const strange = await visitor.request(C2S_GetBattleRecordData.create({ RecordId: '../world.json' }), S2C_GetBattleRecordData);
  expect(strange.Code).toBe(ErrorCode.Err_Param);
});
