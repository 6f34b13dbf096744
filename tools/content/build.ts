import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { runStep, type Step } from './step.ts';

/** Runs every step whose inputs changed since the last build. Names as arguments run only those and what they need. */
export async function buildContent(only: string[] = [], log = console.log): Promise<string[]> {
  const steps = await findSteps();
  const wanted = only.length ? needed(steps, only) : steps;
  const keys = new Map<string, string>();
  const problems: string[] = [];
  for (const step of inOrder(wanted)) {
    const began = performance.now();
    const result = await runStep(step, (step.after ?? []).map((n) => keys.get(n) ?? '').join());
    keys.set(step.name, result.key);
    problems.push(...result.problems);
    if (result.ran) log(`content: ${step.name} ${Math.round(performance.now() - began)} ms`);
  }
  for (const p of problems) log(`content: ${p}`);
  return problems;
}

async function findSteps(): Promise<Step[]> {
  const folder = join(import.meta.dirname, 'steps');
  const files = readdirSync(folder).filter((f) => f.endsWith('.ts') && !f.endsWith('.test.ts'));
  return Promise.all(files.sort().map(async (f) => (await import(pathToFileURL(join(folder, f)).href)).step as Step));
}

function needed(steps: Step[], names: string[]): Step[] {
  const found = new Set<Step>();
  const visit = (name: string) => {
    const step = steps.find((s) => s.name === name);
    if (!step) throw new Error(`no content step named ${name}; there are ${steps.map((s) => s.name).join(', ')}`);
    if (found.has(step)) return;
    found.add(step);
    step.after?.forEach(visit);
  };
  names.forEach(visit);
  return [...found];
}

function inOrder(steps: Step[]): Step[] {
  const done = new Set<Step>();
  const visit = (step: Step) => {
    if (done.has(step)) return;
    for (const name of step.after ?? []) {
      const before = steps.find((s) => s.name === name);
      if (before) visit(before);
    }
    done.add(step);
  };
  steps.forEach(visit);
  return [...done];
}

if (process.argv[1] === import.meta.filename) {
  const problems = await buildContent(process.argv.slice(2));
  process.exitCode = problems.length ? 1 : 0;
}
