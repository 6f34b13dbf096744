/*
 * Builds the paths of the main screen's menu pictures and of the music for the town and home.
 */
import { buildPicturePaths, buildSoundPaths } from './path-builders.ts';

export const homePaths = {
  ...buildPicturePaths({
    BigPic_左菜单名字底: 'left_menu_name', BigPic_左菜单球1: 'left_menu_ball1', BigPic_左菜单球2: 'left_menu_ball2',
    BigPic_底部菜单栏背景: 'menu_big_bg', BigPic_guide_pirel: 'renwu',
  }),
  ...buildSoundPaths({
    Audio_BGM_主城: 'bgm_main', Audio_BGM_主角家: 'bgm_myhome', Audio_BGM_澜石镇: 'bgm_city_lanshi',
  }),
};
