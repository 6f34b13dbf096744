/*
 * Builds the paths of pictures, lettering and music for idle fights, the mystery shop, events and
 * the trainer certificate.
 */
import { buildPicturePaths, buildLetteringPaths, buildSoundPaths } from './path-builders.ts';

/**
 * The two certificate digit entries are templates: with 7 in place of "{0}", they give
 * "res/bigpic/font/cert_7.png" and "res/bigpic/font/s_cert_7.png".
 */
export const mainlinePaths = {
  ...buildPicturePaths({
    BigPic_神秘商店帘子: 'lianzi', BigPic_神秘商店banner: 'banner_mistery', BigPic_神秘商店底框: 'shenmishop_bg',
    BigPic_神秘商店内容框: 'shopcontent_bg', BigPic_挂机横条: 'hangupbar', BigPic_挂机产出背景: 'bg_guaji',
    BigPic_事件底图: 'bg_event', BigPic_训练师证底: 'bg_cert', BigPic_训练师证底2: 'bg2_cert', BigPic_训练师证底3: 'bg3_cert',
    BigPic_训练师证星星: 'cert_star', BigPic_训练师证标题: 'title_cert',
  }),
  ...buildLetteringPaths({
    BigPic_训练师证数字大: 'cert_{0}', BigPic_训练师证数字: 's_cert_{0}', BigPic_训练师证文字: 'font_cert',
    BigPic_初级考核文字: 'font_cert2', BigPic_挂机产出文字: 'hangup_title', BigPic_神秘商店文字: 'shenmishangdian_title',
    BigPic_随机玩家连线: 'playerlink', BigPic_前往文字: 'btn_go', BigPic_完成文字: 'btn_finish',
  }),
  ...buildSoundPaths({
    Audio_BGM_挂机行走: 'bgm_hangup',
  }),
};
