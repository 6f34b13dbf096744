import { afterAll, beforeAll, expect, test } from 'vitest';
import { addPet, newPet } from '../../server/character/pets.ts';
import { Game } from '../play.ts';

const NAME = '阿斗';
let game: Game;
beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('arena', NAME);
  game.order(NAME, 'passStage', 900720);
  // Opponents are as strong as the player's current team. These pets are far stronger.
  const { world } = game.server, me = [...world.online.values()][0]!;
  for (let i = 0; i < 6; i++) addPet(me, newPet(world, 101001, { Level: 60 }));
});
afterAll(() => game.close());

/** Skips the fight and closes its result. */
async function fightOut(): Promise<void> {
  await game.tap('UI_战斗_玩法/btn_break');
  await game.sees('UI_战斗_结算/confirm');
  await game.dismiss('UI_战斗_结算/confirm');
}
/** Name of an opponent in the legion arena who hasn't been beaten yet. */
const opponent = () => game.page.evaluate<string>('probe.state().pvpData.pvpLegionTeamInfo.EnemyList.find((enemy) => !enemy.IsWin).PlayerInfo.PlayerName');
const league = () => game.page.evaluate<{ PVPScore: number; EnemyList: { IsWin: number }[] }>('probe.state().pvpData.pvpLeagueInfo');

test('after a league fight the league shows the new score and marks the opponent as beaten', async () => {
  await game.ask('open', 'UI_新竞技场_主界面');
  await game.leads('UI_新竞技场_主界面/pvp', 'UI_新竞技场_联赛/p1');
  await game.tap('UI_新竞技场_联赛/p1');
  await game.tap('UI_弹框/btn_yes');
  await game.tap('一键上阵');
  await game.leads('保存阵容', 'UI_新竞技场_联赛/p1');
  await game.tap('UI_新竞技场_联赛/p1');
  await game.tap('UI_挑战阵容2/fight');
  await game.tap('一键上阵');
  await game.tap('开始战斗');
  await fightOut();
  await game.sees('已战胜');
  const { PVPScore, EnemyList } = await league();
  expect([PVPScore > 0, EnemyList[0]!.IsWin]).toEqual([true, 1]);
  expect(await game.ask('music')).toContain('daoguan');
});

test('a legion battle consists of three fights, after which the legion window returns and offers a replay', async () => {
  await game.leads('UI_新竞技场_联赛/btn_close', 'UI_新竞技场_主界面/legion');
  await game.leads('UI_新竞技场_主界面/legion', 'UI_新竞技场_军团/pvp_defend');
  await game.leads('UI_新竞技场_军团/pvp_defend', 'UI_阵容多组/auto');
  await game.tap('UI_阵容多组/auto');
  await game.tap('UI_阵容多组/confirm');
  await game.leads('txt_playerName', 'UI_阵容多组对手/atkTeam');
  await game.leads('UI_阵容多组对手/atkTeam', 'UI_阵容多组/auto');
  await game.tap('UI_阵容多组/auto');
  await game.leads('UI_阵容多组/confirm', 'UI_阵容多组对手/confirm');
  await game.tap('UI_阵容多组对手/confirm');
  for (let i = 0; i < 3; i++) await fightOut();
  await game.leads('UI_新竞技场_军团/pvp_record', '查看');
  await game.leads('查看', '回放');
  await game.tap('回放');
  await fightOut();
  await game.sees('查看');
  expect(game.errors).toEqual([]);
});

test('reloading the page during a series of fights continues the series', async () => {
  await game.leads('UI_对战记录/frame/closeButton', 'txt_playerName');
  await game.leads(await opponent(), 'UI_阵容多组对手/confirm');
  await game.tap('UI_阵容多组对手/confirm');
  await game.sees('UI_战斗_玩法/btn_break');
  await game.open();
  await game.enter('arena', NAME, ['', 'BattleScene']);
  for (let i = 0; i < 3; i++) await fightOut();
  await game.goTo('btn_tomaincity', 'HomeScene');
  expect(game.errors).toEqual([]);
});

test('an attack on the player is listed in the battle records, and a new season starts in the open league', async () => {
  game.order(NAME, 'attack');
  await game.ask('open', 'UI_新竞技场_联赛');
  await game.leads('UI_新竞技场_联赛/pvp_record', 'UI_对战记录/items');
  await game.sees('进攻胜利');
  await game.page.waitForFunction("probe.texts().some((text) => text.startsWith('防守'))");
  await game.leads('UI_对战记录/frame/closeButton', 'UI_新竞技场_联赛/btn_close');
  game.order(NAME, 'jump', 86_400 * 15);
  await game.page.waitForFunction('probe.state().pvpData.pvpLeagueInfo.SeasonCount === 2');
});
