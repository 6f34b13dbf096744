/*
 * Builds the paths of pictures, lettering and a sound for the side features, such as farm,
 * expedition, tower and dex. BigPic_文字图鉴世代 is a template: with 2 it becomes
 * "res/bigpic/font/gen_2.png".
 */
import { buildPicturePaths, buildLetteringPaths, buildSoundPaths } from './path-builders.ts';

export const sidePaths = {
  ...buildPicturePaths({
    BigPic_农场: 'bg_farm', BigPic_远征: 'bg_expedition', BigPic_爬塔: 'bg_tower', BigPic_图示_种植园_空: 'plant_empty',
    BigPic_寻宝队背景: 'bg_search', BigPic_图鉴底图: 'bg_kivadex', BigPic_图鉴大底图: 'bg_big_kivadex',
  }),
  ...buildLetteringPaths({
    BigPic_文字图鉴世代: 'gen_{0}',
  }),
  ...buildSoundPaths({
    Audio_图鉴打开: 'open_atlas',
  }),
};
