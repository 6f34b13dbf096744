import { decodeImage } from './decoder.ts';
import { inNode, nodeCanvas, readLocalFile } from './loader-node.ts';
import { stage } from '../stage/stage.ts';
import { Picture } from '../stage/texture.ts';

export type LoadType = 'json' | 'text' | 'buffer' | 'image' | 'font' | 'sound';

const TRIES = 2;

/** Reads a file from the network, or in Node from the disk. Broken connections and server errors (5xx) are retried once. */
export async function readBytes(path: string, signal?: AbortSignal, cache: RequestCache = 'default'): Promise<Uint8Array> {
  if (inNode && !/^https?:/.test(path)) return readLocalFile(path);
  for (let tries = 1; ; tries++) {
    try {
      const answer = await fetch(path, { signal, cache });
      if (answer.ok) return new Uint8Array(await answer.arrayBuffer());
      if (answer.status < 500 || tries === TRIES) throw new Refused(`status ${answer.status}`);
    } catch (error) {
      if (error instanceof Refused || signal?.aborted || tries === TRIES) throw error;
    }
  }
}

class Refused extends Error {}

/** Decodes a file's bytes, or content from a pack, according to `type`. Buffers and sounds stay bytes. */
export async function decode(url: string, type: LoadType, content: unknown): Promise<unknown> {
  switch (type) {
    case 'json':
      return typeof content === 'string' || content instanceof Uint8Array ? JSON.parse(toText(content)) : content;
    case 'text':
      return toText(content);
    case 'image':
      return content instanceof Picture ? content : sendAhead(new Picture(url, await decodeImage(toBytes(content))));
    case 'font':
      return registerFont(familyOf(url), toBytes(content));
    default:
      return toBytes(content);
  }
}

/** Paths of pictures that are only shown in windows. */
const WINDOWS = /^res\/(uipk|bigpic|icon|avatar|face)\//;

/** Pictures with fewer pixels than this are uploaded quickly enough when they are first drawn. */
const LARGE = 200 * 200;
let sent: Promise<void> = Promise.resolve();
const newTask = () => new Promise<void>((next) => setTimeout(next));

/**
 * Uploads large pictures to the video card before a window shows them, each in a task of its own.
 * Otherwise the frame that builds the window or first draws several pictures would take too long.
 */
async function sendAhead(picture: Picture): Promise<Picture> {
  if (inNode || document.hidden || !WINDOWS.test(picture.url) || picture.width * picture.height < LARGE) return picture;
  await (sent = sent.then(newTask).then(() => stage.upload(picture)).then(newTask, newTask));
  return picture;
}

/** The family is the file's name: `res/font/fzcys.ttf` gives "fzcys". */
function familyOf(url: string): string {
  return url.slice(url.lastIndexOf('/') + 1).replace(/\..*$/, '');
}

async function registerFont(family: string, bytes: Uint8Array): Promise<string> {
  if (inNode) nodeCanvas().GlobalFonts.register(Buffer.from(bytes), family);
  else await addFont(family, bytes as BufferSource);
  return family;
}
async function addFont(family: string, source: string | BufferSource): Promise<void> {
  document.fonts.add(await new FontFace(family, source).load());
}

/**
 * Lets the browser fetch the font: it then unpacks the font in the background, while unpacking given bytes would freeze the game.
 * Returns null if that fails.
 */
export async function fetchFont(url: string, path: string): Promise<string | null> {
  const family = familyOf(url);
  return inNode ? null : addFont(family, `url("${path}")`).then(() => family, () => null);
}

function toText(content: unknown): string {
  if (typeof content === 'string') return content;
  return content instanceof Uint8Array ? new TextDecoder().decode(content) : JSON.stringify(content);
}

function toBytes(content: unknown): Uint8Array {
  if (content instanceof Uint8Array) return content;
  return content instanceof ArrayBuffer ? new Uint8Array(content) : new TextEncoder().encode(toText(content));
}
