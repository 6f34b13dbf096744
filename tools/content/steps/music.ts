import { songs } from '../../../content/sound/music.ts';
import { encodeMp3 } from '../sound/mp3.ts';
import { play } from '../sound/song.ts';
import type { Step } from '../step.ts';

/** Apart from the short sounds because it takes seconds and hardly ever changes. */
export const step: Step = {
  name: 'music',
  inputs: ['content/sound/music.ts', 'tools/content/sound/synth.ts', 'tools/content/sound/song.ts', 'tools/content/sound/mp3.ts', 'tools/content/steps/music.ts'],
  run(out) {
    for (const [name, song] of Object.entries(songs)) out.write(`res/audio/${name}.mp3`, encodeMp3(play(song).pcm(0.75), 32));
  },
};
