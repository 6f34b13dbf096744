import { CatchRoomType } from '@/data/enums.ts';
import type { RoomKind } from '../kind.ts';
import { contest } from './contest.ts';
import { excellence } from './excellence.ts';
import { legend } from './legend.ts';
import { ordinary } from './ordinary.ts';

export const roomKinds: Record<number, RoomKind | undefined> = {
  [CatchRoomType.普通捕捉]: ordinary,
  [CatchRoomType.传说捕捉]: legend,
  [CatchRoomType.捉宠pk]: contest,
  [CatchRoomType.超越来袭]: excellence,
};
