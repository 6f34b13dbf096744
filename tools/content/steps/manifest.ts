import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, rmSync } from 'node:fs';
import { join, relative } from 'node:path';
import { filesBelow, withHash, WORLD, type Output } from '../step.ts';

/** The copies that this step has made, which a later build finds beside the files themselves. */
export const hashed = /-[0-9a-f]{10}(\.\w+)?$/;
const list = /^version(_[0-9a-f]+)?\.json$/;

/** A copy of every file under a name with its content's hash, and the list that leads from the logical path to it. */
export function run(out: Output): void {
  const manifest: Record<string, string> = {};
  for (const file of filesBelow(WORLD)) {
    const path = relative(WORLD, file).replaceAll('\\', '/');
    if (hashed.test(path) || list.test(path)) continue;
    const data = readFileSync(file);
    manifest[path] = withHash(path, data);
    out.write(manifest[path], data);
  }
  const text = JSON.stringify(manifest);
  const names = [`version_${createHash('sha1').update(text).digest('hex').slice(0, 8)}.json`, 'version.json'];
  // The server names the one list that it finds.
  for (const old of readdirSync(WORLD)) if (list.test(old) && !names.includes(old)) rmSync(join(WORLD, old));
  for (const name of names) out.write(name, text);
}
