/*
 * Runs the loader and `request` against a local HTTP server, so that fetches, statuses and cache
 * headers are real. A test starts a load, waits with `until` for its requests to arrive, and only
 * then ends them with `answer`, which lets it see what is in flight at each step. Server, records
 * and loader are made anew for each test, so no cached file or request count carries over.
 */
import { createServer, type Server, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { request } from './http.ts';
import { Loader } from './loader.ts';

/** File server that holds every request until the test calls `answer`. */
let server: Server;
let requestedFiles: string[];
/** Whether each request in `requestedFiles` bypassed caches. */
let cacheBypasses: boolean[];
/**
 * Keyed by path without the leading slash. A repeated request replaces the earlier entry, so
 * `answer` reaches the newest one.
 */
let pendingResponses: Map<string, ServerResponse>;
let loader: Loader;

beforeEach(async () => {
  requestedFiles = [];
  cacheBypasses = [];
  pendingResponses = new Map();
  server = createServer((req, res) => {
    requestedFiles.push(req.url!.slice(1));
    cacheBypasses.push(req.headers['cache-control'] === 'no-cache');
    pendingResponses.set(req.url!.slice(1), res);
  });
  // Port 0 lets the system pick a free port, which is known only once the server listens.
  await new Promise<void>((done) => server.listen(0, '127.0.0.1', done));
  loader = new Loader();
  loader.basePath = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`;
});
afterEach(() => {
  // Requests that were never answered would otherwise keep the server open.
  server.closeAllConnections();
  server.close();
});

const until = async (there: () => boolean) => {
  while (!there()) await new Promise((r) => setTimeout(r, 5));
};
/**
 * Throws if the file hasn't been requested yet.
 */
const answer = (name: string, text = '{}', status = 200) => pendingResponses.get(name)!.writeHead(status).end(text);
const json = (url: string, priority?: number) => ({ url, type: 'json' as const, priority });

test('ten files load at once, those with high priority first, and the batch resolves when all are loaded', async () => {
  const names = Array.from({ length: 12 }, (_, i) => `${i}.json`);
  const steps: number[] = [];
  const done = loader.load([...names.map((n) => json(n)), json('first.json', 2)], (f) => steps.push(f));
  // `first.json` is queued last, but its priority 2 beats the default 1: the first ten are
  // `first.json` and 0 to 8.
  await until(() => requestedFiles.length === 10);
  expect(requestedFiles).toContain('first.json');
  answer('first.json', '{"a":1}');
  await until(() => requestedFiles.length === 11);
  for (const n of names) {
    // Files 10 and 11 are requested only after earlier answers have freed a slot.
    await until(() => pendingResponses.has(n));
    answer(n);
  }
  expect(await done).toBe(true);
  expect(steps).toHaveLength(13);
  expect(steps.at(-1)).toBe(1);
  expect(loader.get('first.json')).toEqual({ a: 1 });
});

test('two batches share one fetch, and a missing file fails only its own batch', async () => {
  loader.manifest = { 'a.json': 'a-0123456789.json' };
  const one = loader.load([json('a.json')]);
  const two = loader.load([json('a.json'), json('gone.json')]);
  // Three items make two requests, because both batches share `a.json`.
  await until(() => requestedFiles.length === 2);
  answer('a-0123456789.json');
  answer('gone.json', '', 404);
  expect([await one, await two]).toEqual([true, false]);
  // Sorted, because parallel requests may arrive in either order.
  expect(requestedFiles.sort()).toEqual(['a-0123456789.json', 'gone.json']);
});

test('a cancelled batch resolves to false, and the next batch fetches its files again', async () => {
  const first = loader.load([json('a.json')]);
  await until(() => requestedFiles.length === 1);
  loader.cancelUnfinished();
  expect(await first).toBe(false);
  const second = loader.load([json('a.json')]);
  await until(() => requestedFiles.length === 2);
  answer('a.json', '"fresh"');
  expect(await second).toBe(true);
  expect(loader.get('a.json')).toBe('fresh');
});

test('a file that arrived damaged is fetched once more, bypassing all caches', async () => {
  const loaded = loader.load([json('a.json'), { url: 'b.txt', type: 'buffer' }]);
  await until(() => requestedFiles.length === 2);
  // A buffer is accepted as it came, whereas the cut-off JSON below fails to parse and so causes
  // the third request.
  answer('b.txt', 'half');
  answer('a.json', '{"half": ');
  await until(() => requestedFiles.length === 3);
  answer('a.json', '"whole"');
  expect([await loaded, loader.get('a.json')]).toEqual([true, 'whole']);
  expect(cacheBypasses).toEqual([false, false, true]);
  // Also drops the cached bytes; without that, the next load would fetch nothing.
  loader.markDamaged('b.txt');
  const again = loader.load([{ url: 'b.txt', type: 'buffer' }]);
  await until(() => requestedFiles.length === 4);
  answer('b.txt', 'whole');
  expect([await again, cacheBypasses.at(-1)]).toEqual([true, true]);
});

test('content from packs is served without a fetch, scenes are made from it', async () => {
  loader.preloadedFiles.set('city.ls', new TextEncoder().encode('{"name":"city"}'));
  loader.parser3d = async (_, document) => ({ scene: document });
  expect(await loader.create3d(['city.ls'])).toBe(true);
  expect(loader.get('city.ls')).toEqual({ scene: { name: 'city' } });
  expect(requestedFiles).toEqual([]);
});

test('an HTTP request always resolves, even after broken JSON, an error status, a timeout or no connection', async () => {
  const ask = (name: string, timeout?: number) => request({ url: loader.basePath + name, type: 'json', timeout });
  const answers = Promise.all([ask('good'), ask('broken'), ask('refused'), ask('silent', 300), request({ url: 'http://127.0.0.1:1/' })]);
  // `silent` is left out because it stays unanswered until its 300 ms are over.
  await until(() => ['good', 'broken', 'refused'].every((name) => pendingResponses.has(name)));
  answer('good', '[1]');
  answer('broken', '{');
  answer('refused', '', 500);
  expect((await answers).map((a) => a.ok)).toEqual([true, false, false, false, false]);
});
