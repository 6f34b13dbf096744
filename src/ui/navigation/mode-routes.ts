import { C2S_ChangeHangupLevel, S2C_ChangeHangupLevel } from '@proto';
import { clientFormat } from '@/config/queries/formats.ts';
import { getMapName } from '@/config/queries/catching.ts';
import { TaskConditionType as Task } from '@/config/task-conditions.ts';
import { ChatPageType, data } from '@/data/index.ts';
import { isFeatureUnlocked } from '@/data/arena/pvp-data.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { QuickPage } from '@/framework/scenes/quick-page.ts';
import { ask } from '@/net/ask.ts';
import { Handler } from '@/platform/handler.ts';
import { gameTimer } from '@/platform/timer.ts';
import { clearUIQueue } from '../functions.ts';
import { UIMgr } from '../UIMgr.ts';
import { UIQueueName } from '../windows/ui-queues.ts';
import { featureHooks } from '../higher-layers.ts';
import { registerSourceRoutes, registerTaskRoute } from './route-registry.ts';
import { enter, goTo, openInCity, isInScene, openAsyncUi, openWindow } from './navigate.ts';

/** Functions that open fights, catching and the other play modes. */
export const modeRoutes = {
  openAsyncUi,

  /** Opens the tower. Its state is requested only the first time, or with `force`. */
  Open爬塔(force = false): void {
    const { skyTowerData } = data();
    const open = () => openAsyncUi('HomeScene', 'UI_爬塔_主界面', null);
    if (skyTowerData.skyTowerInfo && !force) open();
    else skyTowerData.refresh(open);
  },
  /** Requests the expedition's state each time, because the player's pets may have changed since. */
  Open远征(): void {
    const { expeditionData } = data();
    expeditionData.expeditionInfo = null;
    expeditionData.getExpeditionData(() => goTo('YuanZhengScene'), true);
  },
  /** Page: 0 league, 1 legion, 2 team-up. */
  Open竞技场(page: number): void {
    const open = () => openAsyncUi('HomeScene', 'UI_新竞技场_主界面', null, page);
    const { pvpData } = data();
    if (page === 0) pvpData.getPvpLeagueData(open);
    else if (page === 1) pvpData.getPvpLegionTeamData(open);
    else if (page === 2) pvpData.getPvpTeamUpData(open);
  },
  /** Goes to the gyms without checking whether their season is on. */
  Open道馆(): void {
    featureHooks.loadGymWorld(() => goTo('GymScene'));
  },

  /** Lets the team idle on this level, and goes to the idle scene. */
  open特定挂机(levelId: number): void {
    if (isInScene('BattleScene')) changeIdleLevel(levelId);
    else QuickPage.inst.setBattleSceneFirstHandler(Handler.create(null, changeIdleLevel, [levelId]));
    enter('BattleScene')();
  },
};

/** Asks the server to let the team idle on another level. */
export function changeIdleLevel(LevelId: number): void {
  ask(modeRoutes, C2S_ChangeHangupLevel.create({ LevelId }), S2C_ChangeHangupLevel, notifyLevelChange, {
    keep: ({ BattleLevelId }) => data().hangupData.jumpToSelectLevelId(BattleLevelId),
  });
}
/** Call this when the team idles on another level: the map closes and the current fight ends. */
export function notifyLevelChange(): void {
  gameTimer.callLater(modeRoutes, handleLevelChange);
}
function handleLevelChange(): void {
  ListenerMgr.inst.event(GameEventType.HangupLevelChange);
  clearUIQueue(UIQueueName.战斗_地图关卡, true);
  data().battleData.ExitCurrentBattleForce(true);
}

/** Returns a function that calls `open` if the feature is unlocked. Otherwise that function returns false, and a tip tells the player what is missing. */
const ifUnlocked = (lock: string, open: () => void) => (): boolean => {
  const isUnlocked = isFeatureUnlocked(lock, true);
  if (isUnlocked) open();
  return isUnlocked;
};
const openLeague = ifUnlocked('btn_pvp', () => modeRoutes.Open竞技场(0)), openLegion = ifUnlocked('page2', () => modeRoutes.Open竞技场(1)), openTeamUp = ifUnlocked('page3', () => modeRoutes.Open竞技场(2));
const openExpedition = ifUnlocked('btn_expedition', () => modeRoutes.Open远征()), openTower = ifUnlocked('btn_tower', () => modeRoutes.Open爬塔()), openFarm = ifUnlocked('btn_plant', openInCity('UI_种植园_主界面'));
const openTreasureHunt = ifUnlocked('btn_search', openInCity('UI_寻宝队_主界面')), openRadar = ifUnlocked('btn_radar', () => openAsyncUi('CatchScene', 'UI_捕捉_探测弹框', UIQueueName.捕捉));

function openRadarOnMap({ param }: { param: number }): boolean {
  if (data().hangupData.getMaxHungupMapId() >= param) return openRadar();
  UIMgr.getInstance().showListTip(clientFormat('还未通关', getMapName(param) ?? ''));
  return false;
}

/** Goes to the idle scene and opens a page of the strip at its bottom: the chat or the events. */
const openChatStrip = (page: number) => (): void => {
  const open = () => UIMgr.getInstance().com_chat?.open(page);
  if (isInScene('BattleScene')) open();
  else QuickPage.inst.setBattleSceneFirstHandler(open);
  enter('BattleScene')();
};

export function registerModeRoutes(): void {
  registerTaskRoute(openExpedition, Task.远征X层, Task.x场远征战斗, Task.远征累计通关全部关卡x次, Task.远征挑战x次);
  registerTaskRoute(openTower, Task.爬塔X层, Task.x场爬塔战斗, Task.开启秘宝箱x次, Task.爬塔挑战x次, Task.收取探索密钥1次);
  registerTaskRoute(openLeague, Task.pvp联赛获胜x场, Task.天梯模式中到达x分段, Task.pvp联赛挑战x次);
  registerTaskRoute(openLegion, Task.军团夺宝累计夺得x面旗帜, Task.夺宝战斗x场);
  registerTaskRoute(openTeamUp, Task.pvp组队战获胜x场, Task.组队竞技赛参加x次);
  registerTaskRoute(openFarm, Task.播种x次, Task.自己的种植园浇水x次, Task.好友种植园偷取x次, Task.帮助不同好友的果园浇水x次, Task.果园浇水, Task.好友果园浇水);
  registerTaskRoute(
    ifUnlocked('btn_togym', () => modeRoutes.Open道馆()),
    Task.道馆占领x座, Task.训练己方道馆x次, Task.挑战敌方道馆x次, Task.喂食道馆精灵树果x次, Task.累计成功挑战敌方道馆x次,
    Task.占领x座x类型道馆, Task.击败x座x类型的道馆npc, Task.提升x座x类型的道馆至x级, Task.击败x次x地图x类型的道馆npc, Task.击败x次指定x道馆,
  );
  registerTaskRoute(
    enter('CatchScene'),
    Task.不相同精灵x只, Task.野外成功捕捉x只精灵, Task.探测传说精灵x次, Task.收集x个不同种类精灵, Task.拥有x个x稀有度的精灵,
    Task.在x地图捕捉精灵x次, Task.进入传说捕捉x次, Task.拥有x只y星精灵, Task.在商店购买x次x道具,
  );
  registerTaskRoute(enter('BattleScene'), Task.达到x级, Task.地图章节, Task.挂机击杀x波怪, Task.领取挂机宝箱x次);
  registerTaskRoute(openChatStrip(ChatPageType.Chat), Task.世界聊天频道发言x次);
  registerTaskRoute(openChatStrip(ChatPageType.Events), Task.累计处理随机事件x次);
  registerTaskRoute(openTreasureHunt, Task.完成x次寻宝队任务, Task.寻宝队派遣x次);
  registerTaskRoute(ifUnlocked('btn_catch', () => openWindow('UI_捉宠_主界面新')), Task.捕捉大会获得冠军x次, Task.捕虫大会参加x次);
  registerTaskRoute(ifUnlocked('btn_lubo', () => openWindow('UI_露波的宝藏_主界面', 0)), Task.星星副本, Task.露波宝藏);

  registerSourceRoutes({
    挂机战斗: enter('BattleScene'),
    随机事件: openChatStrip(ChatPageType.Events),
    快速挂机: ifUnlocked('btn_fastfight', () => openWindow('UI_战斗_快速战斗')),
    野外捕捉: enter('CatchScene'),
    PvP联赛: openLeague,
    军团夺宝: openLegion,
    组队战: openTeamUp,
    寻宝队: openTreasureHunt,
    捕虫大会: ifUnlocked('btn_catch', openInCity('UI_捉宠_主界面新')),
    天空之塔: openTower,
    种植园: openFarm,
    远征之路: openExpedition,
    转野外捕捉: ({ param }) => featureHooks.enterCatchRoom(param),
    转挂机战斗: ({ param }) => modeRoutes.open特定挂机(param),
    转传说出没: openRadarOnMap,
  });
}
