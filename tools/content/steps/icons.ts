import { createCanvas, type Canvas } from '@napi-rs/canvas';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { REVIEW, SHINY, species } from '../../../content/art/species.ts';
import { balls, itemArt } from '../../../content/pictures/items.ts';
import { typeLooks } from '../../../content/pictures/types.ts';
import { boxes } from '../../../content/scenes/catch/plants.ts';
import { palette } from '../../../content/ui/skin.ts';
import { reviewed, undrawn } from '../art/pet.ts';
import { canvasPng } from '../art/png.ts';
import { codeOf } from '../code.ts';
import { inputKey, WORLD, type Output } from '../step.ts';
import { packAtlas } from '../ui/paint/atlas.ts';
import { creature } from '../ui/paint/creature.ts';
import { findDrawing } from '../ui/paint/drawing.ts';
import type { Picture } from '../ui/paint/picture.ts';
import { pixelate, pixelBall, pixelDrawing, pixelStone } from '../ui/paint/pixel.ts';
import { paintFrame, paintHead } from '../ui/paint/portrait.ts';
import { glyphCanvas } from '../ui/paint/surface.ts';

const SIDE = 40;
/** Number of the type whose icon the auxiliary skills of the catch room have: ice, because they hold creatures still. */
const ICE = 6;
/** Items that look different in the review edition, which the app stores' reviewers see. Their ids there begin with a 9, and its balls are stones. */
const reviewedItems = [...Object.keys(balls), '204007'];
const REVIEWED = 9_000_000;
const code = inputKey(codeOf('tools/content/steps/icons.ts'));

/** Item icons, pet heads, balls, player heads and frames: one for every id that the tables know. */
export async function run(out: Output): Promise<void> {
  const items = rows<{ Id: number; Name: string; Classify: number }>('item');
  for (const fault of undrawn) out.problem('content/art/species.ts', fault);
  for (const { Id, Name } of items) if (!drawingOf(Id)) out.problem('content/pictures/items.ts', `${Id} (${Name}) has no picture, or one that the icon sets lack`);
  await pack(out, 'item', '道具装备', [
    ...items.map((i) => pixels(String(i.Id), () => itemPicture(i.Id))),
    ...reviewedItems.map((id) => pixels(`9${id}`, () => itemPicture(REVIEWED + Number(id)))),
    ...rows<{ Id: number; Type: number }>('skill').map((s) => pixels(`技能_${s.Id}`, () => skillPicture(s.Type), ` ${s.Type}`)),
    ...rows<{ AuxSkillID: number }>('catchAuxiliarySkill').map((s) => pixels(`技能_${s.AuxSkillID}`, () => skillPicture(ICE))),
  ]);
  const pets = species.flatMap((s) => [s.id, s.id + SHINY]), ofReview = reviewed.flatMap((id) => [id + REVIEW, id + SHINY + REVIEW]);
  await pack(out, 'kivaicon', '精灵头像', [...pets.map((id) => pixels(String(id), () => creature(id))), ...ofReview.map((id) => pixels(`${id}_h`, () => creature(id)))]);
  await pack(out, 'petsprites', '精灵序列切图', [...pets, ...ofReview].map((id) => pixels(`${id}_s`, () => creature(id))));
  await pack(out, 'ball', '精灵球', Object.keys(balls).map((id) => pixels(id, () => itemPicture(Number(id)))));
  await pack(out, 'ball_review', '精灵球', Object.keys(balls).map((id) => pixels(id, () => itemPicture(REVIEWED + Number(id)), ' stone')));

  const put = async (path: string, canvas: Canvas) => out.write(path, await canvasPng(canvas));
  for (const id of Object.keys(balls).map(Number)) {
    await put(`res/ball/${id}.png`, await itemPicture(id));
    await put(`res/ball/${id}0.png`, await itemPicture(REVIEWED + id));
  }
  for (const id of pets) await put(`res/icon/${id}.png`, await creature(id));
  for (const s of species) await put(`res/bigpic/${s.id}_ts.png`, large(await creature(s.id), 8));
  const avatars = rows<{ Avatarid: number; Kivaronid: number; Kivaronavatar: string; Type: number }>('avatar');
  for (const a of avatars) await put(`res/face/${a.Kivaronavatar || a.Avatarid}.png`, await paintHead(a.Avatarid, a.Kivaronid));
  for (const id of [881001, 882001, 980001, 980002]) await put(`res/face/${id}.png`, await paintHead(id, 0));
  for (const i of items) if (String(i.Id).startsWith('87')) await put(`res/avatar/${i.Id}.png`, paintFrame(i.Id));
  for (const i of items) if (i.Classify === 0 && i.Id < 1000) await put(`res/sprites/comm/${i.Id}.png`, await itemPicture(i.Id));
  await put('res/sprites/comm/TipIcon_green_arrow.png', glyphCanvas('next', palette.goldDark));
  for (const [grade, box] of (await boxes()).entries()) out.write(`res/sprites/comm/catchbox${grade || ''}.png`, box.png());
}

function rows<T>(table: string): T[] {
  return Object.values((JSON.parse(readFileSync(join(WORLD, `res/config_data/${table}.json`), 'utf8')) as { _Datas: Record<string, T> })._Datas);
}

async function pack(out: Output, file: string, name: string, pictures: Picture[]): Promise<void> {
  const { at, atlases } = await packAtlas(file, new Map(pictures.map((p) => [p.name, p])).values(), (picture, error) => out.problem(`${name}/${picture}`, String(error)));
  out.write(`res/uipk/${file}.txt`, JSON.stringify({ name, file, atlases: atlases.length, pictures: at, components: {} }));
  atlases.forEach((png, i) => out.write(`res/uipk/${file}_atlas${i}.png`, png));
}

/** A picture whose pixels each cover two logical pixels in both directions. */
const pixels = (name: string, draw: () => Promise<Canvas>, key = ''): Picture => ({
  name, w: SIDE * 2, h: SIDE * 2, scale: 0.5, smooth: false, key: code + key,
  async paint(pen) {
    pen.imageSmoothingEnabled = false;
    pen.drawImage(await draw(), 0, 0, SIDE * 2, SIDE * 2);
  },
});

const art = new Map(itemArt.trim().split('\n').map((line) => {
  const [id, drawing, hue, mark] = line.split('|').map((s) => s.trim());
  return [id!, { drawing: drawing!, hue: Number(hue || 0), mark }] as const;
}));

const itemPicture = async (id: number): Promise<Canvas> => (drawingOf(id) ?? (() => pixelDrawing(SIDE, 'noto:package')))();

/** Returns a function that draws the item. Undefined if the sources don't describe its picture, or the icon sets lack it. */
function drawingOf(id: number): (() => Canvas | Promise<Canvas>) | undefined {
  const text = String(id), kind = text.slice(0, -3), ball = balls[id], stone = balls[id - REVIEWED];
  if (ball) return () => pixelBall(SIDE, ball);
  if (stone) return () => pixelStone(SIDE, stone);
  if (kind === '101' || kind === '107') return () => creature(id);
  if (kind === '301' && species.some((s) => s.id === id - 200000)) return () => creature(id - 200000);
  if (kind === '891') return () => creature(id - 790000);
  if (kind === '302') return () => typed('noto:optical-disk', Math.floor((id % 1000) / 10));
  // The ids of finer parts are higher by 100.
  if (kind === '306') return () => typed('noto:nut-and-bolt', id % 100);
  const look = art.get(text) ?? art.get(kind);
  return look && findDrawing(look.drawing) && findDrawing(look.mark ?? look.drawing) && (() => pixelDrawing(SIDE, look.drawing, look.hue, look.mark));
}

async function typed(drawing: string, type: number): Promise<Canvas> {
  const canvas = await pixelDrawing(SIDE, drawing), pen = canvas.getContext('2d'), look = typeLooks[type - 1] ?? typeLooks[0]!;
  pen.globalCompositeOperation = 'source-atop';
  pen.globalAlpha = 0.6;
  pen.fillStyle = look.color;
  pen.fillRect(0, 0, SIDE, SIDE);
  const sign = await pixelDrawing(24, look.icon);
  pen.globalCompositeOperation = 'source-over';
  pen.globalAlpha = 1;
  pen.drawImage(sign, SIDE - 23, SIDE - 23, 22, 22);
  pixelate(canvas, 16, false);
  return canvas;
}

async function skillPicture(type: number): Promise<Canvas> {
  const canvas = createCanvas(SIDE, SIDE), pen = canvas.getContext('2d'), look = typeLooks[type - 1] ?? typeLooks[0]!;
  pen.fillStyle = look.color;
  pen.beginPath();
  pen.roundRect(2, 2, SIDE - 4, SIDE - 4, 10);
  pen.fill();
  pen.drawImage(await pixelDrawing(30, look.icon), 5, 5);
  pixelate(canvas, 16);
  return canvas;
}

function large(source: Canvas, times: number): Canvas {
  const canvas = createCanvas(source.width * times, source.height * times), pen = canvas.getContext('2d');
  pen.imageSmoothingEnabled = false;
  pen.drawImage(source, 0, 0, canvas.width, canvas.height);
  return canvas;
}

