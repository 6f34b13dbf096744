/*
 * Checks the wire format by encoding messages and decoding them again, and by feeding the decoder
 * bytes put together with `BinaryWriter`, which covers input that `encode` doesn't produce. The
 * last test walks through the whole of `messageTypes`, so a type added there is checked too.
 */
import { BinaryWriter } from '@bufbuild/protobuf/wire';
import { expect, test } from 'vitest';
import * as all from './index.ts';
import { C2S_HeartBeat, C2S_PieceMachine, messageTypes, Pet, RewardItem, S2C_Pet, S2C_SyncGameTime, typeOf, Vertex3 } from './index.ts';

test('what is written is read back, whatever the size of the numbers', () => {
  // 300 takes two bytes; -7 and `MAX_SAFE_INTEGER` take more than seven, which sends them down the
  // slow path of `readInt`.
  const pet = S2C_Pet.create({
    Status: 3,
    PetInfo: { Guid: '9007199254740993', ConfigId: 101005, PetRaceType: [1, 0, 300], Propertys: [{ Index: 1, Hp: 12.5 }, {}], CharacterNum: -7, MixGrowthNum: Number.MAX_SAFE_INTEGER },
  });
  const back = S2C_Pet.decode(S2C_Pet.encode(pet));
  expect(back).toEqual(pet);
  expect(back.PetInfo!.Propertys[1]).toEqual({ Index: 0, Hp: 0, Atk: 0, Def: 0, MAtk: 0, MDef: 0, Speed: 0 });
  expect(typeOf(back.PetInfo!)).toBe(Pet);
  expect(S2C_SyncGameTime.decode(S2C_SyncGameTime.encode(S2C_SyncGameTime.create({ GameTime: 1_790_000_000_123 }))).GameTime).toBe(1_790_000_000_123);
  expect(Vertex3.decode(Vertex3.encode({ X: 250, Y: -50, Z: 28 }))).toEqual({ X: 250, Y: -50, Z: 28 });
});

test('default values take no bytes, unknown fields are skipped, and unpacked lists are read', () => {
  expect(C2S_HeartBeat.encode(C2S_HeartBeat.create())).toHaveLength(0);
  expect(RewardItem.decode(new BinaryWriter().tag(1, 0).int32(5).tag(99, 2).string('newer server').finish())).toEqual({ ItemId: 5, ItemNum: 0 });
  // Each number has its own tag here, whereas `encode` packs the whole list behind one tag.
  expect(C2S_PieceMachine.decode(new BinaryWriter().tag(1, 0).int32(7).tag(1, 0).int32(8).finish()).UseItemIdList).toEqual([7, 8]);
});

test('a body that is cut anywhere is refused or read as a shorter message, never hangs', () => {
  const body = S2C_Pet.encode(S2C_Pet.create({ Status: 1, PetInfo: { Guid: 'abc', PetRaceType: [1, 2] } }));
  // A body cut right behind a complete field is a valid shorter message, so the loop starts inside
  // `PetInfo`.
  for (let n = 3; n < body.length; n++) expect(() => S2C_Pet.decode(body.subarray(0, n))).toThrow();
});

test('ids stay the same, every message can be sent empty, and every answer has a code', () => {
  // New messages get the next ids, because servers that are running keep the old ones.
  expect([messageTypes[0], messageTypes[9], messageTypes[561]].map((t) => t!.typeName)).toEqual(['Key', 'C2S_HeartBeat', 'S2C_PieceMachine']);
  const names = messageTypes.map((t) => t.typeName);
  for (const t of messageTypes) {
    expect(t.decode(t.encode(t.create()))).toEqual(t.create());
    // Names without `C2S_` come out unchanged and would count as their own answer, hence the check
    // of the prefix below.
    const answer = t.typeName.replace('C2S_', 'S2C_');
    if (t.typeName.startsWith('C2S_') && names.includes(answer) && answer !== 'S2C_ReconnectCatchRoom') expect((all as any)[answer].create(), answer).toHaveProperty('Code', 0);
  }
});
