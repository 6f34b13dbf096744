import type { IncomingMessage, ServerResponse } from 'node:http';
import type { World } from './world.ts';

const MAX_BODY_LENGTH = 10_000;
export const REQUEST_FORMAT = 'POST application/json';

/**
 * POST /give with {"player": "id or name", "args": [201001, 5]} runs the modules' command `give`.
 * Only programs on this machine can use the endpoint, and no web pages that are opened here: browsers send JSON to other origins only after a preflight
 * request, which is refused, and the check of the host name stops pages whose own domain name points to this machine.
 */
export function createOperatorEndpoint(world: World) {
  return async (req: IncomingMessage, res: ServerResponse): Promise<void> => {
    const end = (status: number, text: string) => void res.writeHead(status).end(`${text}\n`);
    if (!/^(127\.0\.0\.1|localhost)(:|$)/.test(req.headers.host ?? '')) return end(403, 'use the address 127.0.0.1 or localhost');
    if (req.method !== 'POST' || req.headers['content-type'] !== 'application/json') return end(415, REQUEST_FORMAT);
    const command = await readCommand(req);
    const name = (req.url ?? '').slice(1);
    if (!command || !Object.hasOwn(world.commands, name)) return end(400, command ? `unknown command; there are: ${Object.keys(world.commands).join(', ')}` : 'the request must contain a JSON object');
    const id = Object.values(world.state.characters).find((c) => c.player.Id === command.player || c.player.Name === command.player)?.player.Id;
    const me = id && world.character(id);
    if (!me) return end(404, 'there is no player with this id or name');
    try {
      world.run(name, me, command.args ?? []);
      world.store.scheduleSave();
      end(200, 'done');
    } catch (error) {
      end(500, String(error));
    }
  };
}

async function readCommand(req: IncomingMessage): Promise<{ player?: string; args?: (string | number)[] } | null> {
  let text = '';
  try {
    for await (const part of req) {
      text += part;
      if (text.length > MAX_BODY_LENGTH) return null;
    }
    return JSON.parse(text) as object;
  } catch {
    return null;
  }
}
