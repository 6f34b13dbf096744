import { getSmallIconUrl } from '@/config/queries/icons.ts';
import { getKivaronNiuDanType } from '@/config/queries/shop.ts';
import { GetExgashaponTable, GetGetgashaponTable } from '@/config/tables/index.ts';
import { UiConst } from '@/config/UiConst.ts';
import { data } from '@/data/index.ts';
import { UrlConst } from '@/framework/url-const.ts';

export const GENERATION_NAMES = ['一世代', '二世代', '三世代'];
/** Number of draws after which a rare prize is guaranteed. */
export const DRAWS_TO_GUARANTEE = 10;

/** The machine behind a tab, with its pictures. */
export interface Machine {
  type: number;
  title: string;
  picture: string;
}
const getMachineType = (generation: number): number => getKivaronNiuDanType(generation + 1)?.Typeid ?? 0;
export const getPetMachine = (generation: number): Machine => ({ type: getMachineType(generation), title: UrlConst.BigPic_精灵扭蛋机, picture: UrlConst.BigPic_扭蛋机_精灵 });
export const getFixedMachines = (): Machine[] => [
  { type: UiConst.NIUDAN_EQUIP, title: UrlConst.BigPic_装备扭蛋机, picture: UrlConst.BigPic_扭蛋机_装备 },
  { type: UiConst.NIUDAN_STUDY, title: UrlConst.BigPic_学习扭蛋机, picture: UrlConst.BigPic_扭蛋机_学习 },
];

const getMachineRow = (type: number) => GetGetgashaponTable().Get_type(type)?.[0];
/** Id of the coin that a machine takes. */
export const getCoinId = (type: number): number => getMachineRow(type)?.Reduceitemid ?? 0;

/** Returns the machine of a current event, if there is one. If there are several, returns the one that the server sent last. */
export function findEventMachine(): Machine | undefined {
  const type = [...data().lotteryData.data.keys()].findLast((one) => (getMachineRow(one)?.Serve_id ?? 0) > 0), row = type === undefined ? undefined : getMachineRow(type);
  return row && { type: type!, title: row.Word_path, picture: row.Image_path };
}
/** Icon for the tab of an event's machine: its main prize. */
export function getEventIcon(type: number): string {
  const [star] = (GetExgashaponTable().Get_Order(type) ?? []).toSorted((a, b) => b.Display - a.Display);
  return star ? getSmallIconUrl(star.ItemId) : '';
}
