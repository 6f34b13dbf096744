import { cpSync, mkdirSync, readFileSync, rmSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { build } from 'vite';
import { buildContent } from './content/build.ts';
import { ROOT, WORLD } from './content/step.ts';

/**
 * `npm run build` writes what web hosts need: `dist/page`, and `dist/content` for the address that the game's server names.
 * PELLORIN_SERVER is that server's address.
 */
const dist = join(ROOT, 'dist');
const problems = await buildContent();
await build({ root: ROOT, logLevel: 'warn', build: { outDir: join(dist, 'page'), emptyOutDir: true } });
const list = join(WORLD, 'version.json');
rmSync(join(dist, 'content'), { recursive: true, force: true });
for (const file of new Set(Object.values(JSON.parse(readFileSync(list, 'utf8')) as Record<string, string>))) {
  mkdirSync(dirname(join(dist, 'content', file)), { recursive: true });
  cpSync(join(WORLD, file), join(dist, 'content', file));
}
cpSync(list, join(dist, 'content/version.json'));
console.log(`dist/page and dist/content are ready${process.env.PELLORIN_SERVER ? '' : '; without PELLORIN_SERVER the page looks for the game on port 8080 of its own host'}.`);
process.exitCode = problems.length ? 1 : 0;
