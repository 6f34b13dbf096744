/*
 * Checks the side windows against a sample world and a mock server, without a real backend. The
 * first table opens a window, reads one detail, sets `isLater` so that the server answers
 * differently, makes a change and reads the same detail again. The second table empties
 * `sentRequests`, taps something and looks for the expected request in that list. The last test
 * harvests one plot twice. Windows, data and the clock are reset after each test, while the sample
 * world and the mock server are set up once and shared.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import {
  FriendBaseInfo, FriendPlantation, Item, ItemCollectInfo, S2C_GetPlantation, S2C_GetSkyTower, S2C_GetSkyTowerBox, S2C_GetTreasureHunt, S2C_ItemCollectInfo, S2C_NoticeUpdateOpenBoxTimes, S2C_PetList, S2C_Task_Info, S2C_VariablesChange, type SkyTowerBox, Task, TreasureHunt,
} from '@proto';
import { GetKivadexTable, GetTaskTable, GetTreasureTasksTable, TaskType } from '@/config/index.ts';
import { getWeeklyTaskTotalReward } from '@/config/queries/modes/modes.ts';
import { data, TaskStatus } from '@/data/index.ts';
import { init as initData } from '@/data/init.ts';
import { PET_CATEGORY } from '@/data/side/kiva-dex-data.ts';
import { TaskBoxState } from '@/data/side/task-data.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { Helper } from '@/framework/helper.ts';
import { ItemId, PlayerVariableId } from '@/framework/ids.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { mockServer } from '@/net/fixture.ts';
import { NetId } from '@/net/net-regist.ts';
import { loader } from '@/platform/load/loader.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { parts } from '@/platform/ui/index.ts';
import { place, receive, sampleWorld } from '@/ui/fixture.ts';
import { closeAllUI, getUI, showUI } from '@/ui/index.ts';
import { init as initShared } from '@/ui/init.ts';
import { UI_等待菊花 } from '@/ui/loading/spinner.ts';
import { UI_弹框 } from '@/ui/notices/dialog.ts';
import { init as initDex } from './dex/init.ts';
import { UI_图鉴_奖励 } from './dex/rewards.ts';
import { UI_图鉴_主界面 } from './dex/window.ts';
import { init as initDungeon } from './dungeon/init.ts';
import { UI_露波的宝藏_副本界面 } from './dungeon/window.ts';
import { init as initExpedition } from './expedition/init.ts';
import type { Extension_远征补给 } from './expedition/supply.ts';
import { UI_寻宝队_派遣精灵 } from './hunt/dispatch.ts';
import { init as initHunt } from './hunt/init.ts';
import { UI_寻宝队_主界面 } from './hunt/window.ts';
import { UI_种植园_好友种植园详情 } from './plantation/friend-garden.ts';
import { UI_种植园_赠与好友 } from './plantation/gift.ts';
import { init as initPlantation } from './plantation/init.ts';
import { UI_种植园_兑换种子 } from './plantation/seeds.ts';
import { UI_种植园_主界面 } from './plantation/window.ts';
import { UI_通用_成就堂 } from './tasks/achievements.ts';
import { init as initTasks } from './tasks/init.ts';
import { UI_任务_主界面 } from './tasks/window.ts';
import { UI_爬塔_秘宝 } from './tower/boxes.ts';
import { init as initTower } from './tower/init.ts';
import type { VT_爬塔_层 } from './tower/row.ts';
import { UI_爬塔_主界面 } from './tower/window.ts';

/**
 * Selects which answers the mock server gives. It is false while a window opens and true from just
 * before the change, so a window that asks again gets the later state. The second table doesn't
 * set it, so after a full run of the first table its rows work with the later answers.
 */
let isLater = false;
/** A plot that the player has just watered. */
const wateredGround = () => {
  // Read at the moment of the answer, so that the plot counts as watered right now, however late
  // the request comes.
  const now = GameTimeMgr.getInstance().secondTime;
  return { GroundId: 2, SeedId: 207001, SownTime: now, MatureCostTime: 86_400, FriendWaterDataList: [{ PlayerId: data().playerData.id, LastWateringTime: now }] };
};
/**
 * The mock server adds to this list and the tests empty it in place, so both must keep using the
 * same array.
 */
const sentRequests: object[] = [];
/**
 * Fields in `more` come last and win over the defaults, so `box({ IsOpen: 1 })` is the same box,
 * but opened.
 */
const box = (more: Partial<SkyTowerBox> = {}) => ({ BoxId: 1, BoxPosition: 1, BoxType: 1, ...more });
// Runs once for all tests. The spy on `isAdOpen` therefore stays for the whole run, because
// `afterEach` restores only the clock.
beforeAll(async () => {
  await sampleWorld('comm', 'item', 'farm', 'pata', 'search', 'task', 'tujian', 'lubo', 'yuanzheng');
  await loader.load([{ url: UrlConst.Character_Texture, type: 'image' }, { url: UrlConst.Character_Meta, type: 'json' }]);
  for (const init of [initData, initShared, initDex, initDungeon, initExpedition, initHunt, initPlantation, initTasks, initTower]) init();
  vi.spyOn(Helper, 'isAdOpen').mockReturnValue(true);
  // The first matching branch answers, so the order matters. The branch for a friend's tower box
  // must precede the one for the player's own, and the general branch for `FriendId` must come
  // after the named ones, or asking for a friend's garden would fail too.
  mockServer((request, answer, name) => {
    sentRequests.push({ name, ...request });
    // An empty answer stands for a new day on which no seed has been given away yet.
    if (name === 'C2S_GetPlantation') answer(isLater ? {} : { SendSeedToFriend: ['7', '8'] });
    else if (name === 'C2S_GetFriendSkyTowerBox') answer({ BoxList: [{ FriendId: '7', BoxList: [box()] }] });
    else if (name === 'C2S_GetAllFriendPlantation') answer(isLater ? { List: [{ FriendId: '7', Status: [1] }] } : {});
    else if (name === 'C2S_GetFriendPlantation') answer(isLater ? {} : { GroundList: [{ GroundId: 1, SeedId: 207001, SownTime: 1, MatureFruitId: 1, MatureFruitCount: 5 }, wateredGround()] });
    else if (name === 'C2S_UseSkyTowerBox' && request.FriendId) answer({ Code: ErrorCode.Err_Hangup_Box_Empty });
    else if (name === 'C2S_UseSkyTowerBox') answer({ Box: box({ IsOpen: 1, BoxNextUpdateTime: GameTimeMgr.getInstance().secondTime + 60 }) });
    else if (name === 'C2S_MakeTreasureHuntItem') answer({ TaskList: [{ TreasureGuid: 2, TreasureCfgId: 1 }] });
    // All other requests about a friend's things fail: another player was quicker.
    else if (request.FriendId) answer({ Code: ErrorCode.Err_Param });
    else answer();
  });
});
// The id matches the friend in the mock server's answers. It is added before each test because
// `afterEach` disposes of the data.
beforeEach(() => data().friendData.addFriendList([FriendBaseInfo.create({ PlayerId: '7' })]));
// Windows close while the data still exists, because closing can still do work: water that was
// just poured is sent at that moment.
afterEach(() => {
  // Spying on a getter that is already replaced returns the existing spy, so this undoes
  // `countAt`. If a test never touched the clock, the spy is created and removed at once, without
  // effect.
  vi.spyOn(GameTimeMgr.prototype, 'secondTime', 'get').mockRestore();
  closeAllUI(true);
  data().disponse();
});

/**
 * Writes the value straight into the player's data and then fires the event by hand, so no server
 * message is needed to make open windows read it again.
 */
function setNumber(id: number, value: number): void {
  data().playerData.s2c_variable.set(id, value);
  ListenerMgr.inst.event(GameEventType.VariableChange);
}
/**
 * Replaces the whole list of pairs under `id` with this one pair, so pairs set earlier for the
 * same variable are lost.
 */
function setPair(id: number, Key: number, Value: number): void {
  data().playerData.s2c_variablesMaps.set(id, [{ Key, Value }]);
  ListenerMgr.inst.event(GameEventType.VariableChange);
}
/**
 * Sets up the tower as well as a row: floor 3 is passed, and three keys wait on floor 2. The two
 * strengths belong to the floors after the passed one, so floor 4 shows 100 and floor 5 shows 200.
 * The info is stored before the row is refreshed from it.
 */
function createFloorRow(which: number): VT_爬塔_层 {
  data().skyTowerData.skyTowerInfo = S2C_GetSkyTower.create({ CurPassFloor: 3, CurHangupFloor: 2, HangupBoxReward: [{ ItemId: ItemId.爬塔秘宝钥匙, ItemNum: 3 }], CurBattleFloorEnemyFight: [100, 200] });
  const row = place<VT_爬塔_层>('爬塔/listitem_爬塔_层');
  row.refreshBySkyLevel(which, 0, 0);
  return row;
}
/** A task for two pets, while the player has three. */
function createTwoPetTask(): TreasureHunt {
  // The ids '1' to '3' are what the tests expect in the chosen party. All three pets share one
  // config, so only their ids tell them apart.
  data().bagData.initPetsData(S2C_PetList.create({ PetList: ['1', '2', '3'].map((Guid) => ({ Guid, ConfigId: 101001 })) }));
  // Takes the first task in the table that needs exactly two pets, so the test doesn't depend on a
  // fixed config id.
  return TreasureHunt.create({ TreasureGuid: 2, TreasureCfgId: GetTreasureTasksTable().all().find(({ NeedPetNum }) => NeedPetNum === 2)!.Id });
}
/** Lets the open window count one second, at a later time. The clock stays there until the end of the test. */
function countAt(second: number): void {
  // The getter is replaced on the prototype, which also covers an instance that other code already
  // holds. This has to happen before the second passes, or the tick would still see the old time.
  vi.spyOn(GameTimeMgr.prototype, 'secondTime', 'get').mockReturnValue(second);
  passTime(1000);
}
/**
 * Uses the first achievement of the table each time, so a second call with another status updates
 * the same task instead of adding one.
 */
const createAchievement = (Status: number) => S2C_Task_Info.create({ TaskList: [Task.create({ Id: GetTaskTable().Get_type(TaskType.成就)![0]!.Id, Status })] });
/** Finishes as many weekly tasks as the first reward box needs. */
function finishTasksOfFirstBox(): void {
  // Tasks whose reward is already claimed count as finished here. The slice takes exactly
  // `AchieveAmount` tasks from the start of the weekly list, so the first box is just reached.
  const [row] = getWeeklyTaskTotalReward()!, tasks = GetTaskTable().Get_type(TaskType.周常)!.slice(0, row!.AchieveAmount);
  data().taskData.updateTaskData(S2C_Task_Info.create({ TaskList: tasks.map(({ Id }) => Task.create({ Id, Status: TaskStatus.完成已领奖 })) }));
}
/**
 * Marks every species of the index table as collected, so that rewards are within reach. The
 * arguments are the goals already claimed: none with `createCollection()`, one with
 * `createCollection(first!.Goal)`.
 */
const createCollection = (...claimed: number[]) => S2C_ItemCollectInfo.create({
  CollectList: [ItemCollectInfo.create({ CategoryType: PET_CATEGORY, SubType: 1, CollectItemList: GetKivadexTable().all().map(({ Item_id: ItemId }) => ({ ItemId })), CollectRewardGet: claimed.map((Num) => ({ Num })) })],
});

/** `open` opens a window and returns two functions: one reads what the player sees there, the other makes a change. */
test.each<[what: string, open: () => [seen: () => unknown, change: () => void], before: unknown, after: unknown]>([
  ["that friends' fruit can be taken again after midnight", () => {
    data().friendData.addFriendList([FriendBaseInfo.create({ PlayerId: '7' })]);
    const { ctrl } = showUI(UI_种植园_主界面).ui;
    // The first answer about friends' gardens is empty. After the change the server names friend 7
    // with a status, which turns the page to 'true'.
    return [() => ctrl.steal.selectedPage, () => data().farmData.startNewDay()];
  }, 'false', 'true'],
  ['that a plant has become thirsty again', () => {
    const now = GameTimeMgr.getInstance().secondTime;
    data().farmData.initData(S2C_GetPlantation.create({ GroundList: [{ GroundId: 1, SeedId: 207001, SownTime: now, MatureCostTime: 86_400, LastWateringTime: now }] }));
    const { ctrl } = showUI(UI_种植园_主界面).ui;
    // The clock stops exactly one interval after the last watering, so the boundary itself must
    // already count as thirsty.
    return [() => ctrl.ctrl_canWatering.selectedPage, () => countAt(now + data().farmData.wateringInterval)];
  }, 'false', 'true'],
  ['that the number of gifts for friends starts anew at midnight', () => {
    // Two friends have already received a seed today, which leaves 5 − 2 = 3 gifts.
    data().farmData.initData(S2C_GetPlantation.create({ SendSeedToFriend: ['7', '8'] }));
    const { sendNum } = showUI(UI_种植园_赠与好友, 207001).ui;
    return [() => sendNum.shownText, () => data().farmData.startNewDay()];
  }, '今天还能送 3 位', '今天还能送 5 位'],
  ['that a seed can be bought after a ticket has arrived', () => {
    const { ctrl } = showUI(UI_种植园_兑换种子).ui;
    // The bag is empty when the window opens. A single ticket is enough for the seed that the
    // window shows when it gets no seed id.
    return [() => ctrl.ctrl_canExchange.selectedPage, () => data().bagData.InitItems({ BagItemList: [Item.create({ Id: ItemId.种子兑换券, Guid: '21', Count: 1 })] })];
  }, 'false', 'true'],
  ["that the number of friends' treasure boxes starts anew at midnight", () => {
    // All five openings are used up, so 0 are left. The notice below is created without fields,
    // which sets the used count back to nothing and leaves 5.
    data().skyTowerData.skyTowerBoxInfo = S2C_GetSkyTowerBox.create({ Code: 1, OpenFriendBoxTimes: 5 });
    const { ctrl, leftTimeFriendOpen } = showUI(UI_爬塔_秘宝).ui;
    // The number for friends belongs to the second page, so the test switches to it before
    // reading.
    ctrl.page.selectedIndex = 1;
    return [() => leftTimeFriendOpen.shownText, () => data().skyTowerData.updateSkyTowerBoxOpenTime(S2C_NoticeUpdateOpenBoxTimes.create())];
  }, '今天还能打开 0 个好友的秘宝', '今天还能打开 5 个好友的秘宝'],
  ['the time until the next box after one was opened', () => {
    data().skyTowerData.skyTowerBoxInfo = S2C_GetSkyTowerBox.create({ Code: 1, BoxList: [box()] });
    // The parts are taken before the click, so the countdown has to appear on the row that is
    // already in the list.
    const cell = parts(showUI(UI_爬塔_秘宝).ui.list.children[0]!, '爬塔/listitem_爬塔_秘宝');
    // The request for the player's own box has no `FriendId`, so the server answers with an opened
    // box whose next one comes in 60 seconds.
    return [() => cell.titleTime.visible, () => cell.btn_open.click()];
  }, false, true],
  ["that a friend's treasure box is open already", () => {
    data().skyTowerData.skyTowerBoxInfo = S2C_GetSkyTowerBox.create({ Code: 1 });
    const { ctrl, list_friend: list } = showUI(UI_爬塔_秘宝).ui;
    ctrl.page.selectedIndex = 1;
    // The friends' boxes come from a request, so the list gets a moment to fill before it is read.
    passTime(20);
    // The server answers with an error that the box is empty. The row must leave the list all the
    // same, which takes it from 1 to 0.
    return [() => list.numItems, () => parts(list.children[0]!, '爬塔/listitem_爬塔_秘宝好友').btn_open.click()];
  }, 1, 0],
  ["that a friend's fruit is gone", () => {
    // The first answer holds ripe fruit on plot 1. The list has a single friend, and the 0 is the
    // place in that list at which the window opens.
    const { ctrl, btn_oneclickFruit, com_steal } = showUI(UI_种植园_好友种植园详情, [FriendPlantation.create({ FriendId: '7' })], 0).ui;
    return [() => ctrl.ctrl_canGet.selectedPage, () => {
      btn_oneclickFruit.click();
      // Calls the callback by hand in place of waiting for `com_steal` to finish. From here on the
      // server describes the friend's garden as empty.
      com_steal.onStealCallBack!(3);
    }];
  }, 'true', 'false'],
  ["that a friend's plant can be watered again", () => {
    const now = GameTimeMgr.getInstance().secondTime, { ctrl } = showUI(UI_种植园_好友种植园详情, [FriendPlantation.create({ FriendId: '7' })], 0).ui;
    // The server's plot 2 was watered by this player at about `now`, so nothing can be watered at
    // first. One hour later it must be possible again, although the window has stayed open.
    return [() => ctrl.ctrl_canWatering.selectedPage, () => countAt(now + 3600)];
  }, 'false', 'true'],
  ['that the keys were taken from a floor of the tower', () => {
    // Called only for the tower info that it stores. The row it returns isn't used, because the
    // window builds its own.
    createFloorRow(2);
    // Floor 2 is the second row from the end, since the list runs from the highest floor down to
    // the lowest.
    const { num, keys } = parts(showUI(UI_爬塔_主界面).ui.list.children.at(-2)!, '爬塔/listitem_爬塔_层');
    return [() => num.shownText.match(/\d+/)?.[0], () => keys.click()];
  }, '3', '0'],
  ['how strong the guards of another floor are', () => {
    const row = createFloorRow(4), { power } = parts(row, '爬塔/listitem_爬塔_层');
    // The same row is given another floor, so nothing of the former floor's strength may remain in
    // it.
    return [() => power.text, () => row.refreshBySkyLevel(5, 0, 0)];
  }, '力100', '力200'],
  ['one visit less after a stage of the dungeon', () => {
    // The key 1 is the dungeon type that the window is opened with, and the value counts the
    // visits made. With 0 made the text shows 2, and with 1 made it shows 1.
    setPair(PlayerVariableId.露波的宝藏, 1, 0);
    const { txt_shengyu } = showUI(UI_露波的宝藏_副本界面, 1).ui;
    return [() => txt_shengyu.shownText.match(/\d+/)?.[0], () => setPair(PlayerVariableId.露波的宝藏, 1, 1)];
  }, '2', '1'],
  ['that a stage of the dungeon was cleared, even if the visits have changed before', () => {
    const { list } = showUI(UI_露波的宝藏_副本界面, 1).ui;
    return [() => parts(list.children[0]!, '露波的宝藏/露波的宝藏_副本item').btn.title, () => {
      // The entry 101 belongs to the first stage of type 1, just as 201 belongs to the first stage
      // of type 2 in the second table.
      data().playerData.s2c_variables.set(PlayerVariableId.露波的宝藏首通数据, [101]);
      // The message can be empty, because the new value is already in the data. It only tells the
      // window that such a message has arrived, and no `VariableChange` is fired.
      ListenerMgr.inst.event(`NetIn:${NetId.S2C_VariablesChange}`, S2C_VariablesChange.create());
    }];
  }, '挑战', '扫荡'],
  ['the additional visits of a new VIP level', () => {
    setPair(PlayerVariableId.露波的宝藏, 1, 0);
    const { txt_shengyu } = showUI(UI_露波的宝藏_副本界面, 1).ui;
    // No event is fired here, so the assignment to `vip` alone has to reach the open window.
    return [() => txt_shengyu.shownText.match(/\d+/)?.[0], () => (data().playerData.vip = 9)];
  }, '2', '5'],
  ['that finishing a hunt at once is no longer free', () => {
    Object.assign(data().searchData, { taskData: S2C_GetTreasureHunt.create({ TaskList: [{ TreasureCfgId: 1, StartTime: GameTimeMgr.getInstance().secondTime }] }) });
    // At this VIP level a free finish is available at first. It must be set before the window
    // opens, because the first reading expects '免费'.
    data().playerData.vip = 9;
    const { list_task } = showUI(UI_寻宝队_主界面).ui;
    const { btn_speedUp, ctrl } = list_task.children[0]!.ui;
    // A count of 99 is far beyond the free uses, so the button must change both its type and its
    // text colour.
    return [() => [ctrl.speedUpType.selectedPage, parts(btn_speedUp).ctrl.textColor.selectedPage], () => setNumber(PlayerVariableId.寻宝队免费次数, 99)];
  }, ['免费', '白'], ['消耗', '红']],
  ['that a party has come back', () => {
    // Kept in a variable, so that the clock can be moved relative to the start: a day later the
    // hunt is over, and the button offers the reward instead of a speed-up.
    const StartTime = GameTimeMgr.getInstance().secondTime;
    data().searchData.taskData = S2C_GetTreasureHunt.create({ TaskList: [{ TreasureCfgId: 1, StartTime }] });
    const { list_task } = showUI(UI_寻宝队_主界面).ui;
    return [() => list_task.children[0]!.ui.btn_task.title, () => countAt(StartTime + 86_400)];
  }, '加速', '领取'],
  ['that a hunt was called off', () => {
    data().searchData.taskData = S2C_GetTreasureHunt.create({ TaskList: [{ TreasureCfgId: 1 }] });
    const { list_task } = showUI(UI_寻宝队_主界面).ui;
    return [() => list_task.numItems, () => {
      list_task.children[0]!.ui.btn_delete.click();
      // The dialog exists only after the click on the delete button, so it is looked up here. If
      // none opened, the test fails at this point.
      getUI(UI_弹框)!.btn_confirm.click();
    }];
  }, 1, 0],
  ['the hunts that the player has scrolled to, even if another one changes', () => {
    // Eight hunts are more than the list can show at once, so that it can be scrolled at all.
    Object.assign(data().searchData, { selectedIndex: 0, taskData: S2C_GetTreasureHunt.create({ TaskList: Array.from({ length: 8 }, () => ({ TreasureCfgId: 1 })) }) });
    const { scroll } = showUI(UI_寻宝队_主界面).ui.list_task;
    scroll!.scrollToBottom();
    // The position 1 is the end of the list. Changing one hunt updates the list and must not throw
    // the player back to its start.
    return [() => scroll!.fractionY, () => data().searchData.speedUpTask(1)];
  }, 1, 1],
  ['the hunt that a task book has brought', () => {
    data().searchData.taskData = S2C_GetTreasureHunt.create({ TaskList: [{ TreasureGuid: 1, TreasureCfgId: 1 }] });
    const { list_task, btn_normal } = showUI(UI_寻宝队_主界面).ui;
    // The server answers with a hunt whose id is 2. It lands in the second row, so the selection
    // goes from none (-1) to index 1.
    return [() => list_task.selectedIndex, () => btn_normal.click()];
  }, -1, 1],
  ['the time until the next task book after one has arrived', () => {
    data().searchData.taskData = S2C_GetTreasureHunt.create();
    const { nTime } = parts(showUI(UI_寻宝队_主界面).ui.text_time);
    // Without a time for the next book there is nothing to count down, so the text starts out
    // hidden.
    return [() => nTime.visible, () => data().searchData.updateNTime(GameTimeMgr.getInstance().secondTime + 60)];
  }, false, true],
  ['no more pets in a party than the task needs', () => {
    const { com_listPet } = showUI(UI_寻宝队_派遣精灵, createTwoPetTask()).ui;
    // Taps all three pets, and the third must be refused. The first reading is compared only at
    // the end, so the selection has to be a new array after a tap; changing the old one in place
    // would alter that reading too.
    return [() => com_listPet.selectPetGuids, () => data().bagData.petsData.forEach((pet) => com_listPet.onClickPetCallBack!(pet))];
  }, [], ['1', '2']],
  ['an achievement that was claimed', () => {
    data().taskData.updateTaskData(createAchievement(TaskStatus.完成未领奖));
    const { title } = parts(showUI(UI_通用_成就堂).ui.total);
    // Takes the digits that stand before 项 with no other digits between them, so '1 项' gives '1'
    // and other numbers in the title are ignored.
    return [() => title.shownText.match(/\d+(?=\D*项)/)?.[0], () => data().taskData.updateTaskData(createAchievement(TaskStatus.完成已领奖))];
  }, '0', '1'],
  ['that a reward box was opened, even if the server has sent no list of opened boxes', () => {
    finishTasksOfFirstBox();
    const first = parts(showUI(UI_任务_主界面, TaskType.周常).ui.total).list_box.children[0]!;
    // The server gives its default answer without any fields, so the box must become claimed
    // without a list that says so.
    return [() => parts(first).ctrl.state.selectedIndex, () => first.click()];
  }, TaskBoxState.claimable, TaskBoxState.claimed],
  ['the reward boxes of the page that the player switches to', () => {
    const { ctrl, total } = showUI(UI_任务_主界面, TaskType.周常).ui;
    // The first box is looked up anew at each reading, because switching the page may put other
    // boxes into the list.
    return [() => parts(total).list_box.children[0]!.title, () => (ctrl.type.selectedIndex = 2)];
  }, '0/2', '0/1'],
  ['only new species when the player filters for them', () => {
    data().kivaDexData.updateCollectList(createCollection());
    const [first] = data().kivaDexData.getCategoryBaseInfo(1);
    // Marks a single species of the first group as new, directly in the stored record. The filter
    // must therefore cut the list from several species to no more than that one.
    Object.assign(data().kivaDexData.getCollectPetInfo(first!.Item_id)!, { IsNew: 1 });
    const { ctrl, list_gen, list } = showUI(UI_图鉴_主界面).ui;
    // The group has to be chosen first, because the list shows the species of the chosen group.
    list_gen.children[0]!.click();
    return [() => list.numItems > 1, () => (ctrl.fillter.selectedPage = '仅新增')];
  }, true, false],
  ['a reward of the index that was claimed', () => {
    data().kivaDexData.updateCollectList(createCollection());
    const { list } = showUI(UI_图鉴_奖励).ui, [first] = data().kivaDexData.getCollectRewardData(1);
    // The second call sends the same collection with the first goal claimed, which takes the
    // reward from state 1 to state 2.
    return [() => parts(list.children[0]!, '图鉴/VT_图鉴_收集奖励').ctrl.state.selectedIndex, () => data().kivaDexData.updateCollectList(createCollection(first!.Goal))];
  }, 1, 2],
])('an open window shows %s', (_, open, before, after) => {
  isLater = false;
  // The window opens and is read while the early answers are still active. Switching to the later
  // ones any sooner would spoil the first reading.
  const [seen, change] = open(), first = seen();
  isLater = true;
  receive(change);
  // Both readings are compared together, so a failure shows whether the window was wrong from the
  // start or missed the change.
  expect([first, seen()]).toEqual([before, after]);
});

test.each<[what: string, tap: () => void, request: object]>([
  ['as many seeds as were chosen', () => {
    // Nine tickets are in the bag but three are chosen, so the request shows whether the chosen
    // number is sent and not the owned one.
    data().bagData.InitItems({ BagItemList: [Item.create({ Id: ItemId.种子兑换券, Guid: '21', Count: 9 })] });
    const { setnum, confirm } = showUI(UI_种植园_兑换种子, 207002).ui;
    setnum.setValue(3);
    confirm.click();
  }, { name: 'C2S_ExchangeSeed', SeedId: 207002, SeedTicketCount: 3 }],
  ["the next friend's garden", () => showUI(UI_种植园_好友种植园详情, ['7', '8'].map((FriendId) => FriendPlantation.create({ FriendId })), 0).ui.btn_next.click(), { name: 'C2S_GetFriendPlantation', FriendId: '8' }],
  ['the fruit that an ad has ripened', () => {
    data().farmData.initData(S2C_GetPlantation.create({ GroundList: [{ GroundId: 1, SeedId: 207001, SownTime: GameTimeMgr.getInstance().secondTime, MatureCostTime: 3600 }] }));
    showUI(UI_种植园_主界面);
    // Takes the full 3600 seconds off a plant that needs 3600, so it is due at once. The second
    // that passes next lets the window notice this and ask the server for the fruit.
    receive(() => data().farmData.shortenGrowth(3600));
    passTime(1000);
  }, { name: 'C2S_GetPlantation' }],
  ['water that was poured just before the player left', () => {
    data().farmData.initData(S2C_GetPlantation.create({ GroundList: [{ GroundId: 1, SeedId: 207001, SownTime: GameTimeMgr.getInstance().secondTime, MatureCostTime: 3600 }] }));
    // Reports an amount of 2 as if the pouring had just stopped. No time passes before the windows
    // close, so closing must not lose the water.
    showUI(UI_种植园_主界面).ui.com_watering.onStopCallBack!(2);
    closeAllUI(true);
  }, { name: 'C2S_WateringGround', IsAll: 1, WateringRation: 2 }],
  ['the supply that was tapped', () => {
    const supplies = place<Extension_远征补给>('远征/远征_补给选择');
    // The second entry is tapped and the request must carry 5, which is the supply's id and not
    // its place in the list.
    supplies.init([3, 5]);
    parts(supplies, '远征/远征_补给选择').list.children[1]!.click();
  }, { name: 'C2S_ChooseExpeditionBuff', BuffId: 5 }],
  ['a party of the pets that are at home', () => {
    const task = createTwoPetTask();
    // Pet 1 is away on a hunt that has started, so choosing with one click must skip it and take
    // pets 2 and 3.
    data().searchData.taskData = S2C_GetTreasureHunt.create({ TaskList: [{ StartTime: 1, PetList: ['1'] }, task] });
    const { btn_oneclick, btn_go } = showUI(UI_寻宝队_派遣精灵, task).ui;
    btn_oneclick.click();
    btn_go.click();
  }, { name: 'C2S_StartTreasureHuntTask', TreasureGuid: 2, PetList: ['2', '3'] }],
  ['the content of a reward box that is ready', () => {
    finishTasksOfFirstBox();
    parts(showUI(UI_任务_主界面, TaskType.周常).ui.total).list_box.children[0]!.click();
  }, { name: 'C2S_AchievementNumReward_Get', TaskType: TaskType.周常 }],
  ['a sweep of a stage that was cleared', () => {
    // Must be set before the window opens, because a cleared stage offers a sweep on the same
    // button that otherwise starts a fight.
    data().playerData.s2c_variables.set(PlayerVariableId.露波的宝藏首通数据, [201]);
    parts(showUI(UI_露波的宝藏_副本界面, 2).ui.list.children[0]!, '露波的宝藏/露波的宝藏_副本item').btn.click();
  }, { name: 'C2S_CleanLuBo', LuBoType: 2, Stage: 1 }],
])('a tap sends the request for %s', (_, tap, request) => {
  // Removes the requests of earlier tests, which could otherwise match by accident.
  sentRequests.length = 0;
  tap();
  // Opening a window may send requests of its own, so the expected one may stand anywhere in the
  // list and may have further fields.
  expect(sentRequests).toContainEqual(expect.objectContaining(request));
});

test('a ground whose fruit is ripe again can be harvested again', () => {
  // Replaces the whole garden with one plot that bears fruit, as if it had ripened again since the
  // last harvest.
  const ripe = () => Object.assign(data().farmData, { data: S2C_GetPlantation.create({ GroundList: [{ GroundId: 1, SeedId: 207001, SownTime: 1, MatureFruitId: 1 }] }) });
  ripe();
  // The same plot object is tapped in both rounds, so anything that it remembers from the first
  // harvest would show in the second.
  const [plot] = parts(showUI(UI_种植园_主界面).ui.scrollCom).list_soil.children;
  sentRequests.length = 0;
  for (let i = 0; i < 2; i++) {
    ripe();
    plot!.click();
    // Gives the harvest time to finish before the next round. The waiting spinner must be gone by
    // then.
    passTime(1100);
    expect(getUI(UI_等待菊花)).toBeNull();
  }
  // Two taps must give exactly two harvest requests: one would mean that the second tap was
  // ignored, three that a tap counted twice.
  expect(sentRequests.filter((request) => 'name' in request && request.name === 'C2S_GetFruit')).toHaveLength(2);
});
