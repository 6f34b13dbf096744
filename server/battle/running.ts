import type { BattleInitTeam, RewardItem } from '@proto';
import { BattleType } from '@/data/enums.ts';
import type { Character } from '../character/character.ts';
import { fight, type Outcome, SEEDS } from './fight.ts';
import { ownTeam } from './teams.ts';

type Ended = (won: boolean, outcome: Outcome) => RewardItem[] | void;
interface Course {
  type?: BattleType;
  own?: BattleInitTeam;
  /** The player ran away, or went over to another battle. What the fight has cost may count all the same. */
  left?(outcome: Outcome): void;
}

interface Battle {
  type: BattleType;
  teams: BattleInitTeam[];
  outcome: Outcome;
  /** Rounds that the client has been sent. */
  given: number;
  ended: Ended;
  left?: Course['left'];
}
/** The battle that each player is in. `modules/mainline/battles.ts` sends him its rounds. */
export const battles = new WeakMap<Character, Battle>();

export function quit(me: Character): void {
  const battle = battles.get(me);
  battles.delete(me);
  battle?.left?.(battle.outcome);
}

/**
 * Starts a battle against a team; the result belongs into the answer's `TeamList`. The client then asks for one round
 * after the other, and `ended` runs with the last: one who runs away before gets nothing.
 */
export function startBattle(me: Character, other: BattleInitTeam, ended: Ended, { type = BattleType.主线BOSS战斗, own = ownTeam(me), left }: Course = {}): BattleInitTeam[] {
  return joinBattle(me, type, [own, other], fight(own, other, me.world.between(0, SEEDS)), ended, left);
}

/** Shows a player a battle that is decided already, as both sides of a duel see the same one. */
export function joinBattle(me: Character, type: BattleType, teams: BattleInitTeam[], outcome: Outcome, ended: Ended = () => {}, left?: Course['left']): BattleInitTeam[] {
  quit(me);
  battles.set(me, { type, teams, outcome, given: 0, ended, left });
  return teams;
}
