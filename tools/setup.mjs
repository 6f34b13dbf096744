// Plain JavaScript that imports only Node's own modules, because it runs before any package is installed.
import { spawn, spawnSync } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = join(dirname(fileURLToPath(import.meta.url)), '..');

/** Installs the packages of `package-lock.json`, if some are missing or have another version. */
export function installPackages() {
  const [major, minor] = process.versions.node.split('.').map(Number);
  // With other versions npm silently leaves out the native part of the page's bundler.
  if (!(major > 22 || (major === 22 && minor >= 12) || (major === 20 && minor >= 19))) {
    console.error(`The game needs Node.js 20.19, or 22.12 and newer. You have ${process.versions.node}.`);
    process.exit(1);
  }
  if (arePackagesInstalled()) return;
  console.log('Installing packages …');
  const done = spawnSync('npm ci --loglevel=error', { cwd: root, stdio: 'inherit', shell: true });
  if (done.status !== 0) {
    console.error('The packages could not be installed. The reason is above.');
    process.exit(1);
  }
}

/** Returns whether every package is installed in the version that `package-lock.json` names. Optional packages don't count: some are only for other systems. */
function arePackagesInstalled() {
  try {
    const packages = (file) => JSON.parse(readFileSync(join(root, file), 'utf8')).packages;
    const installed = packages('node_modules/.package-lock.json');
    return Object.entries(packages('package-lock.json')).every(([path, p]) => !path || p.optional || installed[path]?.version === p.version);
  } catch {
    return false;
  }
}

/** Runs a script of an installed package. Resolves with its exit code. */
export const run = (script, args) => exitOf([join(root, 'node_modules', script), ...args]);

/** Runs a TypeScript file with its arguments. Resolves with its exit code. */
export const runScript = (args, options) => exitOf(['--import', 'tsx', ...args], options);

function exitOf(args, options) {
  return new Promise((resolve) => {
    const child = spawn(process.execPath, args, { cwd: root, stdio: 'inherit', ...options });
    // An aborted script still ends in its own way, and its exit code counts.
    child.on('error', (error) => error.name === 'AbortError' || resolve(1));
    child.on('exit', (code, signal) => resolve(code ?? (signal ? 1 : 0)));
  });
}
