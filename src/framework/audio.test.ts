/*
 * Records the paths that reach the platform's sound function, to check what the audio manager's
 * switches let through.
 */
import { expect, test } from 'vitest';
import { sound } from '@/platform/sound.ts';

const played: string[] = [];
sound.entry = (path) => {
  played.push(path);
  return null;
};
const { AudioMgr } = await import('./audio.ts');
/**
 * The constructor keeps the current `sound.entry`, so the recorder must be in place before this.
 */
const audio = AudioMgr.inst;

test('music and sounds have separate switches, and a theme chosen while music was off plays once it is on', () => {
  audio.playBGM('res/audio/bgm_main.mp3');
  audio.playBGM('res/audio/bgm_main.mp3');
  audio.isCloseMusic = true;
  audio.playBGM('res/audio/bgm_catch.mp3');
  sound.play('res/audio/click_default.mp3');
  sound.play('res/readme.txt');
  audio.isCloseMusic = false;
  // Unforced, this would play nothing, because the catch theme is already set.
  audio.exitAndPlayMainBGM(true);
  audio.isCloseSound = true;
  sound.play('res/audio/click_default.mp3');
  expect(played).toEqual(['res/audio/bgm_main.mp3', 'res/audio/click_default.mp3', 'res/audio/bgm_catch.mp3']);
});
