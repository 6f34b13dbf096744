/*
 * Sends a running server requests that a normal client wouldn't send, and checks that it refuses
 * them or at least keeps its state consistent. The tests share one world, one connected player and
 * one random sequence, so each starts from what the earlier ones left behind. The large random
 * test builds requests from the player's real ids mixed with nonsense, then compares the sent
 * responses and the item and pet links after each round. The last tests let further visitors enter
 * the same server.
 */
import { expect, test, vi } from 'vitest';
import type { WebSocket } from 'ws';
import {
  C2S_BindTel, C2S_DeleteItem, C2S_PetEquip, C2S_PetEquipStone, C2S_ReleasePetPreview, C2S_SyncGameTime, C2S_WatchAD, type Item, messageTypes,
  S2C_BindTel, S2C_DeleteItem, S2C_PetEquip, S2C_PetEquipStone, S2C_ReleasePetPreview, S2C_SyncChatInfo, S2C_SyncGameTime, S2C_WatchAD, typeOf,
} from '@proto';
import { GetEquipmentTable, GetPetevolutionTable, GetPetTable } from '@/config/index.ts';
import { createClientFrame, nextKey } from '@/net/frame.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { amount, give, itemOf } from './character/bag.ts';
import { createSeededRandom } from './dice.ts';
import { IRREGULAR_RESPONSES } from './module.ts';
import { enterNewWorld } from './test-world.ts';
import { Visitor } from './visitor.ts';

const REQUESTS_PER_ROUND = 10;
const chance = createSeededRandom();
const pick = <T>(list: readonly T[]): T => list[Math.floor(chance() * list.length)]!;
// Code that calls `Math.random` now draws from the same sequence as `pick`, so one additional draw
// anywhere shifts all later choices.
vi.spyOn(Math, 'random').mockImplementation(chance);
const { server, visitor, me, meet } = await enterNewWorld('hostile');
const remove = async (Id: number, Count = 1) => (await visitor.request(C2S_DeleteItem.create({ Id, Count }), S2C_DeleteItem)).Code;

test('deleting items never removes pets or what they wear', async () => {
  // Pairs each species with the stone of each of its mega evolutions; the test uses the first
  // pair, so that the pet can wear the stone.
  const [form] = GetPetevolutionTable().all().flatMap((row) => row.Mega_evolution.map((mega) => ({ species: row.Id, stone: GetPetevolutionTable().Get(mega)!.Megaevolution })));
  const pet = meet(form!.species), piece = GetEquipmentTable().all().find((row) => !row.IsShinyEquip)!.Id;
  give(me, [[form!.stone, 1], [piece, 1]]);
  const getGuid = (id: number) => me.state.items.find((item) => item.Id === id)!.Guid;
  const EquipGuid = getGuid(piece), EquipStoneGuid = getGuid(form!.stone);
  expect((await visitor.request(C2S_PetEquip.create({ PetGuid: pet.Guid, EquipGuid, Status: 1 }), S2C_PetEquip)).Code).toBe(1);
  expect((await visitor.request(C2S_PetEquipStone.create({ PetGuid: pet.Guid, EquipStoneGuid, Status: 1 }), S2C_PetEquipStone)).Code).toBe(1);
  for (const id of [piece, form!.stone, pet.ConfigId]) expect(await remove(id)).toBeLessThan(0);
  // The two new stones must not join the worn one's stack, whose count has to stay 1.
  give(me, [[form!.stone, 2]]);
  expect(itemOf(me, EquipStoneGuid)!.Count).toBe(1);
  // Three stones exist, but one is worn. Removing 3 must take nothing, or else removing 2 couldn't
  // succeed and leave exactly 1. The calls run in this order because each is awaited within the
  // array.
  expect([await remove(form!.stone, 3), await remove(form!.stone, 2), amount(me, form!.stone)]).toEqual([expect.any(Number), 1, 1]);
});

test('requests with huge lists or unsafe integers are refused and change nothing', async () => {
  // `seen`, the time when the player was last online, is left out because it changes by itself.
  const getState = () => JSON.stringify(me.state, (key, value: unknown) => (key === 'seen' ? 0 : value));
  const PetGuidList = Array<string>(1001).fill(me.state.pets[0]!.Guid), before = getState();
  expect((await visitor.request(C2S_ReleasePetPreview.create({ PetGuidList }), S2C_ReleasePetPreview)).Code).toBe(ErrorCode.Err_Param);
  // 2 ** 62 is far above the largest safe integer, 2 ** 53 - 1, from which point neighbouring
  // integers can't be told apart.
  expect((await visitor.request(C2S_WatchAD.create({ AdType: 7, Param: 2 ** 62 }), S2C_WatchAD)).Code).toBe(ErrorCode.Err_Param);
  expect(getState()).toBe(before);
});

test('a second request for a phone verification code right after the first is refused', async () => {
  const ask = async () => (await visitor.request(C2S_BindTel.create({ Tel: '13800000000' }), S2C_BindTel)).Code;
  expect([await ask(), await ask()]).toEqual([1, ErrorCode.Err_CD]);
});

/** Returns a random id for a request: one of the player's own things, somebody else's, one of the wrong kind, or nonsense. */
function createRandomId(): string {
  const { pets, items } = me.state;
  // Picks a function first and calls only that one. The player needs at least one pet and one
  // item, since `pick` returns undefined for an empty list and reading its `Guid` would throw.
  return pick([() => pick(pets).Guid, () => pick(items).Guid, () => String(pick(items).Id), () => String(pick(pets).ConfigId), () => pick(Object.keys(server.world.state.characters)), () => pick(['0', '1', '2', '3', '5', '-1', '999', '4294967296'])])();
}
function fillRandomly(empty: object): object {
  // `Array.from` cuts the length down to an integer: a draw of 0.9 gives 3.6 and thus 3 entries,
  // so lists have 0 to 3.
  const ways = { number: () => Number(createRandomId()), string: createRandomId, boolean: () => chance() < 0.5, object: () => Array.from({ length: chance() * 4 }, createRandomId) };
  // Null fields are left out, because `typeof null` is also 'object' and they would get a list.
  return Object.fromEntries(Object.entries(empty).flatMap(([key, value]) => (value === null ? [] : [[key, ways[typeof value as keyof typeof ways]()]])));
}
const getResponseName = (request: string) => (IRREGULAR_RESPONSES as Record<string, string>)[request] ?? request.replace('C2S_', 'S2C_');
const names = new Set(messageTypes.map((type) => type.typeName));
function findInconsistencies(): unknown[] {
  const { items, pets, player } = me.state, worn = (item: Item) => pets.filter((pet) => [pet.EquipGuid, pet.ShinyEquipGuid, pet.EquipStone].includes(item.Guid));
  // Checks the link from both sides: an item with a `UsePetId` must be worn by exactly one pet,
  // and a worn item must name its wearer. An item that names a pet but is worn by two gives 2
  // instead of 1 and is returned. An empty result means that all is consistent.
  return [
    ...items.filter((item) => !Number.isSafeInteger(item.Count) || item.Count < 0 || worn(item).length !== (item.UsePetId ? 1 : 0)),
    ...pets.filter((pet) => [pet.EquipGuid, pet.ShinyEquipGuid, pet.EquipStone].some((guid) => guid && itemOf(me, guid)?.UsePetId !== pet.Guid)),
    ...player.BattlePetList.filter(({ Guid }) => !pets.some((pet) => pet.Guid === Guid)),
  ];
}

test("2000 random requests get one response each and leave the player's items and pets consistent", async () => {
  const species = GetPetTable().all(), own = new Set(server.world.modules.flatMap((module) => Object.keys(module.handlers ?? {})));
  for (let i = 0; i < 30; i++) meet(pick(species).Id, { Level: 30 });
  give(me, GetEquipmentTable().all().slice(0, 20).map((row) => [row.Id, 1]));
  // The id is the index in `messageTypes`, by which the server finds the type, so it must be taken
  // before the list is filtered.
  const requests = messageTypes.flatMap((type, id) => (own.has(type.typeName) && type.typeName !== 'C2S_GMCommand' ? [{ type, id }] : []));
  // Pushed messages go through `send` too, so the spy sees them as well.
  const link = me.link!, sent = vi.spyOn(link, 'send'), { net } = visitor;
  for (let round = 0; round < 2000; round += REQUESTS_PER_ROUND) {
    const batch = Array.from({ length: REQUESTS_PER_ROUND }, (_, i) => requests[(round + i) % requests.length]!).map(({ type, id }) => ({ type, id, request: type.create(fillRandomly(type.create())) }));
    sent.mockClear();
    for (const { type, id, request } of batch) {
      net.socket.send(createClientFrame(id, net.key, type.encode(request)));
      // The server moves its key on after each accepted frame. Without the same step here, the
      // next frame would have a wrong check value and the connection would be closed.
      net.key = nextKey(net.key);
    }
    // Frames are handled in order, so once this response is here, the whole batch has been
    // answered.
    await visitor.request(C2S_SyncGameTime.create(), S2C_SyncGameTime);
    const requestTexts = batch.map(({ type, request }) => `${type.typeName} ${JSON.stringify(request)}`).join('\n'), expectedNames = batch.map(({ type }) => getResponseName(type.typeName));
    // Unrelated pushes are filtered out, and request types without a response type are not
    // expected to get one. Sorting ignores the order but still reveals a missing or doubled
    // response.
    expect(sent.mock.calls.map(([message]) => typeOf(message)!.typeName).filter((name) => expectedNames.includes(name)).sort(), requestTexts).toEqual(expectedNames.filter((name) => names.has(name)).sort());
    expect(findInconsistencies(), requestTexts).toEqual([]);
  }
  expect(vi.mocked(console.error).mock.calls.filter(([text]) => /failed/.test(String(text)))).toEqual([]);
  // Values that JSON can't hold show up here: NaN, for example, would come back as null.
  expect(JSON.parse(JSON.stringify(server.world.state))).toEqual(server.world.state);
  const again = await Visitor.enter(server, 'hostile');
  expect(me.link).not.toBe(link);
  again.close();
});

test('a client that stops reading is disconnected before its queue fills the memory, and must log in again', async () => {
  const sleeper = await Visitor.enter(server, 'sleeper'), who = [...server.world.online.values()].find(({ player }) => player.Name === 'sleeper')!;
  (sleeper.net.socket as unknown as { ws: WebSocket }).ws.pause();
  const line = S2C_SyncChatInfo.create({ Text: 'z'.repeat(2 ** 18) });
  // 160 messages of 256 KiB make 40 MiB, well over the 16 MiB that a link may leave unsent.
  for (let i = 0; i < 160; i++) who.link?.push(line);
  // The character loses its link only after the socket's close event, which comes later than the
  // loop.
  await vi.waitFor(() => expect(who.link).toBeNull());
  expect(who.missed!.after(sleeper.net.frameCounts.at(-1)!.Frames)).toBeNull();
  sleeper.close();
});

test('a player name made of invisible characters is refused', async () => {
  const { characters } = server.world.state, before = Object.keys(characters).length;
  (await Visitor.enter(server, '\u200b\u202e\u0000')).close();
  expect(Object.keys(characters)).toHaveLength(before);
});
