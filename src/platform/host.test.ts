/*
 * Grants a stubbed wake lock only after both synchronous `keepScreenOn` calls have run, and
 * expects exactly one `release`.
 */
import { expect, test, vi } from 'vitest';
import { host } from './host.ts';

test('a wake lock that is granted too late is released, so that the screen can turn off', async () => {
  const release = vi.fn(async () => {});
  vi.stubGlobal('navigator', { wakeLock: { request: async () => ({ release }) } });
  host.keepScreenOn(true);
  host.keepScreenOn(false);
  await vi.waitFor(() => expect(release).toHaveBeenCalledOnce());
});
