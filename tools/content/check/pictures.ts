import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { reviewPetIds } from '../art/pet.ts';
import { filesBelow, relativePath, ROOT } from '../step.ts';

/** Pictures for which windows show another one in the review edition. */
const EXCHANGED = /name="(露波|空空的露波|精灵_\{0\})"/;

/** Finds pictures below a folder that show a creature which looks different in the review edition for app stores' reviewers. Both editions have the same pictures. */
export function checkPictures(folder: string): [source: string, fault: string][] {
  const replaced = new RegExp(`\\b(${reviewPetIds.join('|')})\\b`);
  return filesBelow(join(ROOT, folder)).filter((file) => /\.(ts|xml)$/.test(file)).flatMap((file) =>
    readFileSync(file, 'utf8').split('\n').flatMap((line, i): [string, string][] => {
      const [id] = (!EXCHANGED.test(line) && replaced.exec(line)) || [];
      return id ? [[`${relativePath(ROOT, file)}:${i + 1}`, `the review edition replaces the creature ${id}, so a picture shouldn't show it`]] : [];
    }),
  );
}
