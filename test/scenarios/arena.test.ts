/*
 * Takes one player with a strong team through the league, the legion arena and a change of season.
 * Each test starts in the window or scene where the one before it stopped, so they depend on their
 * order. Fights are skipped instead of watched, and their results are read from texts on the
 * screen and from the page's `pvpData`.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { addPet, newPet } from '../../server/character/pets.ts';
import { Game } from '../play.ts';

const PLAYER_NAME = '阿斗';
let game: Game;
beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('arena', PLAYER_NAME);
  game.runCommand(PLAYER_NAME, 'passStage', 900720);
  // Opponents are as strong as the player's current team. These pets are far stronger.
  const { world } = game.server, me = [...world.online.values()][0]!;
  // Runs after the player has entered, since the character is taken from those online; this player
  // is the only one.
  for (let i = 0; i < 6; i++) addPet(me, newPet(world, 101001, { Level: 60 }));
});
afterAll(() => game.close());

/** Name of an opponent in the legion arena who hasn't been beaten yet. */
const getOpponentName = () => game.page.evaluate<string>('probe.state().pvpData.pvpLegionTeamInfo.EnemyList.find((enemy) => !enemy.IsWin).PlayerInfo.PlayerName');
/**
 * Has to be called again after a fight: `evaluate` returns a copy of the page's data, which
 * doesn't change later.
 */
const getLeague = () => game.page.evaluate<{ PVPScore: number; EnemyList: { IsWin: number }[] }>('probe.state().pvpData.pvpLeagueInfo');

test('after a league fight the league shows the new score and marks the opponent as beaten', async () => {
  await game.probe('open', 'UI_新竞技场_主界面');
  await game.tapUntil('UI_新竞技场_主界面/pvp', 'UI_新竞技场_联赛/p1');
  // Before a team has been saved, tapping the opponent brings up a question. Agreeing leads to the
  // formation window, and once the team is saved, the same opponent is tapped again to start the
  // real challenge.
  await game.tapUntil('UI_新竞技场_联赛/p1', 'UI_弹框/btn_yes');
  await game.tap('UI_弹框/btn_yes');
  await game.tap('一键上阵');
  await game.tapUntil('保存阵容', 'UI_新竞技场_联赛/p1');
  await game.tap('UI_新竞技场_联赛/p1');
  await game.tap('UI_挑战阵容2/fight');
  await game.tap('一键上阵');
  await game.tap('开始战斗');
  await game.skipFight();
  await game.waitFor('已战胜');
  const { PVPScore, EnemyList } = await getLeague();
  // The opponent tapped as `p1` is the first of the list. `IsWin` is a number, so a victory is 1
  // and not `true`.
  expect([PVPScore > 0, EnemyList[0]!.IsWin]).toEqual([true, 1]);
  expect(await game.probe('music')).toContain('daoguan');
});

test('a legion battle consists of three fights, after which the legion window returns and offers a replay', async () => {
  await game.tapUntil('UI_新竞技场_联赛/btn_close', 'UI_新竞技场_主界面/legion');
  await game.tapUntil('UI_新竞技场_主界面/legion', 'UI_新竞技场_军团/pvp_defend');
  // The defending teams are filled and confirmed first; only then is an opponent chosen and the
  // attacking teams set up.
  await game.tapUntil('UI_新竞技场_军团/pvp_defend', 'UI_阵容多组/auto');
  await game.tap('UI_阵容多组/auto');
  await game.tap('UI_阵容多组/confirm');
  await game.tapUntil('txt_playerName', 'UI_阵容多组对手/atkTeam');
  await game.tapUntil('UI_阵容多组对手/atkTeam', 'UI_阵容多组/auto');
  await game.tap('UI_阵容多组/auto');
  await game.tapUntil('UI_阵容多组/confirm', 'UI_阵容多组对手/confirm');
  await game.tap('UI_阵容多组对手/confirm');
  for (let i = 0; i < 3; i++) await game.skipFight();
  await game.tapUntil('UI_新竞技场_军团/pvp_record', '查看');
  await game.tapUntil('查看', '回放');
  await game.tap('回放');
  // The replay runs as a fight too and must be skipped before the list of records returns.
  await game.skipFight();
  await game.waitFor('查看');
  expect(game.errors).toEqual([]);
});

test('reloading the page during a series of fights continues the series', async () => {
  await game.tapUntil('UI_对战记录/frame/closeButton', 'txt_playerName');
  // The name comes from the page's data, because the battle before may have left beaten opponents
  // in the list.
  await game.tapUntil(await getOpponentName(), 'UI_阵容多组对手/confirm');
  await game.tap('UI_阵容多组对手/confirm');
  // The fight must be on the screen before the page reloads, otherwise the test wouldn't interrupt
  // a running series.
  await game.waitFor('UI_战斗_玩法/btn_break');
  await game.open();
  // The last argument names the battle scene, as the player returns to the fight and not to the
  // city.
  await game.enter('arena', PLAYER_NAME, ['', 'BattleScene']);
  // Still three fights, as the reload came before the first one had been skipped.
  for (let i = 0; i < 3; i++) await game.skipFight();
  await game.goTo('btn_tomaincity', 'HomeScene');
  expect(game.errors).toEqual([]);
});

test('an attack on the player is listed in the battle records, and a new season starts in the open league', async () => {
  game.runCommand(PLAYER_NAME, 'attack');
  await game.probe('open', 'UI_新竞技场_联赛');
  await game.tapUntil('UI_新竞技场_联赛/pvp_record', 'UI_对战记录/items');
  await game.waitFor('进攻胜利');
  await game.page.waitForFunction("probe.texts().some((text) => text.startsWith('防守'))");
  await game.tapUntil('UI_对战记录/frame/closeButton', 'UI_新竞技场_联赛/btn_close');
  // Fifteen days in seconds. The league window stays open during the jump, so the page has to take
  // over the new season without being opened again.
  game.runCommand(PLAYER_NAME, 'jump', 86_400 * 15);
  await game.page.waitForFunction('probe.state().pvpData.pvpLeagueInfo.SeasonCount === 2');
});
