/** What a state does to the pet that has it, at the beginning or at the end of its turn. */
interface State {
  /** Chance in percent that the pet can't act in its turn. */
  stops?: number;
  /** Whether a pet that loses its turn hurts itself. */
  turnsOnItself?: boolean;
  /** Share of its full health that the pet loses each turn. */
  hurts?: number;
  /** Whether the loss grows with every turn. */
  worsens?: boolean;
}

export const states: Readonly<Record<string, State>> = {
  burn: { hurts: 0.06 },
  freeze: { stops: 100 },
  paralysis: { stops: 25 },
  poison: { hurts: 0.08 },
  badlypoison: { hurts: 0.05, worsens: true },
  sleep: { stops: 100 },
  confusion: { stops: 33, turnsOnItself: true },
  flinch: { stops: 100 },
  infatuation: { stops: 50 },
  bound: { hurts: 0.06 },
  stun: { stops: 100 },
};
