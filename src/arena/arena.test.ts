/*
 * Tests two arena windows against a sample world with a mocked server. The first test saves legion
 * defence teams through the editor and compares both team lists in the player data. The second one
 * fills the battle history and reads the names in its rows.
 */
import { beforeAll, expect, test } from 'vitest';
import { type BattleRecordSimpleData, type Init, type LegionTeam, Pet, Player, S2C_GetBattleRecord, S2C_GetLegion, S2C_Pet } from '@proto';
import { init as initStrips } from '@/battle/menus/init.ts';
import { BattleType, data, FormationType } from '@/data/index.ts';
import { init as initData } from '@/data/init.ts';
import { mockServer } from '@/net/fixture.ts';
import { parts } from '@/platform/ui/index.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { showUI } from '@/ui/index.ts';
import { init as initShared } from '@/ui/init.ts';
import { init as initRecords } from './records/init.ts';
import { UI_对战记录 } from './records/lists.ts';
import { UI_阵容多组 } from './teams/editor.ts';
import { init as initTeams } from './teams/init.ts';

beforeAll(async () => {
  await sampleWorld('comm', 'item', 'pvp');
  for (const begin of [initData, initShared, initStrips, initRecords, initTeams]) begin();
  // The id 'me' is what the records below use in `StartAtk` for the player's own attacks.
  data().playerData.info.Player = Player.create({ Id: 'me', Name: '小满' });
});

test('the first legion defence teams that a player saves also become the attack teams, in the same order', () => {
  for (const [i, Guid] of [...'ABCDEFG'].entries()) data().bagData.updatePetInfom(S2C_Pet.create({ Status: 1, PetInfo: Pet.create({ Guid, ConfigId: 101001, Rarity: 2, Star: 1, Level: 20 - i }) }));
  // Both team lists start out empty, which makes the save below the first one. The object is kept
  // in `legion`, so the assertions read what the save wrote into it.
  const legion = (data().pvpData.pvpLegionTeamInfo = S2C_GetLegion.create());
  mockServer(({ DefendTeamList }, answer) => answer({ DefendTeamList }));
  const { ui } = showUI(UI_阵容多组, FormationType.军团防守阵容);
  ui.auto.click();
  parts(ui.teams.children[0]!).down.click();
  ui.confirm.click();
  // The pets are dealt out by falling level, A to G, over three teams: ADG, BE and CF. Moving the
  // first team down puts BE ahead of ADG.
  const guids = (teams: readonly LegionTeam[]) => teams.map((team) => team.PetIdList.join('')), expected = ['BE', 'ADG', 'CF'];
  expect([guids(legion.DefendTeamList), guids(legion.LastAtkTeamList)]).toEqual([expected, expected]);
});

test('the battle history shows the attacker on the left, whoever has won', () => {
  // `IsWin` is true in both records, so only `StartAtk` can account for the swapped names.
  const record = (fields: Init<BattleRecordSimpleData>) => ({ EnemyInfo: { PlayerName: '阿风' }, ...fields }), List = [record({ StartAtk: 'me', IsWin: true }), record({ StartAtk: '7', IsWin: true })];
  const { items } = showUI(UI_对战记录, BattleType.竞技场, S2C_GetBattleRecord.create({ List })).ui;
  expect(items.children.map((row) => [parts(row).player1.text, parts(row).player2.text])).toEqual([['小满', '阿风'], ['阿风', '小满']]);
});
