import { getSmallIconUrl } from '@/config/queries/icons.ts';
import { getKivaronNiuDanType } from '@/config/queries/shop.ts';
import { GetExgashaponTable, GetGetgashaponTable } from '@/config/tables/index.ts';
import { UiConst } from '@/config/UiConst.ts';
import { data } from '@/data/index.ts';
import { UrlConst } from '@/framework/url-const.ts';

export const GENERATIONS = ['一世代', '二世代', '三世代'];
/** Draws until a sure one. */
export const PATIENCE = 10;

/** What a tab shows, and the machine that it draws from. */
export interface Machine {
  type: number;
  title: string;
  picture: string;
}
const typeOfGeneration = (generation: number): number => getKivaronNiuDanType(generation + 1)?.Typeid ?? 0;
export const machineOfPets = (generation: number): Machine => ({ type: typeOfGeneration(generation), title: UrlConst.BigPic_精灵扭蛋机, picture: UrlConst.BigPic_扭蛋机_精灵 });
export const fixedMachines = (): Machine[] => [
  { type: UiConst.NIUDAN_EQUIP, title: UrlConst.BigPic_装备扭蛋机, picture: UrlConst.BigPic_扭蛋机_装备 },
  { type: UiConst.NIUDAN_STUDY, title: UrlConst.BigPic_学习扭蛋机, picture: UrlConst.BigPic_扭蛋机_学习 },
];

const rowOf = (type: number) => GetGetgashaponTable().Get_type(type)?.[0];
/** What it takes. */
export const coinOf = (type: number): number => rowOf(type)?.Reduceitemid ?? 0;

/** The machine of an event, the last one that the server has named. */
export function findEventMachine(): Machine | undefined {
  const type = [...data().lotteryData.data.keys()].findLast((one) => (rowOf(one)?.Serve_id ?? 0) > 0), row = type === undefined ? undefined : rowOf(type);
  return row && { type: type!, title: row.Word_path, picture: row.Image_path };
}
/** The prize that stands on its tab. */
export function iconOfEvent(type: number): string {
  const [star] = (GetExgashaponTable().Get_Order(type) ?? []).toSorted((a, b) => b.Display - a.Display);
  return star ? getSmallIconUrl(star.ItemId) : '';
}
