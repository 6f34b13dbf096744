/*
 * Builds the saved state of a new player or bot, registers it in the world and then fills its bag.
 * Callers get only the id back.
 */
import { Player } from '@proto';
import { getRoleMode } from '@/config/queries/modes/modes.ts';
import type { World } from '../world.ts';
import { give, type Stack } from './bag.ts';
import type { CharacterState } from './character.ts';
import { skipGuides } from './starter.ts';

/**
 * Item id and count: [201001, 50] gives 50 of item 201001. `give` skips ids that the item table
 * doesn't contain.
 */
const STARTING_ITEMS: Stack[] = [[1, 20_000], [2, 1_000], [201001, 50], [201002, 10], [204007, 500], [16, 5], [17, 5], [18, 5]];

export function createCharacter(world: World, account: string, server: number, name: string, sex: number): string {
  const looks = getRoleMode(sex);
  const suit = looks?.Rolesuitid ?? 0;
  const id = world.newId();
  const player = Player.create({
    Id: id,
    ShowId: id,
    Name: name,
    Sex: sex,
    Level: 1,
    Icon: String(looks?.Avatarid ?? ''),
    HeadBorderId: looks?.FrameId ?? 0,
    RealSvrId: server,
    ShowSvrId: server,
    CreateTime: world.second,
    OpenServerTime: world.second,
    MapImage: { HeadImage: suit, BodyImage: suit, FootImage: suit },
  });
  const state: CharacterState = { player, account, pets: [], items: [], numbers: {}, lists: {}, pairs: {}, day: 0, parts: {} };
  // Must come before the lookup below, which gets the character by its id alone.
  world.state.characters[id] = state;
  const me = world.character(id)!;
  give(me, STARTING_ITEMS);
  // Bots, which have no account, need no guide.
  if (!world.options.guide || !account || world.state.review) skipGuides(me);
  return id;
}
