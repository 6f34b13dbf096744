/*
 * Builds the paths of the battle's result lettering and of its sounds and music.
 */
import { buildLetteringPaths, buildSoundPaths } from './path-builders.ts';

/**
 * The same short name may serve both builders: "win" becomes "res/bigpic/font/win.png" and also
 * "res/audio/win.mp3".
 */
export const battlePaths = {
  ...buildLetteringPaths({
    BigPic_战斗胜利: 'win', BigPic_战斗失败: 'lose',
  }),
  ...buildSoundPaths({
    Audio_战斗胜利: 'win', Audio_Hit: 'Hit', Audio_HitPoor: 'HitPoor', Audio_HitSuper: 'HitSuper',
    Audio_HealBattle: 'HealBattle', Audio_精灵死亡掉落: 'Faint', Audio_精灵战斗上阵: 'kivaron_popup',
    Audio_精灵大招起手: 'Sale', Audio_减益BUFF: 'buff_down', Audio_增益BUFF: 'buff_up', Audio_战斗胜利_训练师: 'win_trainer',
    Audio_战斗胜利_野生精灵: 'win_wild', Audio_BGM_战斗中: 'bgm_battle',
  }),
};
