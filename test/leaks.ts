import type { Game } from './play.ts';

/**
 * Listeners and timers that come and go by themselves: those of fights on the
 * road, which go on in the background, and of requests that wait for a response.
 */
const PASSING_CALLBACKS = /onAutoFinishMainTVFight|^Ask:/;
/**
 * Files that depend on whom the player happens to meet, and on their skills. Each of
 * these portraits, greetings, effects and sprite descriptions is loaded once and stays.
 */
const RANDOM_FILES = /^res\/(sprites\/(pet|npc)|face)\/|^res\/bigpic\/font\/playerlink|^res\/sprites\/petgif\/.*json|^scene\/(particles|MeshScene_(Sky_e|UIE)ffect)\//;

const OBJECT_COUNT_MESSAGES = ['one more object', 'one object less'];

/** Window in which a passing player greets. */
const GREETING_WINDOW = 'UI_随机玩家连线';
/** Window of tips, which disappear by themselves. */
const TIPS_WINDOW = 'UI_滚动提示';

interface Snapshot {
  windows: string[];
  objects: number;
  files: string[];
  /** Listeners and timers, each with its owner. */
  callbacks: string[];
}

async function takeSnapshot(game: Game): Promise<Snapshot> {
  await game.probe('close', GREETING_WINDOW);
  const { objects } = await game.probe('counts');
  const but = (list: string[], passing: RegExp) => list.filter((one) => !passing.test(one)).sort();
  return { windows: await game.probe('windows'), objects, files: but(await game.probe('files'), RANDOM_FILES), callbacks: but(await game.probe('registrations'), PASSING_CALLBACKS) };
}

/** Number of frames in which closed windows fade out and are disposed of. They are counted because a busy machine may draw none for seconds. */
const FADE_OUT_FRAMES = 5;

/** Waits until responses have arrived and closed windows are gone: until two snapshots in a row are equal. */
async function getStableSnapshot(game: Game): Promise<Snapshot> {
  let last = '';
  for (let i = 0; i < 20; i++) {
    await game.page.waitForTimeout(700);
    for (let frame = 0; frame < FADE_OUT_FRAMES; frame++) await game.page.evaluate(() => new Promise(requestAnimationFrame));
    await game.waitForIdle();
    const now = await takeSnapshot(game), text = JSON.stringify(now);
    if (text === last && !now.windows.includes(TIPS_WINDOW)) return now;
    last = text;
  }
  return takeSnapshot(game);
}

const MAX_ROUNDS = 3;

/**
 * Returns how many windows, objects, files, listeners and timers are left over or missing after
 * `again`, and logs them. `first` runs before the count, and loads everything that is loaded only once.
 */
export async function countLeaks(game: Game, first: () => Promise<void>, again: () => Promise<void>, { countObjects = true } = {}): Promise<number> {
  await first();
  let now = await getStableSnapshot(game), differences: string[] = [], grown = 0;
  for (let round = 0; round < MAX_ROUNDS; round++) {
    const before = now, lastTime = grown;
    await again();
    // Takes several snapshots, because something that only disappears late isn't a leak.
    for (let i = 0; i < 5; i++) if (!(differences = findDifferences(before, (now = await getStableSnapshot(game)), countObjects)).length) break;
    grown = now.objects - before.objects;
    if (!differences.length || differences.some((line) => !OBJECT_COUNT_MESSAGES.includes(line))) break;
    // Only a number of objects that changes in the same direction in each round is a leak: open
    // windows create the parts of a page when it is first shown, and news come and go in the city.
    if (round && Math.sign(grown) !== Math.sign(lastTime)) return 0;
  }
  for (const line of differences) console.log(`  ${line}`);
  return differences.length;
}

function findDifferences(before: Snapshot, now: Snapshot, countObjects: boolean): string[] {
  const objects = Array.from({ length: countObjects ? Math.abs(now.objects - before.objects) : 0 }, () => OBJECT_COUNT_MESSAGES[now.objects > before.objects ? 0 : 1]!);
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
