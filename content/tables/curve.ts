/**
 * The settings of the game's balance: strength of the bosses, income and prices. Lists hold pairs of a main-line level and a value.
 * Between two pairs, the value grows by the same factor with each level. `npm run balance` plays the main line and prints the result.
 */
const balance = {
  /**
   * Combat power of a level's boss. The main line ends at level 50. The values beyond it are for the top of the tower, the treasure dungeon
   * and the gyms, and grow as fast as players' teams do in the weeks after the main line.
   */
  strength: [[1, 120], [4, 420], [10, 1450], [20, 3650], [30, 6800], [40, 11800], [45, 13300], [47, 20000], [50, 29000], [53, 35000], [62, 42000], [71, 47000], [80, 51000]],
  /** Gold per minute of idling: `first`, plus `rise` for each level. */
  gold: { first: 60, rise: 12 },
  /** Candies per minute of idling. */
  candy: [[1, 40], [20, 200], [32, 450], [50, 600]],
  /** Player experience per minute of idling: `first` + `rise` * level ** `power`. A night should bring a few player levels, not twenty. */
  experience: { first: 6, rise: 0.3, power: 1.4 },
  /** Candies for a pet's next level: `first` * level ** `power`. Above the level `knee`, the price rises steeply. */
  price: { first: 4, power: 1.5, knee: 52, steep: 4.5 },
  /** Candies for defeating a boss, given as the minutes of idling that bring the same amount. */
  pass: [[1, 6], [20, 8], [30, 15], [50, 20]],
  /** A quick battle costs `crystals` and brings the income of `minutes` of idling. */
  quick: { crystals: 30, minutes: 120 },
  /** Portions in which activities give these items: `crystal 3` in `activities.ts` means 30 crystals. */
  handful: { gold: 2000, crystal: 10, candy: 130, ball: 3, greatBall: 5, ultraBall: 3, gachaCoin: 1, starStone: 5, masterBall: 1 },
};
export const { handful, quick } = balance;
const LAST_LEVEL = 50;

/** Returns the value at a level of the main line. Here and below, `place` is the level's number, counted from 1 through all maps. */
function interpolate(points: number[][], place: number): number {
  const next = points.findIndex(([there]) => there! >= place);
  const i = next < 0 ? points.length - 1 : Math.max(1, next);
  const [[from, low], [to, high]] = [points[i - 1]!, points[i]!] as [[number, number], [number, number]];
  return low * (high / low) ** ((place - from) / (to - from));
}

export const strengthAt = (place: number): number => interpolate(balance.strength, place);
export const goldAt = (place: number): number => balance.gold.first + balance.gold.rise * place;
/** Price of an amount of gold in crystals, at the rate of a quick battle at the last level. */
export const goldPrice = (gold: number): number => Math.round(((gold / goldAt(LAST_LEVEL)) * quick.crystals) / quick.minutes);
export const candyAt = (place: number): number => interpolate(balance.candy, place);
export const passCandyAt = (place: number): number => candyAt(place) * interpolate(balance.pass, place);
export const experienceAt = (place: number): number => Math.round(balance.experience.first + balance.experience.rise * place ** balance.experience.power);

export function candyFor(level: number): number {
  const { first, power, knee, steep } = balance.price;
  return first * level ** power * (1 + (level / knee) ** steep);
}
