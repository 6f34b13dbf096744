/*
 * Holds the colours for one painted valley as plain data: three palettes of the same shape, one
 * for each time of day, gathered in one table. The picture code passes around only an hour's name,
 * whose type is derived from the table's keys. In all three palettes a given list has the same
 * number of tones, so a position in a list means the same step of shading at every hour.
 */
import type { Tones } from './texels.ts';

/** Colours of the valley at one time of day, from far to near. Each list runs from dark to light. */
export interface HourPalette {
  /**
   * Eight tones in each palette, more than any other list has.
   */
  sky: Tones;
  cloud: Tones;
  far: Tones;
  snow: Tones;
  ridge: Tones;
  wood: Tones;
  water: Tones;
  hill: Tones;
  meadow: Tones;
  tree: Tones;
  blossom: Tones;
  path: Tones;
  wall: Tones;
  roof: Tones;
  /**
   * A single colour, not a list: blue by day, warm yellow in the other two palettes.
   */
  window: string;
  /**
   * Four separate hues, not steps of one colour, so the position picks a kind of flower colour,
   * not a brightness.
   */
  flowers: Tones;
  trunk: Tones;
  /**
   * True in the night palette alone. Dusk has yellow windows too but keeps false, so don't infer
   * one from the other.
   */
  night: boolean;
}

const day: HourPalette = {
  sky: ['#3d8ad4', '#4f9ee0', '#68b3ea', '#86c8f0', '#a8dbf3', '#cdebf0', '#ecf3df', '#fdf0cf'],
  cloud: ['#a9c6e6', '#c4dbf0', '#dfedf7', '#f6fafa', '#ffffff'],
  far: ['#7fa6cf', '#8fb5d8', '#a3c5e0'],
  snow: ['#c3d9ee', '#e6f1f8', '#ffffff'],
  ridge: ['#5f97a6', '#6fa8ac', '#85bbb3'],
  wood: ['#3f7f72', '#4d917a', '#62a582'],
  water: ['#4fa3cf', '#69b9dd', '#8fd2e8', '#d8f3f4'],
  hill: ['#5fa556', '#76bb5e', '#92cf6c', '#b4df80'],
  meadow: ['#3c8445', '#4c9a4a', '#63b152', '#82c65f', '#a5d973'],
  tree: ['#245c45', '#2f7349', '#429050', '#62ad58', '#8fcb68'],
  blossom: ['#b35a86', '#d67aa0', '#ee9dba', '#fbc3d3', '#ffe4ea'],
  path: ['#c99e6a', '#dcb680', '#eccf9c'],
  wall: ['#d8c3a0', '#f4e6c8'],
  roof: ['#b24a3e', '#d9674f', '#ee8a66'],
  window: '#7fb6d8',
  flowers: ['#ffffff', '#ffd95e', '#ff8fa8', '#b79bf0'],
  trunk: ['#4d3328', '#6b4a35', '#8a6546'],
  night: false,
};

/**
 * Darker throughout: even the lightest cloud tone here lies below the darkest one of the day.
 */
const night: HourPalette = {
  sky: ['#0f1536', '#161e47', '#1f2a5b', '#2b3a70', '#3d4c85', '#575f98', '#7d74a6', '#a98bb0'],
  cloud: ['#2c3768', '#3c4879', '#52608f', '#7480ab', '#a3abcb'],
  far: ['#363f74', '#414b80', '#505a8e'],
  snow: ['#5a669a', '#8691bd', '#b9c2df'],
  ridge: ['#28385f', '#30436b', '#3c5177'],
  wood: ['#1b3048', '#223b52', '#2c4a5d'],
  water: ['#1f3767', '#2d4a7e', '#4a6a9c', '#b9c6e2'],
  hill: ['#1f4450', '#285259', '#346462', '#46796c'],
  meadow: ['#122d3c', '#193a45', '#22494d', '#2f5c56', '#437361'],
  tree: ['#0d2030', '#13303b', '#1c4245', '#2a574f', '#40705b'],
  blossom: ['#3a2a55', '#50386b', '#6d4d83', '#8f6a9c', '#b592b6'],
  path: ['#4a4a62', '#5c5a70', '#75707f'],
  wall: ['#4a4c68', '#67647c'],
  roof: ['#3d2c4c', '#553a58', '#6f4c64'],
  window: '#ffd778',
  flowers: ['#a9b4dd', '#c9b26a', '#a8688c', '#7d6fb5'],
  trunk: ['#161a2c', '#252740', '#3a3a54'],
  night: true,
};

/**
 * Trees and blossom turn from green and pink to orange and rust.
 */
const dusk: HourPalette = {
  sky: ['#5d6fb8', '#7a7fc4', '#a08cc8', '#c99ac0', '#eaa9a8', '#f8bf92', '#fdd894', '#ffeeb8'],
  cloud: ['#c08cb4', '#e0a0b0', '#f6bda8', '#fdd8b4', '#fff0d0'],
  far: ['#8a76b4', '#a086bc', '#b898c2'],
  snow: ['#d9a6c0', '#f6c6b8', '#ffe4c4'],
  ridge: ['#7a6a9c', '#8f78a2', '#a888a6'],
  wood: ['#4f5a78', '#62697c', '#7c7c80'],
  water: ['#8a7cb0', '#b894b4', '#e0aca8', '#ffe4b8'],
  hill: ['#7a8a56', '#96a25c', '#b4b866', '#d6cf78'],
  meadow: ['#4f6b42', '#66804a', '#849a52', '#a6b25e', '#cac870'],
  tree: ['#6b3f2c', '#94522e', '#c0703a', '#e2954a', '#f8bf68'],
  blossom: ['#8a3a3a', '#b5523f', '#d97548', '#f09a58', '#fcc478'],
  path: ['#c08a62', '#d8a676', '#eec496'],
  wall: ['#b09a94', '#e0c8b0'],
  roof: ['#7a3f4c', '#a85450', '#d07a5c'],
  window: '#ffe08a',
  flowers: ['#fff0d0', '#ffc94f', '#f08a6a', '#c08ac8'],
  trunk: ['#3a2830', '#5a3c38', '#7c5844'],
  night: false,
};

export const hourPalettes = { day, night, dusk };
/**
 * Follows the keys of the table, so a new palette there becomes a valid name by itself.
 */
export type HourName = keyof typeof hourPalettes;
