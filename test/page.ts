import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { buildSite } from '../tools/site.ts';

/** Builds the page once for all scenarios of this run. */
export async function setup(): Promise<() => void> {
  const folder = (process.env.PELLORIN_SITE = mkdtempSync(join(tmpdir(), 'pellorin-site-')));
  await buildSite(folder);
  return () => rmSync(folder, { recursive: true, force: true });
}
