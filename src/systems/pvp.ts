/*
 * Keeps the state of the PvP modes current: the league, the legion battle and the team-up battle,
 * along with fight notices and battle records. League and legion work alike: one message replaces
 * the enemy list, another brings season values and wins, which `copyWins` merges into the stored
 * list. The team-up handlers change the stored season object in place and then mostly call
 * `updateTeam`. Notices about members count only while the team is waiting; once `State` is
 * `Fighting`, `getWaitingTeam` returns null and they are ignored.
 */
import { type SimplePlayerInfo, TeamUpBattleTotalScore } from '@proto';
import { BattleType, data, put, TeamUpRole, TeamUpState } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { windows } from '@/framework/higher-layers.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { escapeMarkup, fillTemplate } from '@/platform/ui/letters/markup.ts';
import { showFight } from '@/ui/navigation/fight.ts';
import { MessageSystem, showErrorCode } from './message-system.ts';

interface Enemy {
  PlayerInfo: SimplePlayerInfo | null;
  IsWin: number;
}
/** Copies `IsWin` from the enemies in `updates` to the same enemies in `enemies`. */
function copyWins(enemies: readonly Enemy[], updates: readonly Enemy[]): void {
  for (const { PlayerInfo, IsWin } of updates) {
    // Matches by player id, not by position, so `updates` may be partial or in another order. With
    // 7 and 9 stored, an update for 9 leaves 7 alone, and one for 8 has no effect.
    const same = enemies.find((enemy) => enemy.PlayerInfo?.PlayerId === PlayerInfo?.PlayerId);
    if (same) same.IsWin = IsWin;
  }
}

/** Returns the team-up season and the player's team, or null if the player has no team or its match has begun. */
function getWaitingTeam() {
  const info = data().pvpData.pvpTeamInfo;
  return info?.State === TeamUpState.InTeam && info.TeamInfo ? { info, team: info.TeamInfo } : null;
}

/**
 * Keyed by the `Reason` of the leave notice. Other reasons fall back to the tip for a player who
 * left.
 */
const LEAVE_TIP_KEYS: Partial<Record<number, string>> = { 1: '组队解散玩家', 2: '组队踢除玩家' };

export const PvpSystem = new MessageSystem({
  S2C_NoticePlayerCompareFight: (notice) => data().requestData.addPvpNotice(notice),
  S2C_SendInitBattleTeam({ Code, TeamList }) {
    // Cleared before the code is checked, so a refused fight doesn't leave the id behind.
    data().requestData.pvpCurrentPlayerId = null;
    if (Code !== ErrorCode.Sucess) return showErrorCode(Code);
    showFight(BattleType.PVP, TeamList);
  },
  S2C_Send3V3NextBattle(message) {
    // Checked before the code, so after a skip even a failed answer shows no error.
    if (data().battleData.isBreak) return console.log('我当前点了跳过，下一场战斗数据不需要了..');
    if (message.Code !== ErrorCode.Sucess) return showErrorCode(message.Code);
    if (message.BattleType === BattleType.军团) data().pvpData.pvpLegionNextBattleInfo = message;
    else if (message.BattleType === BattleType.组队战) data().pvpData.pvpTeamNextBattleInfo = message;
    else console.log(`未知的团战类型发送了下一场战斗数据:${message.BattleType}`);
  },

  S2C_NotifyUpdatePVPLeagueEnemyList: ({ EnemyList, NextAutoUpdateTime }) => data().pvpData.updateLeague({ EnemyList, NextAutoUpdateTime }),
  S2C_NotifyUpdatePVPLeagueData({ EnemyList, ...season }) {
    // The list is taken out of the message and only its wins are copied. `updateLeague` receives
    // the other fields and so can't replace the stored enemies. Without a loaded league the
    // fallback is an empty list, and nothing is copied.
    copyWins(data().pvpData.pvpLeagueInfo?.EnemyList ?? [], EnemyList);
    data().pvpData.updateLeague(season);
  },
  S2C_NotifyResetPVPLeagueCountData() {
    // Resets the counters locally first, then has the model refresh the league data.
    data().pvpData.updateLeague({ UpdateTimes: 0, WinCount: 0 });
    data().pvpData.refreshPvpLeagueData();
  },

  S2C_NotifyUpdateLegionData({ EnemyList, ...season }) {
    copyWins(data().pvpData.pvpLegionTeamInfo?.EnemyList ?? [], EnemyList);
    data().pvpData.updateLegion(season);
  },
  S2C_NotifyUpdateLegionEnemyList: ({ EnemyList, NextAutoUpdateTime }) => data().pvpData.updateLegion({ EnemyList, NextAutoUpdateTime }),
  S2C_NotifyResetLegionCountData() {
    data().pvpData.updateLegion({ UpdateTimes: 0 });
    data().pvpData.refreshPvpLegionTeamData();
  },
  // The model calls the player count `JoinPlayerCount`, hence the renaming.
  S2C_UpdateLegionJoinTotalCount: ({ TotalPlayerCount, TotalRewardCount }) => data().pvpData.updateLegion({ JoinPlayerCount: TotalPlayerCount, TotalRewardCount }),

  S2C_NotifyInviteJoinTeamUpBattleTeam: (invitation) => data().pvpData.addPvpTeamBeInvitedTeam(invitation),
  S2C_NotifyJoinTeamUpBattleTeam({ PlayerInfo }) {
    const waiting = getWaitingTeam();
    if (!waiting || !PlayerInfo) return;
    // Members are identified by player id, which is the key that `put` is given.
    waiting.team.PlayerList = put(waiting.team.PlayerList, PlayerInfo, (member) => member.PlayerInfo?.PlayerId);
    data().pvpData.updateTeam();
  },
  S2C_NotifyLeaveTeamUpBattleTeam({ PlayerId, Reason }) {
    const waiting = getWaitingTeam();
    // Gives -1 both without a waiting team and for a player who isn't in it, so one check covers
    // both cases.
    const at = waiting?.team.PlayerList.findIndex((member) => member.PlayerInfo?.PlayerId === PlayerId) ?? -1;
    if (!waiting || at < 0) return;
    // The notice brings only an id. The removed member is kept because the tip needs the name.
    const [member] = waiting.team.PlayerList.splice(at, 1);
    // Escaped because the name goes into a template that is read as markup. Characters in it must
    // not act as tags.
    const player = escapeMarkup(member!.PlayerInfo!.PlayerName);
    windows.showTip(fillTemplate(ConfigHelper.getClientTip(LEAVE_TIP_KEYS[Reason] ?? '组队离开玩家'), { player }));
    // If the player is the one who left, the whole team is dropped. Otherwise the list has already
    // been changed in place, and there are no fields to pass.
    data().pvpData.updateTeam(PlayerId === data().playerData.id ? { State: TeamUpState.None, PlayerStatus: TeamUpRole.none, TeamInfo: null } : {});
  },
  S2C_NotifyChangeTeamUpBattleBattlePet({ PlayerId, PetList }) {
    const member = getWaitingTeam()?.team.PlayerList.find((m) => m.PlayerInfo?.PlayerId === PlayerId);
    if (!member) return;
    member.PetList = PetList;
    data().pvpData.updateTeam();
  },
  // Serves two purposes: it brings new scores, and with `IsStart` it also starts the match. The
  // scores are therefore stored before `IsStart` is looked at.
  S2C_NotifyStartTeamUpBattle({ Score, Rank, BattlePlayerId, ChangScore, IsStart }) {
    const info = data().pvpData.pvpTeamInfo;
    if (!info) return;
    Object.assign(info, { Score, Rank });
    const member = info.List.find((m) => m.PlayerId === BattlePlayerId);
    // `ChangScore` replaces the total and isn't added to it: a stored 30 and a `ChangScore` of 45
    // give 45.
    if (member) member.TotalScore = ChangScore;
    else if (BattlePlayerId) info.List.push(TeamUpBattleTotalScore.create({ PlayerId: BattlePlayerId, TotalScore: ChangScore }));
    data().rankData.pvpTeamUpRank.time = 0;
    // A repeated start notice ends here, because the first one has set the state to `Fighting`.
    // The tip is shown once.
    if (!IsStart || info.State !== TeamUpState.InTeam) return;
    windows.showTip(ConfigHelper.getClientTip('组队开始比赛'));
    data().pvpData.updateTeam({ State: TeamUpState.Fighting });
  },
  S2C_NotifyResetTeamUpBattleCountData() {
    const info = data().pvpData.pvpTeamInfo;
    if (!info) return;
    data().pvpData.updateTeam({ LastWorldInviteTime: 0, WorldInviteTimes: 0, UpdateTimes: 0 });
    // The match of yesterday is over.
    data().pvpData.refreshPvpTeamUpData();
  },
  S2C_NotifyUpdateTeamUpBattleEnemyList({ IsBattleEnd, EnemyList, NextUpdateTime, GetRewardCount }) {
    const info = data().pvpData.pvpTeamInfo;
    if (!info) return;
    // With any value but 1 the message brings a new list. With 1 it brings results, which are
    // copied by team id into the enemies already stored.
    if (IsBattleEnd !== 1) Object.assign(info, { EnemyList, NextUpdateTime });
    else {
      for (const { TeamInfo, IsWin } of EnemyList) {
        const enemy = info.EnemyList.find((e) => e.TeamInfo?.TeamId === TeamInfo?.TeamId);
        if (enemy) Object.assign(enemy, { IsWin });
        // Taken over only if a stored enemy matches, so results for unknown teams leave the count
        // unchanged.
        if (enemy) info.GetRewardCount = GetRewardCount;
      }
    }
    data().pvpData.updateTeam();
  },
  S2C_UpdateTeamUpBattleReward({ RewardCanGetProgress, RewardProgress, BattleTimes }) {
    if (data().pvpData.pvpTeamInfo) Object.assign(data().pvpData.pvpTeamInfo!, { RewardCanGetProgress, RewardProgress, BattleTimes });
  },

  // Renamed to `type` so that it doesn't hide the imported `BattleType`.
  S2C_NotifyAddBattleRecord({ BattleType: type, Record }) {
    if (Record) data().pvpData.addPvpHistoryByTypeId(type, Record);
  },
  S2C_GetBattleRecordData: (page) => data().pvpData.addReplayPage(page),
});
