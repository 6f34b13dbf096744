import type { GymInfo, RewardItem, S2C_SyncChatInfo } from '@proto';

/** Events of the framework and of the server connection. A server message is raised as "NetIn:" followed by its id. */
export const ListenerType = {
  Net_OnConnectSuccess: '连接游戏服务器成功',
  /** Data: the reason (text of `Net_OnClose` or `Net_MsgTimeOut`), then a detail. */
  Net_DisConnect: '网络断开:心跳超时|消息超时',
  Net_Error: '网络连接错误',
  Net_OnClose: '网络关闭',
  Net_MsgTimeOut: '网络消息超时',
  Net_CustomDisconnect: '手动断开网络连接',
  Net_Reconnect_Start: '网络重连开始',
  Net_Reconnect_Succ: '网络重连成功',
  SceneChange: 'sceneChange',
  /** The loading window has closed and the scene is fully visible. */
  LoadingGone: 'loadingGone',
  /** Data: the component name of the window shown. */
  ShowUICompelect: '展示界面',
  /**
   * Raised at the end of each frame with a message or another event: the player's state may have changed. Windows use `follow`. Models that change
   * something without a message raise it too.
   */
  StateChange: '状态可能变了',
} as const;

/** Names of the game's own events: changes of the player's data and of what is shown. */
export const GameEventType = {
  // Events whose text is their own name.
  LOGIN_GAME_SERVER_RESULT: 'LOGIN_GAME_SERVER_RESULT',
  PLAYER_UPDATED_SHOW_END: 'PLAYER_UPDATED_SHOW_END',
  CatchRoom_UpdatePet: 'CatchRoom_UpdatePet',
  CatchRoom_UpdateUI: 'CatchRoom_UpdateUI',
  CatchRoom_success: 'CatchRoom_success',
  CatchRoom_fire: 'CatchRoom_fire',
  CatchRoom_ShowExcellenceEffect: 'CatchRoom_ShowExcellenceEffect',
  Bag_item: 'Bag_item',
  Bag_petList_selectedNone: 'Bag_petList_selectedNone',
  /** The server has sent which pets a play mode uses. */
  PetsInModes_update: 'PetsInModes_update',
  HangupLevelChange: 'HangupLevelChange',
  BattleTeamChanged: 'BattleTeamChanged',
  HangupGetRandReward: 'HangupGetRandReward',
  HangupCancelEnterBattle: 'HangupCancelEnterBattle',
  BattleStarted: 'BattleStarted',
  BattlePetDead: 'BattlePetDead',
  BattlePetOn: 'BattlePetOn',
  BattleHurtNum: 'BattleHurtNum',
  ChatDataChange: 'ChatDataChange',
  ChatBattleReportChange: 'ChatBattleReportChange',
  ChatEventChange: 'ChatEventChange',
  PriveteChatChange: 'PriveteChatChange',
  ChatScrollToEnd: 'ChatScrollToEnd',
  ToHomeScene: 'ToHomeScene',
  VariableChange: 'VariableChange',
  Chaoyue_data_change: 'Chaoyue_data_change',
  // Guide and buttons.
  CHECK_GUIDE_EXECUTE: 'check_if_guide_can_execute',
  GuideEnd: '某个引导结束',
  // Catching and bag.
  CatchRoom_BoxChange: 'CatchRoomBoxChange',
  Bag_petInfoChange: 'Bag_pet',
  CatchPkInfo_update: '捉宠数据有变',
  // Idle play.
  HangupExecuteEvent: 'HangupOfflineRewardWindowClose',
  // Expedition.
  ExpeditionReset: '远征重置了',
  ExpeditionChange: '远征数据变化了',
  // Plantation and tasks.
  NewPlanteDiary: '种植园日记有新记录',
  Task_update: '成就任务变化',
  // Arena.
  PVP_UpdateTeamUpData: '更新组队战的数据',
  // Activities.
  Act_StatusListUpdate: '开启的活动列表刷新了',
  // Gyms and camps.
  Camp_Season_State: '道馆赛季变化了',
  Camp_Focus_Gym: '定位到某个道馆位置',
  Camp_Update_Gym: '某个道馆更新数据了',
  Camp_Lose_Gym: '我丢了某个道馆',
  Camp_Check_NewLand: '检查是否新地区开放',
  // Red points.
  RedPointUpdate_Radar: '探测雷达',
} as const;

/** Data of each event. Events that aren't listed have none. */
export interface EventData {
  [ListenerType.Net_DisConnect]: [reason: string, detail: unknown];
  [ListenerType.ShowUICompelect]: [component: string];
  [GameEventType.LOGIN_GAME_SERVER_RESULT]: [ok: boolean];
  [GameEventType.Bag_item]: [item: number];
  /** False when the animation of the player's successful catch starts, true when the last window about that catch has closed. */
  [GameEventType.CatchRoom_success]: [over: boolean];
  [GameEventType.CatchRoom_fire]: [ball: number];
  [GameEventType.Bag_petInfoChange]: [species?: number];
  [GameEventType.Camp_Focus_Gym]: [gym: number];
  [GameEventType.Camp_Update_Gym]: [gym: GymInfo];
  [GameEventType.Camp_Lose_Gym]: [gym: number];
  [GameEventType.PriveteChatChange]: [line: S2C_SyncChatInfo];
  [GameEventType.ChatDataChange]: [page: number, channel: number, toEnd: boolean];
  /** `at`, `gone`: set when an event was removed. `at` is the index that it had. */
  [GameEventType.ChatEventChange]: [page: number, at?: number, gone?: boolean];
  [GameEventType.ChatBattleReportChange]: [page: number];
  /** `pet` is a `BattlePet` of `src/data/`, a type that this layer can't import. */
  [GameEventType.BattlePetOn]: [pet: any];
  [GameEventType.BattlePetDead]: [pet: any];
  /**
   * `x`, `y`: where the number starts in the HUD. `hitStatus`: a `HitStatus`. `effectStatus`: 1 when super effective.
   * `side`, `posIndex`: the pet that was hit.
   */
  [GameEventType.BattleHurtNum]: [x: number, y: number, value: number, hitStatus: number, side: number, effectStatus: number, posIndex: number];
  [GameEventType.BattleStarted]: [started?: 1];
  [GameEventType.HangupGetRandReward]: [rewards: readonly RewardItem[]];
}
type FixedEventName = (typeof ListenerType)[keyof typeof ListenerType] | (typeof GameEventType)[keyof typeof GameEventType];
/** All event names. Those of server messages (`NetIn:`) and awaited answers (`Ask:`) are built at run time, so their data isn't typed. */
export type EventName = FixedEventName | `NetIn:${number}` | `Ask:${number}`;
export type EventArgs<K extends EventName> = K extends keyof EventData ? EventData[K] : K extends FixedEventName ? [] : any[];
/** Argument of `ListenerMgr.event`: a single value as it is, several values as an array, a single array wrapped in another array. */
export type EventPayload<D extends unknown[]> = any[] extends D ? [data?: unknown] : D extends [] ? [] : D extends [(infer A)?] ? [data: A extends readonly unknown[] ? [A] : A | [A]] | (D extends [unknown] ? never : []) : [data: D];
