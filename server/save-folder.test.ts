/*
 * Tests who may use a data folder and how a store keeps its file current, with real servers and
 * files in one temporary folder. The tests share its lock file, so each that creates a lock also
 * gets rid of it before the next test. The store tests check the result through a second store,
 * because a store reads its file only when it is created.
 */
import { existsSync, mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, test, vi } from 'vitest';
import { prepareFolder } from './save-folder.ts';
import { startServer } from './start.ts';
import { Store } from './store.ts';

const folder = mkdtempSync(join(tmpdir(), 'pellorin-folder-'));
afterAll(() => rmSync(folder, { recursive: true }));

test("only one server at a time can use a data folder, and a killed server's lock doesn't block the next one", async () => {
  // No server responds at this address, so the first start takes the lock for a stale one and
  // removes it.
  writeFileSync(join(folder, 'played-at'), '127.0.0.1:1');
  const first = await startServer({ folder });
  await expect(startServer({ folder })).rejects.toThrow('already uses the world');
  first.world.state.review = true;
  await first.stop();
  const next = await startServer({ folder });
  expect(next.world.state.review).toBe(true);
  await next.stop();
  // Both starts may get past the check of the lock, as neither server is locked in yet; creating
  // the lock file then lets only one through.
  const both = await Promise.allSettled([startServer({ folder }), startServer({ folder })]);
  expect(both.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected']);
  for (const one of both) if (one.status === 'fulfilled') await one.value.stop();
});

test("checking a stale lock doesn't remove the lock of a server that has started meanwhile", async () => {
  const lockFile = join(folder, 'played-at');
  writeFileSync(lockFile, '127.0.0.1:1');
  const checked = prepareFolder(folder);
  // prepareFolder has already read the old address: it runs up to its request before it returns
  // the promise.
  writeFileSync(lockFile, '127.0.0.1:2');
  await checked;
  expect(existsSync(lockFile)).toBe(true);
  rmSync(lockFile);
});

test("a data folder that can't be written to is rejected with a readable message", async () => {
  // A file in place of the parent folder makes mkdir fail even for a user who may write
  // everywhere.
  writeFileSync(join(folder, 'file'), '');
  await expect(prepareFolder(join(folder, 'file', 'world'))).rejects.toThrow('you may not write');
});

test('a failed save is repeated until it succeeds', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const gone = join(folder, 'gone'), store = new Store(gone, 'late', () => ({ round: 7 }));
  rmSync(gone, { recursive: true });
  await store.save();
  expect(store.hasFailed).toBe(true);
  mkdirSync(gone);
  await vi.waitFor(() => expect(store.hasFailed).toBe(false), 30_000);
  expect(new Store(gone, 'late', () => ({ round: 0 })).data.round).toBe(7);
});

test('many changes during a running save lead to few writes, and the last state is saved', async () => {
  let texts = 0;
  // toJSON runs once per serialization, so texts counts the writes.
  const store = new Store(folder, 'busy', () => ({ round: 0, count: { toJSON: () => ++texts } }));
  const saves = [];
  for (; store.data.round < 50; store.data.round++) {
    saves.push(store.save());
    if (store.data.round % 10 === 0) await new Promise(setImmediate);
  }
  saves.push(store.save());
  await Promise.all(saves);
  expect(texts).toBeLessThan(10);
  expect(new Store(folder, 'busy', () => ({ round: 0 })).data.round).toBe(50);
});
