/*
 * Plays a small scripted fight through the real playback code and checks the log, the pets' values
 * and the timing. `teams` and `rounds` build the input, `play` advances the clock in frames of 10
 * ms until the battle ends, and `log` turns the reports into plain text. The other tests reuse
 * these teams to compare catching up with watching, and to check a series of fights and a skipped
 * fight. Playback keeps its state in the shared data root, which is cleared after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { BattleInitTeam, BattleRoundRecord, S2C_SendAllBattleRoundRecord } from '@proto';
import * as configTables from '@/config/tables/index.ts';
import { tables } from '@/framework/higher-layers.ts';
import { mockServer } from '@/net/fixture.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { gameTimer } from '@/platform/timer.ts';
import { sheets } from '../../../content/tables/tips.ts';
import { useTables } from '../../../tools/tables/sample.ts';
import { battleExit, BattleType, data } from '../index.ts';
import { BattleActionStatus as Does, BattleMarkStatus, ChangeFlag, HitStatus } from './codes.ts';

// The tips come from the real sheet, so the expected log lines depend on its wording. The other
// tables hold just the rows that the scripted rounds refer to.
useTables({
  ClientTip: sheets.ClientTip!,
  item: [{ Id: 1, Name: '蛙' }, { Id: 2, Name: '龟' }, { Id: 3, Name: '鹰' }],
  pet: [{ Id: 1 }, { Id: 2 }, { Id: 3 }],
  pettype: [{ Id: 1, Type: '火' }, { Id: 2, Type: '水' }],
  skill: [{ Id: 1, Name: '撞击', SkilleffectTime: 0.3, SkillHiteffectTime: 0.4 }, { Id: 2, Name: '海啸', Powerpoint: 5, SkilleffectTime: 1.5 }],
  ability: [{ Id: 1, Name: '唤雨' }],
  equipment: [{ Id: 1, Name: '护腕' }],
  result: [{ Result_id: 'rain', Des: '下雨' }, { Result_id: 'hail', Des: '冰雹' }, { Result_id: 'poison', Des: '中毒' }],
});
Object.assign(tables, configTables);

const team = (PlayerId: string, ...pets: [guid: string, species: number, hp: number][]) =>
  BattleInitTeam.create({
    PlayerId,
    PlayerName: PlayerId,
    PetList: pets.map(([Guid, ConfigId, Hp]) => ({ PetData: { Guid, ConfigId, PetRaceType: [1], EquipConfigId: 1 }, BattleBaseProperty: { Hp, Atk: 10 }, MaxActionPoint: 100 })),
  });
/**
 * Builds new objects on each call, because a `BattlePet` writes its changing health into the
 * `info` it was given. The seventh pet has no free position at first and serves as the replacement
 * for a defeated one.
 */
const teams = () => [team('them', ['t1', 2, 100]), team('me', ['m1', 1, 100], ['m2', 1, 50], ['m3', 1, 1], ['m4', 1, 1], ['m5', 1, 1], ['m6', 1, 1], ['m7', 3, 80])];

/**
 * Round 1 covers a critical hit, a special move with several targets, a miss and an immunity. Its
 * last two targets must change nothing: `m5` has no change flag set, and `nobody` isn't in either
 * team. Round 2 has a `Result` that makes it the final round; it covers healing, damage to a
 * defeated pet, and changes of state, trait, types, equipment and weather.
 */
const rounds = () => [
  BattleRoundRecord.create({
    CurRound: 1,
    BattleActionList: [
      { ActionPet: 'm1', PetStatus: Does.触发特性_10, Owner: [{ Guid: 'm1', Features: 1 }], SpaceBuff: [{ ResultId: 'rain', BuffStatus: 1 }] },
      { ActionPet: 'm1', PetStatus: Does.开始行动_1 },
      { ActionPet: 'm1', PetStatus: Does.开始释放技能_2, UseSkill: { SkillId: 1 }, Owner: [{ Guid: 't1', ChangePropertyValue: ChangeFlag.FloatHp | ChangeFlag.ActionPoint, FloatHp: -30.5, ActionPoint: 10, SkillStatus: HitStatus.暴击, EffectStatus: 1 }] },
      { ActionPet: 'm1', PetStatus: Does.行动结束_4 },
      {
        ActionPet: 't1', PetStatus: Does.开始释放技能_2, UseSkill: { SkillId: 2 },
        Owner: [
          { Guid: 'm1', ChangePropertyValue: ChangeFlag.FloatHp | ChangeFlag.Atk | ChangeFlag.FloatAtk, FloatHp: -40, EffectStatus: 1, Atk: -2, FloatAtk: -4 },
          { Guid: 'm2', ChangePropertyValue: ChangeFlag.FloatHp, FloatHp: -50 },
          { Guid: 'm3', ChangePropertyValue: ChangeFlag.FloatHp, SkillStatus: HitStatus.MISS },
          { Guid: 'm4', ChangePropertyValue: ChangeFlag.FloatHp, SkillStatus: HitStatus.免疫 },
          { Guid: 'm5', ChangePropertyValue: 0, FloatHp: -1 },
          { Guid: 'nobody', ChangePropertyValue: ChangeFlag.FloatHp, FloatHp: -1 },
        ],
      },
    ],
  }),
  BattleRoundRecord.create({
    CurRound: 2,
    Result: 1,
    WinnerPlayerId: 'them',
    LoserPlayerId: 'me',
    BattleActionList: [
      { ActionPet: 't1', PetStatus: Does.触发身上buff_5, Owner: [{ Guid: 't1', ChangePropertyValue: ChangeFlag.FloatHp, FloatHp: -10 }] },
      { ActionPet: 't1', PetStatus: Does.结束释放技能_3, Owner: [{ Guid: 't1', ChangePropertyValue: ChangeFlag.FloatHp, FloatHp: 5 }] },
      // `m2` is already defeated.
      { ActionPet: 't1', PetStatus: Does.触发身上buff_5, Owner: [{ Guid: 'm2', ChangePropertyValue: ChangeFlag.FloatHp, FloatHp: -1 }] },
      {
        ActionPet: 'm7', PetStatus: 77,
        Owner: [{
          Guid: 'm7', ChangePropertyValue: ChangeFlag.BattleBuffList | ChangeFlag.Features | ChangeFlag.PetTypes | ChangeFlag.Equip, Features: 0, PetType: [2, 1], EquipId: 0,
          BattleBuffList: [{ ResultId: 'poison', BuffStatus: 1, PetId: 'm7' }, { ResultId: 'poison', BuffStatus: 1, PetId: 'nobody' }],
        }],
      },
      { ActionPet: 'm7', PetStatus: Does.回合结束_9, SpaceBuff: [{ ResultId: 'rain', BuffStatus: 2 }, { ResultId: 'hail', BuffStatus: 1 }] },
    ],
  }),
];

const battle = () => data().battleData;
/** Log lines as the player reads them: without colour tags, and with the values of their placeholders. */
const log = () => battle().GetReports().map((line) =>
  (line.content ?? `回合${line.roundIndex ?? 0}`).replace(/\[.*?\]/g, '').replace(/\{\w+=(.*?)\}/g, '$1'));

beforeEach(() => {
  for (const way of ['log', 'error'] as const) vi.spyOn(console, way).mockImplementation(() => {});
  // This id must match `LoserPlayerId` in the last round, or the closing line wouldn't report a
  // defeat.
  data().playerData.info.Player!.Id = 'me';
});
afterEach(() => {
  data().disponse();
  vi.restoreAllMocks();
});

/** Plays the battle to its end and returns how many milliseconds that took. */
function play(): number {
  battle().StartBattle();
  const start = gameTimer.now;
  // The limit of 60 seconds of game time ends the loop if playback gets stuck, so that the test
  // fails instead of hanging.
  while (!battle().isEnd && gameTimer.now - start < 60_000) passTime(10, 10);
  return gameTimer.now - start;
}

test('playing a recorded fight gives the expected log, hit points and duration', () => {
  battle().Init(BattleType.战斗记录播放, teams(), rounds());
  // The player's own pets come first although their team is second in the list. The seventh waits
  // at -1, and the opponent stands at 11.
  expect(battle().getAllPet().map((pet) => pet.posIndex)).toEqual([1, 2, 3, 4, 5, 6, -1, 11]);
  const time = play();
  // The damage of 30.5 is logged as 31, while the health below keeps the fraction. The later hit
  // on the defeated `m2` is logged too, but its defeat is reported just once.
  expect(log()).toEqual([
    '回合0', '回合1', '蛙触发了特性唤雨', '当前正在下雨天气效果', '蛙使用了技能撞击', '对龟命中要害造成了31伤害', '龟使用了技能海啸', '对蛙效果拔群造成了40伤害',
    '对蛙造成了50伤害', '蛙被击败了', '蛙对此次伤害MISS', '蛙对此次伤害免疫', '回合2', '对自身造成10伤害', '龟血量增加5', '对蛙造成了1伤害', '鹰触发了效果中毒', '鹰特性消失了!',
    '鹰属性从火变成了水 | 火', '鹰装备护腕被下掉了', '下雨消失了', '当前正在冰雹天气效果', '战斗结束了!你败北!',
  ]);
  // `m1` has 100 - 40 = 60, `m2` has 50 - 50 - 1 = -1, and `t1` has 100 - 30.5 - 10 + 5 = 64.5.
  expect(battle().getAllPet().map((pet) => pet.HP)).toEqual([60, -1, 1, 1, 1, 1, 80, 64.5]);
  // `m7` has taken position 2 from the defeated `m2`, which is now at -1.
  expect(battle().getAllPet().map((pet) => pet.posIndex)).toEqual([1, -1, 3, 4, 5, 6, 2, 11]);
  // `FloatAtk` changes the value, 10 - 4 = 6, while `Atk` gives the number of steps, which is kept
  // in `states`.
  expect(battle().getPetById('m1')).toMatchObject({ property: { Atk: 6 }, states: new Map([['攻击能力变化', -2]]) });
  expect(battle().getPetById('t1')!.info.CurActionPoint).toBe(10);
  // 3 s before the first round; weather, turns, skills, hits, and 4 s for a defeated pet that is replaced; 1 s at the end.
  const actions = 500 + 500 + (300 + 400) + 500 + (800 + 1500 + 500 + 500 + 4000 + 500 + 500) + 500 + 500;
  expect(time - (3000 + actions + 1000)).toBeGreaterThanOrEqual(0);
  // The waits add up to 3000 + 11500 + 1000 = 15500 ms. Playback moves on once per frame, so small
  // delays between the steps add up, and the upper bound leaves room for them.
  expect(time - (3000 + actions + 1000)).toBeLessThan(250);
});

test('joining a running battle gives the same state as watching it from the start', () => {
  // Copies the values out of the pets, so the result stays comparable after the battle is disposed
  // of.
  const state = () => [battle().getAllPet().map(({ HP, posIndex, states }) => [HP, posIndex, [...states]]), battle().weather, log()];
  battle().Init(BattleType.战斗记录播放, teams(), rounds());
  battle().StartBattle();
  while (battle().GetCurrentRound() < 1) passTime(10, 10);
  const played = state();
  data().disponse();
  data().playerData.info.Player!.Id = 'me';
  const record = (more: object) => S2C_SendAllBattleRoundRecord.create({ BattleType: BattleType.战斗记录播放, ...more });
  // The first page isn't marked as the end, so it is only held. The second completes the record,
  // which starts the battle and applies round 1 at once, leaving round 2 for `play`.
  battle().AddBattleOldRecord(record({ TeamList: teams(), RecordList: rounds().slice(0, 1) }));
  battle().AddBattleOldRecord(record({ RecordList: rounds().slice(1), IsEnd: true }));
  expect(state()).toEqual(played);
  play();
  expect(battle().getAllPet().map((pet) => pet.HP)).toEqual([60, -1, 1, 1, 1, 1, 80, 64.5]);
});

test('the next fight of a series can end even if the fight before it was broken off', () => {
  battle().Init(BattleType.军团, teams());
  // The replacement must work only once: `Init` breaks off the old battle again because its type
  // is still set, and that second call would otherwise start yet another fight without end. When
  // the outer call resumes, `isStart` is true, so it keeps the new battle's type.
  vi.spyOn(battleExit, 'OnBattleEndForce').mockImplementationOnce(() => void battle().Init(BattleType.军团, teams()));
  battle().ExitCurrentBattleForce(true);
  expect([battle().type, battle().isBattleFighting]).toEqual([BattleType.军团, true]);
});

test('a skipped fight sends no more marks, which the server would take for those of the next fight', () => {
  const marks: number[] = [];
  mockServer(({ MarkStatus }, answer) => {
    marks.push(MarkStatus);
    answer();
  });
  battle().Init(BattleType.军团, teams());
  battle().StartBattle();
  battle().OnBreakBattle();
  // The ready mark falls due after 3 seconds, but during a skip it is kept in `pendingMark`
  // instead of being sent.
  passTime(4000);
  expect(marks).toEqual([BattleMarkStatus.跳过战斗]);
  // The server never sends the last round.
  passTime(12_000);
  // After 16 seconds in total the skip has passed its limit of 15 seconds. `cancelSkip` then sends
  // the mark that was held back, so the battle can go on normally.
  expect(marks).toEqual([BattleMarkStatus.跳过战斗, BattleMarkStatus.准备完毕]);
});
