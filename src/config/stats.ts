/** What one of a pet's six stats is computed from. */
export interface StatSources {
  base: number;
  individual: number;
  effort: number;
  /** In percent. */
  aptitude: number;
}
export interface PetProgress {
  readonly Level: number;
  readonly Star: number;
  readonly AwakeLevel: number;
}

/** Computes a stat before nature and equipment are applied. The server uses it for players' pets, the content build to balance their opponents. */
export function calculateStat({ base, individual, effort, aptitude }: StatSources, { Level, Star, AwakeLevel }: PetProgress, isHp: boolean): number {
  const stars = 1 + Star * 0.05 + AwakeLevel * 0.03;
  return ((base * 2 + individual + effort / 4) * Level * aptitude * stars) / 5000 + (isHp ? Level + 20 : 5);
}
