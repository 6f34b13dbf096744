/** Colours of a part: the main one, and a second one for trimmings. */
interface Part {
  /**
   * Colours in this file are written as `#` with six hex digits, but the type is a plain string,
   * so a typing error still compiles.
   */
  main: string;
  /**
   * Required for every part, so an entry without a second colour has to repeat the main one, as
   * the bald head of `803002_m` does.
   */
  trim: string;
}

/**
 * Serves two tables: `heads`, where a part is found by its id, and `people`, which drops the id
 * because a whole outfit is found by the name of its sheet.
 */
export interface Head extends Part {
  /**
   * Unique only within `heads`: 10001 and 10002 also occur in `clothes` and `feet`, so an id means
   * nothing without its list.
   */
  id: number;
  /**
   * `bald` and `hood` occur only in `people`, not among the heads for players. The entries with
   * `cap` or `straw` are the ones that also set `hair`.
   */
  shape: 'short' | 'long' | 'cap' | 'straw' | 'bun' | 'bald' | 'hood' | 'bob' | 'spiky';
  /** Colour of the hair below a hat. */
  hair?: string;
}
export interface Clothes extends Part {
  id: number;
  /**
   * Each shape occurs twice among the ids 12001 to 12008, so two garments of one shape differ only
   * in their colours.
   */
  shape: 'shirt' | 'dress' | 'coat' | 'vest';
}
/**
 * There is no shape here, so feet differ in colour alone. Entries 13002 and 10002 even have the
 * same two colours and differ only in their id.
 */
export interface Feet extends Part {
  id: number;
}

/** What players can wear. The ids are frame names on the player sheet. In `feet`, `main` is the colour of the trousers and `trim` that of the shoes. */
export const heads: Head[] = [
  { id: 11001, shape: 'cap', main: '#e2483d', trim: '#fff1d6', hair: '#5b3a29' },
  { id: 11002, shape: 'long', main: '#e98b5a', trim: '#ffd34d' },
  { id: 11003, shape: 'short', main: '#3f4a6b', trim: '#5d6fa3' },
  { id: 11004, shape: 'straw', main: '#f0cf7a', trim: '#c8553d', hair: '#7a4a2b' },
  { id: 11005, shape: 'spiky', main: '#f0c04c', trim: '#fff0b0' },
  { id: 11006, shape: 'bob', main: '#2f2a3a', trim: '#e8577a' },
  { id: 11007, shape: 'short', main: '#c9572f', trim: '#eb8a52' },
  { id: 11008, shape: 'bun', main: '#d9b27a', trim: '#5a9fd6' },
  { id: 11009, shape: 'cap', main: '#3f7f5a', trim: '#ffe07a', hair: '#2c2430' },
  { id: 11010, shape: 'long', main: '#8d6bc0', trim: '#fff1d6' },
  { id: 11011, shape: 'spiky', main: '#5b88b5', trim: '#a9d0ee' },
  { id: 11012, shape: 'bob', main: '#a35638', trim: '#7bc08a' },
  // Default looks of a boy and a girl, for players of whom only the sex is known. Head, clothes and feet share one id.
  { id: 10001, shape: 'short', main: '#6b4630', trim: '#8a5f42' },
  { id: 10002, shape: 'bun', main: '#8a4b3a', trim: '#ffd34d' },
];
/**
 * `wardrobe` in `species.ts` takes its ids from this list in the same order, so an entry added
 * here also appears there.
 */
export const clothes: Clothes[] = [
  { id: 12001, shape: 'vest', main: '#3f7fc4', trim: '#fff1d6' },
  { id: 12002, shape: 'dress', main: '#ef7d8e', trim: '#fff1d6' },
  { id: 12003, shape: 'coat', main: '#4c9a6a', trim: '#f2c14e' },
  { id: 12004, shape: 'shirt', main: '#f2a541', trim: '#7a4a2b' },
  { id: 12005, shape: 'coat', main: '#3f4a6b', trim: '#e8577a' },
  { id: 12006, shape: 'dress', main: '#7bb8a0', trim: '#fff1d6' },
  { id: 12007, shape: 'vest', main: '#b5532f', trim: '#f6e2b8' },
  { id: 12008, shape: 'shirt', main: '#8d6bc0', trim: '#f0d9ff' },
  { id: 10001, shape: 'shirt', main: '#4f8fd0', trim: '#fff1d6' },
  { id: 10002, shape: 'dress', main: '#e58fb0', trim: '#fff1d6' },
];
/**
 * The last two entries complete the default looks. Without them, ids 10001 and 10002 would still
 * find a head and clothes, but no feet.
 */
export const feet: Feet[] = [
  { id: 13001, main: '#4a4f6a', trim: '#d8483f' },
  { id: 13002, main: '#f6d9c2', trim: '#b04a5a' },
  { id: 13003, main: '#6b5140', trim: '#33302e' },
  { id: 13004, main: '#7d93b5', trim: '#8a5a34' },
  { id: 10001, main: '#4a4f6a', trim: '#7a4a2b' },
  { id: 10002, main: '#f6d9c2', trim: '#b04a5a' },
];

/**
 * The two default heads don't follow the pattern, so they are looked up first: 10001 gives 881001,
 * where the sum would give 871001. Other ids get a fixed offset, so 11001 becomes 872001. Ids are
 * not checked, and an unknown one also yields a number.
 */
export const portraitOfHead = (id: number): number => ({ 10001: 881001, 10002: 882001 })[id] ?? id + 861_000;

/** Looks of the people on the map. Key: name of their sprite sheet. */
export const people: Record<string, { head: Omit<Head, 'id'>; clothes: Omit<Clothes, 'id'>; feet: Omit<Feet, 'id'>; skin?: string }> = {
  '803001_m': { head: { shape: 'bun', main: '#6b3d2e', trim: '#ffd34d' }, clothes: { shape: 'dress', main: '#f4b942', trim: '#fff6e0' }, feet: { main: '#f6d9c2', trim: '#a8573a' } },
  '803002_m': { head: { shape: 'bald', main: '#8c8578', trim: '#8c8578' }, clothes: { shape: 'vest', main: '#7a5a3e', trim: '#d9c7a3' }, feet: { main: '#5a5348', trim: '#3a332c' }, skin: '#d79a6e' },
  '803003_m': { head: { shape: 'bun', main: '#d9d4cc', trim: '#e58aa5' }, clothes: { shape: 'dress', main: '#9a7bb5', trim: '#f4e6f7' }, feet: { main: '#e8c8b0', trim: '#5a4668' } },
  '803004_m': { head: { shape: 'short', main: '#6b4630', trim: '#8a5f42' }, clothes: { shape: 'coat', main: '#e9eef7', trim: '#4f6fb0' }, feet: { main: '#3d4a6b', trim: '#c64f4f' } },
  '803005_m': { head: { shape: 'short', main: '#3a3230', trim: '#57504c' }, clothes: { shape: 'coat', main: '#ffffff', trim: '#d8483f' }, feet: { main: '#7a8aa0', trim: '#3a3f4a' } },
  '803006_m': { head: { shape: 'hood', main: '#b5532f', trim: '#f2c14e' }, clothes: { shape: 'vest', main: '#4c4441', trim: '#e5a06a' }, feet: { main: '#6b5140', trim: '#2e2a28' }, skin: '#c98758' },
  '803007_m': { head: { shape: 'straw', main: '#e6c36a', trim: '#3f8f8a', hair: '#2f2a2a' }, clothes: { shape: 'shirt', main: '#3f8f8a', trim: '#f4efe0' }, feet: { main: '#e0d2b0', trim: '#8a5a34' }, skin: '#e0a578' },
  '803008_m': { head: { shape: 'cap', main: '#5aa65a', trim: '#fff1d6', hair: '#c9762f' }, clothes: { shape: 'shirt', main: '#fff1d6', trim: '#5aa65a' }, feet: { main: '#8a6a4a', trim: '#4a3a2c' } },
  '803009_m': { head: { shape: 'cap', main: '#3f4a5e', trim: '#f2c14e', hair: '#8a8a8a' }, clothes: { shape: 'coat', main: '#5b6b45', trim: '#f2c14e' }, feet: { main: '#3f4a3a', trim: '#2c2a26' }, skin: '#dba27a' },
  '803010_m': { head: { shape: 'long', main: '#c9487a', trim: '#fff1d6' }, clothes: { shape: 'dress', main: '#5ab0c4', trim: '#ffffff' }, feet: { main: '#f6d9c2', trim: '#2f6f86' } },
  '803018_m': { head: { shape: 'bun', main: '#8a4b3a', trim: '#ffd34d' }, clothes: { shape: 'vest', main: '#d8583f', trim: '#fff1d6' }, feet: { main: '#4a5a7a', trim: '#f4efe0' } },
};
