import { S2C_GetBattleRecordData } from '@proto';
import { BattleType } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';
import { fightLine, history, readFight } from '../../battle/replays.ts';

/** Rounds in one message. */
const PAGE = 8;

/** A fight of the player's companions is shown as one of his own: the client asks whether he himself has won, and puts the first team on his side. */
function seeAsOwn(me: Character, id: string, { TeamList, RecordList }: S2C_GetBattleRecordData): void {
  if (TeamList.some(({ PlayerId }) => PlayerId === me.id)) return;
  const battle = history(me, BattleType.组队战).find(({ RecordId }) => RecordId.includes(id)), last = RecordList.at(-1);
  if (battle && battle.StartAtk !== battle.MyTeamName) TeamList.reverse();
  if (last && last.WinnerPlayerId === TeamList[0]?.PlayerId) last.WinnerPlayerId = me.id;
}

export const handlers: Handlers = {
  C2S_GetBattleRecord: (me, { BattleType }) => ({ List: [...history(me, BattleType)] }),
  C2S_GetBaseBattleRecord(me, { RecordIdList }) {
    const List = RecordIdList.slice(0, 5).flatMap((id) => fightLine(me.world, id));
    return List.length ? { List } : ErrorCode.Err_Param;
  },
  /** The last page is the answer. */
  C2S_GetBattleRecordData(me, { RecordId }) {
    const fight = readFight(me.world, RecordId);
    if (!fight) return ErrorCode.Err_Param;
    seeAsOwn(me, RecordId, fight);
    const { TeamList, RecordList: rounds } = fight;
    let at = 0;
    for (; at + PAGE < rounds.length; at += PAGE) me.push(S2C_GetBattleRecordData.create({ Code: ErrorCode.Sucess, TeamList: at ? [] : TeamList, RecordList: rounds.slice(at, at + PAGE) }));
    return { TeamList: at ? [] : TeamList, RecordList: rounds.slice(at), IsEnd: true };
  },
};
