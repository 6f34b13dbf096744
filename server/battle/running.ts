import type { BattleInitTeam, RewardItem } from '@proto';
import { BattleType } from '@/data/enums.ts';
import type { Character } from '../character/character.ts';
import { fight, type Outcome, SEEDS } from './fight.ts';
import { ownTeam } from './teams.ts';

type Ended = (won: boolean, outcome: Outcome) => RewardItem[] | void;
interface Course {
  type?: BattleType;
  own?: BattleInitTeam;
  /** Called when the player runs away or starts another battle. Some modes save the pets' wounds even then. */
  left?(outcome: Outcome): void;
}

interface Battle {
  type: BattleType;
  teams: BattleInitTeam[];
  outcome: Outcome;
  /** Number of rounds that the client has received. */
  given: number;
  ended: Ended;
  left?: Course['left'];
}
/** The battle that each player is in. `modules/mainline/battles.ts` sends its rounds. */
export const battles = new WeakMap<Character, Battle>();

export function quit(me: Character): void {
  const battle = battles.get(me);
  battles.delete(me);
  battle?.left?.(battle.outcome);
}

/**
 * Starts a battle against a team and returns the `TeamList` for the response. The client then requests the rounds one after the other.
 * `ended` is called with the last round, so players who run away earlier get nothing.
 */
export function startBattle(me: Character, other: BattleInitTeam, ended: Ended, { type = BattleType.主线BOSS战斗, own = ownTeam(me), left }: Course = {}): BattleInitTeam[] {
  return joinBattle(me, type, [own, other], fight(own, other, me.world.between(0, SEEDS)), ended, left);
}

/** Shows a player a battle that is already decided, for example the same duel for both players. */
export function joinBattle(me: Character, type: BattleType, teams: BattleInitTeam[], outcome: Outcome, ended: Ended = () => {}, left?: Course['left']): BattleInitTeam[] {
  quit(me);
  battles.set(me, { type, teams, outcome, given: 0, ended, left });
  return teams;
}
