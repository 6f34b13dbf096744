/*
 * Builds the sample tables once and runs the checks over them, first as they are and then with one
 * row spoilt. The intact tables must give no fault at all. Each spoilt case must give the message
 * written beside it, which shows that the check concerned really notices such a mistake.
 */
import { describe, expect, it } from 'vitest';
import { buildTables } from '../steps/tables.ts';
import { checkBalance } from './balance.ts';
import { checkFiles } from './files.ts';
import { checkTables } from './tables.ts';
import { checkTips } from './tips.ts';

const { files, faults } = await buildTables();

describe('the sample tables', () => {
  it('have valid columns and references, and pass the checks of balance and tips', () => {
    expect([...faults, ...checkTables(files), ...checkBalance(files), ...checkTips(files)]).toEqual([]);
  });

  it('are reported with table and column if they name a missing file', () => {
    // The empty set stands for a world without files, so each file that a table names is reported.
    expect(checkFiles(files, new Set())).toContainEqual(['content/sound/effects.ts', 'skill.SoundEffect names res/audio/skill/huo.mp3, which is not in the world']);
  });

  it('let players of the review edition finish treasure hunts of up to four stars for free', () => {
    const rows = Object.values(files.get('copy_right/completeTasksWithDiamonds')!._Datas);
    expect(rows.filter((row) => row.FreeTimesPerDay === 1).map((row) => row.Id)).toEqual([1, 2, 3, 4]);
  });

  it.each([
    ['an item that does not exist', 'kivamart', '1001', { Itemid: 77 }, 'kivamart.Itemid of row 1001: item has no 77'],
    ['a creature that nobody has described', 'pet', '101021', { Desc: '' }, 'pet.Desc of row 101021 is empty'],
    ['a reward without its count', 'playerExp', '2', { ItemCount: [1] }, 'playerExp.LevelupRewardID of row 2 has 2 entries, ItemCount 1'],
    ['an item that nobody can get', 'item', '999', { Id: 999, Name: '空' }, "players can't get the item 999 (空) anywhere"],
    ['a boss that is weaker than the previous one', 'mainMonstersBoss', '1', { Monsterlv: 90 }, 'the boss of 青芽草原2 is weaker than the boss of the level before'],
    ['a pack that costs more than its items', 'kivamart', '1013', { Buynum: [400] }, '培养礼包 costs more than the items in it'],
    ['a star without a price', 'petStarUp', '5', { Star: 99 }, 'petStarUp has no row for Rarity 1, Star 5'],
  ])('a check finds %s', (_, table, id, change, fault) => {
    const file = files.get(table)!;
    // All tests share `files`, so the table, its rows and the changed row are copied instead of
    // altered. Spreading a row that doesn't exist adds nothing, so a case can also add a row.
    const broken = { ...file, _Datas: { ...file._Datas, [id]: { ...file._Datas[id]!, ...change } } };
    const changed = new Map(files).set(table, broken);
    // One change may upset several checks, so the fault only has to be among those found.
    expect([...checkTables(changed), ...checkBalance(changed)]).toContain(fault);
  });
});
