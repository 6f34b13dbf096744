import { GetPettypeTable } from '../tables/index.ts';

const strongIn = (type: number): readonly number[] => GetPettypeTable().Get(type)?.Strong ?? [];

/** Factor for the damage that an attack of one elemental type does to a pet of another: 2, 1 or 0.5. */
export function typeEffect(attacks: number, defends: number, strong = strongIn): number {
  if (strong(attacks).includes(defends)) return 2;
  return strong(defends).includes(attacks) || (attacks === defends && attacks > 1) ? 0.5 : 1;
}
