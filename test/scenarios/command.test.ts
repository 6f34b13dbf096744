import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdtempSync, rmSync } from 'node:fs';
import { type AddressInfo, createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { ROOT } from '../../tools/content/step.ts';

/** On Windows a test can't send Ctrl+C, and a process that is killed ends at once without saving. */
const testWithSignals = test.skipIf(process.platform === 'win32');

/** Starts a script of `tools/` with a save folder of its own. Both are removed after the test. */
function startCommand(args: string[], env: Record<string, string>) {
  const folder = mkdtempSync(join(tmpdir(), 'pellorin-'));
  const command = spawn(process.execPath, args, { cwd: ROOT, detached: true, env: { ...process.env, SAVE_FOLDER: folder, ...env } });
  onTestFinished(() => {
    try {
      process.kill(-command.pid!, 'SIGKILL');
    } catch {
      // All its processes have ended.
    }
    rmSync(folder, { recursive: true });
  });
  return { command, worldFile: join(folder, 'world.json') };
}

testWithSignals("npm start avoids a port in use, tells the page the server's port, and saves the world on Ctrl+C", async () => {
  const other = createServer().listen(0, '127.0.0.1');
  await once(other, 'listening');
  const { port } = other.address() as AddressInfo;
  // Other scenarios in this process have set PELLORIN_SERVER to the address of their own server.
  const { command: game, worldFile } = startCommand(['tools/start.mjs', '--no-open'], { PELLORIN_SERVER: '', PORT: String(port), PAGE_PORT: String(port - 20) });
  onTestFinished(() => void other.close());
  let output = '';
  await new Promise<void>((ready) => game.stdout.on('data', (text) => (output += text).includes('Ctrl+C') && ready()));
  const settings = await (await fetch(`${/Play +(\S+)/.exec(output)![1]}settings.js`)).text(), [, found] = /:(\d+)`/.exec(settings)!;
  expect(Number(found)).toBeGreaterThan(port);
  expect((await fetch(`http://127.0.0.1:${found}/loginsvr/update`)).ok).toBe(true);
  // Ctrl+C in a terminal reaches all processes that the command has started.
  process.kill(-game.pid!, 'SIGINT');
  expect(await once(game, 'exit')).toEqual([0, null]);
  expect(existsSync(worldFile)).toBe(true);
});

testWithSignals.each([['only the command gets the signal', 1], ['the server gets it too', -1]])('a server that runs alone ends with the command that started it, and saves the world, if %s', async (_, group) => {
  const { command, worldFile } = startCommand(['tools/run.mjs', 'server/main.ts'], { PORT: '0' });
  await once(command.stdout, 'data');
  process.kill(group * command.pid!, 'SIGTERM');
  expect(await once(command, 'exit')).toEqual([0, null]);
  expect(existsSync(worldFile)).toBe(true);
});
