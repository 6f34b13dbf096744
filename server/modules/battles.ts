import { type BattleInitTeam, type BattleRoundRecord, type RewardItem, S2C_BattleRoundRecord } from '@proto';
import { ErrorCode } from '@/net/error-code.ts';
import { fight, ownTeam, RoundResult } from '../battle.ts';
import type { Character } from '../character.ts';
import type { Handlers } from '../module.ts';

const SKIP = 3;

interface Battle {
  rounds: BattleRoundRecord[];
  ended(won: boolean): RewardItem[] | void;
}
const battles = new WeakMap<Character, Battle>();

/**
 * Starts a battle against a team; the result belongs into the answer's `TeamList`. The client then asks for one round
 * after the other, and `ended` runs with the last: one who leaves before gets nothing.
 */
export function startBattle(me: Character, other: BattleInitTeam, ended: Battle['ended']): BattleInitTeam[] {
  const own = ownTeam(me);
  battles.set(me, { rounds: fight(me.world, own, other), ended });
  return [own, other];
}

export const handlers: Handlers = {
  C2S_MarkBattle(me, { MarkStatus }) {
    const battle = battles.get(me);
    if (!battle) return ErrorCode.Err_Context;
    if (MarkStatus === SKIP) battle.rounds.splice(0, battle.rounds.length - 1);
    const Record = battle.rounds.shift()!;
    if (Record.Result !== RoundResult.goesOn) {
      battles.delete(me);
      Record.RewardList = battle.ended(Record.WinnerPlayerId === me.id) ?? [];
    }
    me.push(S2C_BattleRoundRecord.create({ Record }));
  },
  C2S_ExitMainBattle: (me) => void battles.delete(me),
};
