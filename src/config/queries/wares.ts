import { GetTovani_rechargeTable } from '../tables/shop.ts';

/** What is sold for money. Apart from the shops' questions: hosts ask it too, and the login page waits for their code. */
export const getRechargeInfo = (wares: string) => GetTovani_rechargeTable().Get_wares_id(wares)?.[0];
