/*
 * Builds the paths of the pictures, sounds and music for catching pets, and merges them into one
 * object for the path catalogue.
 */
import { buildPicturePaths, buildSoundPaths } from './path-builders.ts';

/**
 * The four BigPic_捉到 pictures are numbered from bg_catch_2 to bg_catch_5; there is no key for a
 * number 1.
 */
export const catchPaths = {
  ...buildPicturePaths({
    BigPic_捕捉关卡地图: 'bg_map', BigPic_地图雾: 'map_fog', BigPic_精灵球剪影: 'bg_ball_shadow',
    BigPic_精灵球剪影提审: 'copyright_bg_ball_shadow', BigPic_底框_精灵球剪影: 'bg_ball', BigPic_捕捉技能_冰冻: 'skill_freeze',
    BigPic_捉宠PK: 'banner_pk_bg', BigPic_捉宠PKBG: 'bg_catchpk',
    BigPic_捉到_蓝: 'bg_catch_2', BigPic_捉到_绿: 'bg_catch_3', BigPic_捉到_橙: 'bg_catch_4', BigPic_捉到_彩: 'bg_catch_5',
  }),
  ...buildSoundPaths({
    Audio_丢球音效: 'ball_efx', Audio_球命中: 'ball_hit', Audio_球落地: 'ball_land', Audio_精灵球正在吸收精灵: 'bgm_ball_get_kivaron', Audio_抓到精灵弹窗: 'catch_popup',
    Audio_BGM_野外捕捉: 'bgm_catch', Audio_BGM_捕虫大会比赛中: 'bgm_buchongdahui',
  }),
};
