/*
 * Taps through the game at random for a set time and looks for faults on both sides. Each round
 * goes to one destination, makes up to 30 random moves there, compares the client's state with the
 * server's and then backs out of the open windows. The server's objects are reachable in this
 * process, so its state, handlers and payments are read directly, while the client is read through
 * the page. Everything suspicious goes to `report`, which shares the trace of taps with `press`
 * and decides the exit code through the kinds it has collected.
 */
import { join } from 'node:path';
import * as proto from '@proto';
import { amount, spendingListeners } from '../server/character/bag.ts';
import { createSeededRandom } from '../server/dice.ts';
import { setup } from '../test/page.ts';
import { Game } from '../test/play.ts';
import { ROOT } from './content/step.ts';

/**
 * `npm run monkey [minutes] [seed] [windows]` plays at random: single and double taps, two taps at once,
 * and lost connections with and without a pending response. Each fault is printed with the taps before it. `windows`: only these are opened.
 */
const [minutes = '5', seed = '1', ...wanted] = process.argv.slice(2), PLAYER_NAME = '猴子';
/**
 * Names that begin with `UI_` are opened directly as windows. The others are buttons, which are
 * tapped if they can be found on the current screen.
 */
const DESTINATIONS = wanted.length ? wanted : [
  'UI_新竞技场_联赛', 'UI_新竞技场_军团', 'UI_新竞技场_组队', 'UI_好友_主界面', 'UI_邮箱_主界面', 'UI_商店_主界面', 'UI_任务_主界面', 'UI_爬塔_主界面', 'UI_种植园_主界面', 'UI_寻宝队_主界面', 'UI_活动中心_主界面', 'UI_扭蛋机_主界面',
  'btn_tobag', 'btn_tocatch', 'btn_tofight', 'btn_togym', 'btn_tomaincity',
];
/** Modes whose state is compared. Key: path of the client's state. Value: request that reads the same state from the server. */
const COMPARED_STATES = {
  'pvpData.pvpLeagueInfo': 'GetPVPLeague', 'pvpData.pvpLegionTeamInfo': 'GetLegion', 'pvpData.pvpTeamInfo': 'GetTeamUpBattle', 'searchData.taskData': 'GetTreasureHunt',
  'skyTowerData.skyTowerInfo': 'GetSkyTower', 'expeditionData.expeditionInfo': 'GetExpedition', 'farmData.data': 'GetPlantation', 'helpPetData.friendHelpInfo': 'GetHelpPet',
};
/**
 * Fields that aren't compared: the client loads them again whenever it shows them (the player's own frame it always knows), their order doesn't matter,
 * or they are decided only when a plant is ripe.
 */
const IGNORED_FIELDS = /^(Code|Rank|CurRank|JoinPlayerCount|TotalRewardCount|HeadBorderId|List|HelpPetList|TodayUseHelpPetIdList|UseFriendBy\w+Count|(Min)?MatureFruit(Id|Count))$/;
/** Whether the client gets the data as the server has it. Some habits of other servers change it (see `test/odd-server.ts`). */
const isDataUnchanged = !/newer|none|plain|endless|order|clock/.test(process.env.ODD ?? '');
const COMPARED_ITEM_IDS = [1, 2, 4, 6, 7, 8, 11, 14, 16, 17, 18, 21, 31, 34, 35, 201001, 204007];
const WAIT_WINDOWS = ['UI_等待菊花', 'UI_切换场景加载'], QUIT_BUTTON_PATTERN = /btn_quit|btn_exitgame|btn_logout/, BACK_BUTTON_PATTERN = /(closeButton|btn_close|btn_back|btn_return|back|return|confirm|btn_no|btn_yes|btn_break)$/;

/**
 * A seed repeats the same series of random numbers, but the run can still differ, since the
 * choices also depend on timing and on what the page shows.
 */
const random = createSeededRandom(Number(seed));
/**
 * The list must have an entry: for an empty one the index is 0 and the result is `undefined`,
 * whatever the type says.
 */
const pickRandom = <T>(all: readonly T[]): T => all[Math.floor(random() * all.length)]!;

const trace: string[] = [], reportedKinds = new Set<string>();
/**
 * Prints a fault only the first time its kind occurs. Digits are replaced before the comparison,
 * so `item 4: client 5, server 6` and `item 7: client 1, server 2` are both `item #: client #,
 * server #`, and the second is dropped.
 */
function report(what: string): void {
  const kind = what.replace(/\d+/g, '#').slice(0, 120);
  if (reportedKinds.has(kind)) return;
  reportedKinds.add(kind);
  console.log(`\n${what.slice(0, 800)}\n  ${trace.slice(-15).join('\n  ')}`);
}
console.error = (...words: unknown[]) => report(`server: ${words.map((word) => (word instanceof Error ? word.stack : String(word))).join(' ')}`);

const removePage = await setup(), game = await Game.start(), { world } = game.server, { page } = game;
const getCharacter = () => [...world.online.values()][0];
const payments: { item: number; count: number; at: number }[] = [];
// The check comes before the push, or each payment would match itself. With 100 of item 1 paid at
// 0 ms, the same payment at 200 ms is reported, but one at 300 ms isn't.
spendingListeners.push((_, item, count) => {
  if (payments.some((other) => other.item === item && other.count === count && Date.now() - other.at < 250)) report(`paid twice: ${count} of ${item}`);
  payments.push({ item, count, at: Date.now() });
});

/**
 * A timeout is reported instead of thrown, so the run goes on with the spinner still there.
 */
async function waitForIdle(): Promise<void> {
  await page.waitForFunction(`!probe.windows().some((name) => ${JSON.stringify(WAIT_WINDOWS)}.includes(name))`, undefined, { timeout: 30_000 }).catch(() => report('the spinner is still shown after 30 seconds'));
}
async function press(tap: { name: string; x: number; y: number }, note = ''): Promise<void> {
  // Recorded before the click, so that a fault caused by this tap already has it in its trace.
  trace.push(`${note}${tap.name}`);
  await page.mouse.click(tap.x, tap.y);
}
/** Cuts the connection. `silent`: something to tap first. The server handles that tap, but its response is lost. */
async function cutConnection(silent?: { name: string; x: number; y: number }): Promise<void> {
  const link = getCharacter()?.link;
  if (!link) return;
  if (silent) {
    // Replaces `send` on this one link, which is closed below. The pause after the tap gives the
    // server time to handle it before the cut.
    Object.assign(link, { send() {} });
    await press(silent, 'unanswered: ');
    await page.waitForTimeout(250);
  }
  trace.push('cut');
  link.close(true);
  await waitForIdle();
}

/**
 * Walks along the server's fields, so extra fields of a client object go unnoticed, while lists
 * must have equal lengths. Empty simple values count as equal: a missing field on the client
 * matches 0, `false` or an empty text on the server.
 */
function findDifferences(client: any, server: any, path: string): string[] {
  if (!client || !server || typeof server !== 'object') return (client || 0) === (server || 0) ? [] : [`${path}: client ${client}, server ${server}`];
  if (Array.isArray(server) && server.length !== client.length) return [`${path}: client has ${client.length}, server ${server.length}`];
  return Object.keys(server).filter((key) => !IGNORED_FIELDS.test(key)).flatMap((key) => findDifferences(client[key], server[key], `${path}.${key}`));
}
async function compareStates(): Promise<void> {
  await waitForIdle();
  // Leaves the client time to take in late messages, which would otherwise show up as differences.
  await page.waitForTimeout(800);
  const who = getCharacter(), messages = proto as unknown as Record<string, proto.MessageType<any>>;
  if (!who) return report('the player is no longer logged in');
  const owned = await page.evaluate<number[]>(`[${COMPARED_ITEM_IDS}].map((id) => probe.state().bagData.getItemAmount(id))`);
  COMPARED_ITEM_IDS.forEach((id, i) => owned[i] === amount(who, id) || report(`item ${id}: client ${owned[i]}, server ${amount(who, id)}`));
  for (const [path, name] of isDataUnchanged ? Object.entries(COMPARED_STATES) : []) {
    // `?? null` makes state that isn't there arrive as the text `null`, and such a mode is skipped
    // below.
    const client = await page.evaluate<string>(`JSON.stringify(probe.state().${path} ?? null)`);
    const handlers = world.modules.find((m) => m.handlers && `C2S_${name}` in m.handlers)!.handlers as Record<string, (who: unknown, request: object) => object>;
    // Calls the handler without the network, then encodes and decodes its answer, so that it takes
    // the form a received message would have.
    const type = messages[`S2C_${name}`]!, answer = type.decode(type.encode(type.create(handlers[`C2S_${name}`]!(who, messages[`C2S_${name}`]!.create()))));
    if (client !== 'null') findDifferences(JSON.parse(client), JSON.parse(JSON.stringify(answer)), path).slice(0, 3).forEach(report);
  }
}

await game.open();
await game.enter('monkey', PLAYER_NAME);
game.runCommand(PLAYER_NAME, 'passStage', 900720);
game.runCommand(PLAYER_NAME, 'level', 45);
for (const id of COMPARED_ITEM_IDS) game.runCommand(PLAYER_NAME, 'give', id, 5000);
// Enters again after the commands, so that the client starts from the state they have left on the
// server.
await game.open();
await game.enter('monkey', PLAYER_NAME);
// The time is checked only between rounds, so the last round is finished even when the time is up.
for (const until = Date.now() + Number(minutes) * 60_000; Date.now() < until; ) {
  const goal = pickRandom(DESTINATIONS), tab = (await game.probe('taps')).find(({ name }) => name.endsWith(goal));
  trace.push(`-- ${goal}`);
  if (goal.startsWith('UI_')) await game.probe('open', goal);
  else if (tab) await press(tab);
  for (let i = 0; i < 30; i++) {
    await waitForIdle();
    // The last entry is taken as the topmost. If it is `/UI_A/frame/btn_ok`, `top` is `UI_A` and
    // `near` holds the taps whose names begin with `/UI_A/`.
    const taps = (await game.probe('taps')).filter(({ name }) => !QUIT_BUTTON_PATTERN.test(name)), top = taps.at(-1)?.name.split('/')[1], near = taps.filter(({ name }) => name.startsWith(`/${top}/`));
    if (!taps.length) continue;
    // 85% of the taps stay in the topmost window. The single draw `way` chooses what happens:
    // below 0.03 a cut with a lost response, below 0.05 a plain cut, otherwise a tap.
    const tap = pickRandom(random() < 0.85 ? near : taps), way = random();
    if (way < 0.03) await cutConnection(tap);
    else if (way < 0.05) await cutConnection();
    else await press(tap);
    // Because `way` is used again, a second tap never follows a cut. Above 0.85 it repeats the
    // same spot, and from 0.7 to 0.85 it takes another one in the window. There is no wait in
    // between.
    if (way > 0.7) await press(way > 0.85 ? tap : pickRandom(near), 'at once: ');
    await page.waitForTimeout(random() * 400);
  }
  // `splice` empties the list, so the next round starts without old errors. Connection errors are
  // left out because the cuts cause them.
  for (const error of game.errors.splice(0)) if (!/网络断开|ERR_|WebSocket/.test(error)) report(`page: ${error}`);
  await compareStates();
  for (let i = 0; i < 8; i++) {
    const ways = (await game.probe('taps')).filter(({ name }) => BACK_BUTTON_PATTERN.test(name));
    // Taking the last match closes the upper windows first.
    if (ways.length) await press(ways.at(-1)!, 'back: ');
    await page.waitForTimeout(300);
  }
}
await page.screenshot({ path: join(ROOT, 'build/monkey.png') });
console.log(`\n${trace.length} steps, ${reportedKinds.size} faults found`);
await game.close();
removePage();
// The count is of kinds, not of single occurrences, and one kind is enough for exit code 1.
process.exit(reportedKinds.size ? 1 : 0);
