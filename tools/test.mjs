/*
 * Runs the project's checks in stages and sums them up in one exit code. The content build comes
 * first, then three static checks side by side, then the unit tests and the scenarios. A stage
 * that fails is noted in `failed` and doesn't stop the later ones. The test counts come from the
 * JSON reports that the two test stages write.
 */
import { spawnSync } from 'node:child_process';
import { existsSync, mkdirSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { installPackages, root, run, runScript } from './setup.mjs';

/** `npm test -- --only unit,types` runs only these stages, after the content build. */
const STAGES = ['content', 'types', 'lint', 'layers', 'unit', 'scenarios'];
const at = process.argv.indexOf('--only');
/**
 * `--only` without a value gives one empty name, which is rejected below like a misspelt one,
 * before anything is installed or deleted.
 */
const only = at > 0 ? (process.argv[at + 1] ?? '').split(',') : null;
const unknown = only?.filter((name) => !STAGES.includes(name)) ?? [];
if (unknown.length) {
  console.error(`There is no stage "${unknown.join('", "')}". Name some of these after --only, separated by commas: ${STAGES.join(', ')}`);
  process.exit(1);
}
const reports = join(root, 'build/reports');
const failed = [];

installPackages();
// Old reports must go, or a stage that is skipped or crashes would be counted with the results of
// an earlier run.
rmSync(reports, { recursive: true, force: true });
mkdirSync(reports, { recursive: true });

// The types of the windows' children come from the content build, so it goes first.
await stage('content', () => runScript(['tools/content/build.ts']), true);
// The layers stage runs four scripts and takes their highest exit code, so one failure fails the
// stage.
await Promise.all([
  stage('types', () => run('typescript/bin/tsc', ['--noEmit'])),
  stage('lint', () => run('oxlint/bin/oxlint', ['--quiet'])),
  stage('layers', async () => Math.max(...(await Promise.all(['layers', 'registrations', 'content/check/names', 'content/check/paths'].map((script) => runScript([`tools/${script}.ts`])))))),
]);
await stage('unit', () => vitest('unit', 'vitest.config.ts'));
await stage('scenarios', () => (findOrInstallBrowser() ? vitest('scenarios', 'vitest.scenarios.ts') : 1));

let passed = 0;
let broken = 0;
for (const name of ['unit', 'scenarios']) {
  const file = join(reports, `${name}.json`);
  if (!existsSync(file)) continue;
  const report = JSON.parse(readFileSync(file, 'utf8'));
  passed += report.numPassedTests;
  broken += report.numFailedTests;
}
// If stages failed but no single test did, the failed stages are counted instead: 120 passed tests
// and a failed lint give "120 passed, 1 failed".
broken ||= failed.length;
console.log(failed.length ? `\nFailed: ${failed.join(', ')}` : '\nAll stages passed.');
if (passed || broken) console.log(`${passed} passed, ${broken} failed`);
process.exitCode = failed.length ? 1 : 0;

/**
 * `work` resolves with an exit code, and anything but 0 is a failure. `always` overrides `--only`,
 * as the content build needs.
 */
async function stage(name, work, always = false) {
  if (only && !always && !only.includes(name)) return;
  const began = Date.now();
  const code = await work();
  console.log(`[${name}] ${code === 0 ? 'passed' : 'FAILED'} in ${((Date.now() - began) / 1000).toFixed(1)} s`);
  if (code !== 0) failed.push(name);
}

/**
 * The report's path must match the one that is read for the counts.
 */
function vitest(name, config) {
  return run('vitest/vitest.mjs', ['run', '--config', config, '--reporter=default', '--reporter=json', `--outputFile.json=build/reports/${name}.json`]);
}

/** Finds a Chromium for the scenarios. If there is none, installs Debian's package or Playwright's own download. */
function findOrInstallBrowser() {
  // A new process with tsx is needed to load the TypeScript module from this plain script. Each
  // call searches again, so it notices a browser just installed.
  const found = () => spawnSync(process.execPath, ['--import', 'tsx', '-e', "import('./tools/browser.ts').then((m) => process.exit(m.findChromium() ? 0 : 1))"], { cwd: root }).status === 0;
  if (found()) return true;
  if (process.env.PELLORIN_CHROMIUM) {
    console.error(`PELLORIN_CHROMIUM must be the path of a Chromium, but there is no file ${process.env.PELLORIN_CHROMIUM}.`);
    return false;
  }
  const quiet = { cwd: root, stdio: ['ignore', 'ignore', 'inherit'] };
  // Only root on a system with apt-get takes this way. The results of the commands aren't read:
  // the next search decides, and if it finds nothing, Playwright's download follows.
  if (process.getuid?.() === 0 && spawnSync('apt-get', ['--version'], { stdio: 'ignore' }).status === 0) {
    console.log('Installing Chromium …');
    spawnSync('apt-get', ['update', '-qq'], quiet);
    spawnSync('apt-get', ['install', '-y', '-qq', '--no-install-recommends', 'chromium'], { ...quiet, env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } });
    if (found()) return true;
  }
  spawnSync(process.execPath, ['node_modules/playwright-core/cli.js', 'install', 'chromium'], quiet);
  if (found()) return true;
  console.error('The scenarios need Chromium, which could not be installed. Install it yourself, or set PELLORIN_CHROMIUM to the path of one.');
  return false;
}
