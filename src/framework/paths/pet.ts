/*
 * Builds the paths of the pictures, lettering and sounds for raising pets: fusion, awakening,
 * evolution, levels and stars. The three groups differ in folder and ending, and become one object
 * for the path catalogue.
 */
import { buildPicturePaths, buildLetteringPaths, buildSoundPaths } from './path-builders.ts';

export const petPaths = {
  ...buildPicturePaths({
    BigPic_融合背景: 'bg_ronghe', BigPic_熔炉: 'ronglu', BigPic_chaoyue_1: 'chaoyue_1',
    BigPic_chaoyue_2: 'chaoyue_2', BigPic_融合成功: 'ronghe_success', BigPic_融合失败: 'ronghe_fail',
  }),
  ...buildLetteringPaths({
    BigPic_觉醒成功: 'juexing', BigPic_新技能: 'newskill', BigPic_进化成功: 'evolution',
  }),
  ...buildSoundPaths({
    Audio_精灵升级: 'kivaron_lvlup', Audio_储存中心电脑打开: 'ComputerOn', Audio_储存中心电脑关闭: 'ComputerOff',
    Audio_装备升级洗练等: 'equip_up', Audio_经验涨满时的确定音: 'exp_full', Audio_精灵进化: 'pet_evolution',
    Audio_精灵升星: 'pet_starUp',
  }),
};
