/*
 * Two tables of page factories, one for each pet window, use the same page names as keys. A
 * factory receives the window as `hub`, picks the controls out of its layout and passes them to a
 * page class that both windows share, so layout differences stay here and out of the pages. The
 * hubs are imported as types only, so this module doesn't load them at run time.
 */
import { isFeatureUnlocked } from '@/data/arena/pvp-data.ts';
import { parts } from '@/platform/ui/index.ts';
import { PAGE_努力值 } from './effort.ts';
import type { UI_背包_精灵 } from './hub.ts';
import { PAGE_个体值 } from './individual.ts';
import { PAGE_等级 } from './level.ts';
import { PAGE_性格 } from './nature.ts';
import type { UI_背包_精灵培养 } from './old-hub.ts';
import { registerPages } from './pages.ts';

/** The new and the older pet window share these pages. The functions tell each page where its controls are, and how the windows differ. */
const newPages = {
  // The jump to the 觉醒 tab is bound here and not in the page, because the older window passes no
  // such button.
  等级(hub: UI_背包_精灵) {
    const { com_level, graph_StarUp: starEffectPlace, ctrl } = hub.ui, { list_start6: stars, btn_go } = parts(com_level);
    btn_go.onClick(hub, () => {
      if (isFeatureUnlocked('btn_awake', true)) ctrl.tab_sprite.selectedPage = '觉醒';
    });
    // The same component is read through two layouts: the base layout that both windows' level
    // pages share, and its own, which holds the star list.
    return new PAGE_等级(hub, { page: parts(com_level, '背包/背包_页_等级_底'), stars, starEffectPlace, isNewWindow: true });
  },
  努力值: (hub: UI_背包_精灵) => new PAGE_努力值(hub, hub.ui.list_nulibaseInfo, hub.ui.label_seerFull),
  个体值: (hub: UI_背包_精灵) => new PAGE_个体值(hub, parts(hub.ui.com_gtz), true),
  性格(hub: UI_背包_精灵) {
    const page = parts(hub.ui.com_character), { com_old: currentNature, btn_repolished, toggle_usediamond: crystalToggle, btn_help: help, ctrl } = page;
    return new PAGE_性格(hub, { currentNature, choice: page, rollButtons: [btn_repolished], crystalToggle, help, showComparison: (on) => ctrl.exchangeCharacter.setPage(on ? 1 : 0), hasVipTip: true });
  },
};
const oldPages = {
  等级(hub: UI_背包_精灵培养) {
    const { page_Lv, graph_lvUp: starEffectPlace } = hub.ui;
    return new PAGE_等级(hub, { page: parts(page_Lv, '背包/背包_页_等级_底'), stars: parts(page_Lv).list_start5, starEffectPlace, isNewWindow: false });
  },
  努力值: (hub: UI_背包_精灵培养) => new PAGE_努力值(hub, hub.ui.list_nulibaseInfo, hub.ui.label_seerFull),
  个体值: (hub: UI_背包_精灵培养) => new PAGE_个体值(hub, parts(hub.ui.com_self), false),
  性格(hub: UI_背包_精灵培养) {
    const { com_character: currentNature, com_change, btn_polished, toggle_usediamond: crystalToggle, btn_help: help, ctrl } = hub.ui, choice = parts(com_change);
    // Here the roll buttons sit in two places, one on the window and one inside `choice`, and both
    // go to the page as one list.
    return new PAGE_性格(hub, { currentNature, choice, rollButtons: [btn_polished, choice.btn_repolished], crystalToggle, help, showComparison: (on) => ctrl.exchangeCharacter.setPage(on), hasVipTip: false });
  },
};

export const registerRaisingPages = (): void => registerPages({ new: newPages, old: oldPages });
