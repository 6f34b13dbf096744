import { readdirSync } from 'node:fs';
import { basename, join } from 'node:path';
import { ErrorCode } from '@/net/error-code.ts';
import type { Character } from './character/character.ts';
import type { Link } from './link.ts';
import type { Module, RequestName } from './module.ts';
import { attempt, type World } from './world.ts';

type RequestHandler = (who: any, request: object) => unknown;

/** Finds and runs the module's handler for each request. */
export class Routes {
  private readonly gateHandlers = new Map<string, RequestHandler>();
  private readonly playHandlers = new Map<string, RequestHandler>();
  private readonly unknownRequests = new Set<string>();

  constructor(private readonly world: World, private readonly modules: Module[]) {
    for (const m of modules) {
      for (const [name, handle] of Object.entries(m.gateHandlers ?? {})) add(this.gateHandlers, name, handle as RequestHandler);
      for (const [name, handle] of Object.entries(m.handlers ?? {})) add(this.playHandlers, name, handle as RequestHandler);
      Object.assign(world.commands, m.commands);
    }
  }

  /** Whether the request needs a loaded character. */
  needsCharacter(name: string): boolean {
    return this.playHandlers.has(name);
  }

  /** Runs the request's handler and returns the fields of the response or an error code. What the handler pushes is sent before the response. */
  handle(link: Link, name: string, request: object): unknown {
    const gate = this.gateHandlers.get(name);
    if (gate) return this.run(name, gate, link, request);
    if (!link.character) return ErrorCode.Err_NoLogin;
    const handle = this.playHandlers.get(name);
    if (handle) {
      const me = link.character, reply = this.run(name, handle, me, request);
      if (isGranted(reply)) for (const m of this.modules) attempt(name, () => m.afterRequest?.(me, name as RequestName, request));
      return reply;
    }
    if (!this.unknownRequests.has(name)) console.error(`server: no module handles ${name}`);
    this.unknownRequests.add(name);
    return ErrorCode.Err_Nor_Open;
  }

  private run(name: string, handle: RequestHandler, who: Link | Character, request: object): unknown {
    let failed = true;
    const reply = attempt(name, () => {
      const result = handle(who, request);
      failed = false;
      return result;
    });
    // Requests that are allowed before a character is loaded don't cause a save, because heartbeats and clock requests are among them. If such a
    // handler changes something, it calls `scheduleSave()` itself.
    if (this.playHandlers.has(name)) this.world.store.scheduleSave();
    return failed ? ErrorCode.Err_db_Fail : reply;
  }
}

function isGranted(reply: unknown): boolean {
  const code = typeof reply === 'number' ? reply : (reply as { Code?: number } | null | undefined)?.Code;
  return code === undefined || code === ErrorCode.Sucess;
}

function add(to: Map<string, RequestHandler>, name: string, handle: RequestHandler): void {
  if (to.has(name)) throw new Error(`two modules handle ${name}`);
  to.set(name, handle);
}

/** Loads all modules in `server/modules/`, sorted by the order in which they are called. */
export async function findModules(): Promise<Module[]> {
  const folder = join(import.meta.dirname, 'modules');
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((f) => f.endsWith('.ts') && !f.endsWith('.test.ts'));
  files.sort((a, b) => (basename(a) < basename(b) ? -1 : 1));
  // The paths are relative, like the modules' own imports: with other paths the test runner sometimes loads a module twice,
  // and what is registered in one copy is missing in the other.
  const modules = await Promise.all(files.map((f) => import(/* @vite-ignore */ `./modules/${f.replaceAll('\\', '/')}`) as Promise<Module>));
  return modules.sort((a, b) => (a.callOrder ?? 0) - (b.callOrder ?? 0));
}
