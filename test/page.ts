import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { build } from 'vite';

/** Builds the page once for all scenarios of this run. */
export async function setup(): Promise<() => void> {
  const folder = (process.env.PELLORIN_SITE = mkdtempSync(join(tmpdir(), 'pellorin-site-')));
  await build({ logLevel: 'warn', build: { outDir: folder, emptyOutDir: true } });
  return () => rmSync(folder, { recursive: true, force: true });
}
