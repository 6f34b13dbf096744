import { GetSwitchTable } from './tables/index.ts';

/** Features that the table `switch` turns on or off for each edition. */
const switches = {
  getFlag: (key: string): number => GetSwitchTable().Get_key(key)?.[0]?.Value ?? 0,
  isShowShinyUp: () => switches.getFlag('捕捉up') === 1,
  /** Whether the bag opens the new pet window instead of the old one. */
  isShowKivaron: () => switches.getFlag('新背包') === 1,
  isShowNewTeHui: () => switches.getFlag('新特惠礼包') === 1,
};

export const SwitchMgr = { getInstance: () => switches };
