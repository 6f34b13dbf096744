/*
 * Looks up the rules of a catch room by its room type; the result is undefined for a number
 * without an entry.
 */
import { CatchRoomType } from '@/data/enums.ts';
import type { RoomKind } from '../kind.ts';
import { contestKind } from './contest.ts';
import { excellenceKind } from './excellence.ts';
import { legendKind } from './legend.ts';
import { ordinaryKind } from './ordinary.ts';

export const roomKinds: Record<number, RoomKind | undefined> = {
  [CatchRoomType.普通捕捉]: ordinaryKind,
  [CatchRoomType.传说捕捉]: legendKind,
  [CatchRoomType.捉宠pk]: contestKind,
  [CatchRoomType.超越来袭]: excellenceKind,
};
