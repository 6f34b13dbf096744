import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { SHINY, species } from '../../../content/art/species.ts';
import { effects, skillSounds } from '../../../content/sound/effects.ts';
import { pathCatalogue } from '../../../src/framework/paths/index.ts';
import { cry, playEffect } from '../sound/effect.ts';
import { encodeMp3 } from '../sound/mp3.ts';
import type { Track } from '../sound/synth.ts';
import { type Output, type Step, WORLD } from '../step.ts';

const FOLDER = 'res/audio/';

export const step: Step = {
  name: 'sound',
  inputs: ['content/sound/effects.ts', 'content/art/species.ts', 'src/framework/paths', 'tools/content/sound/synth.ts', 'tools/content/sound/effect.ts', 'tools/content/sound/mp3.ts', 'tools/content/steps/sound.ts'],
  after: ['tables', 'music'],
  run(out) {
    const write = (track: Track, volume: number, ...names: string[]) => {
      const sound = encodeMp3(track.pcm(volume), 32);
      for (const name of names) out.write(`${FOLDER}${name}.mp3`, sound);
    };
    for (const [name, effect] of Object.entries(effects)) write(playEffect(effect), effect.volume, name);
    for (const { id, look } of species) write(cry(id, look.size), 0.6, `cry/${id}`, `cry/${id + SHINY}`);
    for (const [name, type] of skillSoundNames()) {
      const effect = skillSounds[type - 1] ?? skillSounds[0]!;
      write(playEffect(effect), effect.volume, `skill/${name}`);
    }
    reportMissing(out);
  },
};

/** Sound names that skills use, with the type of the first skill that uses each. */
function skillSoundNames(): Map<string, number> {
  const file = join(WORLD, 'res/config_data/skill.json');
  const names = new Map<string, number>();
  if (!existsSync(file)) return names;
  const rows = JSON.parse(readFileSync(file, 'utf8'))._Datas as Record<string, { SoundEffect?: string; Type: number }>;
  for (const { SoundEffect: name, Type: type } of Object.values(rows)) if (name && !names.has(name)) names.set(name, type);
  return names;
}

function reportMissing(out: Output): void {
  for (const [key, path] of Object.entries(pathCatalogue)) {
    if (!path.startsWith(FOLDER) || path.includes('{')) continue;
    if (!existsSync(join(WORLD, path))) out.problem('content/sound/effects.ts', `no sound ${path} (${key})`);
  }
}
