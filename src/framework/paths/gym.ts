/*
 * Builds the paths of the gym and camp pictures and of the two pieces of gym music, for the path
 * catalogue.
 */
import { buildPicturePaths, buildSoundPaths } from './path-builders.ts';

export const gymPaths = {
  ...buildPicturePaths({
    BigPic_阵营背景大: 'camp_bg_big', BigPic_阵营背景小: 'camp_bg_small', BigPic_阵营擂台大: 'camp_ring_big',
    BigPic_阵营擂台小: 'camp_ring_small', BigPic_阵营NPC人物: 'camp_npc', BigPic_精灵队伍: 'bg_daoguan',
    BigPic_道馆地图背景: 'bg_camp_map',
  }),
  ...buildSoundPaths({
    Audio_BGM_道馆: 'bgm_gen1', Audio_BGM_道馆2: 'bgm_daoguan',
  }),
};
