import { decodeImage } from './decoder.ts';
import { isNode, getNodeCanvas, readLocalFile } from './loader-node.ts';
import { stage } from '../stage/stage.ts';
import { Picture } from '../stage/texture.ts';

export type LoadType = 'json' | 'text' | 'buffer' | 'image' | 'font' | 'sound';

const MAX_TRIES = 2;

/** Reads a file from the network, or in Node from the disk. Broken connections and server errors (5xx) are retried once. */
export async function readBytes(path: string, signal?: AbortSignal, cache: RequestCache = 'default'): Promise<Uint8Array> {
  if (isNode && !/^https?:/.test(path)) return readLocalFile(path);
  for (let tries = 1; ; tries++) {
    try {
      const answer = await fetch(path, { signal, cache });
      if (answer.ok) return new Uint8Array(await answer.arrayBuffer());
      if (answer.status < 500 || tries === MAX_TRIES) throw new HttpStatusError(`status ${answer.status}`);
    } catch (error) {
      if (error instanceof HttpStatusError || signal?.aborted || tries === MAX_TRIES) throw error;
    }
  }
}

class HttpStatusError extends Error {}

/** Decodes a file's bytes, or content from a pack, according to `type`. Buffers and sounds stay bytes. */
export async function decode(url: string, type: LoadType, content: unknown): Promise<unknown> {
  switch (type) {
    case 'json':
      return typeof content === 'string' || content instanceof Uint8Array ? JSON.parse(toText(content)) : content;
    case 'text':
      return toText(content);
    case 'image':
      return content instanceof Picture ? content : uploadAhead(new Picture(url, await decodeImage(toBytes(content))));
    case 'font':
      return registerFont(fontFamilyOf(url), toBytes(content));
    default:
      return toBytes(content);
  }
}

/** Paths of pictures that are only shown in windows. */
const WINDOW_PICTURE_PATH = /^res\/(uipk|bigpic|icon|avatar|face)\//;

/** Pictures with fewer pixels than this are uploaded quickly enough when they are first drawn. */
const LARGE_PICTURE_PIXELS = 200 * 200;
let lastUpload: Promise<void> = Promise.resolve();
const waitForNextTask = () => new Promise<void>((next) => setTimeout(next));

/**
 * Uploads large pictures to the video card before a window shows them, each in a task of its own.
 * Otherwise the frame that builds the window or first draws several pictures would take too long.
 */
async function uploadAhead(picture: Picture): Promise<Picture> {
  if (isNode || document.hidden || !WINDOW_PICTURE_PATH.test(picture.url) || picture.width * picture.height < LARGE_PICTURE_PIXELS) return picture;
  await (lastUpload = lastUpload.then(waitForNextTask).then(() => stage.upload(picture)).then(waitForNextTask, waitForNextTask));
  return picture;
}

/** The family is the file's name: `res/font/fzcys.ttf` gives "fzcys". */
function fontFamilyOf(url: string): string {
  return url.slice(url.lastIndexOf('/') + 1).replace(/\..*$/, '');
}

async function registerFont(family: string, bytes: Uint8Array): Promise<string> {
  if (isNode) getNodeCanvas().GlobalFonts.register(Buffer.from(bytes), family);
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
  const family = fontFamilyOf(url);
  return isNode ? null : addFont(family, `url("${path}")`).then(() => family, () => null);
}

function toText(content: unknown): string {
  if (typeof content === 'string') return content;
  return content instanceof Uint8Array ? new TextDecoder().decode(content) : JSON.stringify(content);
}

function toBytes(content: unknown): Uint8Array {
  if (content instanceof Uint8Array) return content;
  return content instanceof ArrayBuffer ? new Uint8Array(content) : new TextEncoder().encode(toText(content));
}
