/*
 * Plays battles from calculated fight records on the 3D stage with its HUD, and checks what the
 * player sees and what remains in memory afterwards. Each test calls `begin`, which starts a
 * battle with sample teams and waits for the pets; the test then calls the pets or battle data
 * directly, or sends scene events, and moves game time on with `runFrame`. Battle data, scene and
 * windows are shared, so a test starts with what the one before it left.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { BattlePet as BattleTargetResult, BattleRoundRecord } from '@proto';
import { BattleSide, BattleType, data, HitStatus } from '@/data/index.ts';
import { init as initData } from '@/data/init.ts';
import { GameEventType, ListenerMgr, ListenerType } from '@/framework/events.ts';
import { freeSceneResources } from '@/framework/scenes/scene.ts';
import { runFrame } from '@/platform/stage/frame.ts';
import { loader } from '@/platform/load/loader.ts';
import { getNodeCount } from '@/platform/scene3d/index.ts';
import { stage } from '@/platform/stage/stage.ts';
import { getTimerCount } from '@/platform/timer.ts';
import { getTweenCount } from '@/platform/tween.ts';
import { getObjectCount, parts } from '@/platform/ui/index.ts';
import { bindSharedComponents } from '@/ui/windows/bindings.ts';
import { isWindowShown } from '@/ui/windows/registry.ts';
import { fillFacade } from '@/ui/facade.ts';
import { afterFightHandlers } from '@/ui/navigation/fight.ts';
import { closeAllUI, getUI } from '@/ui/index.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { SeededRandom } from '../../../server/battle/chance.ts';
import { fight } from '../../../server/battle/fight.ts';
import { createSamplePets } from '../../../server/battle/samples.ts';
import { createBattleTeam } from '../../../server/battle/teams.ts';
import { World } from '../../../server/world.ts';
import { init as initHud } from '../hud/init.ts';
import { UI_战斗_玩法 } from '../hud/window.ts';
import { init as initMenus } from '../menus/init.ts';
import { init as initPlay } from '../play/init.ts';
import { Battle3D } from './battle-3d.ts';
import { init } from './init.ts';
import type { StagedPet } from './staged-pet.ts';
import { UI_战斗切换 } from './switch-window.ts';

const folder = mkdtempSync(join(tmpdir(), 'pellorin-stage-'));
const chance = new SeededRandom(7);
let world: World;
const battle = () => data().battleData;

beforeAll(async () => {
  for (const method of ['log', 'warn'] as const) vi.spyOn(console, method).mockImplementation(() => {});
  await sampleWorld('comm', 'battle');
  for (const begin of [fillFacade, bindSharedComponents, initData, initPlay, initHud, initMenus, init]) begin();
  world = new World({ folder, clock: Date.now, random: () => chance.next(), debug: false });
});
afterAll(() => {
  Battle3D.inst?.Dispose(true);
  rmSync(folder, { recursive: true });
});

/** Starts a battle and waits until all pets have appeared. `plays`: whether the rounds of the fight are then added, all at once. */
async function begin(seed: number, plays = true): Promise<void> {
  // Seven pets for each side, of which six find a place on the field: `waitForPets` therefore
  // expects 12, and the seventh steps in after a defeat.
  const team = (PlayerId: string, side: BattleSide) => createBattleTeam({ PlayerId, PlayerName: PlayerId, PlayerLevel: 1, PlayerIcon: '' }, createSamplePets(world, 7, 40), side);
  const teams = [team('me', BattleSide.正方), team('you', BattleSide.对方)] as const;
  battle().Init(BattleType.战斗记录播放, teams);
  Battle3D.Enter();
  await waitForPets();
  // Add the rounds only now: time runs so fast in this test that the fight could end before a busy machine has read the pets' pictures.
  if (plays) for (const round of fight(...teams, seed).rounds) battle().AddBattleRound(round);
}
/**
 * Polling mixes two kinds of time: the ring under a pet grows in game time, which `runFrame`
 * advances, while its figure loads in real time between the tries. `isInstance` turns true after
 * both.
 */
const waitForPets = () => vi.waitFor(() => {
  runFrame(200);
  expect(pets().filter((pet) => pet.isInstance)).toHaveLength(12);
}, { interval: 1, timeout: 15_000 });
const counts = () => ({
  objects: getObjectCount(), nodes: getNodeCount(), timers: getTimerCount(), tweens: getTweenCount(), listeners: ListenerMgr.inst.count + stage.listenerCount,
  pictures: [...loader.entries()].filter(([url]) => url.includes('petgif') && url.endsWith('.png')).length,
});

const pets = () => battle().getAllPet() as StagedPet[];

/** Returns a spy that is called after each battle of the running test. */
function spyOnBattleEnd() {
  const after = (afterFightHandlers[BattleType.战斗记录播放] = vi.fn());
  onTestFinished(() => void delete afterFightHandlers[BattleType.战斗记录播放]);
  return after;
}

test('a hit shows its labels before its damage number, a miss only a label, and healing nothing', async () => {
  await begin(1, false);
  const [pet] = pets(), shown: unknown[] = [];
  const owner = {};
  // The event carries x, y, value, status, side, effect and position. Without x and y, `slice(0,
  // 2)` keeps value and status, and `what[3]` is the effect: a normal hit of 5 is recorded as [5,
  // 正常, 0].
  ListenerMgr.inst.on(GameEventType.BattleHurtNum, owner, (_x, _y, ...what) => shown.push(what.slice(0, 2).concat(what[3])));
  // HP has to change first, because the pet's panel compares its current HP to decide whether a
  // number appears. Negative points heal. `splice(0)` empties the list, so that each blow is
  // checked alone.
  const blow = (SkillStatus: number, EffectStatus: number, points: number) => {
    pet!.HP -= points;
    pet!.OnBattleSkillSpecialStateShow(SkillStatus, EffectStatus);
    pet!.OnBattleShowPropertyChange(BattleTargetResult.create({ SkillStatus, EffectStatus }), '血量', -points);
    return shown.splice(0);
  };
  const { 正常, 暴击, MISS, 加血 } = HitStatus;
  expect(blow(正常, 0, 5)).toEqual([[5, 正常, 0]]);
  // The status call sends two labels with value 0, one for the critical hit and one for the strong
  // effect; the property change then adds the damage of 7.
  expect(blow(暴击, 1, 7)).toEqual([[0, 暴击, 0], [0, 暴击, 1], [7, 暴击, 1]]);
  expect(blow(MISS, 0, 0)).toEqual([[0, MISS, 0]]);
  expect(blow(加血, 0, -5)).toEqual([]);
  ListenerMgr.inst.offAllCaller(owner);
});

test("the red trace of a hit shrinks to the pet's HP, even if the next hit misses", async () => {
  await begin(1, false);
  const [pet] = pets(), { bar_hp } = parts(pet!.hud, '战斗/战斗_精灵信息');
  // The second pass takes 0 points: it finds the same HP and must leave the trace of the first hit
  // shrinking, down to the half that remains.
  for (const points of [pet!.max_hp / 2, 0]) {
    pet!.HP -= points;
    pet!.OnBattleShowPropertyChange(BattleTargetResult.create(), '血量', -points);
  }
  for (let i = 0; i < 50; i++) runFrame(50);
  expect(parts(bar_hp).red.fillAmount).toBeCloseTo(0.5);
});

test('a defeated pet still shows its last numbers, and the next pet takes over its position and info panel', async () => {
  await begin(2, false);
  const [fallen] = pets(), next = pets()[6]!, { hud, shadow } = fallen!, owner = {}, positions: number[] = [];
  ListenerMgr.inst.on(GameEventType.BattleHurtNum, owner, (...number) => positions.push(number[6]));
  fallen!.HP = 0;
  fallen!.OnBattleSkillSpecialStateShow(HitStatus.正常, 1);
  // This resets the pet's `posIndex` between the label and the damage number. Both must still name
  // position 1, which the pet has remembered since its arrival.
  battle().onPetDead(fallen!);
  fallen!.OnBattleShowPropertyChange(BattleTargetResult.create(), '血量', -1);
  ListenerMgr.inst.offAllCaller(owner);
  expect(positions).toEqual([1, 1]);
  await vi.waitFor(() => {
    runFrame(50);
    expect(next.isInstance).toBe(true);
  }, { interval: 1, timeout: 15_000 });
  // Gives the ring time to grow again. The fallen pet's shrinking ring hides the node when it
  // ends, so the successor has to stop that tween; the checks for active and scale 1 depend on it.
  runFrame(2000);
  expect([next.hud === hud, next.shadow === shadow, fallen!.hud]).toEqual([true, true, null]);
  expect([hud!.visible, shadow!.active, shadow!.localScale.x]).toEqual([true, true, 1]);
  expect(getUI(UI_战斗_玩法)!.ui.list_balls_team1.children.map((ball) => parts(ball).ctrl.isDead.selectedIndex)).toEqual([1, 0, 0, 0, 0, 0, 0]);
});

test("a battle shown again still has its pets' states, and waits while the player is in another scene", async () => {
  await begin(3, false);
  const [pet] = pets();
  pet!.OnBattleShowHudState('睡眠', 1);
  pet!.OnBattleShowHudState('攻击能力变化', -1);
  Battle3D.inst!.Dispose(true);
  Battle3D.Enter();
  expect(UI_战斗切换.isActive).toBe(true);
  Battle3D.inst!.Dispose(false);
  expect(UI_战斗切换.isActive).toBe(false);
  Battle3D.Enter();
  await waitForPets();
  const { buff1, buff2 } = parts(pet!.hud, '战斗/战斗_精灵信息');
  expect([buff1, buff2].map((icon) => parts(icon).ctrl.buffCtrl.selectedIndex)).toEqual([22, 2]);
  pet!.hud!.emit('click');
  expect(getUI(UI_战斗_玩法)!.ui.ctrl.buffInfo.selectedIndex).toBe(1);
  const after = spyOnBattleEnd();
  // The same has to work for a boss fight that auto-fight has started.
  battle().isEnterAutoFightBOSS = true;
  // With no result yet, a change of scene just hides the battle: it stays unfinished until the
  // player comes home, and the end handler must not run.
  ListenerMgr.inst.event(ListenerType.SceneChange);
  expect([battle().isBattleFighting, battle().isOffScreen, !!Battle3D.inst!.battleScene3D?.active]).toEqual([true, true, false]);
  ListenerMgr.inst.event(GameEventType.ToHomeScene);
  await vi.waitFor(() => {
    runFrame(16);
    expect([battle().isOffScreen, Battle3D.inst!.battleScene3D?.active]).toEqual([false, true]);
  });
  expect(after).not.toHaveBeenCalled();
  battle().ExitCurrentBattleForce(true);
  expect(after).toHaveBeenCalledOnce();
});

test('going from the battle result to another scene ends the battle and closes the result window', async () => {
  await begin(4, false);
  const after = spyOnBattleEnd();
  // A round with a result ends the fight, but the end handler has to wait until the player leaves
  // the result window.
  battle().onEndRoundInRecord(BattleRoundRecord.create({ Result: 1 }));
  await vi.waitFor(() => expect(isWindowShown('UI_战斗_结算')).toBe(true));
  expect(after).not.toHaveBeenCalled();
  ListenerMgr.inst.event(ListenerType.SceneChange);
  expect([after.mock.calls.length, isWindowShown('UI_战斗_结算')]).toEqual([1, false]);
});

test('40 battles in a row leave no objects, timers, listeners or pictures behind', async () => {
  let first = {};
  for (let i = 0; i < 40; i++) {
    await begin(i);
    // There is no `await` in this loop, so file loads can't complete while the fight runs; those
    // still pending are handled below.
    while (battle().type !== null) runFrame(400);
    // Counts are taken after battles 0 and 39. The first one fills whatever is kept for good, so
    // anything that the later battles each leave behind adds up to a visible difference.
    if (i && i < 39) continue;
    // Scene and HUD are kept for the next battle: remove them before counting.
    Battle3D.inst!.Dispose(true);
    closeAllUI(true);
    runFrame(400);
    // Weather effects that are still loading are freed when their load ends.
    await vi.waitFor(() => {
      freeSceneResources();
      expect([...loader.entries()].map(([url]) => url).filter((url) => url.includes('Sky_effect'))).toEqual([]);
    }, 10_000);
    first = i ? first : counts();
  }
  expect(counts()).toEqual(first);
}, 60_000);
