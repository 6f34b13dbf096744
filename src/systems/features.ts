/*
 * Turns notices from the server into changes of the models behind `data()`. The exported tables
 * map message names to handlers, and `MessageSystem.onInit` registers each handler under the
 * network id of its name. `root-systems.ts` collects the exported values of this module, so a new
 * table must be exported to be heard. Handlers call `data()` when a message arrives instead of
 * holding on to a model. Where an event is raised, the change it announces has been made before,
 * so that listeners read the new state.
 */
import { S2C_BackActCommGetAward } from '@proto';
import { UIMgr } from '@/ui/index.ts';
import { openWindow } from '@/ui/navigation/navigate.ts';
import { ActBackType, ChatChannel, data } from '@/data/index.ts';
import { GameEventType } from '@/framework/events.ts';
import { isAwaited } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { MessageSystem, raiseEvent, showErrorCode } from './message-system.ts';

export const S2C_ChatSystem = new MessageSystem({
  S2C_SyncChatInfo(line) {
    // The player's own lines are already stored.
    if (line.PlayerId !== data().playerData.id) data().chatData.pushChat(line);
    // Stands outside the check above, so a marquee line of the player's own is shown too, though
    // it isn't stored again.
    if (line.Channel === ChatChannel.marquee) openWindow('UI_通用_跑马灯', line);
  },
  S2C_HistoryChatInfo: (message) => data().chatData.initHistoryData(message),
});

export const MainBattleSystems = new MessageSystem({
  S2C_BattleRoundRecord({ Record }) {
    // A round without a record is only logged. The model never receives null.
    if (Record) data().battleData.AddBattleRound(Record);
    else console.error('[战斗回合]收到的回合没有记录');
  },
  S2C_SendAllBattleRoundRecord(message) {
    console.log('[战斗回合]收到所有回合战斗记录');
    data().battleData.AddBattleOldRecord(message);
  },
  S2C_MainBattleData: (message) => data().hangupData.initData(message),
  S2C_MainBattleEventData: (message) => data().hangupData.initEventList(message),
  S2C_SendNewEventData: (message) => data().hangupData.addNewEvent(message),
  S2C_OfflineFixReward(message) {
    console.log('[初始化] 收到离线挂机奖励协议数据...');
    // Keeps the whole message, and a later one replaces it.
    data().hangupData.offlineFixReward = message;
  },
  S2C_SettleMainBoxReward: (message) => data().hangupData.addNewRandReward(message),
});

export const PlanteSystems = new MessageSystem({
  S2C_NotifyNewPlantationDiary: (message) => data().farmData.updateNewDiary(message),
  S2C_NotifyResetPlantationData: () => data().farmData.startNewDay(),
});
export const S2C_ShopSystems = new MessageSystem({
  /** The server may also send the goods by itself, for example after a purchase. */
  S2C_Shop_Query: (shop) => void (shop.Code === ErrorCode.Sucess && data().shopData.updateGoods(shop)),
});

export const S2C_TaskInfoSystems = new MessageSystem({
  S2C_Task_Info: (message) => data().taskData.updateTaskData(message),
  S2C_AchievementNumRewardStatus: (message) => data().taskData.updateAchievementSatus(message),
});

export const ActivitySystems = new MessageSystem({
  S2C_BackActCommStatusList({ List }) {
    data().activity.setAllStates(List);
    raiseEvent(GameEventType.Act_StatusListUpdate);
  },
  S2C_BackActCommStatus(state) {
    const { activity, gymData, rankData } = data();
    activity.updateActStatus(state);
    // Raised before the gym steps below, so a listener that needs the cleared gym data must use
    // `Camp_Season_State` instead.
    raiseEvent(GameEventType.Act_StatusListUpdate);
    // The rest concerns the gym season alone. For other activities the work is done here.
    if (state.ActType !== ActBackType.Act_Back_Type_道馆) return;
    // The cached results of the last season are outdated now.
    gymData.preSeasonEndInfo.set(null);
    rankData.gymSeasonTop.set(null);
    // Reads the state that `updateActStatus` stored above, so it must come after that call. The
    // player's gyms are dropped only if the new state isn't an active one.
    if (!activity.checkActIsActiveState(state.ActType)) gymData.removeAllMyGyms();
    raiseEvent(GameEventType.Camp_Season_State);
  },
  S2C_BackActCommGetInfo(detail) {
    // A failed answer is dropped without a tip, and the detail stored earlier stays.
    if (detail.Code === ErrorCode.Sucess) data().activity.updateActDetail(detail);
  },
  /** Shows rewards that nobody has requested: those of purchases. */
  S2C_BackActCommGetAward({ Code, Items }) {
    // Systems hear a message before the callback of a request does. A request for this award is
    // therefore still waiting at this point, and its callback deals with the answer, including a
    // failure.
    if (isAwaited(S2C_BackActCommGetAward)) return;
    if (Code === ErrorCode.Sucess) UIMgr.getInstance().showRewardItemsPopup(Items);
    else showErrorCode(Code);
  },
  S2C_CloseActivity({ ActivityType }) {
    data().activity.removeActivity(ActivityType);
    raiseEvent(GameEventType.Act_StatusListUpdate);
  },
});

export const CategorySystem = new MessageSystem({
  S2C_ItemCollectInfo(message) {
    data().kivaDexData.updateCollectList(message);
    console.log('图鉴数据更新');
  },
});

export const EmailSystems = new MessageSystem({
  S2C_MailList(message) {
    data().emailData.updateData(message);
  },
  S2C_MailInfo(mail) {
    data().emailData.addNewEmail(mail);
  },
});

export const GymSystems = new MessageSystem({
  S2C_GetSelfCampGym(page) {
    if (page.Code === ErrorCode.Sucess) data().gymData.addCampPage(page);
  },
  S2C_NotifyPlayerUpdateGymInfo({ GymInfo }) {
    // `GymInfo` may be missing, and then the stored gyms stay as they are.
    if (GymInfo) data().gymData.updateGymInfo(GymInfo);
  },
  S2C_NotifyLoseGym: ({ GymGuid }) => data().gymData.removeMyGym(GymGuid),
  S2C_NotifyLandChange: ({ MergeLand, NextMergeTime }) => data().gymData.updateMergeLand(MergeLand, NextMergeTime),
  S2C_NewGymRecord: () => data().gymData.onNewRecord(),
});

export const CatchPkSystem = new MessageSystem({
  S2C_CatchContestInfo: (message) => data().catchPkData.updateContestInfo(message),
  S2C_WaitingRoom_Invite_Receive: (invitation) => data().catchPkData.onReceiveInvite(invitation),
});

export const CommonSystem = new MessageSystem({
  S2C_FirstWinList: (message) => data().firstWinData.init(message),
  S2C_FirstWin: (box) => data().firstWinData.updateFirstWinData(box),
});

/**
 * The key inside the table decides which message is heard. That the constant has the same name has
 * no effect.
 */
export const S2C_SendAllMapPetCatchStatus = new MessageSystem({
  S2C_SendAllMapPetCatchStatus: ({ StatusList }) => data().initAllMapPetCahtchStatus(StatusList),
});

export const S2C_RedPointListSystem = new MessageSystem({
  S2C_RedPoint_List({ List }) {
    // An empty list is skipped, so it doesn't clear the points that the model already holds.
    if (List.length) data().activity.initRedPointList(List);
  },
  S2C_RedPoint: (point) => data().activity.updateRedPoint(point),
});

export const S2C_NotifyExcellenceComeDataSystem = new MessageSystem({
  S2C_NotifyExcellenceComeData: (message) => data().catchSceneData.updateNotifyExcellenceComeData(message),
});
export const S2C_UpdateExcellenceComeDataSystem = new MessageSystem({
  S2C_UpdateExcellenceComeData: (message) => data().catchSceneData.updateExcellenceComeData(message),
});
