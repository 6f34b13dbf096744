import type { CDPSession, Page } from 'playwright-core';

export interface Transfer {
  url: string;
  /** Size on the network, which is the compressed size. */
  bytes: number;
  /** `from` and `to`: begin and end in seconds on the browser's own clock. */
  from: number;
  to: number;
}

/** Records everything that a page loads over the network, in the order of the requests. */
export async function recordTransfers(page: Page): Promise<{ session: CDPSession; files: Transfer[] }> {
  const session = await page.context().newCDPSession(page);
  await session.send('Network.enable');
  const files: Transfer[] = [], byId = new Map<string, Transfer>();
  session.on('Network.requestWillBeSent', ({ requestId, timestamp, request: { url } }) => {
    // Skips `blob:` and `data:` addresses, from which pictures are decoded without any traffic.
    if (!/^https?:/.test(url)) return;
    const file = { url, bytes: 0, from: timestamp, to: Infinity };
    byId.set(requestId, file);
    files.push(file);
  });
  session.on('Network.loadingFinished', ({ requestId, encodedDataLength, timestamp }) => {
    const file = byId.get(requestId);
    if (file) Object.assign(file, { bytes: encodedDataLength, to: timestamp });
  });
  return { session, files };
}

/** Returns the files that were loaded until the login page was shown. The first request after that is for the list of all other files. */
export function getLoginTransfers(files: readonly Transfer[]): readonly Transfer[] {
  const end = files.findIndex((f) => f.url.includes('/manifest_rest'));
  return end < 0 ? files : files.slice(0, end);
}

export const sumMegabytes = (files: readonly Transfer[]): number => files.reduce((sum, f) => sum + f.bytes, 0) / 1e6;
