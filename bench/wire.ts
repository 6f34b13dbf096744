import type { CDPSession, Page } from 'playwright-core';

export interface Transfer {
  url: string;
  /** As it travels. */
  bytes: number;
  /** In seconds, by the browser's own clock. */
  from: number;
  to: number;
}

/** Everything that comes over the line to a page, in the order in which it was asked for. */
export async function watchWire(page: Page): Promise<{ line: CDPSession; files: Transfer[] }> {
  const line = await page.context().newCDPSession(page);
  await line.send('Network.enable');
  const files: Transfer[] = [], byId = new Map<string, Transfer>();
  line.on('Network.requestWillBeSent', ({ requestId, timestamp, request: { url } }) => {
    // Pictures are decoded from addresses inside the page, which cost nothing.
    if (!/^https?:/.test(url)) return;
    const file = { url, bytes: 0, from: timestamp, to: Infinity };
    byId.set(requestId, file);
    files.push(file);
  });
  line.on('Network.loadingFinished', ({ requestId, encodedDataLength, timestamp }) => {
    const file = byId.get(requestId);
    if (file) Object.assign(file, { bytes: encodedDataLength, to: timestamp });
  });
  return { line, files };
}

/** What players wait for until the login page stands. The list of all other files is the first that is asked for after that. */
export function untilLogin(files: readonly Transfer[]): readonly Transfer[] {
  const end = files.findIndex((f) => f.url.includes('/manifest_rest'));
  return end < 0 ? files : files.slice(0, end);
}

export const megabytes = (files: readonly Transfer[]): number => files.reduce((sum, f) => sum + f.bytes, 0) / 1e6;
