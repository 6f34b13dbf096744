import { readdirSync } from 'node:fs';
import { basename, join } from 'node:path';
import { ErrorCode } from '@/net/error-code.ts';
import type { Character } from './character/character.ts';
import type { Link } from './link.ts';
import type { Module, RequestName } from './module.ts';
import { attempt, type World } from './world.ts';

type Handle = (who: any, request: object) => unknown;

/** Who answers which request, gathered from the modules. */
export class Routes {
  private readonly gate = new Map<string, Handle>();
  private readonly inside = new Map<string, Handle>();
  private readonly unanswered = new Set<string>();

  constructor(private readonly world: World, private readonly modules: Module[]) {
    for (const m of modules) {
      for (const [name, handle] of Object.entries(m.gateHandlers ?? {})) add(this.gate, name, handle as Handle);
      for (const [name, handle] of Object.entries(m.handlers ?? {})) add(this.inside, name, handle as Handle);
      Object.assign(world.commands, m.commands);
    }
  }

  /** Only who is in the world may ask it. */
  isPlay(name: string): boolean {
    return this.inside.has(name);
  }

  /** The answer's fields or a code. Pushes of the handler have gone out before. */
  handle(link: Link, name: string, request: object): unknown {
    const gate = this.gate.get(name);
    if (gate) return this.run(name, gate, link, request);
    if (!link.character) return ErrorCode.Err_NoLogin;
    const handle = this.inside.get(name);
    if (handle) {
      const me = link.character, reply = this.run(name, handle, me, request);
      if (isGranted(reply)) for (const m of this.modules) attempt(name, () => m.after?.(me, name as RequestName, request));
      return reply;
    }
    if (!this.unanswered.has(name)) console.error(`server: no module answers ${name}`);
    this.unanswered.add(name);
    return ErrorCode.Err_Nor_Open;
  }

  private run(name: string, handle: Handle, who: Link | Character, request: object): unknown {
    let failed = true;
    const reply = attempt(name, () => {
      const result = handle(who, request);
      failed = false;
      return result;
    });
    // What happens before a character is loaded says itself when it must be kept: beats and clock requests must not cause saves.
    if (this.inside.has(name)) this.world.store.changed();
    return failed ? ErrorCode.Err_db_Fail : reply;
  }
}

function isGranted(reply: unknown): boolean {
  const code = typeof reply === 'number' ? reply : (reply as { Code?: number } | null | undefined)?.Code;
  return code === undefined || code === ErrorCode.Sucess;
}

function add(to: Map<string, Handle>, name: string, handle: Handle): void {
  if (to.has(name)) throw new Error(`two modules answer ${name}`);
  to.set(name, handle);
}

/** Every file of `server/modules/`, in the order in which they push at a player's load. */
export async function findModules(): Promise<Module[]> {
  const folder = join(import.meta.dirname, 'modules');
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((f) => f.endsWith('.ts') && !f.endsWith('.test.ts'));
  files.sort((a, b) => (basename(a) < basename(b) ? -1 : 1));
  // By the names under which they import each other: the test runner takes others for other modules now and then, and a seller then stands in a list that nobody reads.
  const modules = await Promise.all(files.map((f) => import(/* @vite-ignore */ `./modules/${f.replaceAll('\\', '/')}`) as Promise<Module>));
  return modules.sort((a, b) => (a.order ?? 0) - (b.order ?? 0));
}
