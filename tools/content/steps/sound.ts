/*
 * Synthesizes effects, cries and skill sounds as MP3 files through the build cache, then reports
 * catalogue paths that have no file. That check looks at the disk, so it must come after all the
 * writing. The skill sounds depend on the skill table in the world folder, which has to be there
 * before this step runs.
 */
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { SHINY, species } from '../../../content/art/species.ts';
import { effects, skillSounds } from '../../../content/sound/effects.ts';
import { pathCatalogue } from '../../../src/framework/paths/index.ts';
import { playCry, type Effect, playEffect } from '../sound/effect.ts';
import { encodeMp3 } from '../sound/mp3.ts';
import { hashInputs, type Output, WORLD_FOLDER } from '../step.ts';

const AUDIO_FOLDER = 'res/audio/';

export async function run(out: Output): Promise<void> {
  const instruments = hashInputs(['tools/content/sound']);
  const write = (name: string, effect: Effect) => out.writeCached(`${AUDIO_FOLDER}${name}.mp3`, instruments + JSON.stringify(effect), () => encodeMp3(playEffect(effect).toPcm(effect.volume), 32));
  for (const [name, effect] of Object.entries(effects)) await write(name, effect);
  for (const { id, look: { size } } of species) {
    // Both names of a species share one cache key and one sound, which is encoded at most once,
    // and not until one of them needs it.
    let sound: Uint8Array | undefined;
    for (const name of [id, id + SHINY]) await out.writeCached(`${AUDIO_FOLDER}cry/${name}.mp3`, `${instruments} ${id} ${size}`, () => (sound ??= encodeMp3(playCry(id, size).toPcm(0.6), 32)));
  }
  // Types count from 1, so type 3 takes the entry at index 2. A type without an entry, such as 0,
  // takes the first sound.
  for (const [name, type] of readSkillSounds()) await write(`skill/${name}`, skillSounds[type - 1] ?? skillSounds[0]!);
  reportMissingSounds(out);
}

/** Sound names that skills use, with the type of the first skill that uses each. */
function readSkillSounds(): Map<string, number> {
  const file = join(WORLD_FOLDER, 'res/config_data/skill.json');
  const names = new Map<string, number>();
  // Without the table there are simply no skill sounds to write.
  if (!existsSync(file)) return names;
  const rows = JSON.parse(readFileSync(file, 'utf8'))._Datas as Record<string, { SoundEffect?: string; Type: number }>;
  for (const { SoundEffect: name, Type: type } of Object.values(rows)) if (name && !names.has(name)) names.set(name, type);
  return names;
}

function reportMissingSounds(out: Output): void {
  for (const [key, path] of Object.entries(pathCatalogue)) {
    if (!path.startsWith(AUDIO_FOLDER) || path.includes('{')) continue;
    if (!existsSync(join(WORLD_FOLDER, path))) out.reportProblem('content/sound/effects.ts', `no sound ${path} (${key})`);
  }
}
