import { cpSync, mkdirSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { buildContent } from './content/build.ts';
import { ROOT, WORLD_FOLDER } from './content/step.ts';
import { buildSite } from './site.ts';

/**
 * `npm run build` writes what web hosts need: `dist/page` is the page, and `dist/content` the files that the page loads.
 * Put `dist/content` at the address that the game's server sends to clients as `cdn`. PELLORIN_SERVER is the address of that server.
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
console.log(`dist/page and dist/content are ready.${process.env.PELLORIN_SERVER ? '' : ` PELLORIN_SERVER is not set, so the page will look for the game's server on port ${process.env.PORT ?? 8080} of its own host.`}`);
console.log('Keep the files of the previous version on the host for some days, because pages that are still open load them. Serve index.html and settings.js with "Cache-Control: no-cache".');
process.exitCode = problems.length ? 1 : 0;
