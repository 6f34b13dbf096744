/*
 * Pins the score borders of the two mini-games, including values right at a border such as -14.1
 * and -14, or 54 and 55.
 */
import { expect, test } from 'vitest';
import { getStealGrade } from './steal.ts';
import { getWateringGrade } from './watering.ts';

test('the watering game scores most in the middle of the scale and nothing at its ends', () => {
  expect([-72, -40, -14.1, -14, 13.9, 14, 41, 66, 78].map(getWateringGrade)).toEqual([0, 1, 1, 2, 2, 1, 0, 0, 0]);
});

test('a fuller bar in the stealing game brings more fruit', () => {
  expect([0, 54, 55, 75, 91, 100].map(getStealGrade)).toEqual([0, 0, 1, 2, 3, 3]);
});
