import { getTypeEffectiveness as effectIn } from '../../src/config/queries/type-effect.ts';
import { strongAgainst } from '../tables/types.ts';

/** Colour and icon of each elemental type, in the order of the type ids. */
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

/** The game's damage factor between two types. It reads the chart from its source, because the content build has no loaded tables. */
export const typeEffect = (attacks: number, defends: number): number => effectIn(attacks, defends, strongAgainst);
