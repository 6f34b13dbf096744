import type { IncomingMessage, ServerResponse } from 'node:http';
import compression from 'compression';
import sirv from 'sirv';

/** File names that change with their content: browsers cache these files forever and revalidate all others. */
const HASHED_FILE_NAME = /-[0-9a-f]{10}(\.\w+)?$|\/version_[0-9a-f]{8}\.json$|\/assets\/[^/]+$/;
/** Formats that are already compressed. */
const COMPRESSED_FORMAT = /\.(png|jpg|mp3|ogg|zip|woff2)$/;

type Handler = (req: IncomingMessage, res: ServerResponse, next: () => void) => void;

/** Serves a folder like a production web host: compressed and with cache headers. */
export function serveFolder(folder: string): Handler {
  const files = sirv(folder, {
    dev: true, etag: true,
    setHeaders: (res, path) => void res.setHeader('Cache-Control', HASHED_FILE_NAME.test(path) ? 'public, max-age=31536000, immutable' : 'no-cache'),
  });
  const compress = compression({ filter: (req) => !COMPRESSED_FORMAT.test(req.url ?? '') }) as unknown as Handler;
  return (req, res, next) => compress(req, res, () => files(req, res, next));
}
