import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { WebSocketServer } from 'ws';
import { readTablesFrom } from '@/config/read-tables.ts';
import { setFieldFolder } from './catch/field.ts';
import { serveFolder } from './files.ts';
import { Link } from './link.ts';
import { createLoginService } from './login.ts';
import { createOperatorEndpoint } from './operator.ts';
import { findModules, Routes } from './routes.ts';
import { prepareFolder, lockFolder } from './save-folder.ts';
import { World } from './world.ts';

const BUILD_FOLDER = join(import.meta.dirname, '../build');
const TICK_MS = 50;
const MAX_FRAME_BYTES = 64 * 1024;
/**
 * How long idle HTTP connections stay open. After Node's default of five seconds a busy machine closes connections
 * on which the next request is under way.
 */
const KEEP_ALIVE_MS = 60_000;

export interface ServerOptions {
  /** 0 takes any free port. */
  port?: number;
  /** Listens only on this machine unless told otherwise. */
  host?: string;
  /** Folder in which the world is saved. */
  folder: string;
  /** Folder with the files that clients load. Default: the built content. */
  content?: string;
  /** Secret with which clients sign their login requests. */
  signWord?: string;
  debug?: boolean;
  /** Whether new players get the beginner's guide, in which they choose their first pet. Otherwise they start with the guide finished. */
  guide?: boolean;
  clock?: () => number;
  random?: () => number;
}

export interface RunningServer {
  port: number;
  /** Host and port, such as "127.0.0.1:8080", for both http:// and ws://. */
  address: string;
  /** Address of the operator's endpoint. */
  operator: string;
  world: World;
  /** Stops the server. Returns false if the last changes couldn't be saved. */
  stop(): Promise<boolean>;
}

export async function startServer(options: ServerOptions): Promise<RunningServer> {
  const { port = 0, host = '127.0.0.1', content = join(BUILD_FOLDER, 'world'), signWord = 'plain', debug = true, guide = false } = options;
  await prepareFolder(options.folder);
  readTablesFrom(join(content, 'res/config_data'));
  setFieldFolder(join(content, 'res/catch_scene_data'));
  const world = new World({ folder: options.folder, clock: options.clock ?? Date.now, random: options.random ?? Math.random, debug, guide });
  world.modules = await findModules();
  const routes = new Routes(world, world.modules);
  for (const m of world.modules) m.start?.(world);

  const login = createLoginService(world, signWord, content);
  const files = serveFolder(content);
  const http = createServer((req, res) => handleRequest(req, res, login, files));
  const sockets = new WebSocketServer({ server: http, maxPayload: MAX_FRAME_BYTES, perMessageDeflate: false });
  sockets.on('connection', (socket) => new Link(socket, world, routes));
  await listen(http, port, host);
  const operator = createServer(createOperatorEndpoint(world));
  await listen(operator, 0, '127.0.0.1');
  const address = `127.0.0.1:${portOf(operator)}`;
  const release = lockFolder(options.folder, address);
  const ticking = setInterval(() => world.tick(), TICK_MS);

  return {
    port: portOf(http),
    address: `${host}:${portOf(http)}`,
    operator: address,
    world,
    async stop() {
      clearInterval(ticking);
      // Waits until all connections are closed, because closing them still changes the world.
      await Promise.all([...sockets.clients].map((socket) => new Promise((done) => socket.once('close', done).terminate())));
      for (const server of [http, operator]) {
        server.closeAllConnections();
        await new Promise((done) => server.close(done));
      }
      await world.store.save();
      release();
      if (world.store.hasFailed) console.error('server: the last changes are lost, see above');
      return !world.store.hasFailed;
    },
  };
}

function handleRequest(req: IncomingMessage, res: ServerResponse, login: ReturnType<typeof createLoginService>, files: ReturnType<typeof serveFolder>): void {
  // Lets the page load its content, which comes from another port.
  res.setHeader('Access-Control-Allow-Origin', '*');
  const [path, query] = split(req.url ?? '');
  const found = req.method === 'GET' ? login(path, query, req.headers.host ?? '') : undefined;
  if (found) return void res.setHeader('Content-Type', 'application/json').end(JSON.stringify(found));
  // No client requests a part of a file, and an invalid range would crash the server.
  delete req.headers.range;
  files(req, res, () => {
    res.statusCode = 404;
    res.end();
  });
}

function split(url: string): [string, string] {
  const at = url.indexOf('?');
  return at < 0 ? [url, ''] : [url.slice(0, at), url.slice(at + 1)];
}

const portOf = (server: Server) => (server.address() as AddressInfo).port;

function listen(server: Server, port: number, host: string): Promise<void> {
  server.keepAliveTimeout = KEEP_ALIVE_MS;
  return new Promise((done, fail) => {
    server.once('error', fail);
    server.listen(port, host, () => {
      server.off('error', fail);
      done();
    });
  });
}
