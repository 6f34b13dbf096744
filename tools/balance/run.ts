import { getMainLevel } from '@/config/queries/mainline.ts';
import { amount } from '../../server/character/bag.ts';
import { createNpcTeam } from '../../server/battle/monsters.ts';
import { isMainModule } from '../content/step.ts';
import { Player } from './player.ts';

const MINUTE = 60;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
/** Length of the first evening for an hour of play a day. After that evening the player comes back three times a day. */
const FIRST_EVENING_SECONDS = 2 * HOUR;

export interface LevelRecord {
  level: number;
  /** `played`: seconds in front of the screen. `passed`: seconds since the beginning. */
  played: number;
  passed: number;
  /** Strength of the player's team and of the boss. */
  own: number;
  boss: number;
  /** The team's pets: level/rarity+awake level. */
  pets: string;
  /** What the player has left: gold, candies, star stones, two kinds of awakening stones, evolution stones and crystals. */
  purse: string;
}

interface PlayResult {
  steps: LevelRecord[];
  player: Player;
}

/** Returns the longest time without anything new during the first `until` seconds of play. The time after the last new thing doesn't count. */
export function getLongestPause({ discoveries: news }: Player, until: number): number {
  const times = [0, ...news.map(({ at }) => at)];
  return Math.max(...times.slice(1).map((at, i) => Math.min(at, until) - times[i]!));
}

/** Plays the main line for a week, or for `days`, with `minutes` of play a day. */
export async function playWeek(minutes = 60, seed = 1, days = 7): Promise<PlayResult> {
  const player = await Player.enter(seed);
  const began = player.me.world.second;
  const steps: LevelRecord[] = [];
  const recordLevel = (level: number) => {
    const boss = createNpcTeam(player.me.world, getMainLevel(level)!.BossId, '').PetList.reduce((all, pet) => all + pet.Fight, 0);
    const pets = player.team.pets.map((pet) => `${pet.Level}/${pet.Rarity}+${pet.AwakeLevel}`).join(' ');
    const purse = [1, 204007, 204003, 206001, 206002, 204009, 2].map((id) => amount(player.me, id)).join(' ');
    steps.push({ purse, level, played: player.playedSeconds, passed: player.me.world.second - began, own: player.team.strength, boss, pets });
  };
  player.play((FIRST_EVENING_SECONDS * minutes) / 60, recordLevel);
  while (!player.isFinished && player.me.world.second - began < days * DAY) {
    const sitting = (minutes * MINUTE) / 3;
    player.pause(DAY / 3 - sitting);
    player.play(sitting, recordLevel);
  }
  return { steps, player };
}

const formatTime = (seconds: number) => (seconds < 3 * HOUR ? `${(seconds / MINUTE).toFixed(1)} min` : `${(seconds / HOUR).toFixed(1)} h`);

function printResult({ steps, player }: PlayResult): void {
  steps.forEach((step, i) => {
    const before = steps[i - 1];
    const rise = before ? `${Math.round((step.boss / before.boss - 1) * 100)}%` : '';
    console.log(
      String(step.level), formatTime(step.passed - (before?.passed ?? 0)).padStart(9), 'after', formatTime(step.passed).padStart(9), 'played', formatTime(step.played).padStart(9),
      'boss', String(step.boss).padStart(6), rise.padStart(5), 'team', String(step.own).padStart(6), step.pets, '|', step.purse,
    );
  });
  for (const { at, what } of player.discoveries) console.log(formatTime(at).padStart(9), what);
  console.log(player.isFinished ? 'The last boss is beaten.' : `The player is still at level ${player.level}, with a team of strength ${player.team.strength}.`);
}

/** Compares players who play half, the usual and double the time a day, each with three random seeds. */
async function comparePlayTimes(): Promise<void> {
  for (const minutes of [30, 60, 120]) {
    for (const seed of [1, 2, 3]) {
      const { steps, player } = await playWeek(minutes, seed, 14), last = steps.at(-1)!;
      const waits = steps.slice(1).map((step, i) => ({ level: step.level, time: step.passed - steps[i]!.passed })).sort((a, b) => b.time - a.time);
      const early = steps.filter(({ played }) => played < 2 * HOUR).length, longest = waits.slice(0, 3).map(({ level, time }) => `${level} ${formatTime(time)}`);
      const pauses = `at most ${formatTime(getLongestPause(player, HOUR))} without anything new in the first hour, ${formatTime(getLongestPause(player, FIRST_EVENING_SECONDS))} in the first two`;
      const end = `${player.isFinished ? 'last boss beaten' : `still at ${player.level}`} after ${formatTime(last.passed)}`;
      console.log(`${minutes} min a day, seed ${seed}: ${early} levels in 2 h, ${pauses}, ${end}; longest levels: ${longest.join(', ')}`);
    }
  }
}

if (isMainModule(import.meta)) {
  if (process.argv[2] === 'all') await comparePlayTimes();
  else printResult(await playWeek(Number(process.argv[2] ?? 60), Number(process.argv[3] ?? 1)));
}
