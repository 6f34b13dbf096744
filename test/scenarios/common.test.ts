/*
 * Tries the shared windows and components one by one, mostly by creating them through the page's
 * probe instead of playing up to the point where they appear. Components are kept in the page as
 * the global `it`, so later steps of a test can call them again. The tests share one player, and
 * the last one raises that player's level. The short waits before pictures let animations run on.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { Game } from '../play.ts';

let game: Game;
beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('common', '小满');
});
afterAll(() => game.close());

/**
 * The `void` drops the value of the code, so the browser doesn't have to hand a whole component
 * back to the test. The parentheses let several expressions be joined by commas.
 */
const run = (code: string) => game.page.evaluate(`void (${code})`);
/** Shows a component above everything else and runs the code `fill`, which can use it as `it`. */
const showComponent = (address: string, fill: string) => run(`globalThis.it = probe.showComponent('${address}'), ${fill}`);

test('two windows of one queue: the second hides the first, which comes back when it closes', async () => {
  // Both windows name the same queue, '图鉴', which is what makes the second one replace the first
  // instead of lying on top of it.
  await game.probe('queue', 'UI_通用_获取途径', '图鉴', 204007);
  await game.waitFor('UI_通用_获取途径');
  await game.picture('ways');
  await game.probe('queue', 'UI_通用_精灵属性克制关系', '图鉴');
  await game.waitUntilGone('UI_通用_获取途径');
  await game.picture('types');
  await game.tap('UI_通用_精灵属性克制关系/btn_close');
  // A tap on the window itself leaves it open.
  await game.tap('UI_通用_获取途径/frame/title');
  await game.tap('UI_通用_获取途径/frame/closeButton');
  await game.waitUntilGone('UI_通用_获取途径');
  expect(await game.probe('windows')).toContain('UI_主城_主界面');
});

test('rewards are listed, then fly to gold, crystals and bag', async () => {
  // The callback sets a global, which later proves that the caller was told to go on after the
  // confirmation.
  await run("probe.ui.showRewardItemsPopup([{ ItemId: 1, ItemNum: 500 }, { ItemId: 2, ItemNum: 20 }, { ItemId: 204007, ItemNum: 3 }], () => (globalThis.wentOn = true))");
  await game.waitFor('UI_通用_滚动获得物品/confirm');
  await game.page.waitForTimeout(600);
  await game.picture('rewards');
  await game.tap('UI_通用_滚动获得物品/confirm');
  await game.waitFor('+500');
  await game.page.waitForTimeout(500);
  await game.picture('flight');
  expect(await game.page.evaluate('wentOn')).toBe(true);
  await expect.poll(() => game.probe('windows')).not.toContain('UI_通用_获得物品动效');
});

test('the amount chooser counts in its steps and stops at its maximum', async () => {
  await showComponent('通用/通用_extension_选定数量', 'it.init(25, 1, 1, 10)');
  // With a maximum of 25 and a large step of 10, the count goes 2, 12, 22. Another large step
  // would give 32, so it stays at 22 and isn't cut to 25. After btn_max, a further btn_add leaves
  // 25 unchanged.
  for (const [button, count] of [['btn_add', '2'], ['btn_add02', '12'], ['btn_add02', '22'], ['btn_add02', '22'], ['btn_max', '25'], ['btn_add', '25'], ['btn_subtract', '24']] as const) {
    await game.tap(button);
    expect(await game.probe('texts')).toContain(count);
  }
  await game.picture('chooser');
});

test('a cost changes its colour when the player has too little', async () => {
  const color = () => game.page.evaluate('it.getChild("title").color');
  // The check relies on the player holding exactly 20000 of item 1: this cost can just be paid,
  // and one more can't.
  await showComponent('通用/通用_消耗道具', 'it.init({ id: 1, num: 20000 })');
  const enough = await color();
  await run('it.init({ id: 1, num: 20001 })');
  expect(await color()).not.toBe(enough);
  await game.picture('cost');
});

test('a stage shows a shiny pet, then an ordinary one without its marks', async () => {
  // The returned pet is kept in a global because the second half of the test has to remove it
  // before the same stage is filled again.
  await showComponent('通用/通用_精灵舞台', 'globalThis.pet = it.initPetStageById(101040, false, true)');
  await game.waitFor('月影狐');
  await game.page.waitForTimeout(900);
  await game.picture('shiny');
  expect(await game.page.evaluate("it.getController('shiny').selectedIndex")).toBe(1);
  await run("pet.disponse(), it.initPetStageById(101032)");
  // The stage is reused, so the mark of the shiny pet must be reset by the second call and not
  // merely be absent from a new component.
  expect(await game.page.evaluate("it.getController('shiny').selectedIndex")).toBe(0);
});

test("a tap on a portrait opens the player's profile and team; from there they can be praised and befriended", async () => {
  // A character without an account belongs to nobody who logs in, so the test can rename it
  // freely.
  const [id, { player }] = Object.entries(game.server.world.state.characters).findLast(([, c]) => !c.account)!;
  // The name contains markup on purpose: it must appear letter by letter, both on the portrait and
  // in the profile.
  player.Name = '<b>露</b>';
  // The data becomes part of code that the page evaluates, and JSON.stringify keeps quotes in a
  // name from breaking it.
  await showComponent('通用/通用_人物头像_方形名字', `it.RefreshByNetPlayer(${JSON.stringify({ Id: id, Name: player.Name, Level: player.Level, Sex: 1, RealSvrId: 1 })})`);
  await game.waitFor('<b>露</b>');
  await game.picture('head');
  await game.tap('<b>露</b>');
  await game.waitFor('UI_好友_查看他人信息/btn_add');
  // The portrait lies above everything else and shows the same name, so it is removed before the
  // profile is examined.
  await run('it.dispose()');
  await game.picture('card');
  expect(await game.probe('text', 'UI_好友_查看他人信息/head/txt_playerName')).toBe('<b>露</b>');
  const team = await Promise.all(player.BattlePetList.map((_, i) => game.probe('text', `UI_好友_查看他人信息/team/n${i + 1}/txt_lv`)));
  expect(team).toHaveLength(6);
  // A missing text is read as null, so this fails if one of the six places in the team is empty.
  expect(team).not.toContain(null);

  const praises = player.PraiseCount;
  await game.tap('btn_zan');
  await expect.poll(() => game.probe('text', 'btn_zan')).toBe(String(praises + 1));
  await game.tap('btn_add');
  await game.waitFor('已申请');
  await game.waitFor('UI_好友_查看他人信息/btn_del');
  await game.tap('UI_好友_查看他人信息/btn_chat');
  await game.waitFor('UI_私聊_主界面');
  await game.dismiss('closeButton');
  await game.waitUntilGone('UI_好友_查看他人信息');
});

test('a new level is announced with its rewards, and the top bar shows it only after that window closes', async () => {
  const level = 'PlayerInfo/label_lv';
  game.runCommand('小满', 'level', 3);
  await game.waitFor('UI_通用_升级奖励/confirm');
  // The server has raised the level already, but the bar must keep the old one until the window is
  // closed.
  expect(await game.probe('text', level)).toBe('1');
  await game.page.waitForTimeout(1500);
  await game.picture('level');
  await game.tap('UI_通用_升级奖励/confirm');
  await expect.poll(() => game.probe('text', level)).toBe('3');

  await game.tap('PlayerInfo/label_playerIcon');
  await game.waitFor('玩家信息_主界面/frame/closeButton');
  await game.picture('profile');
  expect(await game.probe('texts')).toContain('3服-晨露镇');
  expect(game.errors).toEqual([]);
});
