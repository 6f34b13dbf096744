/*
 * Checks forging, quality, skills, the skill plate and the equipment that teams bring into fights.
 * `code` sends a request and returns only its result code, and `addEquipment` hands back the live
 * item from the bag, so the tests can set its star or quality and later watch the server change
 * it. Some checks look at the team made by `createOwnTeam`, because what a pet wears or has learnt
 * must also arrive in a fight. Materials are often given only after a first attempt, so that the
 * shortage is checked before the success.
 */
import { expect, test } from 'vitest';
import {
  C2S_AddSkillPower, C2S_AddSkillPP, C2S_EquipQualityUp, C2S_EquipStarUp, C2S_LearnFeatures, C2S_PetAddSkill, C2S_PetEquip, C2S_PetSkillLearn, C2S_UpgradeEquip, C2S_UseFeatures,
  type BattleInitTeam, type Item, type MessageType, type Pet, S2C_AddSkillPower, S2C_AddSkillPP, S2C_EquipQualityUp, S2C_EquipStarUp, S2C_LearnFeatures, S2C_PetAddSkill, S2C_PetEquip,
  S2C_PetSkillLearn, S2C_UpgradeEquip, S2C_UseFeatures,
} from '@proto';
import { GetMergeTable, GetPetTable, GetSkillTable, PetPropertyIndex } from '@/config/index.ts';
import { getMainLevel } from '@/config/queries/mainline.ts';
import { getPetStudyMove } from '@/config/queries/pets/skills.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { amount, give } from '../../character/bag.ts';
import { createOwnTeam, createPlayerTeam } from '../../battle/teams.ts';
import { createNpcTeam } from '../../battle/monsters.ts';
import { getBots } from '../../people/people.ts';
import { getStatRow } from '../../character/pets.ts';
import { enterNewWorld } from '../../test-world.ts';

const [SPECIES, BRACELET, SHIELD, GOLD, STONE, STAR, BOOK, BOOSTER] = [101005, 401001, 401002, 1, 204011, 204012, 204001, 204005];
const { Err_Param, Err_Plate_Full, Err_Skill_Best } = ErrorCode;
const { visitor, me, meet } = await enterNewWorld('smith');

const code = async <A extends { Code: number }>(request: object, type: MessageType<A>) => (await visitor.request(request, type)).Code;
const addTestPet = (fields: Partial<Pet> = {}) => meet(SPECIES, fields);
function addEquipment(id: number, fields: Partial<Item> = {}): Item {
  give(me, [[id, 1]]);
  // This relies on new equipment being added at the end of the list, as an entry of its own.
  return Object.assign(me.state.items.at(-1)!, fields);
}
const getAttack = (pet: Pet) => getStatRow(pet, PetPropertyIndex.level).Atk;

test('forging worn equipment makes its pet stronger, up to a level cap that the next star raises', async () => {
  const pet = addTestPet(), { Guid: EquipGuid } = addEquipment(BRACELET), now = () => me.state.items.find(({ Guid }) => Guid === EquipGuid)!;
  await code(C2S_PetEquip.create({ PetGuid: pet.Guid, EquipGuid, Status: 1 }), S2C_PetEquip);
  // 1 asks for one level, and -1 for as many as the cap allows.
  const before = getAttack(pet), forge = (Times: number) => code(C2S_UpgradeEquip.create({ EquipGuid, Times }), S2C_UpgradeEquip);
  const star = () => code(C2S_EquipStarUp.create({ EquipGuid }), S2C_EquipStarUp);
  // Without materials the piece stays at level 1, and below the cap it can't get a star. `bind`
  // keeps `this` for the function when the matcher calls it.
  expect([await forge(-1), now().Level, await star()]).toEqual([expect.toSatisfy(ErrorCode.isNotEnough.bind(ErrorCode)), 1, Err_Param]);
  give(me, [[GOLD, 1e6], [STONE, 1e4], [STAR, 100]]);
  // One step leads from level 1 to 2, then -1 goes straight to the cap of 10, where a further step
  // is refused.
  expect([await forge(1), now().Level, await forge(-1), now().Level, await forge(1)]).toEqual([1, 2, 1, 10, Err_Param]);
  expect(getAttack(pet)).toBeGreaterThan(before);
  expect(createOwnTeam(me, [pet]).PetList[0]!.Equipment).toEqual([now()]);
  // The star raises the cap and keeps the level, so the next step leads from 10 to 11.
  expect([await star(), now().Star, await forge(1), now().Level]).toEqual([1, 1, 1, 11]);
});

test('raising the quality of equipment consumes exactly the required pieces, even one that a pet wears', async () => {
  give(me, [[GOLD, 1e7]]);
  // `bare` is read before the pet puts on `copy`, so it is the attack without equipment. `plain`
  // is the same shield as `other` but lacks the star.
  const forged = addEquipment(BRACELET, { Quality: 8 }), copy = addEquipment(BRACELET, { Star: 1 }), other = addEquipment(SHIELD, { Star: 1 }), plain = addEquipment(SHIELD), pet = addTestPet(), bare = getAttack(pet);
  await code(C2S_PetEquip.create({ PetGuid: pet.Guid, EquipGuid: copy.Guid, Status: 1 }), S2C_PetEquip);
  const raise = (...used: Item[]) => code(C2S_EquipQualityUp.create({ EquipGuid: forged.Guid, UseItemGuid: used.map(({ Guid }) => Guid) }), S2C_EquipQualityUp);
  // In order: the same piece twice, a piece without the star, the right pieces in the wrong order,
  // the forged piece itself, and one piece too many.
  for (const wrong of [[copy, copy], [copy, plain], [other, copy], [forged, other], [copy, other, plain]]) expect(await raise(...wrong)).toBe(Err_Param);
  // Sending one piece where two are needed is answered as a shortage, not as a wrong request.
  expect(await raise(copy)).toBe(-201);
  // Using up the worn bracelet also empties the pet's slot and takes away its attack bonus.
  expect([await raise(copy, other), forged.Quality, pet.EquipGuid, getAttack(pet)]).toEqual([1, 9, '', bare]);
  // Both pieces must be gone from the list, not just have a count of 0.
  expect(me.state.items.filter((item) => item === copy || item === other)).toEqual([]);
});

test('a pet learns a skill from a machine, uses it in fights once it is equipped, and can improve it', async () => {
  // Looks for a skill that takes up only one slot of the plate. `Studmid` is the item that teaches
  // it.
  const pet = addTestPet(), PetGuid = pet.Guid, SkillId = getPetStudyMove(SPECIES)!.find((id) => GetSkillTable().Get(id)!.SkillMosaicCost === 1)!, machine = GetSkillTable().Get(SkillId)!.Studmid;
  const learn = () => code(C2S_PetSkillLearn.create({ PetGuid, SkillId }), S2C_PetSkillLearn);
  expect(await learn()).toBe(-201);
  give(me, [[machine, 2]]);
  // The second attempt is refused because the pet knows the skill by then, and it costs nothing: 1
  // of the 2 machines is left.
  expect([await learn(), await learn(), amount(me, machine)]).toEqual([1, Err_Param, 1]);
  expect(await code(C2S_PetAddSkill.create({ PetGuid, SkillId, IsAdd: 1 }), S2C_PetAddSkill)).toBe(1);
  expect(pet.PetSkill.filter(({ IsUse }) => IsUse).map((skill) => skill.SkillId)).toEqual([SkillId]);
  // In a fight the pet has its first skill as well as the one that is in use.
  expect(createOwnTeam(me, [pet]).PetList[0]!.Skills.map((skill) => skill.SkillId)).toEqual([pet.PetSkill[0]!.SkillId, SkillId]);

  const part = GetMergeTable().Get(machine)!.Consumeid;
  give(me, [[part, 50], [BOOSTER, 99]]);
  const power = await visitor.request(C2S_AddSkillPower.create({ PetGuid, SkillId, ItemId: part, ItemCount: 10 }), S2C_AddSkillPower);
  // 10 pieces give 400 experience, 40 each, which leads to level 2 and adds 2 to the power in the
  // skill table.
  expect(power).toMatchObject({ Code: 1, CurLevel: 2, RealPower: GetSkillTable().Get(SkillId)!.Property + 2, TotalExp: 400 });
  const more = (ItemCount: number) => visitor.request(C2S_AddSkillPP.create({ PetGuid, SkillId, ItemId: BOOSTER, ItemCount }), S2C_AddSkillPP);
  // One booster brings the PP to 11, 50 more stop at 20, and after that there is nothing left to
  // improve.
  expect([(await more(1)).SkillPP, (await more(50)).SkillPP, (await more(1)).Code]).toEqual([11, 20, Err_Skill_Best]);
});

test('a pet learns features with books and can equip only as many as fit on its skill plate', async () => {
  const pet = addTestPet(), PetGuid = pet.Guid, [small, large] = GetPetTable().Get(SPECIES)!.Features as [number, number];
  const learn = (FeaturesId: number) => code(C2S_LearnFeatures.create({ PetGuid, FeaturesId }), S2C_LearnFeatures);
  const arm = (FeaturesId: number, IsAdd = 1) => code(C2S_UseFeatures.create({ PetGuid, FeaturesId, IsAdd }), S2C_UseFeatures);
  // Learning needs a book, and a feature that the pet hasn't learnt can't be equipped.
  expect([await learn(small), await arm(small)]).toEqual([-201, Err_Param]);
  give(me, [[BOOK, 100]]);
  expect([await learn(small), await learn(large), await learn(large)]).toEqual([1, 1, Err_Param]);
  // The plate has three slots: the skill and the first feature take one each, the second feature takes two.
  expect([await arm(small), await arm(large), await arm(small, 0), await arm(large)]).toEqual([1, Err_Plate_Full, 1, 1]);
  expect(pet.UseFeaturesList).toEqual([large]);
});

test('strong bots and trainers fight with equipment, weak bots and bosses without', () => {
  const worn = ({ PetList }: BattleInitTeam) => PetList.flatMap(({ Equipment }) => Equipment), { world } = me;
  // The test takes the first bot as the weakest and the last as the strongest, so it depends on
  // the order of `getBots`.
  const [weakest, strongest] = [getBots(world)[0]!, getBots(world).at(-1)!], pet = strongest.state.pets.find(({ EquipGuid }) => EquipGuid)!;
  expect([worn(createPlayerTeam(weakest)), worn(createPlayerTeam(strongest)).length > 2]).toEqual([[], true]);
  const { Hp, Atk, Def, MAtk, MDef, Speed } = getStatRow(pet, PetPropertyIndex.equipment);
  // Only the sum is checked, so it doesn't matter which of the stats the equipment raises.
  expect(Hp + Atk + Def + MAtk + MDef + Speed).toBeGreaterThan(20);
  const { BossId, NpcId } = getMainLevel(900505)!;
  // Both teams come from the same level, so the difference is due to one being a trainer and the
  // other a boss.
  expect([worn(createNpcTeam(world, NpcId[0]!, '')).length > 0, worn(createNpcTeam(world, BossId, ''))]).toEqual([true, []]);
});
