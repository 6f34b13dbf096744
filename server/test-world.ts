import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, vi } from 'vitest';
import type { Pet } from '@proto';
import { addPet, newPet } from './character/pets.ts';
import { createSeededRandom } from './dice.ts';
import { type ServerOptions, startServer } from './start.ts';
import { Visitor } from './visitor.ts';

/**
 * Time at which each test world starts. The clock stands still until a test moves it, so that bots and random events do nothing meanwhile, however slow
 * the machine is. The date is fixed, so that tests that move the clock by some days stay in the same month.
 */
const startTime = new Date(2026, 5, 3, 8).getTime();

/** Starts a server with a new world and logs in a player for each name. Stops the server after the last test of the file. */
export async function openNewWorld(names: readonly string[], options: Partial<ServerOptions> = {}) {
  const folder = mkdtempSync(join(tmpdir(), 'pellorin-'));
  for (const way of ['log', 'warn', 'error'] as const) vi.spyOn(console, way).mockImplementation(() => {});
  const server = await startServer({ folder, clock: () => startTime, random: createSeededRandom(), ...options });
  const visitors: Visitor[] = [];
  for (const name of names) visitors.push(await Visitor.enter(server, name));
  afterAll(async () => {
    for (const visitor of visitors) visitor.close();
    await server.stop();
    rmSync(folder, { recursive: true });
  });
  return { server, visitors };
}

/** Like `openNewWorld`, but for one player. `meet` gives them a pet. */
export async function enterNewWorld(name: string) {
  const { server, visitors: [visitor] } = await openNewWorld([name]);
  const me = [...server.world.online.values()][0]!;
  const meet = (species: number, fields: Partial<Pet> = {}): Pet => {
    const pet = newPet(server.world, species, fields);
    addPet(me, pet);
    return pet;
  };
  return { server, visitor: visitor!, me, meet };
}
