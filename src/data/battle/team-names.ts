import type { BattleInitTeam } from '@proto';
import { getMainLevel } from '@/config/queries/mainline.ts';
import { getGymRow } from '@/config/queries/modes/gyms.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { BattleType } from '../enums.ts';
import { gameData } from '../root.ts';

/** Text for the floor that is being fought. `passed`: the last floor that was beaten. */
function getFloorName(passed: number | undefined): string {
  const next = (passed ?? -1) + 1;
  return ConfigHelper.getClientTip('第几层').replace('level=', () => `level=${next > 0 ? next : '??'}`);
}
const getGymName = () => getGymRow(gameData().gymData.preFightGymInfoClone?.GymGuid ?? 0)?.GymName ?? '';

/** Names of the opponent in battles that don't show the other team's own name. */
const opponentNameGetters: { [K in BattleType]?: () => string } = {
  [BattleType.主线BOSS战斗]: () => getMainLevel(gameData().hangupData.currentWannaHangupLevelId)?.MapName ?? 'NPC',
  [BattleType.主线随机事件]: () => 'NPC',
  [BattleType.爬塔]: () => getFloorName(gameData().skyTowerData.floorBelow),
  [BattleType.远征]: () => getFloorName(gameData().expeditionData.expeditionInfo?.PassFloor),
  [BattleType.道馆挑战]: getGymName,
  [BattleType.道馆训练]: getGymName,
};

/** Names of both teams as the battle log shows them. */
export function getTeamNames(type: BattleType, own: BattleInitTeam, other: BattleInitTeam): [string, string] {
  const opponent = opponentNameGetters[type];
  if (opponent) return [gameData().playerData.name, opponent()];
  const level = (team: BattleInitTeam) => (type === BattleType.PVP ? ` Lv.${team.PlayerLevel}` : '');
  return [own.PlayerName + level(own), other.PlayerName + level(other)];
}
