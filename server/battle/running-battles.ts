import type { BattleInitTeam, RewardItem } from '@proto';
import { BattleType } from '@/data/enums.ts';
import type { Character } from '../character/character.ts';
import { fight, type Outcome, MAX_SEED } from './fight.ts';
import { createOwnTeam } from './teams.ts';

type BattleEndHandler = (won: boolean, outcome: Outcome) => RewardItem[] | void;
interface BattleOptions {
  type?: BattleType;
  own?: BattleInitTeam;
  /** Called when the player runs away or starts another battle. Some modes save the pets' wounds even then. */
  onQuit?(outcome: Outcome): void;
}

interface Battle {
  type: BattleType;
  teams: BattleInitTeam[];
  outcome: Outcome;
  /** Number of rounds that the client has received. */
  sentRounds: number;
  onEnd: BattleEndHandler;
  onQuit?: BattleOptions['onQuit'];
}
/** The battle that each player is in. `modules/mainline/battles.ts` sends its rounds. */
export const battles = new WeakMap<Character, Battle>();

export function quitBattle(me: Character): void {
  const battle = battles.get(me);
  battles.delete(me);
  battle?.onQuit?.(battle.outcome);
}

/**
 * Starts a battle against a team and returns the `TeamList` for the response. The client then requests the rounds one after the other.
 * `onEnd` is called when the client requests the last round, so players who run away earlier get nothing.
 */
export function startBattle(me: Character, other: BattleInitTeam, onEnd: BattleEndHandler, { type = BattleType.主线BOSS战斗, own = createOwnTeam(me), onQuit }: BattleOptions = {}): BattleInitTeam[] {
  return joinBattle(me, type, [own, other], fight(own, other, me.world.randomBetween(0, MAX_SEED)), onEnd, onQuit);
}

/** Shows a player a battle that is already decided, for example the same duel for both players. */
export function joinBattle(me: Character, type: BattleType, teams: BattleInitTeam[], outcome: Outcome, onEnd: BattleEndHandler = () => {}, onQuit?: BattleOptions['onQuit']): BattleInitTeam[] {
  quitBattle(me);
  battles.set(me, { type, teams, outcome, sentRounds: 0, onEnd, onQuit });
  return teams;
}
