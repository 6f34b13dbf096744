import type { Game } from './play.ts';

/**
 * Listeners and timers that come and go by themselves: those of fights on the
 * road, which go on in the background, of requests that wait for a response, and
 * of the clock, which asks for the time again after a slow response.
 */
const PASSING_CALLBACKS = /onAutoFinishMainTVFight|^Ask:|askTime/;
/**
 * Files that depend on whom the player happens to meet, and on their skills. Each of
 * these portraits, greetings, effects and sprite descriptions is loaded once and stays.
 */
const RANDOM_FILES = /^res\/(sprites\/(pet|npc)|face)\/|^res\/bigpic\/font\/playerlink|^res\/sprites\/petgif\/.*json|^scene\/(particles|MeshScene_(Sky_e|UIE)ffect)\//;

/** What is only counted. Everything else is listed by name. */
const COUNTED_KINDS = ['objects', 'textures'] as const;
type CountedKind = (typeof COUNTED_KINDS)[number];
const COUNT_MESSAGES = COUNTED_KINDS.flatMap((kind) => [`more ${kind}`, `fewer ${kind}`]);
const isCount = (line: string) => COUNT_MESSAGES.includes(line);

/** Window in which a passing player greets. */
const GREETING_WINDOW = 'UI_随机玩家连线';
/** Window of tips, which disappear by themselves. */
const TIPS_WINDOW = 'UI_滚动提示';

interface Snapshot {
  windows: string[];
  counts: Record<CountedKind, number>;
  files: string[];
  /** Listeners and timers, each with its owner. */
  callbacks: string[];
}

async function takeSnapshot(game: Game): Promise<Snapshot> {
  await game.probe('close', GREETING_WINDOW);
  const { objects } = await game.probe('counts');
  const but = (list: string[], passing: RegExp) => list.filter((one) => !passing.test(one)).sort();
  return { windows: await game.probe('windows'), counts: { objects, textures: await game.probe('textures') }, files: but(await game.probe('files'), RANDOM_FILES), callbacks: but(await game.probe('registrations'), PASSING_CALLBACKS) };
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
 * Returns how many windows, objects, textures, files, listeners and timers are left over or missing after `again`,
 * and logs them. `first` runs before the count, and loads everything that is loaded only once.
 */
export async function countLeaks(game: Game, first: () => Promise<void>, again: () => Promise<void>, counted: readonly CountedKind[] = COUNTED_KINDS): Promise<number> {
  await first();
  let now = await getStableSnapshot(game), differences: string[] = [];
  for (let round = 0; round < MAX_ROUNDS; round++) {
    const before = now, lastTime = differences;
    await again();
    // Takes several snapshots, because something that only disappears late isn't a leak.
    for (let i = 0; i < 5; i++) if (!(differences = findDifferences(before, (now = await getStableSnapshot(game)), counted)).length) break;
    // Only a number that changes in the same direction in each round is a leak: open windows create
    // the parts of a page when it is first shown, and news come and go in the city.
    if (round) differences = differences.filter((line) => !isCount(line) || lastTime.includes(line));
    if (!differences.length || !differences.every(isCount)) break;
  }
  for (const line of new Set(differences)) console.log(`  ${differences.filter((other) => other === line).length} ${line}`);
  return differences.length;
}

function findDifferences(before: Snapshot, now: Snapshot, counted: readonly CountedKind[]): string[] {
  const counts = counted.flatMap((kind) => {
    const grown = now.counts[kind] - before.counts[kind];
    return Array.from({ length: Math.abs(grown) }, () => `${grown > 0 ? 'more' : 'fewer'} ${kind}`);
  });
  const others = (['windows', 'files', 'callbacks'] as const).flatMap((kind) => [
    ...without(now[kind], before[kind]).map((one) => `more: ${one}`),
    ...without(before[kind], now[kind]).map((one) => `less: ${one}`),
  ]);
  return [...counts, ...others];
}
function without(list: readonly string[], others: readonly string[]): string[] {
  const left = [...others];
  return list.filter((one) => {
    const at = left.indexOf(one);
    if (at >= 0) left.splice(at, 1);
    return at < 0;
  });
}
