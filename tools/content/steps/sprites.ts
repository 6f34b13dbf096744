import { REVIEW, SHINY, species } from '../../../content/art/species.ts';
import { clothes, feet, heads, people } from '../../../content/art/wardrobe.ts';
import type { Bitmap } from '../art/bitmap.ts';
import { breathe, walk } from '../art/motion.ts';
import { drawPerson, type Facing, PERSON_HEIGHT, poses, PERSON_WIDTH, drawWholePerson } from '../art/person.ts';
import { drawPet, formOf, reviewPetIds } from '../art/pet.ts';
import { createAnimationSheet, createListSheet, createNamedSheet, type Sheet } from '../art/sheet.ts';
import type { Output } from '../step.ts';

/** `PERSON_SCALE` and `PET_SCALE`: texels per world unit. Pets are drawn finer than people. */
const PERSON_SCALE = 16;
const PET_SCALE = 20;
/**
 * `CLOSE_UP_SCALE`: how much finer pet animations are drawn than on the map. `TEXEL_SCALE`: how
 * much each texel is enlarged, so that windows can show the animations at scale 1.
 */
const CLOSE_UP_SCALE = 1.5;
const TEXEL_SCALE = 2;

/** Sheets of everything that walks: players, people, pets on the map, pet animations of windows and battles. */
export async function run(out: Output): Promise<void> {
  writeSheet(out, 'res/sprites/character/character', createPlayerSheet());
  for (const name of Object.keys(people)) writeSheet(out, `res/sprites/npc/${name}`, createPersonSheet(name));
  const pets = species.flatMap((s) => [s.id, s.id + SHINY]);
  for (const id of [...pets, ...reviewPetIds.flatMap((r) => [r + REVIEW, r + SHINY + REVIEW])]) await writePetSheets(out, id);
}

function writeSheet<Meta>(out: Output, path: string, { picture, meta }: Sheet<Meta>): void {
  out.write(`${path}.png`, picture.png());
  out.write(`${path}.json`, JSON.stringify(meta));
}

const number = (i: number) => String(i + 1).padStart(2, '0');

function createPlayerSheet(): Sheet<unknown> {
  const frames = new Map<string, Bitmap>();
  const facings: Facing[] = ['up', 'right', 'down', 'left'];
  for (const set of ['walk', 'run'] as const) {
    facings.flatMap((facing) => poses[set].map((pose) => ({ facing, pose }))).forEach(({ facing, pose }, i) => {
      frames.set(`10000/${set}/${number(i)}.png`, drawPerson({}, facing, pose).luomo);
      for (const head of heads) frames.set(`${head.id}/${set}/head/${number(i)}.png`, drawPerson({ head }, facing, pose).head!);
      for (const c of clothes) frames.set(`${c.id}/${set}/clothes/${number(i)}.png`, drawPerson({ clothes: c }, facing, pose).body!);
      for (const f of feet) frames.set(`${f.id}/${set}/feet/${number(i)}.png`, drawPerson({ feet: f }, facing, pose).feet!);
    });
  }
  return createNamedSheet(frames);
}

/** Sheet of a person's frames, in the order front, left, right, back. */
function createPersonSheet(name: string): Sheet<unknown> {
  const facings: Facing[] = ['down', 'left', 'right', 'up'];
  // Cuts off the empty row at the bottom, because these figures stand on their lowest row.
  const frames = facings.flatMap((f) => poses.walk.map((pose) => drawWholePerson(people[name]!, f, pose).crop({ x: 0, y: 0, w: PERSON_WIDTH, h: PERSON_HEIGHT - 1 })));
  return createListSheet(frames, PERSON_SCALE);
}

async function writePetSheets(out: Output, id: number): Promise<void> {
  const { front, back } = await drawPet(id);
  const flies = formOf(id).look.flies ?? 0;
  writeSheet(out, `res/sprites/pet/${id}_m`, createListSheet(cropEqually([front, front, front.mirror(), back].flatMap((v) => walk(v, flies > 0)), flies), PET_SCALE));

  const large = await drawPet(id, CLOSE_UP_SCALE);
  for (const [name, view, file] of [[`${id}`, large.front, 'front.png'], [`${id}_b`, large.back, 'back.png']] as const) {
    const { picture, meta } = createAnimationSheet(name, file, breathe(view, flies > 0), TEXEL_SCALE);
    out.write(`res/sprites/petgif/${name}.json`, JSON.stringify(meta));
    out.write(`res/sprites/petgif/${id}@${file}`, picture.png());
  }
}

/** Cuts all frames to one box that holds each of them and is symmetric about the middle. `below`: empty rows under creatures that fly. */
function cropEqually(frames: Bitmap[], below: number): Bitmap[] {
  const boxes = frames.map((f) => f.bounds());
  const middle = frames[0]!.width / 2;
  const half = Math.ceil(Math.max(...boxes.flatMap((b) => [middle - b.x, b.x + b.w - middle])));
  const top = Math.min(...boxes.map((b) => b.y));
  const bottom = Math.max(...boxes.map((b) => b.y + b.h)) + below;
  return frames.map((f) => f.crop({ x: Math.floor(middle - half), y: top, w: half * 2, h: bottom - top }));
}
