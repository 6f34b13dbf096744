import { stage } from '../stage/stage.ts';
import { type ImageLike, Picture } from '../stage/texture.ts';
import { inNode, nodeCanvas } from './loader-node.ts';

/** `createImageBitmap` options for the pixel format of the video card. An `<img>` would be decoded a second time, in the frame that first draws it. */
const FORM = { premultiplyAlpha: 'premultiply', colorSpaceConversion: 'none' } as const;

const WHITE_DOT = 'R0lGODlhAQABAIAAAP///wAAACwAAAAAAQABAAACAkQBADs=';
const HELPER = `
const decode = (id, bytes) => createImageBitmap(new Blob([bytes]), ${JSON.stringify(FORM)})
  .then((picture) => postMessage([id, picture], [picture]), () => postMessage([id, null]));
onmessage = ({ data: [id, bytes] }) => decode(id, bytes);
decode(0, Uint8Array.from(atob('${WHITE_DOT}'), (letter) => letter.charCodeAt()));`;
/** A worker that doesn't reply within this time is given up. If it was only slow, its late reply brings it back into use. */
const PATIENCE_MS = 5000;

/**
 * Worker that decodes images, because decoding large ones on the main thread would freeze the game.
 * Null until it has sent the white test image, and in hosts that allow no workers.
 */
let helper: Worker | null = null;
let isCalled = false;
let asked = 0;
const waiting = new Map<number, (picture: ImageBitmap | null) => void>();

function callHelper(): void {
  isCalled = true;
  try {
    const worker = new Worker(URL.createObjectURL(new Blob([HELPER], { type: 'text/javascript' })));
    worker.onmessage = ({ data: [id, picture] }: MessageEvent<[number, ImageBitmap | null]>) => {
      // In some browsers, images from a worker arrive empty on the video card, and the whole game would be black.
      if (id === 0 && !(picture && stage.showsWhite(new Picture('', picture)))) return worker.terminate();
      helper = worker;
      waiting.get(id)?.(picture);
      waiting.delete(id);
    };
  } catch {
    // Without a worker, images are decoded on the main thread.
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
    // Copied, because the bytes may be a view into a pack, and transferring their buffer would take away the whole pack.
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
