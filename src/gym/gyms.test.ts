/*
 * Drives the gym windows as a player would and checks what they send, show and allow. Each test
 * starts from the state that beforeEach builds: a fixed clock, a player of camp 11 and two gyms,
 * 1101 and 1102. A test then opens windows, taps buttons and pushes changes through updateGymInfo,
 * while mockServer records requests and decides whether they get an answer. Steps that need time
 * to run are moved on with passTime, within waitFor where their length isn't fixed.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { GymInfo, GymPlayerInfo, type Init, Pet, S2C_GetMyGymData, S2C_GymCampInfoGet, S2C_GetSelfCampGym, S2C_Pet, S2C_Player } from '@proto';
import { init as initStrips } from '@/battle/menus/init.ts';
import { data } from '@/data/index.ts';
import { init as initData } from '@/data/init.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { mockServer } from '@/net/fixture.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { parts } from '@/platform/ui/index.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { _showWait, closeAllUI, getUI, isWindowShown, registerWindows, showUI, UIMgr } from '@/ui/index.ts';
import { init as initShared } from '@/ui/init.ts';
import { UI_等待菊花 } from '@/ui/loading/spinner.ts';
import type { WindowType } from '@/ui/windows/base-ui.ts';
import { init as initRanks } from '@/arena/ranks/init.ts';
import { init as initChat } from '@/social/chat/init.ts';
import { UI_战斗切换 } from '@/battle/stage/switch-window.ts';
import { UI_道馆_喂食 } from './halls/feeding.ts';
import { init } from './halls/init.ts';
import { UI_阵营_NPC, UI_阵营_敌方, UI_阵营_中立 } from './halls/foreign-gyms.ts';
import { UI_阵营_己方 } from './halls/own-camp-gym.ts';
import { UI_道馆_宠物 } from './halls/pet.ts';
import { init as initLists } from './lists/init.ts';
import { UI_道馆_我的道馆 } from './lists/windows.ts';
import { UI_道馆_排行榜 } from './season/boards.ts';
import { UI_道馆_赛季奖励结算 } from './season/end.ts';
import { init as initSeason } from './season/init.ts';
import { UI_道馆_自动 } from './teams/auto-fight.ts';
import { init as initTeams } from './teams/init.ts';
import { UI_我的阵容道馆挑战, UI_我的阵容道馆训练 } from './teams/line-ups.ts';
import { PlacementMode, UI_我的阵容道馆上阵 } from './teams/placement.ts';
import { UI_道馆_主界面 } from './world/hud.ts';
import { GymScene } from './world/scene.ts';
import { GymGuideKind } from './world/show-gym.ts';

/**
 * NOW is in seconds, like the mocked secondTime. The order of GYMS matters too: it is the order in
 * which the claim test expects the requests.
 */
const ME = 'me', NOW = 1_000_000, GYMS = [1101, 1102];
const shown = vi.fn();

beforeAll(async () => {
  await sampleWorld('comm', 'item', 'battle', 'camp');
  for (const begin of [initData, initShared, initChat, initStrips, init, initLists, initTeams, initRanks, initSeason]) begin();
});
beforeEach(() => {
  // The clock stands still at NOW, so waits depend only on the times that a test writes into its
  // gyms.
  vi.spyOn(GameTimeMgr.prototype, 'secondTime', 'get').mockReturnValue(NOW);
  // Replaces the reward popup and the error message, so that claims and refusals in the tests open
  // nothing of their own.
  UIMgr.add({ showRewardItemsPopup: shown, showErrorCode: () => {} });
  data().playerData.info = S2C_Player.create({ Player: { Id: ME, Camp: 11, DefaultLand: 1 } });
  // Called without gyms, this stores an empty list: no leader counts as beaten unless a test says
  // so.
  beatLeaders();
  data().gymData.myInfo = S2C_GetMyGymData.create({ PlayerGymList: createOwnGyms() });
  data().gymData.myCampGyms = S2C_GetSelfCampGym.create({ GymList: GYMS.map((GymGuid) => createGym({ GymGuid })) });
});
afterEach(() => closeAllUI(true));

/** Sets the small gyms whose leaders the player has beaten. */
const beatLeaders = (...gyms: number[]) => data().playerData.s2c_variables.set(PlayerVariableId.道馆第一次通关的道馆, gyms);
/**
 * By default the player holds this gym for camp 11. The given fields come last and replace whole
 * values: a test that passes OccupiedPlayerList drops the default holder instead of adding to it.
 */
const createGym = (fields: Init<GymInfo>) => GymInfo.create({ GymGuid: 1101, GymType: 1, Level: 1, OccupiedStatus: 2, Camp: 11, PetMaxCount: 3, OccupiedPlayerList: [{ PlayerId: ME, Camp: 11 }], ...fields });
/**
 * Puts the pet into the bag the way a server message would, and returns it so that tests can also
 * use it as a defender.
 */
const givePet = (Guid: string, ConfigId = 101001): Pet => {
  const pet = Pet.create({ Guid, ConfigId, Rarity: 2, Level: 5, Star: 1 });
  data().bagData.updatePetInfom(S2C_Pet.create({ Status: 1, PetInfo: pet }));
  return pet;
};
/**
 * Builds new objects on each call, because claimEarnings empties HangupReward in place and would
 * otherwise leave nothing to claim for a later use.
 */
const createOwnGyms = () => GYMS.map((GymGuid) => GymPlayerInfo.create({ GymGuid, OccupiedTime: 1, HangupReward: [{ ItemId: 13, ItemNum: 5 }] }));

/**
 * Enters the gym world with a server that answers each request at once with an empty reply.
 * Callers must call Leave on the world that they get.
 */
async function enterWorld(): Promise<GymScene> {
  mockServer((_, answer) => answer());
  const world = new GymScene();
  world.Enter();
  // Entering takes several frames. Each retry moves the game time on by 50 ms before it looks
  // again.
  await vi.waitFor(() => {
    passTime(50);
    expect(world.isEnter).toBe(true);
  });
  return world;
}

test("clouds cover the lands that haven't merged with the player's own land, and a merge leaves open windows in front", async () => {
  data().gymData.myInfo!.CurMergeStatus = [1, 2];
  const world = await enterWorld();
  // Index 0 is land 1. With lands 1 and 2 merged, the first two clouds are off and the other six
  // stay on.
  expect(world.clouds.map((cloud) => cloud!.active)).toEqual([false, false, true, true, true, true, true, true]);
  const { view } = showUI(UI_阵营_己方, createGym({}));
  // Setting up the world again while a window is open plays the part of the merge. The window must
  // still be the last child of its parent, which is the one drawn in front.
  world.initCurrentWorld();
  expect(view!.parent!.children.at(-1) === view).toBe(true);
  world.Leave();
});

test('a player who has lost the first fight of the gym guide still sees what it explains next', async () => {
  const world = await enterWorld(), hud = getUI(UI_道馆_主界面)!;
  // The result is dropped on purpose: no fight is won between the two steps, yet the step after it
  // must still find a gym whose label opens the window of a neutral gym.
  hud.getGymInstanceForGuideFight(GymGuideKind.Attack);
  hud.getGymInstanceForGuideFight(GymGuideKind.Occupy)!.onClick();
  await vi.waitFor(() => expect(getUI(UI_阵营_中立)).not.toBeNull());
  world.Leave();
});

test('claiming all gym rewards sends one request after the other, and refused ones can be claimed again', () => {
  const requestedGyms: number[] = [];
  mockServer(({ GymGuid }, answer, name) => {
    // The regular poll for earnings gets no answer and isn't recorded, so only claims count below.
    if (name === 'C2S_GetMyGymData') return;
    requestedGyms.push(GymGuid);
    // Replaces the list with new objects before the first claim is answered. The claim must
    // therefore look its gym up again by id; clearing the object it started with would leave the
    // row claimable.
    if (requestedGyms.length === 1) data().gymData.myInfo!.PlayerGymList = createOwnGyms();
    // Only the second request, for 1102, is refused. The first and the third succeed.
    answer(requestedGyms.length === 2 ? { Code: 3 } : { RewardList: [{ ItemId: 13, ItemNum: 5 }] });
  });
  const { ui } = showUI(UI_道馆_我的道馆), claimAll = () => {
    ui.getAll.click();
    passTime(16);
  };
  claimAll();
  const getClaimable = () => ui.gyms.children.map((row) => parts(parts(row).earned).getReward.enabled);
  // 1101 is claimed and its button is off; 1102 was refused and keeps its button, so claiming all
  // stays possible.
  expect([getClaimable(), ui.getAll.enabled]).toEqual([[false, true], true]);
  claimAll();
  // The second round asks for 1102 alone, as 1101 has nothing left.
  expect([requestedGyms, ui.getAll.enabled]).toEqual([[...GYMS, 1102], false]);
});

test("a gym leader can be challenged from a pet's window too, with as many pets as the leader has", () => {
  const sent = vi.fn(), PetData = givePet('first');
  givePet('second');
  // Records whether the fight is against the leader and how many pets take part. No request gets
  // an answer.
  mockServer(({ IsNpc, PetList }, _, name) => name === 'C2S_ChallengeGym' && sent(IsNpc, PetList.length));
  // Both windows get the leader's team of one pet. The updates that follow describe the same gym
  // with two defenders, once before the line-up opens and once while it is open.
  const leaderTeam = createGym({ GymPetList: [{ PetData }] }), window = showUI(UI_阵营_NPC, leaderTeam), pet = showUI(UI_道馆_宠物, leaderTeam);
  // Players who have already beaten the leader go on fighting for the gym. That doesn't change the leader's team.
  const holdWithTwoPets = () => data().gymData.updateGymInfo(createGym({ GymPetList: [{ PetData }, { PetData }] }));
  holdWithTwoPets();
  pet.ui.fight.click();
  holdWithTwoPets();
  const { ui } = getUI(UI_我的阵容道馆挑战)!;
  // The second tap adds nobody: the team may have no more pets than the leader.
  for (let i = 0; i < 2; i++) ui.allup.click();
  ui.fight.click();
  // One call with IsNpc 1 and one pet, although two pets are in the bag and the gym now has two
  // defenders. The leader's window is still there.
  expect([sent.mock.calls, getUI(UI_阵营_NPC)]).toEqual([[[1, 1]], window]);
});

test('auto-fight opens no line-up while the game waits for the start of the next fight', () => {
  givePet('first');
  registerWindows({ UI_等待菊花, UI_战斗切换 });
  vi.spyOn(data().bagData, 'getItemAmount').mockReturnValue(1);
  // The training request shows the waiting spinner and gets no answer, which keeps the game
  // between two fights.
  mockServer((_, __, name) => name === 'C2S_TrainGym' && _showWait(true));
  data().gymData.autoGymId = 1101;
  showUI(UI_阵营_己方, createGym({}));
  showUI(UI_道馆_自动);
  // Auto-fight opens and fills the line-up, starts the fight, and has time to press one more button.
  passTime(4000);
  // The spinner is up and the line-up hasn't come back, so the extra press had no effect.
  expect([isWindowShown('UI_等待菊花'), isWindowShown('UI_我的阵容道馆训练')]).toEqual([true, false]);
  // While the fight loads, the windows of the gym are hidden.
  _showWait(false);
  getUI(UI_阵营_己方)!.view!.visible = false;
  showUI(UI_战斗切换);
  passTime(1500);
  // Hidden gym windows must not end auto-fight: the gym id is still set after another 1.5 seconds.
  expect(data().gymData.autoGymId).toBe(1101);
});

// Each row gives a title, the window, the fields of the gym and whether its fight button is
// enabled. A time of NOW means that it has just happened, a time of 1 that it was 999,999 seconds
// ago.
test.each([
  ['the player who has freed a gym can take it at once', UI_阵营_中立, { OccupiedStatus: 0, KillPlayerId: ME, KillTime: NOW }, true],
  ['other players have to wait before they can take a gym that was just freed', UI_阵营_中立, { OccupiedStatus: 0, KillPlayerId: '7', KillTime: NOW }, false],
  ['after the wait, all players can take a free gym', UI_阵营_中立, { OccupiedStatus: 0, KillPlayerId: '7', KillTime: 1 }, true],
  ["a gym that was just taken can't be attacked", UI_阵营_敌方, { Camp: 21, OccupiedPlayerList: [{ PlayerId: '7', Camp: 21 }], OccupiedTime: NOW }, false],
  ['a gym that was taken long ago can be attacked', UI_阵营_敌方, { Camp: 21, OccupiedPlayerList: [{ PlayerId: '7', Camp: 21 }], OccupiedTime: 1 }, true],
  ["a gym's leader can be attacked from a pet's window too, although others have just taken the gym", UI_道馆_宠物, { OccupiedStatus: 1, OccupiedPlayerList: [], OccupiedTime: NOW, GymPetList: [{ PetData: { ConfigId: 101001 } }] }, true],
] as const)('%s; an update of another gym leaves the open window as it is', (_, kind, fields, isFree) => {
  const type = kind as WindowType<UI_阵营_敌方 | UI_阵营_中立 | UI_道馆_宠物>, { ui } = showUI(type, createGym(fields as Init<GymInfo>));
  // The window shows gym 1101, so news about 1102 must neither close it nor change its button.
  data().gymData.updateGymInfo(createGym({ GymGuid: 1102 }));
  expect([!!getUI(type), ui.fight.enabled]).toEqual([true, isFree]);
});

test('feeding all pets in a gym only fills them up, feeding a single pet can go beyond full', () => {
  // The Guid of each pet is its index as text, so the requests show which pet was meant.
  const sent: object[] = [], pets = [40, 90, 120].map((DriveValue, i) => ({ DriveValue, PlayerId: ME, PetData: { Guid: String(i), ConfigId: 101001 } }));
  // A stock of 99 keeps the amount of food from limiting the counts.
  vi.spyOn(data().bagData, 'getItemAmount').mockReturnValue(99);
  mockServer(({ IsAll, PetGuid, Count }, answer) => {
    sent.push([IsAll, PetGuid, Count]);
    answer();
  });
  // Index -1 feeds all pets and sends an empty PetGuid; 1 and 2 open the window for a single pet.
  // The pet at 120 still takes one portion when it is fed alone.
  for (const at of [-1, 1, 2]) showUI(UI_道馆_喂食, createGym({ GymPetList: pets }), at).ui.confirm.click();
  expect(sent).toEqual([[1, '', 7], [0, '1', 4], [0, '2', 1]]);
});

test('feeding a single pet still feeds that pet after another defender has left, and ends when the pet itself leaves', async () => {
  const [first, second] = ['first', 'second'].map((Guid) => ({ DriveValue: 40, PlayerId: ME, PetData: { Guid, ConfigId: 101001 } })), sent = vi.fn();
  mockServer(({ PetGuid }) => sent(PetGuid));
  // Opened for index 1, the pet 'second'. After the update that pet is at index 0, so the window
  // has to remember the pet and not its place in the list.
  const { ui } = showUI(UI_道馆_喂食, createGym({ GymPetList: [first!, second!] }), 1);
  data().gymData.updateGymInfo(createGym({ GymPetList: [second!] }));
  ui.confirm.click();
  expect(sent).toHaveBeenCalledWith('second');
  // Now 'second' is gone although the gym still has a defender. The feeding request was never
  // answered, so it is this update that has to close the window.
  data().gymData.updateGymInfo(createGym({ GymPetList: [first!] }));
  await vi.waitFor(() => {
    passTime(50);
    expect(getUI(UI_道馆_喂食)).toBeNull();
  });
});

test.each([[2, 1], [1, 2]])('if a gym had %i defenders when the line-up opened and now has %i, as many pets can attack it', (before, now) => {
  // With the leader beaten, the fight is against the defenders, whose number may change.
  beatLeaders(1101);
  for (const guid of ['first', 'second']) givePet(guid);
  const onConfirm = vi.fn(), createHeldGym = (count: number) => createGym({ GymPetList: Array.from({ length: count }, () => ({ PlayerId: '7' })) });
  UI_我的阵容道馆挑战.Show(createHeldGym(before), null, [...data().bagData.petsData], onConfirm);
  const { ui } = getUI(UI_我的阵容道馆挑战)!;
  ui.allup.click();
  data().gymData.updateGymInfo(createHeldGym(now));
  // Taps again after the update: from 1 to 2 defenders there is room for the second pet, from 2 to
  // 1 the team must end up with a single pet.
  ui.allup.click();
  ui.fight.click();
  expect(onConfirm.mock.calls[0]![0]).toHaveLength(now);
});

test('the holder of a gym can add or replace a pet, other players of the camp choose a pet to join the defenders with', () => {
  const [old, fresh] = [['old', 101001], ['fresh', 101010]].map(([Guid, ConfigId]) => givePet(Guid as string, ConfigId as number)) as [Pet, Pet], sent = vi.fn();
  mockServer(({ OldPetGuid, NewPetGuid }, _, name) => name === 'C2S_ReplaceGymDefendPet' && sent(OldPetGuid, NewPetGuid));
  // Opens the gym with the given holder, taps the button for adding a pet, and tells whether the
  // placement window and the training line-up are open. Closing everything first keeps the windows
  // of the previous call out of the result.
  const tapAddPet = (holder: string) => {
    closeAllUI(true);
    showUI(UI_阵营_己方, createGym({ GymPetList: [{ PlayerId: holder, PetData: old }], OccupiedPlayerList: [{ PlayerId: holder, Camp: 11 }] })).ui.addPet.click();
    return [getUI(UI_我的阵容道馆上阵), getUI(UI_我的阵容道馆训练)].map(Boolean);
  };
  // The holder has to come last, because the steps below go on in the placement window that this
  // call leaves open.
  expect([tapAddPet('7'), tapAddPet(ME)]).toEqual([[false, true], [true, false]]);
  const { ui } = getUI(UI_我的阵容道馆上阵)!;
  ui.ctrl.mode.selectedIndex = PlacementMode.switch;
  // Chooses the defender at index 0, 'old', and then 'fresh' from the bag. Confirming sends the
  // two in that order.
  ui.chuzhan.onClickPetCallBack!(null as never, 0);
  ui.bag.onClickPetCallBack!(data().bagData.GetPetByGuid(fresh.Guid)!);
  ui.confirm.click();
  expect(sent).toHaveBeenCalledWith('old', 'fresh');
});

test('the reward of a gym season can be claimed only once', () => {
  const info = S2C_GymCampInfoGet.create({ RewardList: [{ ItemId: 2, ItemNum: 300 }] });
  mockServer((_, answer) => answer({ RewardList: info.RewardList }));
  // Opens the window anew with the same info each time, so the second look shows that the claim is
  // remembered beyond the window that made it.
  const canGet = () => {
    const { ui } = showUI(UI_道馆_赛季奖励结算, info);
    return ui.ctrl.canGet.selectedPage;
  };
  const before = canGet();
  getUI(UI_道馆_赛季奖励结算)!.ui.get.click();
  expect([before, canGet()]).toEqual(['true', 'false']);
});

test("the player's own row in each gym ranking shows the numbers that the ranking counts", () => {
  // Gives the four variables the values 1 to 4, so that each number in a row tells which variable
  // it came from.
  [PlayerVariableId.道馆训练次数, PlayerVariableId.道馆训练增加声望值, PlayerVariableId.道馆挑战次数, PlayerVariableId.道馆挑战扣除声望值].forEach((id, i) => data().playerData.s2c_variable.set(id, i + 1));
  data().gymData.myGymList = [createGym({})];
  mockServer(() => {});
  const { ui } = showUI(UI_道馆_排行榜), own = [0, 1, 2, 3].map((page) => {
    ui.ctrl.page.selectedIndex = page;
    return ['num1', 'num2', 'num3', 'num4'].map((name) => ui.my.getChild(name)!.text).join(' ');
  });
  // Page 0 shows the training count, page 1 adds the prestige won by training, and page 2 shows
  // the challenge count with the prestige lost. Columns that these pages don't use read 0.
  expect(own).toEqual(['1 0 0 0', '1 2 0 0', '3 4 0 0', '1 1 3 0']);
});
