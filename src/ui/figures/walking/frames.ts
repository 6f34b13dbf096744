import type { Texture } from 'pixi.js';

export enum CharacterDirection {
  Up = 0,
  Right = 1,
  Down = 2,
  Left = 3,
}

/** Returns the direction in which a figure looks when it moves by `displacement`: right or left if `sideways`, otherwise towards the viewer or away. */
export function getFacingDirection(sideways: boolean, displacement: number): CharacterDirection {
  if (sideways) return displacement < 0 ? CharacterDirection.Left : CharacterDirection.Right;
  return displacement < 0 ? CharacterDirection.Up : CharacterDirection.Down;
}

export enum CharacterAnimationType {
  walk = 0,
  run = 1,
}

interface Rect {
  x: number;
  y: number;
  w: number;
  h: number;
}

/** The player sheet. Frames are named by part id, set and number, such as "11001/walk/head/05.png". */
export interface CharacterSheetMeta {
  frames: Record<string, PlayerFrame | undefined>;
}
export interface PlayerFrame {
  frame: Rect;
  /** `sourceSize`: size of the frame before its empty margin was trimmed; `spriteSourceSize`: the part of that area that was kept. */
  sourceSize: { w: number; h: number };
  spriteSourceSize: Rect;
}

/** The sheet of a pet or NPC; y counts from the picture's lower edge. */
export interface SpriteListMeta {
  height: number;
  sprites: ListFrame[];
}
export interface ListFrame extends Rect {
  pixelsPerUnit: number;
  pivotX: number;
  pivotY: number;
}

/** One frame. `texture` is null in 3D, where a section of the whole sheet is drawn. `unitSize` is null in windows. */
export interface SpriteFrameInfo {
  texture: Texture | null;
  info: PlayerFrame | ListFrame;
  unitSize: { x: number; y: number } | null;
}

export const layerNames = ['luomo', 'feet', 'body', 'head'] as const;
/** Layers of a figure: bare body (`luomo`), feet, clothes (`body`), head. */
export type Layer = (typeof layerNames)[number];

/** One set of 16 frames for each layer: four each for Up, Right, Down, Left. */
export class CharacterAnimationTextureGroupInfo {
  luomo: SpriteFrameInfo[] = [];
  feet: SpriteFrameInfo[] = [];
  body: SpriteFrameInfo[] = [];
  head: SpriteFrameInfo[] = [];
}
