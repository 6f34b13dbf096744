import { GetPettypeTable } from '../tables/index.ts';

const strongIn = (type: number): readonly number[] => GetPettypeTable().Get(type)?.Strong ?? [];

/** What a blow of one elemental type is worth against a pet of another: 2, 1 or a half. */
export function typeEffect(attacks: number, defends: number, strong = strongIn): number {
  if (strong(attacks).includes(defends)) return 2;
  return strong(defends).includes(attacks) || (attacks === defends && attacks > 1) ? 0.5 : 1;
}
