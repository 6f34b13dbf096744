import { type BattleInitTeam, type RewardItem, S2C_Send3V3NextBattle } from '@proto';
import type { BattleType } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { fight, type Outcome, MAX_SEED } from '../battle/fight.ts';
import type { Character } from '../character/character.ts';
import { joinBattle } from '../battle/running-battles.ts';
import { saveFight } from '../battle/replays.ts';
import type { World } from '../world.ts';

type TeamPair = readonly [own: BattleInitTeam, other: BattleInitTeam];

/** Lets each pair of teams fight and saves the fights for replays. The side that wins more than half of them wins. */
export function fightAll(world: World, pairs: readonly TeamPair[]) {
  const outcomes = pairs.map(([own, other]) => fight(own, other, world.randomBetween(0, MAX_SEED)));
  return { outcomes, won: outcomes.filter((one) => one.won).length * 2 > pairs.length, ids: outcomes.map((one, i) => saveFight(world, [...pairs[i]!], one)) };
}

/** `wins` says for each fight whether it was won. */
export type SeriesEndHandler = (won: boolean, ids: string[], wins: boolean[]) => RewardItem[] | void;

/** Names the player as the winner of a won fight, even if a team mate has fought: the client compares the winner with the player's own id. */
function replaceWinner(me: Character, [, other]: TeamPair, outcome: Outcome, won: boolean): Outcome {
  const last = { ...outcome.rounds.at(-1)!, WinnerPlayerId: won ? me.id : other.PlayerId };
  return { ...outcome, rounds: [...outcome.rounds.slice(0, -1), last] };
}

/**
 * Shows a player the fights one after the other; the last one shows the result of the whole series. `onEnd` is called before the last round of the last
 * fight is sent. Returns the `TeamList` for the response.
 */
export function startSeries(me: Character, type: BattleType, pairs: readonly TeamPair[], onEnd: SeriesEndHandler): BattleInitTeam[] {
  const { outcomes, won, ids } = fightAll(me.world, pairs);
  const show = (i: number): BattleInitTeam[] => {
    const pair = pairs[i]!, isLast = i === pairs.length - 1;
    return joinBattle(me, type, [...pair], replaceWinner(me, pair, outcomes[i]!, isLast ? won : outcomes[i]!.won), () => {
      if (isLast) return onEnd(won, ids, outcomes.map((one) => one.won));
      me.push(S2C_Send3V3NextBattle.create({ Code: ErrorCode.Sucess, BattleType: type, TeamList: show(i + 1) }));
    });
  };
  return show(0);
}
