import { createCanvas, type Canvas } from '@napi-rs/canvas';
import { palette } from '../../../../content/ui/skin.ts';
import { drawPetCanvas, drawFaceCanvas, drawPersonCanvas } from './creature.ts';
import { pixelate } from './pixel.ts';

const PORTRAIT_SIZE = 48;
const groundColors = ['#a9d8b4', '#a9cbe6', '#f5d6a0', '#e6c3d9', '#c9c3ec'];

/** Portraits of players in the review edition, which the app stores' reviewers see. Key: avatar id. Value: sheet of the person that is shown. */
const REVIEW_PORTRAITS: Partial<Record<number, string>> = { 980001: '803004_m', 980002: '803018_m' };

/** A player's head picture: a person or a creature on a coloured ground. */
export async function paintHead(avatar: number, pet: number): Promise<Canvas> {
  const canvas = createCanvas(PORTRAIT_SIZE, PORTRAIT_SIZE), pen = canvas.getContext('2d');
  pen.fillStyle = groundColors[(pet || avatar) % groundColors.length]!;
  pen.fillRect(0, 0, PORTRAIT_SIZE, PORTRAIT_SIZE);
  pen.fillStyle = 'rgba(255,255,255,0.25)';
  pen.fillRect(0, PORTRAIT_SIZE * 0.62, PORTRAIT_SIZE, PORTRAIT_SIZE * 0.38);
  if (pet) {
    const image = await drawPetCanvas(pet);
    pen.drawImage(image, Math.round((PORTRAIT_SIZE - image.width) / 2), PORTRAIT_SIZE - image.height - 2);
  } else {
    // Head and shoulders, twice as large as on the map.
    const somebody = REVIEW_PORTRAITS[avatar], image = somebody ? drawPersonCanvas(somebody, 2) : drawFaceCanvas(avatar);
    pen.drawImage(image, (PORTRAIT_SIZE - image.width) / 2, 4);
  }
  return canvas;
}

const frames: Record<number, [string, string]> = {
  871001: ['#8fc57e', '#4e9350'], 871002: ['#8bb7e6', '#3a6fa8'], 871003: ['#ffd257', '#c8821c'], 871004: ['#dfe6ee', '#8b9bb0'], 871005: ['#e3a06c', '#9a5a2e'],
};

/** A frame around a head picture: two tones, with studs in the corners for the rarer ones. */
export function paintFrame(id: number): Canvas {
  const canvas = createCanvas(PORTRAIT_SIZE + 8, PORTRAIT_SIZE + 8), pen = canvas.getContext('2d'), side = canvas.width;
  const [tone, dark] = frames[id] ?? ['#e9d7b5', palette.soft];
  pen.fillStyle = dark;
  pen.fillRect(1, 1, side - 2, side - 2);
  pen.fillStyle = tone;
  pen.fillRect(2, 2, side - 4, side - 4);
  pen.fillStyle = dark;
  pen.fillRect(5, 5, side - 10, side - 10);
  pen.clearRect(6, 6, side - 12, side - 12);
  if (frames[id]) for (const [x, y] of [[0, 0], [side - 11, 0], [0, side - 11], [side - 11, side - 11]] as const) {
    pen.fillStyle = dark;
    pen.fillRect(x + 1, y + 1, 9, 9);
    pen.fillStyle = '#fff4d0';
    pen.fillRect(x + 3, y + 3, 5, 5);
    pen.fillStyle = tone;
    pen.fillRect(x + 5, y + 5, 3, 3);
  }
  pixelate(canvas, 16, false);
  return canvas;
}
