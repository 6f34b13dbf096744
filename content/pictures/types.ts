/** Colour and sign of the elemental types, by type id from 1. */
export const typeLooks: { color: string; icon: string }[] = [
  { color: '#a8a08c', icon: 'gi:paw' },
  { color: '#e8694a', icon: 'gi:flame' },
  { color: '#4a9fdc', icon: 'gi:drop' },
  { color: '#6bb357', icon: 'gi:oak-leaf' },
  { color: '#e9b93a', icon: 'gi:lightning-trio' },
  { color: '#74c6d8', icon: 'gi:snowflake-2' },
  { color: '#c0935a', icon: 'gi:mountains' },
  { color: '#94795f', icon: 'gi:stone-block' },
  { color: '#86b5c9', icon: 'gi:whirlwind' },
  { color: '#9cad3c', icon: 'gi:ladybug' },
  { color: '#a265c2', icon: 'gi:poison-bottle' },
  { color: '#8899ac', icon: 'gi:gears' },
  { color: '#e6c65c', icon: 'gi:sun' },
  { color: '#5c5474', icon: 'gi:moon' },
  { color: '#9a79d6', icon: 'gi:ghost' },
  { color: '#5a6fd0', icon: 'gi:dragon-head' },
  { color: '#e288b0', icon: 'gi:musical-notes' },
  { color: '#c9684a', icon: 'gi:punch' },
];

/** Types that an attack of each type is strong against. */
const strong: number[][] = [
  [], [4, 6, 10, 12], [2, 7, 8], [3, 7, 8], [3, 9], [4, 7, 9, 16], [2, 5, 11, 12], [2, 6, 9, 10], [4, 10, 18],
  [4, 14, 15], [3, 4], [6, 8, 13], [14, 15], [15, 17], [11, 18], [16], [8, 12], [1, 8, 14],
];

/** Factor of an attack by type on a defender of a type. */
export function typeEffect(attack: number, defend: number): number {
  if (strong[attack - 1]?.includes(defend)) return 2;
  return strong[defend - 1]?.includes(attack) || (attack === defend && attack > 1) ? 0.5 : 1;
}
