import { cpSync, mkdirSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { buildContent } from './content/build.ts';
import { ROOT, WORLD_FOLDER } from './content/step.ts';
import { buildSite } from './site.ts';

/**
 * `npm run build` writes what web hosts need: `dist/page`, and `dist/content`,
 * which belongs at the address that the game's server tells clients.
 * PELLORIN_SERVER is the address of that server.
 */
const dist = join(ROOT, 'dist');
const problems = await buildContent();
await buildSite(join(dist, 'page'));
const readManifest = (name: string) => JSON.parse(readFileSync(join(WORLD_FOLDER, name), 'utf8')) as Record<string, string>;
rmSync(join(dist, 'content'), { recursive: true, force: true });
for (const file of new Set([...Object.values(readManifest('version.json')), ...Object.values(readManifest('manifest_rest.json'))])) {
  mkdirSync(dirname(join(dist, 'content', file)), { recursive: true });
  cpSync(join(WORLD_FOLDER, file), join(dist, 'content', file));
}
for (const file of readdirSync(WORLD_FOLDER)) if (file.startsWith('version')) cpSync(join(WORLD_FOLDER, file), join(dist, 'content', file));
console.log(`dist/page and dist/content are ready${process.env.PELLORIN_SERVER ? '' : '; without PELLORIN_SERVER the page looks for the game on port 8080 of its own host'}.`);
console.log('Leave the files of the version before on the host for some days: open pages still ask for them. Let browsers ask anew for index.html and settings.js (Cache-Control: no-cache).');
process.exitCode = problems.length ? 1 : 0;
