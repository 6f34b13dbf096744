import { songs } from '../../../content/sound/music.ts';
import { encodeMp3 } from '../sound/mp3.ts';
import { play } from '../sound/song.ts';
import { hashInputs, type Output } from '../step.ts';

/** Music has a step of its own, because each song takes a second. */
export async function run(out: Output): Promise<void> {
  const band = hashInputs(['tools/content/sound']);
  for (const [name, song] of Object.entries(songs)) await out.writeCached(`res/audio/${name}.mp3`, band + JSON.stringify(song), () => encodeMp3(play(song).toPcm(0.75), 32));
}
