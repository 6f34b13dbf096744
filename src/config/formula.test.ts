/*
 * Checks the battle sheet's sum, its recomputation after a changed input, and its fallback.
 */
import { expect, test, vi } from 'vitest';
import { NewBattleFormulaSheet } from './formula.ts';

test("a formula's result changes with its inputs, and an unknown cell counts as 0 and logs an error", () => {
  const sheet = NewBattleFormulaSheet();
  expect(sheet.GetBattle()).toBe(6);
  sheet.SetAtk(50);
  // Five stats at 1 plus 50; SetAtk must have dropped the remembered 6.
  expect(sheet.GetBattle()).toBe(55);
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  expect(sheet.get(9999)).toBe(0);
  expect(error.mock.calls[0]![0]).toContain('9999');
});
