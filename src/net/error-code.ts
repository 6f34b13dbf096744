import { tables } from '@/framework/higher-layers.ts';

/** General answer codes. Those of single features are in `ErrorCode`. */
class NetErrorCode {
  static readonly Sucess = 1;
  static readonly Err_db_Fail = -1;
  static readonly Err_LoginResult_Fail = -2;
  /** The account has logged in elsewhere. */
  static readonly Err_Login_Kick_Dul = -3;
  static readonly Err_LoginResult_Lock = -4;
  static readonly Err_Forbid_Register = -5;
  static readonly Err_Enough_Register_Num = -11;
  /** Not connected, or no answer in time. Set by the client, never sent by the server. */
  static readonly Err_NetWork_Error = -12;
  /** The message has no id or can't be encoded. Set by the client, never sent by the server. */
  static readonly Err_NetWork_UnknowMsg = -13;
  static readonly Err_db_Not_Data = -13;
  static readonly Err_Param = -40;
  /** The text contains forbidden words. */
  static readonly Err_Context = -41;
  static readonly Err_PlayerName = -42;
  static readonly Err_Config = -43;
  static readonly Err_RechargeCheck = -44;
  static readonly Err_NoComplete = -45;
  static readonly Err_Player_Offline = -46;
  static readonly Err_Item_Not_For_Sell = -47;
  static readonly Err_NoLogin = -50;
  static readonly Err_LoginGSResult_Token = -51;
  static readonly Err_NoPlayer = -52;
  static readonly Err_CreatePlayer_Exist = -53;
  static readonly Err_Name_Min = -54;
  static readonly Err_Name_Max = -55;
  static readonly Err_Name_Repeat = -57;
  static readonly Err_Server_OverLoad = -86;
  static readonly Err_Server_Maintain = -87;
}

const CLIENT_ERROR_TEXTS: Record<number, string> = {
  [-1]: '数据库操作失败',
  [-2]: '验证失败',
  [-3]: '该账户已在别处登录',
  [-57]: '重名',
  1086: '没有处于挂机状态，所以无法获得奖励',
  1087: '宝箱里是空的',
  1036: '消耗精灵球今日已达上限',
};

/** All answer codes that the client compares with, and their texts for the player. */
export class ErrorCode extends NetErrorCode {
  static readonly Err_Join_Room = -58;
  static readonly Err_Nor_Open = -59;
  static readonly Err_Vip_Level = -61;
  /** The allowed number of times is used up. */
  static readonly Err_Max_Time = -65;
  static readonly Err_CD = -78;
  static readonly Err_AlreadySigned = -610;
  /** The server still reserves the player's seat in a catch room. */
  static readonly Err_Catch_In_Catch_Room = 1006;
  /** The radar has found nothing. */
  static readonly Err_Map_Not_Exists_Legend_Pet = 1009;
  static readonly Err_GetRandRewardWrongState = 1086;
  static readonly Err_Hangup_Box_Empty = 1087;
  static readonly Err_Battle_StillInBattle = 1154;
  /** The player who asked for the duel no longer waits. */
  static readonly Err_Duel_Over = 1155;
  static readonly Err_Gym_Closed = 1201;
  static readonly Err_Gym_Leader = 1202;
  static readonly Err_Gym_Changed = 1203;
  static readonly Err_Gym_Protected = 1204;
  static readonly Err_Gym_Priority = 1205;
  static readonly Err_Gym_Full = 1206;
  static readonly Err_Gym_Most = 1207;
  static readonly Err_Gym_Pet_Busy = 1208;
  static readonly Err_Gym_Same_Pet = 1209;
  static readonly Err_Arena_Rival_Gone = 1301;
  static readonly Err_Arena_No_Team = 1302;
  static readonly Err_Arena_Closed = 1303;
  static readonly Err_Arena_No_Defence = 1304;
  static readonly Err_Hunt_Full = 1401;
  static readonly Err_Hunt_Party = 1402;
  static readonly Err_Friends_Full = 1501;
  static readonly Err_Friends_Theirs_Full = 1502;
  static readonly Err_Bag_Full = 1101;
  static readonly Err_No_Choice = 1102;
  static readonly Err_Plate_Full = 1103;
  static readonly Err_Skill_Best = 1104;
  static readonly Err_Pet_Young = 1105;
  static readonly Err_Pet_Limit = 1106;

  /** Whether the code says that the player has too few of an item: -101 means item 1, -102 item 2. */
  static isCoinCode(code: number): boolean {
    return code > -200 && code < -100;
  }
  static isNotEnough(code: number): boolean {
    return this.isCoinCode(code) || code === -201;
  }

  static errMean(code: number): string {
    const known = CLIENT_ERROR_TEXTS[code] ?? tables.GetNetCodeTable().Get(code)?.Text;
    if (known !== undefined) return known;
    const item = this.isCoinCode(code) && tables.GetItemTable().Get(-code - 100)?.Name;
    return item ? `${item}不足` : `错误码:${code}`;
  }
}
