import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdtempSync, rmSync } from 'node:fs';
import { type AddressInfo, createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { ROOT } from '../../tools/content/step.ts';

test("npm start avoids a port in use, tells the page the server's port, and saves the world on Ctrl+C", async () => {
  const folder = mkdtempSync(join(tmpdir(), 'pellorin-')), other = createServer().listen(0, '127.0.0.1');
  await once(other, 'listening');
  const { port } = other.address() as AddressInfo;
  // Other scenarios in this process have set PELLORIN_SERVER to the address of their own server.
  const env = { ...process.env, PELLORIN_SERVER: '', PORT: String(port), PAGE_PORT: String(port - 20), SAVE_FOLDER: folder };
  // Ctrl+C in a terminal reaches all processes that the command has started.
  const game = spawn(process.execPath, ['tools/start.mjs', '--no-open'], { cwd: ROOT, detached: true, env });
  onTestFinished(() => {
    if (game.exitCode === null && !game.signalCode) process.kill(-game.pid!, 'SIGKILL');
    other.close();
    rmSync(folder, { recursive: true });
  });
  let output = '';
  await new Promise<void>((ready) => game.stdout.on('data', (text) => (output += text).includes('Ctrl+C') && ready()));
  const settings = await (await fetch(`${/Play +(\S+)/.exec(output)![1]}settings.js`)).text(), [, found] = /:(\d+)`/.exec(settings)!;
  expect(Number(found)).toBeGreaterThan(port);
  expect((await fetch(`http://127.0.0.1:${found}/loginsvr/update`)).ok).toBe(true);
  process.kill(-game.pid!, 'SIGINT');
  expect(await once(game, 'exit')).toEqual([0, null]);
  expect(existsSync(join(folder, 'world.json'))).toBe(true);
});
