/*
 * Ties house buttons of the city's main window to nodes of the city scene, to what a tap does and,
 * for some, to a red point. The table is the single source: the type of valid names and the list
 * for loops are both derived from it. The actions are functions, so game data and windows are
 * touched only when one is called, not while the module loads.
 */
import { AdventureStageType } from '@/framework/constants.ts';
import { data } from '@/data/index.ts';
import type { Parts } from '@/platform/ui/index.ts';
import { RedPointConst, type RedPointKey } from '@/ui/index.ts';
import { openWindowInQueue, openWindow } from '@/ui/navigation/navigate.ts';
import { UIMgr } from '@/ui/UIMgr.ts';

/**
 * Covers every part of the main window, so `satisfies` below rejects a key that the window doesn't
 * have.
 */
type ButtonName = keyof Parts<'主城/主城_主界面'>;

export interface Building {
  /** Node of the city scene below "Static". */
  node: string;
  /** Called when the player taps the house. */
  open(): void;
  redPoint?: RedPointKey;
  /** Whether the house's button is hidden in the edition that app stores' reviewers see. */
  hiddenInReview?: boolean;
}

/** The houses of the city. Key: name of the button. */
export const buildings = {
  btn_shop: { node: 'zc_shangdian', open: () => openWindowInQueue('UI_商店_主界面', null) },
  btn_ballmarket: { node: 'zc_jishi', open: () => openWindow('UI_主城_精灵球集市'), redPoint: RedPointConst.MAIN_CITY_TITLE_MARKET, hiddenInReview: true },
  btn_expedition: { node: 'zc_yuanzhengzhilu', open: () => UIMgr.getInstance().Open远征(), redPoint: RedPointConst.MAIN_CITY_TITLE_YUANZHENG },
  btn_catch: { node: 'zc_zhuochongdahui', open: () => openWindow('UI_捉宠_主界面新'), hiddenInReview: true },
  btn_search: {
    node: 'zc_xunbaodui',
    // The tasks are sorted before the window is asked to open, so the order of these two calls
    // matters.
    open() {
      data().searchData.sortTaskArr();
      openWindow('UI_寻宝队_主界面');
    },
    redPoint: RedPointConst.TITLE_TREASURE,
  },
  btn_plant: { node: 'zc_zhongzhiyuan', open: () => openWindow('UI_种植园_主界面'), redPoint: RedPointConst.MAIN_CITY_TITLE_PLANT },
  btn_achivement: { node: 'zc_chengjiutang', open: () => openWindow('UI_通用_成就堂'), redPoint: RedPointConst.MAIN_CITY_TITLE_ACHV },
  btn_tower: { node: 'zc_tiankongzhita', open: () => UIMgr.getInstance().Open爬塔(), redPoint: RedPointConst.MAIN_CITY_TITLE_TOWER },
  btn_pvp: { node: 'zc_PVP', open: () => openWindow('UI_新竞技场_主界面'), redPoint: RedPointConst.MAIN_CITY_TITLE_PVP },
  btn_handbook: { node: 'zc_tujian', open: () => openWindow('UI_图鉴_主界面'), redPoint: RedPointConst.MAIN_CITY_TITLE_ATLAS, hiddenInReview: true },
  btn_lottery: { node: 'zc_niudanzhongxin', open: () => openWindow('UI_扭蛋机_主界面'), hiddenInReview: true },
  btn_lubo: { node: 'zc_jinzita', open: () => openWindow('UI_露波的宝藏_主界面', AdventureStageType.None), redPoint: RedPointConst.MAIN_CITY_TITLE_LUBO },
  btn_suipian: { node: 'zc_jiqi', open: () => openWindow('UI_熔炼机_主界面') },
} satisfies Partial<Record<ButtonName, Building>>;

/**
 * `satisfies` keeps the literal keys, so this union holds just the houses in the table, not every
 * part of the window.
 */
export type BuildingName = keyof typeof buildings & ButtonName;
/**
 * `Object.entries` types keys as plain strings, hence the cast. It also gives each entry the
 * optional fields, which the inferred type of a row such as `btn_shop` lacks.
 */
export const buildingList = Object.entries(buildings) as [BuildingName, Building][];
