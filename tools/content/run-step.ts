import { fork } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { listCodeFiles } from './code.ts';
import { copyToShared, copyFromShared } from './shared.ts';
import { hashInputs, Output, ROOT } from './step.ts';
import type { Step } from './steps.ts';

const RECORDS_FOLDER = join(ROOT, 'build/.steps');

/**
 * Notes about a step's last run. `key`: hash of everything that the step has
 * read. `files`: the files that it has written, each with the key of its source.
 */
interface StepRecord {
  key: string;
  files: Record<string, string>;
}

export interface StepOutput {
  files: Record<string, string>;
  problems: string[];
}

export interface Result {
  ran: boolean;
  /** Hash of the step's files. Later steps run only when something that they read has changed. */
  key: string;
  problems: string[];
}

/** Runs the step if anything that it reads has changed since the last time. */
export async function runStep(step: Step, afterKeys: string[]): Promise<Result> {
  const read = step.reads ? [hashInputs(step.reads)] : afterKeys;
  const key = createHash('sha1').update(hashInputs([...(step.inputs ?? []), ...listCodeFiles(`tools/content/steps/${step.name}.ts`)])).update(read.join()).digest('hex');
  const old = readRecord(step.name);
  if (old.key === key && Object.keys(old.files).every((f) => existsSync(join(ROOT, f)))) return { ran: false, key: hashOutput(old.files), problems: [] };
  const { files, problems } = await (step.slow ? runSlowStep(step.name, key) : runInProcess(step.name));
  // After a run with problems, files that it didn't write again are kept.
  const kept = problems.length ? { ...old.files, ...files } : files;
  for (const file of Object.keys(old.files)) if (!(file in kept)) rmSync(join(ROOT, file), { force: true });
  mkdirSync(RECORDS_FOLDER, { recursive: true });
  writeFileSync(getRecordFile(step.name), JSON.stringify({ key: problems.length ? '' : key, files: kept } satisfies StepRecord));
  return { ran: true, key: hashOutput(kept), problems };
}

/** Runs the step in this process. If it throws an error, that is reported as a problem. */
export async function runInProcess(name: string): Promise<StepOutput> {
  const file = `tools/content/steps/${name}.ts`, out = new Output(readRecord(name).files, hashInputs([file]));
  try {
    await ((await import(`./steps/${name}.ts`)) as { run(out: Output): void | Promise<void> }).run(out);
  } catch (error) {
    out.reportProblem(...locateError(error, file));
  }
  return { files: Object.fromEntries(out.files), problems: out.problems };
}

/** Returns the place in the content that led to an error, and the error's text. Only unexpected errors need their stack trace. */
function locateError(error: unknown, step: string): [file: string, reason: string] {
  const slashes = (text: string) => text.replaceAll('\\', '/'), stack = slashes(String((error as Error)?.stack ?? error));
  const [place] = stack.split(`${slashes(ROOT)}/`).flatMap((part) => /^content\/[^\s:]+:\d+/.exec(part) ?? []);
  return place ? [place, (error as Error).name === 'Error' ? (error as Error).message : stack] : [step, stack];
}

async function runSlowStep(name: string, key: string): Promise<StepOutput> {
  const sharedOutput = copyFromShared(name, key);
  if (sharedOutput) return sharedOutput;
  const written = await runInWorker(name);
  copyToShared(name, key, written);
  return written;
}

function runInWorker(name: string): Promise<StepOutput> {
  return new Promise((resolve) => {
    const child = fork(join(import.meta.dirname, 'worker.ts'), [name], { cwd: ROOT, execArgv: ['--import', 'tsx'] });
    child.once('message', (written) => resolve(written as StepOutput));
    child.once('error', (error) => resolve({ files: {}, problems: [`content step ${name}: ${error.message}`] }));
    child.once('exit', (code, signal) => {
      const fail = () => resolve({ files: {}, problems: [`content step ${name}: ended with ${signal ?? code}`] });
      // On a busy machine the exit is reported before the result. All messages have arrived once the channel is closed.
      if (child.connected) child.once('disconnect', fail);
      else fail();
    });
  });
}

const getRecordFile = (name: string) => join(RECORDS_FOLDER, `${name}.json`);

function readRecord(name: string): StepRecord {
  try {
    return JSON.parse(readFileSync(getRecordFile(name), 'utf8')) as StepRecord;
  } catch {
    return { key: '', files: {} };
  }
}

/** Hash of the files' times and sizes. Their content isn't read, because they are large and nobody else writes them. */
function hashOutput(files: Record<string, string>): string {
  const hash = createHash('sha1');
  for (const file of Object.keys(files).sort()) {
    const s = statSync(join(ROOT, file), { throwIfNoEntry: false });
    hash.update(`${file} ${s?.size} ${s?.mtimeMs}\n`);
  }
  return hash.digest('hex');
}
