import { mkdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { runStep, type Result } from './run-step.ts';
import { isMainModule, ROOT } from './step.ts';
import { steps, type Step } from './steps.ts';

/** Number of slow steps that run at once. It is small, because other programs use the machine too. */
const WORKER_COUNT = Math.max(1, Math.min(3, Math.floor(availableParallelism() / 2)));
const LOCK_FILE = join(ROOT, 'build/.building');
const MAX_BUILD_MS = 10 * 60_000;

/** Runs each step whose inputs have changed since the last build. `only`: names of steps, to run only these and the ones that they need. */
export async function buildContent(only: string[] = [], log = console.log): Promise<string[]> {
  const wanted = only.length ? getNeededSteps(only) : steps;
  const release = await takeLock();
  try {
    const problems = [...new Set(await runAll(wanted, log))];
    for (const p of problems) log(`content: ${p}`);
    return problems;
  } finally {
    release();
  }
}

/** Starts each step as soon as the steps before it have ended. Slow steps also wait for a free worker. */
async function runAll(wanted: Step[], log: typeof console.log): Promise<string[]> {
  const results = new Map<string, Promise<Result>>();
  const free = createSemaphore(WORKER_COUNT);
  const begin = (step: Step): Promise<Result> => {
    const begun = results.get(step.name) ?? run(step);
    results.set(step.name, begun);
    return begun;
  };
  const run = async (step: Step): Promise<Result> => {
    const before = await Promise.all(wanted.filter((s) => step.after?.includes(s.name)).map(begin));
    const end = step.slow ? await free() : undefined;
    const began = performance.now();
    const result = await runStep(step, before.map((r) => r.key)).finally(end);
    if (result.ran) log(`content: ${step.name} ${Math.round(performance.now() - began)} ms`);
    return result;
  };
  return (await Promise.all(wanted.map(begin))).flatMap((r) => r.problems);
}

/** Lets `count` callers run at a time. The others wait, in the order in which they called. */
function createSemaphore(count: number): () => Promise<() => void> {
  const waiting: (() => void)[] = [];
  const end = () => {
    const next = waiting.shift();
    if (next) next();
    else count++;
  };
  return async () => {
    if (count > 0) count--;
    else await new Promise<void>((resolve) => waiting.push(resolve));
    return end;
  };
}

function getNeededSteps(names: string[]): Step[] {
  const found = new Set<Step>();
  const visit = (name: string) => {
    const step = steps.find((s) => s.name === name);
    if (!step) throw new Error(`There is no content step "${name}". The steps are: ${steps.map((s) => s.name).join(', ')}`);
    if (found.has(step)) return;
    found.add(step);
    step.after?.forEach(visit);
  };
  names.forEach(visit);
  return [...found];
}

/** Waits until no other process builds this checkout. A running game and a test could do so at the same time and read half-written files. */
async function takeLock(): Promise<() => void> {
  mkdirSync(join(ROOT, 'build'), { recursive: true });
  for (;;) {
    try {
      writeFileSync(LOCK_FILE, String(process.pid), { flag: 'wx' });
      return () => rmSync(LOCK_FILE, { force: true });
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code !== 'EEXIST') throw error;
    }
    if (isLockStale()) rmSync(LOCK_FILE, { force: true });
    else await wait(100);
  }
}

function isLockStale(): boolean {
  try {
    if (Date.now() - statSync(LOCK_FILE).mtimeMs > MAX_BUILD_MS) return true;
    process.kill(Number(readFileSync(LOCK_FILE, 'utf8')), 0);
    return false;
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === 'ESRCH';
  }
}

if (isMainModule(import.meta)) {
  const problems = await buildContent(process.argv.slice(2));
  process.exitCode = problems.length ? 1 : 0;
}
