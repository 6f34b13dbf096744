/**
 * The knobs of the game's balance: how the main line rises from level to level, what it pays, what pets cost. Between two
 * points a value grows by the same share each level. `npm run balance` plays the line and prints what came of it.
 */
const knobs = {
  /** Combat power of a level's boss. Behind the last level it rises as teams do in the weeks after: for the tower's top, the treasure dungeon and the gyms. */
  strength: [[1, 120], [4, 420], [10, 1450], [20, 3650], [30, 6800], [40, 11800], [45, 13300], [47, 20000], [50, 29000], [53, 35000], [62, 42000], [71, 47000], [80, 51000]],
  /** Gold of a minute's idling: so much at first, and so much more with each level. */
  gold: { first: 60, rise: 12 },
  /** Candies of a minute's idling. */
  candy: [[1, 40], [20, 200], [32, 450], [50, 600]],
  /** What a minute's idling adds to the player's own level: so much at first, and so much times the place to a power. A night should bring a few levels, not twenty. */
  experience: { first: 6, rise: 0.3, power: 1.4 },
  /** A pet's next level costs so many candies times its level to a power; behind the knee it gets steep. */
  price: { first: 4, power: 1.5, knee: 52, steep: 4.5 },
  /** A victory over a boss brings as much as so many minutes of idling. */
  pass: [[1, 6], [20, 8], [30, 15], [50, 20]],
  /** A quick battle brings for so many crystals what idling does in so many minutes. */
  quick: { crystals: 30, minutes: 120 },
  /** What activities give is counted in these handfuls. */
  handful: { gold: 2000, crystal: 10, candy: 130, ball: 3, greatBall: 5, ultraBall: 3, gachaCoin: 1, starStone: 5, masterBall: 1 },
};
export const { handful, quick } = knobs;
const ROAD_END = 50;

/** The value at a place of the main line, from 1 on. */
function at(points: number[][], place: number): number {
  const next = points.findIndex(([there]) => there! >= place);
  const i = next < 0 ? points.length - 1 : Math.max(1, next);
  const [[from, low], [to, high]] = [points[i - 1]!, points[i]!] as [[number, number], [number, number]];
  return low * (high / low) ** ((place - from) / (to - from));
}

export const strengthAt = (place: number): number => at(knobs.strength, place);
export const goldAt = (place: number): number => knobs.gold.first + knobs.gold.rise * place;
/** Crystals for so much gold: as in a quick battle at the end of the road. */
export const goldPrice = (gold: number): number => Math.round(((gold / goldAt(ROAD_END)) * quick.crystals) / quick.minutes);
export const candyAt = (place: number): number => at(knobs.candy, place);
export const passCandyAt = (place: number): number => candyAt(place) * at(knobs.pass, place);
export const experienceAt = (place: number): number => Math.round(knobs.experience.first + knobs.experience.rise * place ** knobs.experience.power);

export function candyFor(level: number): number {
  const { first, power, knee, steep } = knobs.price;
  return first * level ** power * (1 + (level / knee) ** steep);
}
