/*
 * Keeps the player's own state in step with the server: variables, level, pets, items, currencies,
 * tower and expedition progress, and friends. Handlers find the models through `data()` at the
 * time of the message and write the new values before they raise an event. Two paths go further
 * than storing: a new level is shown after a short delay, and in the review edition the first pet
 * triggers a request that forms the team. Ticket times are sent on to different models through a
 * table keyed by item id.
 */
import { UIMgr } from '@/ui/index.ts';
import { C2S_SetMainBattleTeam, Item, Pet, S2C_SetMainBattleTeam } from '@proto';
import { data } from '@/data/index.ts';
import type { PlayerData } from '@/data/player/player-data.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { GameEventType } from '@/framework/events.ts';
import { current } from '@/framework/host/bridge.ts';
import { ItemId, PlayerVariableId } from '@/framework/ids.ts';
import { ask } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { systemTimer } from '@/platform/timer.ts';
import { MessageSystem, raiseEvent, showErrorCode } from './message-system.ts';

/**
 * A function rather than a constant, because the object may be another one by the time a delayed
 * step such as `showLevelUp` runs.
 */
const player = () => data().playerData;
const LEVEL_UP_DELAY_MS = 250;

/**
 * Runs from the timer that `S2C_PlayerLevelUp` starts. `who` is the player data of that moment. If
 * `data()` holds a different object by now, the flag is cleared on the old one, and neither window
 * nor event follows.
 */
function showLevelUp(who: PlayerData, level: number): void {
  who.hasPendingLevelUp = false;
  // If the level-up window opens, it raises this event itself.
  if (who === player() && !UIMgr.getInstance().open升级界面(level)) raiseEvent(GameEventType.PLAYER_UPDATED_SHOW_END);
}

export const S2C_PlayerSystem = new MessageSystem({
  S2C_Player: (message) => player().initPlayerData(message),
  S2C_GetSkyTower(answer) {
    // The answer itself becomes the stored tower info, so a failed one must not get here.
    if (answer.Code === ErrorCode.Sucess) data().skyTowerData.skyTowerInfo = answer;
    else showErrorCode(answer.Code);
  },
  S2C_NoticeSkyTowerBoxUpdate: ({ BoxList }) => data().skyTowerData.addSkyTowerNewBox(BoxList),
  S2C_NoticeUpdateOpenBoxTimes: (message) => data().skyTowerData.updateSkyTowerBoxOpenTime(message),
  S2C_SettleSkyTowerHangupReward: (message) => data().skyTowerData.updateSkyTowerHangupReward(message),
  S2C_SendNextFloorExpeditionData: (message) => data().expeditionData.updateExpeditionNextFloor(message),
  S2C_SendCurFloorExpeditionData: (message) => data().expeditionData.updateExpeditionCurrentFloor(message),
  S2C_VariableList: (message) => player().initVariables(message),
  S2C_VariableChange({ Variable }) {
    if (!Variable) return;
    // `s2c_variable` and `s2c_variables` are separate stores, each with its own message. Only a
    // change to this one raises `VariableChange`.
    player().s2c_variable.set(Variable.Key, Variable.Value);
    raiseEvent(GameEventType.VariableChange);
  },
  S2C_VariablesChange({ Variables }) {
    if (!Variables) return;
    player().s2c_variables.set(Variables.Key, Variables.Value);
    // Changes in this store raise an event for these two keys alone. A listener interested in
    // another key gets no notice from here.
    if (Variables.Key === PlayerVariableId.引导id) raiseEvent(GameEventType.GuideEnd);
    if (Variables.Key === PlayerVariableId.道馆第一次通关的道馆) raiseEvent(GameEventType.Task_update);
  },
  S2C_VariableMapChange({ VariableMap }) {
    if (VariableMap) player().mergeVariableMap(VariableMap);
    // Raised even if the message brought no map.
    raiseEvent(GameEventType.VariableChange);
  },
  S2C_PlayerLevelUp({ NewLevel }) {
    const who = player();
    // Set at once, not after the delay, so that other code can tell during those 250 ms that a
    // level-up is still to be shown. For level 12, `showLevelUp(who, 12)` then clears it.
    who.hasPendingLevelUp = true;
    // Waits because the next answer may bring the rewards that caused the new level. They are shown first.
    systemTimer.once(LEVEL_UP_DELAY_MS, who, showLevelUp, [who, NewLevel]);
  },
});

export const S2C_PlayerVipLevelUpSystem = new MessageSystem({
  S2C_PlayerVipLevelUp({ NewVipLevel }) {
    // Comes first so that the new level is in place when the bridge updates the user info.
    player().vip = NewVipLevel;
    current.bridge.UpDataUserInfo(false);
  },
});

export const S2C_PetOfBagSystem = new MessageSystem({
  S2C_PetList(message) {
    data().bagData.initPetsData(message);
    console.log('加载背包中的精灵数据完毕');
  },
  S2C_Pet(message) {
    // Must precede `formFirstTeam`, which counts the pets in the bag and expects this one to be
    // among them.
    data().bagData.updatePetInfom(message);
    if (CopyrightMgr.getInstance().isCopyright && message.PetInfo?.ConfigId === ItemId.焰尾蜥) formFirstTeam(message.PetInfo);
  },
});

/** In the review edition the first pet joins the team by itself. */
function formFirstTeam({ Guid }: Pet): void {
  // Acts only if the team is empty and the bag holds exactly one pet of this kind. With a second
  // one the count is 2, and the team is left to the player.
  if (player().teamGuids.length || data().bagData.getPetCount(ItemId.焰尾蜥) !== 1) return;
  const onAnswer = () => {
    // The local team changes only in the answer's callback. The entry carries just the `Guid`.
    // `info.Player` must be filled by then, which the `!` takes for granted.
    player().info.Player!.BattlePetList = [Pet.create({ Guid })];
    raiseEvent(GameEventType.BattleTeamChanged);
  };
  ask(formFirstTeam, C2S_SetMainBattleTeam.create({ BattleTeam: [Guid] }), S2C_SetMainBattleTeam, onAnswer);
}

export const S2C_ItemOfBagSystem = new MessageSystem({
  S2C_ItemList(message) {
    console.log('获取背包到道具信息');
    data().bagData.InitItems(message);
  },
  // Items without an entry in the table are ignored. The table is defined further down, which
  // works because it is read only when a message arrives.
  S2C_NotifyItemUpdateTime: ({ ItemId: item, NextUpdateTime }) => TICKET_TIME_UPDATERS[item]?.(NextUpdateTime),
});

/** Called with the server time in seconds when the next ticket arrives. Key: item id of the ticket. */
const TICKET_TIME_UPDATERS: Partial<Record<number, (second: number) => void>> = {
  [ItemId.远征入场券]: (t) => data().expeditionData.updateExpeditionTicketTime(t),
  [ItemId.爬塔入场券]: (t) => data().skyTowerData.updateSkyTowerTicketTime(t),
  [ItemId.爬塔秘宝钥匙]: (t) => data().skyTowerData.updateSkyTowerNextDropKeyTime(t),
  [ItemId.种子兑换券]: (t) => data().farmData.updateTicketTime(t),
  [ItemId.普通任务书]: (t) => data().searchData.updateNTime(t),
  [ItemId.稀有任务书]: (t) => data().searchData.updateRTime(t),
  [ItemId.竞技场PVP票子]: (t) => data().pvpData.updatePvpLeagueTicketTime(t),
};

export const S2C_CurrencySystem = new MessageSystem({
  S2C_CommItem(message) {
    const { Id, Num } = message;
    // A currency is also kept as a bag item, with its id as the `Guid`: id 3 gets "3". Repeated
    // messages for one currency thus carry the same `Guid`.
    data().bagData.insertItem(Item.create({ Id, Guid: String(Id), Count: Num }));
    player().updataCurrency(message);
  },
});

export const S2C_FriendSystem = new MessageSystem({
  S2C_AllFriendData({ FriendList, FriendApplyList, FriendBlackList, FriendAppliedList, PraisedPlayerIdList }) {
    // Must run before the lists are added, since it clears the old ones. It also picks from the
    // applications those to be added as requests below.
    const newRequests = data().friendData.clearFriends(FriendApplyList);
    data().friendData.addFriendList(FriendList);
    if (newRequests.length) data().friendData.addFriendRequestList(newRequests);
    data().friendData.addFriendBlackList(FriendBlackList);
    data().friendData.addFriendAppliedsList(FriendAppliedList);
    data().friendData.setFriendPraiseIdList(PraisedPlayerIdList);
  },
  S2C_SyncChangeFriendStatus: (message) => data().friendData.onFriendStatusChange(message),
  S2C_UpdateFriendOnlineStatus: ({ FriendList }) => data().friendData.onFriendOnlineChange(FriendList),
  S2C_NotifyUpdateHelpPet: (message) => data().helpPetData.updateFriendHelp(message),
  S2C_NotifyResetFriendData: () => data().friendData.resetFriendData(),
});
