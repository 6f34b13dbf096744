import { S2C_GetBattleRecordData } from '@proto';
import { BattleType } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';
import { getFightSummary, getHistory, readFight } from '../../battle/replays.ts';

/** Most rounds in one message. */
const ROUNDS_PER_MESSAGE = 8;

/** Changes a teammate's fight as if the player had fought it: the client checks whether the player has won, and shows the first team on their side. */
function convertToOwnFight(me: Character, id: string, { TeamList, RecordList }: S2C_GetBattleRecordData): void {
  if (TeamList.some(({ PlayerId }) => PlayerId === me.id)) return;
  const battle = getHistory(me, BattleType.组队战).find(({ RecordId }) => RecordId.includes(id)), last = RecordList.at(-1);
  if (battle && battle.StartAtk !== battle.MyTeamName) TeamList.reverse();
  if (last && last.WinnerPlayerId === TeamList[0]?.PlayerId) last.WinnerPlayerId = me.id;
}

export const handlers: Handlers = {
  C2S_GetBattleRecord: (me, { BattleType }) => ({ List: [...getHistory(me, BattleType)] }),
  C2S_GetBaseBattleRecord(me, { RecordIdList }) {
    const List = RecordIdList.slice(0, 5).flatMap((id) => getFightSummary(me.world, id));
    return List.length ? { List } : ErrorCode.Err_Param;
  },
  /** Sends the fight in pages. The last page is the response. */
  C2S_GetBattleRecordData(me, { RecordId }) {
    const fight = readFight(me.world, RecordId);
    if (!fight) return ErrorCode.Err_Param;
    convertToOwnFight(me, RecordId, fight);
    const { TeamList, RecordList: rounds } = fight;
    let at = 0;
    for (; at + ROUNDS_PER_MESSAGE < rounds.length; at += ROUNDS_PER_MESSAGE) me.push(S2C_GetBattleRecordData.create({ Code: ErrorCode.Sucess, TeamList: at ? [] : TeamList, RecordList: rounds.slice(at, at + ROUNDS_PER_MESSAGE) }));
    return { TeamList: at ? [] : TeamList, RecordList: rounds.slice(at), IsEnd: true };
  },
};
