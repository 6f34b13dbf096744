/*
 * Drives the game in a browser page through the steps of the command line and leaves pictures of
 * the result. Each argument becomes a verb and a text, and the verbs are checked against the table
 * of handlers before the page is set up. Settings that the start depends on are picked out of the
 * whole list first, then the handlers run one after another on the shared `game`. A failing step
 * ends the run with a picture of the screen, and the cleanup follows in either case.
 */
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { setup } from '../test/page.ts';
import { Game } from '../test/play.ts';
import { ROOT } from './content/step.ts';

const PHONE_SIZES = [[360, 640], [390, 844], [430, 932], [640, 1136]] as const;
const USAGE = `npm run look -- STEP…

Enters the game as a new player, runs the steps in order and saves screenshots in build/look. The player starts in the city.

  command:level,40              runs an operator command of the server. This one sets the player's level
  command:fight,9,40,3,101032   starts a battle: its kind (a BattleType), level of the pets, pets per team, species that lead your own team.
                                Add wait:UI_战斗_玩法 to wait until the battle is shown
  tap:btn_mail                  taps the topmost object with this name, path or text
  go:btn_tofight,BattleScene    taps this button of the menu bar and waits for the scene
  house:btn_shop                moves the view of the city to the house with this button
  open:UI_邮箱_主界面,1          opens a window with these arguments
  wheel:400                     turns the mouse wheel over the middle of the screen
  run:probe.windows()           runs JavaScript in the page, and prints the result
  wait:500                      waits for this many milliseconds
  wait:UI_邮箱_主界面            waits until something with this name, path or text is visible
  save:mail                     saves screenshots at four phone sizes, as mail-….png. If the last step saves nothing, last-….png are added
  shot:flash                    saves one screenshot at once, for things that disappear quickly

These steps count from the start, wherever you write them:

  guide:new                     runs the newcomer's guide. The player starts on the main line, because the city is still locked
  edition:review                shows the edition that app stores' reviewers see

PELLORIN_SERVER=https://… and LOGIN_SIGN_WORD=… in the environment show a server of your own. The player then starts on the main line.
The steps command, guide and edition work only with the sample server.`;

/**
 * Splits at the first colon only, so `run:a ? b : c` keeps its later colon. Without a colon
 * `indexOf` gives -1 and the slice starts at 0: a bare `save` becomes `['save', 'save']` and
 * writes `save-360x640.png` and the other sizes.
 */
const steps = process.argv.slice(2).map((step) => [step.split(':', 1)[0]!, step.slice(step.indexOf(':') + 1)] as const);
if (!steps.length) {
  console.log(USAGE);
  process.exit(1);
}
if (!['save', 'shot'].includes(steps.at(-1)![0])) steps.push(['save', 'last']);

const PLAYER_NAME = '小满';
const pictureFolder = join(ROOT, 'build/look');
mkdirSync(pictureFolder, { recursive: true });
/** Splits a list of arguments and converts those that are numbers. */
const parseArgs = (text: string) => text.split(',').map((word) => (word === '' || Number.isNaN(Number(word)) ? word : Number(word)));

/**
 * The handlers use `game`, which is declared further down, so none of them may be called before
 * `Game.start` has returned.
 */
const stepHandlers: Record<string, (what: string) => unknown> = {
  // `edition` and `guide` are read from the list before the page opens, so nothing is left to do
  // when their turn comes. They need an entry here to pass the check for unknown steps.
  edition: () => undefined,
  guide: () => undefined,
  command(what) {
    const [name, ...values] = parseArgs(what);
    game.runCommand(PLAYER_NAME, String(name), ...values);
  },
  tap: (what) => game.tap(what),
  async go(what) {
    const [tab, scene] = what.split(',');
    await game.goTo(tab!, scene!);
  },
  house: (button) => game.probe('toHouse', button),
  async open(what) {
    const [name, ...values] = parseArgs(what);
    await game.probe('open', String(name), ...values);
    await game.waitFor(String(name));
    await game.page.waitForTimeout(600);
  },
  async wheel(by) {
    const { width, height } = game.page.viewportSize()!;
    // The wheel event goes to whatever lies under the pointer, so the pointer has to be moved
    // first.
    await game.page.mouse.move(width / 2, height / 2);
    await game.page.mouse.wheel(0, Number(by));
    await game.page.waitForTimeout(500);
  },
  async run(code) {
    // The text is placed inside `String(…)`, so it must be an expression, not a statement. A
    // promise isn't awaited but printed as `[object Promise]`.
    const result = await game.page.evaluate<string>(`String(${code})`);
    if (result !== 'undefined') console.log(result);
  },
  // `wait:0` looks for something called 0, because zero is falsy.
  wait: (what) => (Number(what) ? game.page.waitForTimeout(Number(what)) : game.waitFor(what)),
  async shot(name) {
    const path = join(pictureFolder, `${name}.png`);
    await game.page.screenshot({ path });
    console.log(path);
  },
  async save(name) {
    for (const [width, height] of PHONE_SIZES) {
      // The last size stays in force, so steps after a `save` continue at 640 by 1136.
      await game.page.setViewportSize({ width, height });
      await game.page.waitForTimeout(250);
      const path = join(pictureFolder, `${name}-${width}x${height}.png`);
      await game.page.screenshot({ path });
      console.log(path);
    }
  },
};
/**
 * `Object.hasOwn` keeps inherited names such as `toString` from passing as steps.
 */
const unknown = steps.find(([verb]) => !Object.hasOwn(stepHandlers, verb));
if (unknown) {
  console.error(`There is no step "${unknown[0]}".\n\n${USAGE}`);
  process.exit(1);
}

const removePage = await setup();
const serverAddress = process.env.PELLORIN_SERVER, guide = steps.some(([verb]) => verb === 'guide');
const game = await Game.start({ at: serverAddress, guide });

try {
  game.server.world.state.review = steps.some(([verb, what]) => verb === 'edition' && what === 'review');
  await game.open();
  // While the guide runs, the city is still locked.
  await game.enter('look', PLAYER_NAME, serverAddress || guide ? ['', 'BattleScene'] : undefined);
  for (const [verb, what] of steps) await stepHandlers[verb]!(what);
} catch (fault) {
  // The picture must be taken here, because the `finally` block closes the game. Setting
  // `exitCode` instead of calling `process.exit` lets that block run.
  const path = join(pictureFolder, 'fault.png');
  await game.page.screenshot({ path });
  console.error(`${String(fault)}\nThe screen at that moment: ${path}`);
  process.exitCode = 1;
} finally {
  for (const line of game.server.world.recentRefusals) console.log(`[server] ${line}`);
  for (const line of new Set(game.errors)) console.error(`[page] ${line}`);
  // Errors in the page fail the run even if all steps succeeded, whereas refusals by the server
  // are only printed.
  if (game.errors.length) process.exitCode = 1;
  await game.close();
  removePage();
}
