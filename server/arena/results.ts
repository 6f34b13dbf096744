import { getMainLevel } from '@/config/queries/mainline.ts';
import { BattleType } from '@/data/enums.ts';
import { ItemId } from '@/framework/ids.ts';
import type { Stack } from '../character/bag.ts';
import type { Character } from '../character/character.ts';
import { progress } from '../character/progress.ts';
import { simpleInfo } from '../people/people.ts';
import { addToHistory } from '../battle/replays.ts';

interface Result {
  type: BattleType;
  attacker: Character;
  defender: Character;
  won: boolean;
  ids: string[];
  /** Points that the attacker gets for a victory. */
  score: number;
}

/** Adds the battle to the history of both sides. Bots (characters that nobody plays) have no history. */
export function addToBothHistories({ type, attacker, defender, won, ids, score }: Result): void {
  for (const [me, other] of [[attacker, defender], [defender, attacker]] as const) {
    if (me.isPlayer) addToHistory(me, type, { RecordId: ids, StartAtk: attacker.id, IsWin: won, EnemyInfo: simpleInfo(other), ChangeValue1: won ? score : 0 });
  }
}

/** Gold that comes with each coin of a victory, in minutes of main-line income. `FREE_GOLD_MINUTES` applies to modes without a limit of fights. */
const GOLD_MINUTES = 0.5, FREE_GOLD_MINUTES = 0.1;
/** Returns the coins and the gold for a victory in the arena. */
export function getVictoryReward(me: Character, coins: number, isFree = false): Stack[] {
  const { HookGolden = 0 } = getMainLevel(progress(me).CurBattleMaxLevelId) ?? {};
  return [[ItemId.PvP币, coins], [ItemId.金币, Math.round(coins * (isFree ? FREE_GOLD_MINUTES : GOLD_MINUTES) * HookGolden)]];
}
