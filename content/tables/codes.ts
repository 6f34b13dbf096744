import { grid, type Sheets } from './source.ts';

/** Texts of the server's answer codes. A shortage code (-101 to -199) names its item by itself and needs no row. */
export const sheets: Sheets = {
  NetCode: grid(
    'Id Key Text',
    `
-610 | Err_AlreadySigned | 今天已经签到过了
-201 | Err_NoEnough_Item | 道具不足
-87 | Err_Server_Maintain | 服务器维护中，请稍后再来
-86 | Err_Server_OverLoad | 服务器过载，需要排队
-78 | Err_CD | 冷却中，请稍后再试
-65 | Err_Max_Time | 次数已用完
-61 | Err_Vip_Level | VIP等级不足
-59 | Err_Nor_Open | 还在准备中，敬请期待！
-58 | Err_Join_Room | 加入房间失败
-57 | Err_Name_Repeat | 重名
-55 | Err_Name_Max | 名称太长
-54 | Err_Name_Min | 名称太短
-53 | Err_CreatePlayer_Exist | 创建角色失败, 已有角色
-52 | Err_NoPlayer | 没有找到这位玩家
-51 | Err_LoginGSResult_Token | 登录信息已过期，请重新登录
-50 | Err_NoLogin | 尚未登录
-47 | Err_Item_Not_For_Sell | 该道具不能出售
-46 | Err_Player_Offline | 对方不在线
-45 | Err_NoComplete | 条件未达成，无法领取
-44 | Err_RechargeCheck | 充值校验失败
-43 | Err_Config | 配置错误
-42 | Err_PlayerName | 名字不可用
-41 | Err_Context | 内容含有不允许的文字
-40 | Err_Param | 情况刚刚变了，请再试一次
-13 | Err_db_Not_Data | 没有找到相关数据
-12 | Err_NetWork_Error | 网络断开连接，请重新登录
-11 | Err_Enough_Register_Num | 本服注册人数已满，请选择其他服务器
-5 | Err_Forbid_Register | 暂未开放注册
-4 | Err_LoginResult_Lock | 账号已被锁定
-3 | Err_Login_Kick_Dul | 该账户已在别处登录
-2 | Err_LoginResult_Fail | 验证失败
-1 | Err_db_Fail | 数据库操作失败
1 | Sucess | 成功
1000 | Err_Catch_Not_Exists | 房间不存在
1001 | Err_Catch_Room_Max | 房间数量已满
1003 | Err_Catch_Map_Not_Use | 当前场景还没解锁
1006 | Err_Catch_In_Catch_Room | 玩家已经在捕捉房间中,并且可以重连,进入捕捉房间失败
1009 | Err_Map_Not_Exists_Legend_Pet | 没有发现传说精灵
1012 | Err_Catch_Room_Player_Count_Max | 房间人数已满
1019 | Err_Catch_Excellence_Room_Max | 超越来袭的房间已满
1020 | Err_Catch_Fast_Into_Excellence_Fail | 快速进入超越来袭的房间失败
1021 | Err_Catch_Excellence_Close | 超越来袭已经结束
1022 | Err_Catch_Not_Excellence_Pet | 该地图没有出现超越精灵
1030 | Err_Catch_Contest_Close | 捕虫大会还没有开始，开放时间再来吧
1036 | Err_Catch_Ball_Day_Max | 消耗精灵球今日已达上限
1037 | Err_Catch_Reward_Taken | 这份奖励已经领过了
1086 | Err_GetRandRewardWrongState | 没有处于挂机状态，所以无法获得奖励
1087 | Err_Hangup_Box_Empty | 宝箱里是空的
1101 | Err_Bag_Full | 背包空间不足，先扩充一下吧
1102 | Err_No_Choice | 请先选择
1103 | Err_Plate_Full | 技能盘的空格不够了
1104 | Err_Skill_Best | 这个技能已经不能再提升了
1105 | Err_Pet_Young | 精灵的等级还不够
1106 | Err_Pet_Limit | 已经达到上限了
1154 | Err_Battle_StillInBattle | 当前战斗还没有结束
1155 | Err_Duel_Over | 对方已经取消了切磋
1201 | Err_Gym_Closed | 道馆赛季已经结束，下个赛季再来吧
1202 | Err_Gym_Leader | 请先击败这座道馆的馆主
1203 | Err_Gym_Changed | 道馆状态已经改变
1204 | Err_Gym_Protected | 道馆正在保护中
1205 | Err_Gym_Priority | 攻下道馆的训练师可以优先占领
1206 | Err_Gym_Full | 道馆已经没有空位了
1207 | Err_Gym_Most | 你驻守的道馆已达上限
1208 | Err_Gym_Pet_Busy | 这只精灵正在驻守道馆
1209 | Err_Gym_Same_Pet | 道馆里已经有同种精灵了
1301 | Err_Arena_Rival_Gone | 对手已经更换，重新选一位吧
1302 | Err_Arena_No_Team | 请先布置三支队伍
1303 | Err_Arena_Closed | 现在不是开放时间
1304 | Err_Arena_No_Defence | 需要先布置防守阵容才能开始挑战
1401 | Err_Hunt_Full | 任务已经满了，先完成几个吧
1402 | Err_Hunt_Party | 选好满足条件的精灵才能出发
1501 | Err_Friends_Full | 你的好友已经满了
1502 | Err_Friends_Theirs_Full | 对方的好友已经满了
1700 | Err_TeamUpBattle_Not_Open | 组队战没有开启
1701 | Err_TeamUpBattle_Not_Del | 当前正在参与组队战,不能删除出战队伍中的精灵
1702 | Err_TeamUpBattle_TeamName_Repeat | 队伍名称被占用
1703 | Err_TeamUpBattle_Not_Set_Pet | 请先设置出战阵容
1704 | Err_TeamUpBattle_Pet_Not_Exists | 出战阵容有精灵不存在,请重新设置
1705 | Err_TeamUpBattle_Make_Team_CD | 创建队伍处于cd中
1706 | Err_TeamUpBattle_Not_In_Team | 当前不在任何队伍中
1709 | Err_TeamUpBattle_Not_Kick_Self | 不能把自己踢出队伍
1710 | Err_TeamUpBattle_In_Team | 当前已经在队伍中
1711 | Err_TeamUpBattle_Start_Not_Dismiss | 比赛已经开始不能解散队伍
1712 | Err_TeamUpBattle_Start_Not_Set_Pet | 比赛已经开始不能修改出战阵容
1713 | Err_TeamUpBattle_Leader_Not_Leave | 队长不能离开队伍
1714 | Err_TeamUpBattle_Team_Enough | 队伍已经满员
1715 | Err_TeamUpBattle_Team_Not_Exists | 队伍不存在
1716 | Err_TeamUpBattle_Fight_Short | 战力不符队伍要求
1718 | Err_TeamUpBattle_Repeat_Start | 比赛已经开始
1719 | Err_TeamUpBattle_Team_Not_Enouht | 没有满员不能开始比赛
1720 | Err_TeamUpBattle_Not_Challenge | 不是队长不能挑战
1721 | Err_TeamUpBattle_Not_Start | 比赛还没开始
1722 | Er_TeamUpBattle_Not_Find | 挑战的队伍不存在
1723 | Err_TeamUpBattle_Win | 已经挑战过了
1724 | Err_TeamUpBattle_Update_Max | 刷新次数达到上限
1725 | Err_TeamUpBattle_Not_Leader | 不是队长不能进行该操作
1726 | Err_TeamUpBattle_World_Invite_Max | 世界招募次数达到上限
1727 | Err_TeamUpBattle_World_Invite_CD | 世界招募冷却20分钟，请稍后再试
1728 | Err_TeamUpBattle_Init_Npc_Fail | 初始化打手失败
1729 | Err_TeamUpBattle_Invite_Not_Exists | 邀请不存在
1730 | Err_TeamUpBattle_Not_Kick_Npc | 不能踢出npc
1731 | Err_TeamUpBattle_Make_Team_Err | 创建队伍失败
1901 | Err_Exchange_Item_Count_Max | 兑换道具数量达到上限
1902 | Err_Gift_Code | 兑换码不正确
1903 | Err_Gift_Code_Used | 这个兑换码已经用过了
1904 | Err_Chat_Empty | 先写点什么吧
1905 | Err_Phone_Code | 验证码不正确
`,
  ),
};
