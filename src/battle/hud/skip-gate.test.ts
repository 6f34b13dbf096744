import { expect, test } from 'vitest';
import { BattleType } from '@/data/index.ts';
import { SkipGate } from './skip-gate.ts';

/** Returns what the skip button shows in each of the given rounds: true if it works, else the rounds left to wait. False if there is no button. */
function getSkipStates(type: BattleType, ...rounds: number[]) {
  const gate = new SkipGate();
  gate.begin(type);
  return gate.isOffered && rounds.map((round) => {
    gate.countRound(round);
    return gate.isOpen || gate.break_round_left;
  });
}

test("boss fights can't be skipped, duels from round three on, tower fights at once", () => {
  expect(getSkipStates(BattleType.主线BOSS战斗, 1)).toBe(false);
  expect(getSkipStates(BattleType.爬塔, 1)).toEqual([true]);
  expect(getSkipStates(BattleType.PVP, 1, 1, 2, 3, 4)).toEqual([2, 2, 1, true, true]);
});
