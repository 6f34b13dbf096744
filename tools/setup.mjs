// Plain JavaScript on Node's own modules: it runs before anything is installed.
import { spawn, spawnSync } from 'node:child_process';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { createHash } from 'node:crypto';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = join(dirname(fileURLToPath(import.meta.url)), '..');
const windows = process.platform === 'win32';

/** Installs the locked packages when they are missing or the lock file changed since. */
export function installPackages() {
  const [major, minor] = process.versions.node.split('.').map(Number);
  if (major < 20 || (major === 20 && minor < 19)) {
    console.error(`Node.js 20.19 or newer is needed; this is ${process.versions.node}.`);
    process.exit(1);
  }
  const mark = join(root, 'node_modules/.pellorin-lock');
  const lock = createHash('sha1').update(readFileSync(join(root, 'package-lock.json'))).digest('hex');
  if (existsSync(mark) && readFileSync(mark, 'utf8') === lock) return;
  console.log('Installing packages …');
  const done = spawnSync('npm', ['ci', '--no-fund', '--no-audit', '--loglevel=error'], { cwd: root, stdio: 'inherit', shell: windows });
  if (done.status !== 0) {
    console.error('The packages could not be installed (see above).');
    process.exit(1);
  }
  writeFileSync(mark, lock);
}

/** Runs a program of node_modules/.bin; resolves with its exit code. */
export function run(name, args, options = {}) {
  return new Promise((resolve) => {
    const child = spawn(join(root, 'node_modules/.bin', windows ? `${name}.cmd` : name), args, { cwd: root, stdio: 'inherit', shell: windows, ...options });
    child.on('error', () => resolve(1));
    child.on('exit', (code, signal) => resolve(code ?? (signal ? 1 : 0)));
  });
}
