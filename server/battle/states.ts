/** What a state does to the pet that has it, at the beginning or at the end of its turn. */
interface State {
  /** Chance in percent that the pet can't act in its turn. */
  skipTurnPercent?: number;
  /** Whether a pet that loses its turn hurts itself. */
  hurtsItself?: boolean;
  /** Share of its full health that the pet loses each turn. */
  damageShare?: number;
  /** Whether the loss grows with every turn. */
  isWorsening?: boolean;
}

export const states: Readonly<Record<string, State>> = {
  burn: { damageShare: 0.06 },
  freeze: { skipTurnPercent: 100 },
  paralysis: { skipTurnPercent: 25 },
  poison: { damageShare: 0.08 },
  badlypoison: { damageShare: 0.05, isWorsening: true },
  sleep: { skipTurnPercent: 100 },
  confusion: { skipTurnPercent: 33, hurtsItself: true },
  flinch: { skipTurnPercent: 100 },
  infatuation: { skipTurnPercent: 50 },
  bound: { damageShare: 0.06 },
  stun: { skipTurnPercent: 100 },
};
