/*
 * Builds the paths of pictures, lettering and sounds that aren't tied to one feature, such as
 * rarity backgrounds, level-up words and click sounds. The catalogue spreads these entries early,
 * so an equal key in a later feature file would replace the one here.
 */
import { buildPicturePaths, buildLetteringPaths, buildSoundPaths } from './path-builders.ts';

/**
 * Backgrounds and lettering use the same digit for a rarity: 灰 1, 蓝 2, 紫 3, 橙 4, 彩 5, 红 6.
 */
export const commonPaths = {
  ...buildPicturePaths({
    BigPic_新背景: 'newbg', BigPic_精灵背景_彩: 'petBgRarity5', BigPic_精灵背景_灰: 'petBgRarity1',
    BigPic_精灵背景_蓝: 'petBgRarity2', BigPic_精灵背景_橙: 'petBgRarity4', BigPic_精灵背景_紫: 'petBgRarity3',
    BigPic_精灵背景_红: 'petBgRarity6', BigPic_属性克制1: 'prop1', BigPic_属性克制2: 'prop2', BigPic_深蓝背景2: 'shop_bg',
    BigPic_深蓝背景: 'bg_blue', BigPic_通用背景: 'bg_comm',
    BigPic_场景_野外: 'place_wild', BigPic_场景_冒险: 'place_road', BigPic_场景_营地: 'place_camp', BigPic_场景_道馆: 'place_gym',
  }),
  ...buildLetteringPaths({
    BigPic_精灵品质_灰: 'r1', BigPic_精灵品质_蓝: 'r2', BigPic_精灵品质_橙: 'r4', BigPic_精灵品质_紫: 'r3', BigPic_精灵品质_彩: 'r5',
    BigPic_精灵品质_红: 'r6', BigPic_恭喜获得: 'gongxihuode', BigPic_角色升级: 'player_lvlup', BigPic_新功能: 'newfuntion',
    BigPic_最高等级: 'maxlvl',
  }),
  ...buildSoundPaths({
    Audio_弹奖励界面: 'finish_task_and_get_item', Audio_角色升级: 'player_lvlup', Audio_感叹号: 'efx_gantanhao',
    Audio_宝石: 'efx_gem', Audio_金币: 'efx_gold', Audio_exp获得: 'efx_exp', Audio_选中精灵: 'kivaron_selected',
    Audio_关闭界面: 'efx_close', Audio_关闭2: 'efx_close2', Audio_选择物品: 'select_item',
    Audio_Click: 'click_default', Audio_打开界面: 'ui_arrive', Audio_不行: 'ui_refused',
  }),
};
