/*
 * Plays two pages against one server, from an invitation until the match is over. The setup gives
 * both players progress, pets and each other as friend, so that the test can start at the arena.
 * Then the leader creates the team and fights, while the friend joins, sees the result arrive and
 * takes a reward. Clock jumps on `first.server` reach both players.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { load, getSocialState } from '../../server/modules/social/friends.ts';
import { addPet, newPet } from '../../server/character/pets.ts';
import { Game } from '../play.ts';

const [FIRST_NAME, SECOND_NAME] = ['小满', '小月'];
let first: Game, second: Game;
beforeAll(async () => {
  first = await Game.start();
  second = await first.addPlayer();
  await Promise.all([[first, 'man', FIRST_NAME], [second, 'moon', SECOND_NAME]].map(async ([game, account, name]) => {
    await (game as Game).open();
    await (game as Game).enter(account as string, name as string);
    first.runCommand(name as string, 'passStage', 900720);
  }));
  const { world } = first.server;
  for (const me of world.online.values()) for (let i = 0; i < 3; i++) addPet(me, newPet(world, 101001, { Level: 60 }));
  const players = [...world.online.values()];
  for (const me of players) {
    // Everyone but the player: with two online, each list holds just the other's id.
    getSocialState(me).friends = players.flatMap((who) => (who === me ? [] : who.id));
    load(me);
  }
});
afterAll(() => first.close());

/**
 * Saves a line-up and leaves the page where `team_create` is on screen. The test runs this for
 * both pages first, because the leader's next tap is on that button.
 */
async function choosePets(game: Game): Promise<void> {
  // The arena is locked until the page has received the player's progress.
  await expect.poll(async () => {
    await game.page.evaluate('probe.ui.Open竞技场(2)');
    // Opening it again before the response has arrived would open it twice.
    await game.waitForIdle();
    return game.probe('find', 'team_setup0');
  }, { interval: 500 }).not.toBeNull();
  await game.tapUntil('team_setup0', '一键上阵');
  await game.tap('一键上阵');
  await game.tapUntil('保存阵容', 'team_create');
}

test("a friend joins a team by invitation and a bot through the chat, and the leader's fights count for both", async () => {
  await Promise.all([choosePets(first), choosePets(second)]);
  await first.tapUntil('team_create', 'inputName');
  await first.typeText('inputName', 'Sun[b]');
  await first.tapUntil('create', 'teamAdd');
  await first.tapUntil('teamAdd', 'UI_军团_招募/world');
  await first.tap('UI_军团_招募/players//add');
  await second.waitFor('team_request/redPoint/dot');
  await second.tapUntil('team_request', '收到的邀请');
  await second.tap('UI_通用_邀请列表/players//confirm');
  await second.tap('UI_通用_邀请列表/frame/closeButton');
  await second.waitFor('离开队伍');
  // Set before the call in the chat, so that chance doesn't vary what follows.
  first.server.world.options.random = () => 0.5;
  await first.tap('UI_军团_招募/world');
  await first.tap('UI_军团_招募/frame/closeButton');
  first.server.world.jump(5);
  await first.tapUntil('team_start', 'team_fights');
  await second.waitFor('team_fights');
  await first.picture('team-up');

  await first.tapUntil('fight', 'UI_阵容多组挑战/confirm');
  await first.tap('UI_阵容多组挑战/confirm');
  for (let i = 0; i < 3; i++) await first.skipFight();
  await first.waitFor('team_fights');
  // Three fights were skipped but one battle is counted, and it counts for the friend too, whose
  // page fought none.
  for (const game of [first, second]) await expect.poll(() => game.page.evaluate('probe.state().pvpData.pvpTeamInfo.BattleTimes')).toBe(1);
  // The brackets must arrive on the friend's screen as typed.
  expect(await second.getAllTexts()).toContain('Sun[b]');
  await second.tapUntil('btn_reward', '领取');
  await second.tap('领取');
  await second.dismiss('UI_通用_滚动获得物品/confirm');

  // The match ends with its day. No new login is needed to see it.
  first.server.world.jump(86_400);
  for (const game of [first, second]) await game.waitFor('team_create');
  expect([...first.errors, ...second.errors]).toEqual([]);
});
