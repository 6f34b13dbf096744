/*
 * Draws the small pictures that belong to ids in the tables, and writes them both as packages with
 * atlases and as single PNG files. Rows come from the built tables, and an id is turned into a
 * drawing by its leading digits or by its line in the item art. The packages get pictures that are
 * drawn on demand, while the single files are drawn one after another.
 */
import { createCanvas, type Canvas } from '@napi-rs/canvas';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { REVIEW, SHINY, species } from '../../../content/art/species.ts';
import { balls, itemArt } from '../../../content/pictures/items.ts';
import { typeLooks } from '../../../content/pictures/types.ts';
import { boxes } from '../../../content/scenes/catch/plants.ts';
import { palette } from '../../../content/ui/skin.ts';
import { reviewPetIds, missingIconErrors } from '../art/pet.ts';
import { encodeCanvas } from '../art/png.ts';
import { listCodeFiles } from '../code.ts';
import { hashInputs, WORLD_FOLDER, type Output } from '../step.ts';
import { packAtlas } from '../ui/paint/atlas.ts';
import { drawPetCanvas } from '../ui/paint/creature.ts';
import { findDrawing } from '../ui/paint/drawing.ts';
import type { Picture } from '../ui/paint/picture.ts';
import { pixelate, drawPixelBall, drawPixelIcon, drawPixelStone } from '../ui/paint/pixel.ts';
import { paintFrame, paintHead } from '../ui/paint/portrait.ts';
import { drawGlyph } from '../ui/paint/surface.ts';

const ICON_SIZE = 40;
/** Number of the type whose icon the auxiliary skills of the catch room have: ice, because they hold creatures still. */
const ICE_TYPE = 6;
/** Items that look different in the review edition, which the app stores' reviewers see. Their ids there begin with a 9, and its balls are stones. */
const reviewItemIds = [...Object.keys(balls), '204007'];
/**
 * Added to an id of six digits, this gives the same number as a 9 put before it: 204007 becomes
 * 9204007.
 */
const REVIEW_ITEM_OFFSET = 9_000_000;
/**
 * Part of the key of every pixel picture, so that the keys change with the code that draws them.
 */
const code = hashInputs(listCodeFiles('tools/content/steps/icons.ts'));

/** Item icons, pet heads, balls, player heads and frames: one for every id that the tables know. */
export async function run(out: Output): Promise<void> {
  const items = readRows<{ Id: number; Name: string; Classify: number }>('item');
  for (const fault of missingIconErrors) out.reportProblem('content/art/species.ts', fault);
  // The build goes on after such a fault, because drawItem shows a package in place of the missing
  // picture.
  for (const { Id, Name } of items) if (!findItemDrawing(Id)) out.reportProblem('content/pictures/items.ts', `${Id} (${Name}) has no line, or its line names a drawing that the icon sets don't contain`);
  await writePackage(out, 'item', '道具装备', [
    ...items.map((i) => createPixelPicture(String(i.Id), () => drawItem(i.Id))),
    ...reviewItemIds.map((id) => createPixelPicture(`9${id}`, () => drawItem(REVIEW_ITEM_OFFSET + Number(id)))),
    ...readRows<{ Id: number; Type: number }>('skill').map((s) => createPixelPicture(`技能_${s.Id}`, () => drawSkill(s.Type), ` ${s.Type}`)),
    ...readRows<{ AuxSkillID: number }>('catchAuxiliarySkill').map((s) => createPixelPicture(`技能_${s.AuxSkillID}`, () => drawSkill(ICE_TYPE))),
  ]);
  const pets = species.flatMap((s) => [s.id, s.id + SHINY]), ofReview = reviewPetIds.flatMap((id) => [id + REVIEW, id + SHINY + REVIEW]);
  await writePackage(out, 'kivaicon', '精灵头像', [...pets.map((id) => createPixelPicture(String(id), () => drawPetCanvas(id))), ...ofReview.map((id) => createPixelPicture(`${id}_h`, () => drawPetCanvas(id)))]);
  await writePackage(out, 'petsprites', '精灵序列切图', [...pets, ...ofReview].map((id) => createPixelPicture(`${id}_s`, () => drawPetCanvas(id))));
  await writePackage(out, 'ball', '精灵球', Object.keys(balls).map((id) => createPixelPicture(id, () => drawItem(Number(id)))));
  // The names are the same as in the package before, so the extra key tells the stones from the
  // balls.
  await writePackage(out, 'ball_review', '精灵球', Object.keys(balls).map((id) => createPixelPicture(id, () => drawItem(REVIEW_ITEM_OFFSET + Number(id)), ' stone')));

  const put = async (path: string, canvas: Canvas) => out.write(path, await encodeCanvas(canvas));
  for (const id of Object.keys(balls).map(Number)) {
    await put(`res/ball/${id}.png`, await drawItem(id));
    // The review look of a ball has the ball's id with a 0 appended, not the 9 in front that the
    // packages use.
    await put(`res/ball/${id}0.png`, await drawItem(REVIEW_ITEM_OFFSET + id));
  }
  for (const id of pets) await put(`res/icon/${id}.png`, await drawPetCanvas(id));
  for (const s of species) await put(`res/bigpic/${s.id}_ts.png`, enlarge(await drawPetCanvas(s.id), 8));
  const avatars = readRows<{ Avatarid: number; Kivaronid: number; Kivaronavatar: string; Type: number }>('avatar');
  // An avatar with an empty picture name gets its id as file name.
  for (const a of avatars) await put(`res/face/${a.Kivaronavatar || a.Avatarid}.png`, await paintHead(a.Avatarid, a.Kivaronid));
  for (const id of [881001, 882001, 980001, 980002]) await put(`res/face/${id}.png`, await paintHead(id, 0));
  for (const i of items) if (String(i.Id).startsWith('87')) await put(`res/avatar/${i.Id}.png`, paintFrame(i.Id));
  for (const i of items) if (i.Classify === 0 && i.Id < 1000) await put(`res/sprites/comm/${i.Id}.png`, await drawItem(i.Id));
  await put('res/sprites/comm/TipIcon_green_arrow.png', drawGlyph('next', palette.goldDark));
  // The first box has grade 0 and so no number: catchbox.png, then catchbox1.png and so on.
  for (const [grade, box] of (await boxes()).entries()) out.write(`res/sprites/comm/catchbox${grade || ''}.png`, box.png());
}

/**
 * The row type is only asserted, not checked. The table must already be built, or reading throws.
 */
function readRows<T>(table: string): T[] {
  return Object.values((JSON.parse(readFileSync(join(WORLD_FOLDER, `res/config_data/${table}.json`), 'utf8')) as { _Datas: Record<string, T> })._Datas);
}

async function writePackage(out: Output, file: string, name: string, pictures: Picture[]): Promise<void> {
  // The map keeps one picture per name. If a skill occurs in two tables, the later picture wins
  // but stays at the earlier one's place. A picture that fails is reported under the package's
  // name.
  const { at, atlases } = await packAtlas(file, new Map(pictures.map((p) => [p.name, p])).values(), (picture, error) => out.reportProblem(`${name}/${picture}`, String(error)));
  out.write(`res/uipk/${file}.txt`, JSON.stringify({ name, file, atlases: atlases.length, pictures: at, components: {} }));
  atlases.forEach((png, i) => out.write(`res/uipk/${file}_atlas${i}.png`, png));
}

/** A picture whose pixels each cover two logical pixels in both directions. */
const createPixelPicture = (name: string, draw: () => Promise<Canvas>, key = ''): Picture => ({
  name, w: ICON_SIZE * 2, h: ICON_SIZE * 2, scale: 0.5, smooth: false, key: code + key,
  async paint(pen) {
    // The drawing is stretched to twice its size here, and smoothing would blur the edges of its
    // pixels.
    pen.imageSmoothingEnabled = false;
    pen.drawImage(await draw(), 0, 0, ICON_SIZE * 2, ICON_SIZE * 2);
  },
});

/**
 * Lines have the form id|drawing|hue|mark. An empty hue counts as 0. The id may be a whole item id
 * or only its leading digits, and the last line for an id wins.
 */
const drawingByItem = new Map(itemArt.trim().split('\n').map((line) => {
  const [id, drawing, hue, mark] = line.split('|').map((s) => s.trim());
  return [id!, { drawing: drawing!, hue: Number(hue || 0), mark }] as const;
}));

const drawItem = async (id: number): Promise<Canvas> => (findItemDrawing(id) ?? (() => drawPixelIcon(ICON_SIZE, 'noto:package')))();

/** Returns a function that draws the item. Undefined if the sources don't describe its picture, or the icon sets lack it. */
function findItemDrawing(id: number): (() => Canvas | Promise<Canvas>) | undefined {
  // The kind is the id without its last three digits: 301025 has kind 301. The order of the tests
  // below matters, because balls and stones are found by their exact id before any kind is looked
  // at.
  const text = String(id), kind = text.slice(0, -3), ball = balls[id], stone = balls[id - REVIEW_ITEM_OFFSET];
  if (ball) return () => drawPixelBall(ICON_SIZE, ball);
  if (stone) return () => drawPixelStone(ICON_SIZE, stone);
  if (kind === '101' || kind === '107') return () => drawPetCanvas(id);
  // Item 301025 shows pet 101025, but only if that species exists. Otherwise it goes on to the
  // item art below.
  if (kind === '301' && species.some((s) => s.id === id - 200000)) return () => drawPetCanvas(id - 200000);
  if (kind === '891') return () => drawPetCanvas(id - 790000);
  // The type is in the tens of the last three digits: 302125 gives 125, and so type 12.
  if (kind === '302') return () => drawWithTypeSign('noto:optical-disk', Math.floor((id % 1000) / 10));
  // The ids of finer parts are higher by 100.
  if (kind === '306') return () => drawWithTypeSign('noto:nut-and-bolt', id % 100);
  // A line for the exact id goes before one for its whole kind.
  const look = drawingByItem.get(text) ?? drawingByItem.get(kind);
  // Without a mark the drawing is simply looked up twice. If either is missing, the result is
  // undefined, which run reports and drawItem replaces.
  return look && findDrawing(look.drawing) && findDrawing(look.mark ?? look.drawing) && (() => drawPixelIcon(ICON_SIZE, look.drawing, look.hue, look.mark));
}

/**
 * Types count from 1, and an unknown one gets the first look. The type's colour is laid over the
 * drawing at 60 percent, and source-atop keeps it off the transparent surroundings. Mode and
 * opacity must be set back before the sign is drawn, or it would be faint and cut off at the
 * drawing's outline.
 */
async function drawWithTypeSign(drawing: string, type: number): Promise<Canvas> {
  const canvas = await drawPixelIcon(ICON_SIZE, drawing), pen = canvas.getContext('2d'), look = typeLooks[type - 1] ?? typeLooks[0]!;
  pen.globalCompositeOperation = 'source-atop';
  pen.globalAlpha = 0.6;
  pen.fillStyle = look.color;
  pen.fillRect(0, 0, ICON_SIZE, ICON_SIZE);
  const sign = await drawPixelIcon(24, look.icon);
  pen.globalCompositeOperation = 'source-over';
  pen.globalAlpha = 1;
  // The sign covers pixels 17 to 38 in both directions, which leaves one pixel free at the right
  // and bottom.
  pen.drawImage(sign, ICON_SIZE - 23, ICON_SIZE - 23, 22, 22);
  pixelate(canvas, 16, false);
  return canvas;
}

/**
 * The icon of 30 pixels starts at 5, which centres it on the canvas of 40. An unknown type gets
 * the first look.
 */
async function drawSkill(type: number): Promise<Canvas> {
  const canvas = createCanvas(ICON_SIZE, ICON_SIZE), pen = canvas.getContext('2d'), look = typeLooks[type - 1] ?? typeLooks[0]!;
  pen.fillStyle = look.color;
  pen.beginPath();
  pen.roundRect(2, 2, ICON_SIZE - 4, ICON_SIZE - 4, 10);
  pen.fill();
  pen.drawImage(await drawPixelIcon(30, look.icon), 5, 5);
  pixelate(canvas, 16);
  return canvas;
}

/**
 * Without smoothing each pixel becomes a sharp square: at 8 times, a width of 40 becomes 320. The
 * source stays unchanged.
 */
function enlarge(source: Canvas, times: number): Canvas {
  const canvas = createCanvas(source.width * times, source.height * times), pen = canvas.getContext('2d');
  pen.imageSmoothingEnabled = false;
  pen.drawImage(source, 0, 0, canvas.width, canvas.height);
  return canvas;
}
