import { stage } from '../stage/stage.ts';
import { type ImageLike, Picture } from '../stage/texture.ts';
import { isNode, getNodeCanvas } from './loader-node.ts';

/** Options that make `createImageBitmap` return pixels ready for the video card. An `<img>` would be decoded a second time, in the frame that first draws it. */
const BITMAP_OPTIONS = { premultiplyAlpha: 'premultiply', colorSpaceConversion: 'none' } as const;

const WHITE_PIXEL_GIF = 'R0lGODlhAQABAIAAAP///wAAACwAAAAAAQABAAACAkQBADs=';
const WORKER_SOURCE = `
const decode = (id, bytes) => createImageBitmap(new Blob([bytes]), ${JSON.stringify(BITMAP_OPTIONS)})
  .then((picture) => postMessage([id, picture], [picture]), () => postMessage([id, null]));
onmessage = ({ data: [id, bytes] }) => decode(id, bytes);
decode(0, Uint8Array.from(atob('${WHITE_PIXEL_GIF}'), (letter) => letter.charCodeAt()));`;
/** A worker that doesn't reply within this time is given up. If it was only slow, its late reply brings it back into use. */
const WORKER_TIMEOUT_MS = 5000;

/**
 * Worker that decodes images, because decoding large ones on the main thread would freeze the game.
 * Null until it has sent the white test image, and in hosts that allow no workers.
 */
let decodeWorker: Worker | null = null;
let isWorkerStarted = false;
let lastJobId = 0;
const pendingJobs = new Map<number, (picture: ImageBitmap | null) => void>();

function startWorker(): void {
  isWorkerStarted = true;
  try {
    const worker = new Worker(URL.createObjectURL(new Blob([WORKER_SOURCE], { type: 'text/javascript' })));
    worker.onmessage = ({ data: [id, picture] }: MessageEvent<[number, ImageBitmap | null]>) => {
      // In some browsers, images from a worker arrive empty on the video card, and the whole game would be black.
      if (id === 0 && !(picture && stage.checkWhiteUpload(new Picture('', picture)))) return worker.terminate();
      decodeWorker = worker;
      pendingJobs.get(id)?.(picture);
      pendingJobs.delete(id);
    };
  } catch {
    // Without a worker, images are decoded on the main thread.
  }
}

function decodeInWorker(worker: Worker, bytes: Uint8Array): Promise<ImageBitmap | null> {
  return new Promise((done) => {
    const id = ++lastJobId;
    pendingJobs.set(id, done);
    setTimeout(() => {
      if (!pendingJobs.delete(id)) return;
      decodeWorker = null;
      done(null);
    }, WORKER_TIMEOUT_MS);
    // Copied, because the bytes may be a view into a pack, and transferring their buffer would take away the whole pack.
    const own = bytes.slice();
    worker.postMessage([id, own], [own.buffer]);
  });
}

/** Decodes PNG, JPEG, WebP; the format is found from the bytes. */
export async function decodeImage(bytes: Uint8Array): Promise<ImageLike> {
  if (isNode) return getNodeCanvas().loadImage(bytes);
  if (!isWorkerStarted) startWorker();
  const picture = decodeWorker && (await decodeInWorker(decodeWorker, bytes));
  if (picture) return picture;
  const blob = new Blob([bytes as BlobPart]);
  try {
    return await createImageBitmap(blob, BITMAP_OPTIONS);
  } catch {
    return decodeWithElement(blob);
  }
}

async function decodeWithElement(blob: Blob): Promise<ImageLike> {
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
