/*
 * Builds the paths of the pictures, lettering and music for loading and login.
 */
import { buildPicturePaths, buildLetteringPaths, buildSoundPaths } from './path-builders.ts';

/**
 * The FONT_ keys are pictures too: FONT_JUMP_PASS is "res/bigpic/font/jump_pass.png".
 */
export const loginPaths = {
  ...buildPicturePaths({
    BigPic_加载背景图: 'bg_loading', BigPic_登录背景图: 'bg_login', BigPic_登录背景图2: 'bg_login2',
    BigPic_游戏标题: 'bg_title', BigPic_游戏标题过审: 'bg_title_copyright', BigPic_char: 'big_char',
  }),
  ...buildLetteringPaths({
    FONT_BTN_GAME_START: 'btn_gamestart', FONT_GAME_START: 'gamestart', FONT_JUMP_PASS: 'jump_pass',
  }),
  ...buildSoundPaths({
    Audio_BGM_登录: 'bgm_login',
  }),
};
