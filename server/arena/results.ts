import { BattleType } from '@/data/enums.ts';
import type { Character } from '../character/character.ts';
import { simpleInfo } from '../people/people.ts';
import { tellBattle } from '../battle/replays.ts';

interface Result {
  type: BattleType;
  attacker: Character;
  defender: Character;
  won: boolean;
  ids: string[];
  /** What the attacker has gained. */
  score: number;
}

/** Both sides find the battle in their history; neighbours keep none. */
export function tellBoth({ type, attacker, defender, won, ids, score }: Result): void {
  for (const [me, other] of [[attacker, defender], [defender, attacker]] as const) {
    if (me.state.account) tellBattle(me, type, { RecordId: ids, StartAtk: attacker.id, IsWin: won, EnemyInfo: simpleInfo(other), ChangeValue1: won ? score : 0 });
  }
}
