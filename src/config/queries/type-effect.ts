import { GetPettypeTable } from '../tables/index.ts';

const getStrongAgainst = (type: number): readonly number[] => GetPettypeTable().Get(type)?.Strong ?? [];

/** Factor for the damage that an attack of one elemental type does to a pet of another: 2, 1 or 0.5. */
export function getTypeEffectiveness(attackType: number, defenderType: number, strong = getStrongAgainst): number {
  if (strong(attackType).includes(defenderType)) return 2;
  return strong(defenderType).includes(attackType) || (attackType === defenderType && attackType > 1) ? 0.5 : 1;
}
