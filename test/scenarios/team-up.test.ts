import { afterAll, beforeAll, expect, test } from 'vitest';
import { load, ties } from '../../server/modules/social/friends.ts';
import { addPet, newPet } from '../../server/character/pets.ts';
import { Game } from '../play.ts';

const [MAN, MOON] = ['小满', '小月'];
let man: Game, moon: Game;
beforeAll(async () => {
  man = await Game.start();
  moon = await man.another();
  await Promise.all([[man, 'man', MAN], [moon, 'moon', MOON]].map(async ([game, account, name]) => {
    await (game as Game).open();
    await (game as Game).enter(account as string, name as string);
    man.order(name as string, 'passStage', 900720);
  }));
  const { world } = man.server;
  for (const me of world.online.values()) for (let i = 0; i < 3; i++) addPet(me, newPet(world, 101001, { Level: 60 }));
  const players = [...world.online.values()];
  for (const me of players) {
    ties(me).friends = players.flatMap((who) => (who === me ? [] : who.id));
    load(me);
  }
});
afterAll(() => man.close());

const texts = async (game: Game) => (await game.ask('texts')).join('|');
async function choosePets(game: Game): Promise<void> {
  // The arena is locked until the page has received the player's progress.
  await expect.poll(async () => {
    await game.page.evaluate('probe.ui.Open竞技场(2)');
    return game.ask('find', 'team_setup0');
  }, { interval: 500 }).not.toBeNull();
  await game.leads('team_setup0', '一键上阵');
  await game.tap('一键上阵');
  await game.leads('保存阵容', 'team_create');
}
async function fightOut(): Promise<void> {
  await man.tap('UI_战斗_玩法/btn_break');
  await man.dismiss('UI_战斗_结算/confirm', 20_000);
}

test("a friend joins a team by invitation and a bot through the chat, and the leader's fights count for both", async () => {
  await Promise.all([choosePets(man), choosePets(moon)]);
  await man.leads('team_create', 'inputName');
  await man.write('inputName', 'Sun[b]');
  await man.leads('create', 'teamAdd');
  await man.leads('teamAdd', 'UI_军团_招募/world');
  await man.tap('UI_军团_招募/players//add');
  await moon.sees('team_request/redPoint/dot');
  await moon.leads('team_request', '收到的邀请');
  await moon.tap('UI_通用_邀请列表/players//confirm');
  await moon.tap('UI_通用_邀请列表/frame/closeButton');
  await moon.sees('离开队伍');
  man.server.world.options.random = () => 0.5;
  await man.tap('UI_军团_招募/world');
  await man.tap('UI_军团_招募/frame/closeButton');
  man.server.world.jump(5);
  await man.leads('team_start', 'team_fights');
  await moon.sees('team_fights');
  await man.picture('team-up');

  await man.leads('fight', 'UI_阵容多组挑战/confirm');
  await man.tap('UI_阵容多组挑战/confirm');
  for (let i = 0; i < 3; i++) await fightOut();
  await man.sees('team_fights');
  for (const game of [man, moon]) await expect.poll(() => game.page.evaluate('probe.state().pvpData.pvpTeamInfo.BattleTimes')).toBe(1);
  expect(await texts(moon)).toContain('Sun[b]');
  await moon.leads('btn_reward', '领取');
  await moon.tap('领取');
  await moon.dismiss('UI_通用_滚动获得物品/confirm');

  // The match ends with its day. No new login is needed to see it.
  man.server.world.jump(86_400);
  for (const game of [man, moon]) await game.sees('team_create');
  expect([...man.errors, ...moon.errors]).toEqual([]);
});
