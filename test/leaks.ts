import type { Game } from './play.ts';

/**
 * Listeners and timers that come and go by themselves: those of fights on the
 * road, which go on in the background, and of requests that wait for a response.
 */
const PASSES = /onAutoFinishMainTVFight|^Ask:/;
/**
 * Files that depend on whom the player happens to meet, and on their skills. Each of
 * these portraits, greetings, effects and sprite descriptions is loaded once and stays.
 */
const BY_CHANCE = /^res\/(sprites\/(pet|npc)|face)\/|^res\/bigpic\/font\/playerlink|^res\/sprites\/petgif\/.*json|^scene\/(particles|MeshScene_(Sky_e|UIE)ffect)\//;

const OBJECTS = ['one more object', 'one object less'];

/** Window in which a passing player greets. */
const GREETING = 'UI_随机玩家连线';
/** Window of tips, which disappear by themselves. */
const TIPS = 'UI_滚动提示';

interface Held {
  windows: string[];
  objects: number;
  files: string[];
  /** Listeners and timers, each with its owner. */
  callbacks: string[];
}

async function held(game: Game): Promise<Held> {
  await game.ask('close', GREETING);
  const { objects } = await game.ask('counts');
  const but = (list: string[], passing: RegExp) => list.filter((one) => !passing.test(one)).sort();
  return { windows: await game.ask('windows'), objects, files: but(await game.ask('files'), BY_CHANCE), callbacks: but(await game.ask('held'), PASSES) };
}

/** Number of frames in which closed windows fade out and are disposed of. They are counted because a busy machine may draw none for seconds. */
const FRAMES = 5;

/** Waits until responses have arrived and closed windows are gone, so that two looks in a row find the same. */
async function rests(game: Game): Promise<Held> {
  let last = '';
  for (let i = 0; i < 20; i++) {
    await game.page.waitForTimeout(700);
    for (let frame = 0; frame < FRAMES; frame++) await game.page.evaluate(() => new Promise(requestAnimationFrame));
    await game.rests();
    const now = await held(game), text = JSON.stringify(now);
    if (text === last && !now.windows.includes(TIPS)) return now;
    last = text;
  }
  return held(game);
}

const ROUNDS = 3;

/**
 * Returns how many windows, objects, files, listeners and timers are left over or missing after
 * `again`, and logs them. `first` runs before the count and loads what is loaded only once.
 */
export async function leaks(game: Game, first: () => Promise<void>, again: () => Promise<void>, { countObjects = true } = {}): Promise<number> {
  await first();
  let now = await rests(game), differ: string[] = [], grown = 0;
  for (let round = 0; round < ROUNDS; round++) {
    const before = now, lastTime = grown;
    await again();
    // Looks several times, because something that only disappears late isn't a leak.
    for (let i = 0; i < 5; i++) if (!(differ = differences(before, (now = await rests(game)), countObjects)).length) break;
    grown = now.objects - before.objects;
    if (!differ.length || differ.some((line) => !OBJECTS.includes(line))) break;
    // Only a number of objects that changes in the same direction in each round is a leak: open
    // windows create the parts of a page when it is first shown, and news come and go in the city.
    if (round && Math.sign(grown) !== Math.sign(lastTime)) return 0;
  }
  for (const line of differ) console.log(`  ${line}`);
  return differ.length;
}

function differences(before: Held, now: Held, countObjects: boolean): string[] {
  const objects = Array.from({ length: countObjects ? Math.abs(now.objects - before.objects) : 0 }, () => OBJECTS[now.objects > before.objects ? 0 : 1]!);
  const others = (['windows', 'files', 'callbacks'] as const).flatMap((kind) => [
    ...without(now[kind], before[kind]).map((one) => `more: ${one}`),
    ...without(before[kind], now[kind]).map((one) => `less: ${one}`),
  ]);
  return [...objects, ...others];
}
function without(list: readonly string[], others: readonly string[]): string[] {
  const left = [...others];
  return list.filter((one) => {
    const at = left.indexOf(one);
    if (at >= 0) left.splice(at, 1);
    return at < 0;
  });
}
