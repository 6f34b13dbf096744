import { getMainLevel } from '@/config/queries/mainline.ts';
import { amount } from '../../server/bag.ts';
import { npcTeam } from '../../server/monsters.ts';
import { buildContent } from '../content/build.ts';
import { Player } from './player.ts';

const MINUTE = 60;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
/** The first evening is long; after that he looks in three times a day. */
const FIRST = 2 * HOUR;

export interface Step {
  level: number;
  /** Seconds in front of the screen, and since the beginning. */
  played: number;
  passed: number;
  own: number;
  boss: number;
  pets: string;
  /** What he has left: gold, candies, star and awakening stones. */
  purse: string;
}

/** A week of the main line with so many minutes of play a day. */
export async function playWeek(minutes = 60, seed = 1, days = 7): Promise<{ steps: Step[]; player: Player }> {
  const player = await Player.enter(seed);
  const began = player.me.world.second;
  const steps: Step[] = [];
  const beaten = (level: number) => {
    const boss = npcTeam(player.me.world, getMainLevel(level)!.BossId, '').PetList.reduce((all, pet) => all + pet.Fight, 0);
    const pets = player.team.map((pet) => `${pet.Level}/${pet.Rarity}+${pet.AwakeLevel}`).join(' ');
    const purse = [1, 204007, 204003, 206001, 206002, 204009, 2].map((id) => amount(player.me, id)).join(' ');
    steps.push({ purse, level, played: player.played, passed: player.me.world.second - began, own: player.strength, boss, pets });
  };
  player.sit((FIRST * minutes) / 60, beaten);
  while (!player.done && player.me.world.second - began < days * DAY) {
    const sitting = (minutes * MINUTE) / 3;
    player.leave(DAY / 3 - sitting);
    player.sit(sitting, beaten);
  }
  return { steps, player };
}

const clock = (seconds: number) => (seconds < 3 * HOUR ? `${(seconds / MINUTE).toFixed(1)} min` : `${(seconds / HOUR).toFixed(1)} h`);

if (process.argv[1] === import.meta.filename) {
  await buildContent(['tables']);
  const { steps, player } = await playWeek(Number(process.argv[2] ?? 60), Number(process.argv[3] ?? 1));
  steps.forEach((step, i) => {
    const before = steps[i - 1];
    const rise = before ? `${Math.round((step.boss / before.boss - 1) * 100)}%` : '';
    console.log(
      String(step.level), clock(step.passed - (before?.passed ?? 0)).padStart(9), 'after', clock(step.passed).padStart(9), 'played', clock(step.played).padStart(9),
      'boss', String(step.boss).padStart(6), rise.padStart(5), 'team', String(step.own).padStart(6), step.pets, '|', step.purse,
    );
  });
  for (const { at, what } of player.news) console.log(clock(at).padStart(9), what);
  console.log(player.done ? 'the last boss is beaten' : `still at ${player.level}: ${player.strength}`);
}
