import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, vi } from 'vitest';
import type { Pet } from '@proto';
import { addPet, newPet } from './pets.ts';
import { startServer } from './start.ts';
import { Visitor } from './visit.ts';

/** For the tests of one file: a server with a world of its own, and a player who has entered it. */
export async function enterNewWorld(name: string) {
  const folder = mkdtempSync(join(tmpdir(), 'pellorin-'));
  for (const way of ['log', 'warn', 'error'] as const) vi.spyOn(console, way).mockImplementation(() => {});
  const server = await startServer({ folder });
  const visitor = await Visitor.enter(server, name);
  afterAll(async () => {
    visitor.close();
    await server.stop();
    rmSync(folder, { recursive: true });
  });
  const me = [...server.world.online.values()][0]!;
  const meet = (species: number, fields: Partial<Pet> = {}): Pet => {
    const pet = newPet(server.world, species, fields);
    addPet(me, pet);
    return pet;
  };
  return { server, visitor, me, meet };
}
