import { GetTovani_rechargeTable } from '../tables/shop.ts';

/** Row of goods that are sold for real money. Not in `shop.ts`: the host classes need it, and the login page has to wait for their code. */
export const getRechargeInfo = (wares: string) => GetTovani_rechargeTable().Get_wares_id(wares)?.[0];
