import type { ImageLike } from '../stage/texture.ts';
import { inNode, nodeCanvas } from './loader-node.ts';

/** As the video card takes it. An `<img>` would be decoded once more by the frame that first draws it. */
const FORM = { premultiplyAlpha: 'premultiply', colorSpaceConversion: 'none' } as const;

const HELPER = `
postMessage([]);
onmessage = async ({ data: [id, bytes] }) => {
  try {
    const picture = await createImageBitmap(new Blob([bytes]), ${JSON.stringify(FORM)});
    postMessage([id, picture], [picture]);
  } catch {
    postMessage([id, null]);
  }
};`;
/** A helper that owes an answer for so long has died. One that was only slow is asked again after its next word. */
const PATIENCE_MS = 5000;

/** Decodes beside the game, which would stand still for each large picture. Null until it has said that it is there, and in hosts that allow none. */
let helper: Worker | null = null;
let isCalled = false;
let asked = 0;
const waiting = new Map<number, (picture: ImageBitmap | null) => void>();

function callHelper(): void {
  isCalled = true;
  try {
    const worker = new Worker(URL.createObjectURL(new Blob([HELPER], { type: 'text/javascript' })));
    worker.onmessage = ({ data: [id, picture] }: MessageEvent<[number, ImageBitmap | null]>) => {
      helper = worker;
      waiting.get(id)?.(picture);
      waiting.delete(id);
    };
  } catch {
    // The game's own thread can do it, too.
  }
}

function askHelper(worker: Worker, bytes: Uint8Array): Promise<ImageBitmap | null> {
  return new Promise((done) => {
    const id = ++asked;
    waiting.set(id, done);
    setTimeout(() => {
      if (!waiting.delete(id)) return;
      helper = null;
      done(null);
    }, PATIENCE_MS);
    // A part of a pack would take the whole pack along.
    const own = bytes.slice();
    worker.postMessage([id, own], [own.buffer]);
  });
}

/** Decodes PNG, JPEG, WebP; the format is found from the bytes. */
export async function decodeImage(bytes: Uint8Array): Promise<ImageLike> {
  if (inNode) return nodeCanvas().loadImage(bytes);
  if (!isCalled) callHelper();
  const picture = helper && (await askHelper(helper, bytes));
  if (picture) return picture;
  const blob = new Blob([bytes as BlobPart]);
  try {
    return await createImageBitmap(blob, FORM);
  } catch {
    return decodeElement(blob);
  }
}

async function decodeElement(blob: Blob): Promise<ImageLike> {
  const address = URL.createObjectURL(blob);
  try {
    const image = new Image();
    image.src = address;
    await image.decode();
    return image;
  } finally {
    URL.revokeObjectURL(address);
  }
}
