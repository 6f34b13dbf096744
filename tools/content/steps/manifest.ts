import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { filesBelow, relativePath, addHashToPath, WORLD_FOLDER, type Output } from '../step.ts';

/** Matches the names of the copies that this step makes. Later builds find the copies beside the original files. */
export const hashedNamePattern = /-[0-9a-f]{10}(\.\w+)?$/;
const VERSION_FILE_PATTERN = /^version(_[0-9a-f]+)?\.json$/;

/** Files that are loaded before the login page is shown. They have a list of their own, which must not grow with the game. */
const LOGIN_FILES_PATTERN = /^res\/(uipk\/(loading|login|comm_login)|plf\/tables_login|bigpic\/(bg_(login|title)|font\/(btn_)?gamestart)|font\/|audio\/(bgm_login|click_))/;
const REST_MANIFEST = 'manifest_rest.json';

/** Copies each file to a name that contains the hash of its content, and writes the lists that lead from the original path to the copy. */
export function run(out: Output): void {
  const manifest: Record<string, string> = {}, rest: Record<string, string> = {};
  for (const file of filesBelow(WORLD_FOLDER)) {
    const path = relativePath(WORLD_FOLDER, file);
    if (hashedNamePattern.test(path) || VERSION_FILE_PATTERN.test(path) || path === REST_MANIFEST) continue;
    const data = readFileSync(file);
    const name = addHashToPath(path, data);
    (LOGIN_FILES_PATTERN.test(path) ? manifest : rest)[path] = name;
    out.write(name, data);
  }
  const restText = JSON.stringify(rest);
  manifest[REST_MANIFEST] = addHashToPath(REST_MANIFEST, Buffer.from(restText));
  for (const name of [REST_MANIFEST, manifest[REST_MANIFEST]]) out.write(name, restText);
  const text = JSON.stringify(manifest);
  const names = [`version_${createHash('sha1').update(text).digest('hex').slice(0, 8)}.json`, 'version.json'];
  // Removes older lists, because the server tells clients the version of the list that it finds.
  for (const old of readdirSync(WORLD_FOLDER)) if (VERSION_FILE_PATTERN.test(old) && !names.includes(old)) rmSync(join(WORLD_FOLDER, old));
  for (const name of names) out.write(name, text);
}
