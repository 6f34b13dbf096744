/*
 * Measures UI text without the game. On loading, it registers two font files under fixed names,
 * which has to happen before any measuring because the canvas finds fonts by name. One tiny canvas
 * context is shared by all calls.
 */
import { createCanvas, GlobalFonts } from '@napi-rs/canvas';
import { join } from 'node:path';
import { ROOT } from '../step.ts';

export const FONT = 'Pellorin';
export const TITLE_FONT = 'PellorinTitle';
const fontFolder = join(ROOT, 'node_modules/@expo-google-fonts');
export const FONT_FILE = join(fontFolder, 'noto-sans-sc/500Medium/NotoSansSC_500Medium.ttf');
export const TITLE_FONT_FILE = join(fontFolder, 'zcool-kuaile/400Regular/ZCOOLKuaiLe_400Regular.ttf');
GlobalFonts.registerFromPath(FONT_FILE, FONT);
GlobalFonts.registerFromPath(TITLE_FONT_FILE, TITLE_FONT);

const pen = createCanvas(1, 1).getContext('2d');

/** Returns a text as players see it: variables have their default values, and markup is removed. */
function plainText(text: string): string {
  // `{n=5}` becomes `5`, while `{n}` without a default becomes empty.
  return text.replace(/\{[^{}=]*=?([^{}]*)\}/g, '$1').replace(/\[[^\]]*\]/g, '');
}

export const lineHeight = (size: number) => Math.ceil(size * 1.32);

export function measureText(text: string, size: number, wrapAt = Infinity, font = FONT): { w: number; h: number } {
  pen.font = `${size}px ${font}`;
  let lines = 0, widest = 0;
  for (const line of plainText(text).split(/\n|<br>/)) {
    const w = pen.measureText(line).width;
    widest = Math.max(widest, Math.min(w, wrapAt));
    // An empty line still counts as one. With `wrapAt` 200, a width of 450 gives ceil(2.25) = 3
    // lines.
    lines += Math.max(1, Math.ceil(w / wrapAt));
  }
  return { w: Math.min(Math.ceil(widest) + 2, wrapAt), h: lines * lineHeight(size) };
}
