import { type BattleInitTeam, type RewardItem, S2C_Send3V3NextBattle } from '@proto';
import type { BattleType } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { fight } from '../battle/fight.ts';
import type { Character } from '../character/character.ts';
import { joinBattle, SEEDS } from '../modules/mainline/battles.ts';
import { keepFight } from '../battle/replays.ts';
import type { World } from '../world.ts';

type Pair = readonly [own: BattleInitTeam, other: BattleInitTeam];

/** Teams that meet one after the other, each fight kept for replays; whoever wins more of them wins. */
export function fightAll(world: World, pairs: readonly Pair[]) {
  const outcomes = pairs.map(([own, other]) => fight(own, other, world.between(0, SEEDS)));
  return { outcomes, won: outcomes.filter((one) => one.won).length * 2 > pairs.length, ids: outcomes.map((one, i) => keepFight(world, [...pairs[i]!], one)) };
}

/** `wins` tells of each fight whether it was won. */
export type SeriesEnd = (won: boolean, ids: string[], wins: boolean[]) => RewardItem[] | void;

/** Lets a player see them all. `ended` runs with the last one, before its last round goes out; the result belongs into the answer's `TeamList`. */
export function startSeries(me: Character, type: BattleType, pairs: readonly Pair[], ended: SeriesEnd): BattleInitTeam[] {
  const { outcomes, won, ids } = fightAll(me.world, pairs);
  const show = (i: number): BattleInitTeam[] =>
    joinBattle(me, type, [...pairs[i]!], outcomes[i]!, () => {
      if (i === pairs.length - 1) return ended(won, ids, outcomes.map((one) => one.won));
      me.push(S2C_Send3V3NextBattle.create({ Code: ErrorCode.Sucess, BattleType: type, TeamList: show(i + 1) }));
    });
  return show(0);
}
