import type { IncomingMessage, ServerResponse } from 'node:http';
import compression from 'compression';
import sirv from 'sirv';

/** Names that change with the content, of the world and of the page's code; everything else must be asked for again. */
const HASHED = /-[0-9a-f]{10}(\.\w+)?$|\/version_[0-9a-f]{8}\.json$|\/assets\/[^/]+$/;
/** Packed already. */
const PACKED = /\.(png|jpg|mp3|ogg|zip|woff2)$/;

type Handler = (req: IncomingMessage, res: ServerResponse, next: () => void) => void;

/** Gives out a folder as a web host does: packed for the way, and kept by browsers as long as a name stands for the same content. */
export function filesOf(folder: string): Handler {
  const files = sirv(folder, {
    dev: true, etag: true,
    setHeaders: (res, path) => void res.setHeader('Cache-Control', HASHED.test(path) ? 'public, max-age=31536000, immutable' : 'no-cache'),
  });
  const squeeze = compression({ filter: (req) => !PACKED.test(req.url ?? '') }) as unknown as Handler;
  return (req, res, next) => squeeze(req, res, () => files(req, res, next));
}
