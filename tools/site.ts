import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { build } from 'vite';
import { serveFolder } from '../server/files.ts';
import { ROOT } from './content/step.ts';
import { serveOwnFiles } from './page.ts';

/** Builds the page as players get it. */
export async function buildSite(outDir: string): Promise<void> {
  await build({ root: ROOT, logLevel: 'warn', build: { outDir, emptyOutDir: true } });
}

/** Serves a built page. Its settings name the current world server, not the one for which the page was built. */
export async function serveSite(folder: string, port = 0, host = '127.0.0.1'): Promise<{ server: Server; port: number }> {
  const files = serveFolder(folder);
  const server = createServer((req, res) => serveOwnFiles(req, res, () => files(req, res, () => void res.writeHead(404).end())));
  await new Promise<void>((done, fail) => server.once('error', fail).listen(port, host, done));
  return { server, port: (server.address() as AddressInfo).port };
}
