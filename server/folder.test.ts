/*
 * Checks that a world folder serves one server at a time and that a store's data outlasts failed
 * and overlapping saves. The tests share one temporary folder, deleted at the end, so the first
 * two stop their servers or remove their mark before the next begins.
 */
import { existsSync, mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, test, vi } from 'vitest';
import { checkFolder } from './folder.ts';
import { startServer } from './start.ts';
import { Store } from './store.ts';

const folder = mkdtempSync(join(tmpdir(), 'pellorin-folder-'));
afterAll(() => rmSync(folder, { recursive: true }));

test('one folder is played by one server at a time, each from where the last one ended; the mark of a killed one is no hindrance', async () => {
  // Nothing is expected to answer at this address, so the mark counts as left by a killed server.
  writeFileSync(join(folder, 'played-at'), '127.0.0.1:1');
  const first = await startServer({ folder });
  await expect(startServer({ folder })).rejects.toThrow('played already');
  first.world.state.review = true;
  await first.stop();
  const next = await startServer({ folder });
  expect(next.world.state.review).toBe(true);
  await next.stop();
  const both = await Promise.allSettled([startServer({ folder }), startServer({ folder })]);
  expect(both.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected']);
  for (const one of both) if (one.status === 'fulfilled') await one.value.stop();
});

test('the mark of one that has just started stays while another still asks after the one before', async () => {
  const mark = join(folder, 'played-at');
  writeFileSync(mark, '127.0.0.1:1');
  // Without an await, the check runs up to its request and has already read port 1 when the next
  // line writes port 2; afterwards it may remove only the mark it read.
  const checked = checkFolder(folder);
  writeFileSync(mark, '127.0.0.1:2');
  await checked;
  expect(existsSync(mark)).toBe(true);
  rmSync(mark);
});

test('a folder that cannot be written is named in a sentence', async () => {
  // A plain file as the parent makes creating the folder fail, whatever the user's rights.
  writeFileSync(join(folder, 'file'), '');
  await expect(checkFolder(join(folder, 'file', 'world'))).rejects.toThrow('you may not write');
});

test('what could not be saved is saved as soon as it can be', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const gone = join(folder, 'gone'), store = new Store(gone, 'late', () => ({ round: 7 }));
  rmSync(gone, { recursive: true });
  await store.save();
  expect(store.failed).toBe(true);
  mkdirSync(gone);
  // Nothing here calls `save` again, so the store itself must retry.
  await vi.waitFor(() => expect(store.failed).toBe(false), 30_000);
  expect(new Store(gone, 'late', () => ({ round: 0 })).data.round).toBe(7);
});

test('changes that come while the disk is busy are written once, the last state', async () => {
  let texts = 0;
  // Each serialisation raises `texts`; the 51 calls of `save` below must cause fewer than ten.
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
