import { OpenBoxTimes, S2C_NoticeSkyTowerBoxUpdate, S2C_NoticeUpdateOpenBoxTimes, SkyTowerBox } from '@proto';
import { GetBoxListUnlockTable, GetOpenBoxWithDiamondTable, GetSkyTowerBoxTable } from '@/config/index.ts';
import { getIdleIncome } from '@/config/queries/mainline.ts';
import { towerSetting } from '@/config/queries/modes/modes.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, pay, type Stack } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import { progress } from '../../character/progress.ts';
import type { Handlers } from '../../module.ts';
import type { World } from '../../world.ts';
import { ties } from '../social/friends.ts';
import { count } from '../../character/tasks.ts';
import { isTowerOpen } from './tower.ts';

const CERTAIN = 10_000;
/** How a box is paid for (`UseType`). 0: the player throws the box away. */
const KEYS = 1, CRYSTALS = 2;

interface Treasure {
  boxes: SkyTowerBox[];
  /** Boxes opened today. `kinds`: number by kind; `own` and `friends`: number by owner; `opened`: ids of the friends' boxes. */
  kinds: Record<number, number>;
  own: number;
  friends: number;
  opened: number[];
}
const mine = (me: Character) => me.part('towerBoxes', (): Treasure => ({ boxes: [], kinds: {}, own: 0, friends: 0, opened: [] }));

function fill(world: World, slot: SkyTowerBox): SkyTowerBox {
  const luck = world.random() * CERTAIN, legend = towerSetting('legendBoxRate');
  return Object.assign(slot, { BoxId: Number(world.newId()), BoxType: luck < legend ? 3 : luck < legend + towerSetting('rareBoxRate') ? 2 : 1, IsOpen: 0, BoxNextUpdateTime: 0 });
}

/** First creates a box in each slot that is free of charge, later replaces boxes that were opened some time ago. Returns the boxes that have changed. */
function settle(me: Character): SkyTowerBox[] {
  const { boxes } = mine(me), places = GetBoxListUnlockTable().all();
  if (boxes.length) return boxes.filter((box) => box.IsOpen && box.BoxNextUpdateTime <= me.world.second).map((box) => fill(me.world, box));
  boxes.push(...places.filter(({ Count }) => !Count).map((_, i) => fill(me.world, SkyTowerBox.create({ BoxPosition: i + 1 }))));
  return boxes;
}

const times = (me: Character) => {
  const { kinds, own, friends } = mine(me);
  return { TodayOpenBoxTimes: Object.entries(kinds).map(([kind, OpenTimes]) => OpenBoxTimes.create({ BoxType: Number(kind), OpenTimes })), OpenSelfBoxTimes: own, OpenFriendBoxTimes: friends };
};

export function start(world: World): void {
  world.every(1000, () => {
    for (const me of world.online.values()) {
      const BoxList = mine(me).boxes.length ? settle(me) : [];
      if (BoxList.length) me.push(S2C_NoticeSkyTowerBoxUpdate.create({ BoxList }));
    }
  });
}

export function newDay(me: Character): void {
  const treasure = mine(me);
  // The client resets only the kinds that it is sent, so they are set to 0 instead of deleted.
  for (const kind of Object.keys(treasure.kinds)) treasure.kinds[Number(kind)] = 0;
  Object.assign(treasure, { own: 0, friends: 0, opened: [] });
  me.push(S2C_NoticeUpdateOpenBoxTimes.create(times(me)));
}

/** Returns a friend's boxes. Friends who are bots get new boxes every day. */
function boxesOf(friend: Character): SkyTowerBox[] {
  const { boxes } = mine(friend), day = friend.part('towerDay', () => ({ day: 0 }));
  settle(friend);
  if (!friend.isPlayer && day.day !== friend.world.day) for (const box of boxes) fill(friend.world, box);
  day.day = friend.world.day;
  return boxes;
}
const closedFor = (me: Character, friend: Character) => boxesOf(friend).filter((box) => !box.IsOpen && !mine(me).opened.includes(box.BoxId));

function price(me: Character, { BoxType }: SkyTowerBox, way: number): Stack[] | null {
  if (way === KEYS) return [[ItemId.爬塔秘宝钥匙, BoxType]];
  const row = way === CRYSTALS ? GetOpenBoxWithDiamondTable().Get_boxType_times(BoxType, (mine(me).kinds[BoxType] ?? 0) + 1)?.[0] : undefined;
  return row ? [[row.Consume, row.Count]] : null;
}

/** Pays for a box and gives its contents. Returns the contents, or an error code. */
function open(me: Character, box: SkyTowerBox, way: number, whose: 'own' | 'friends') {
  const treasure = mine(me), { BoxType } = box, cost = price(me, box, way);
  if (!cost) return ErrorCode.Err_Param;
  if (treasure[whose] >= towerSetting(whose === 'own' ? 'openSelfieBoxTimes' : 'openFriendBoxTimes')) return ErrorCode.Err_Max_Time;
  const paid = pay(me, cost);
  if (paid !== ErrorCode.Sucess) return paid;
  treasure[whose]++;
  treasure.kinds[BoxType] = (treasure.kinds[BoxType] ?? 0) + 1;
  me.push(S2C_NoticeUpdateOpenBoxTimes.create(times(me)));
  count(me, TaskConditionType.开启秘宝箱x次);
  const found = (GetSkyTowerBoxTable().Get_boxType(BoxType) ?? []).filter(({ Rate }) => me.world.random() * CERTAIN < Rate);
  // Gold and candies are given as minutes of the player's idle income, so that a box stays worth its price.
  const worth = (item: number, count: number) => getIdleIncome(progress(me).CurBattleMaxLevelId, count * 60).find(({ id }) => id === item)?.num ?? count;
  return give(me, found.map(({ ItemID, Count: [least = 1, most = least] }): Stack => [ItemID, worth(ItemID, me.world.between(least, most))]));
}

export const handlers: Handlers = {
  C2S_GetSkyTowerBox(me) {
    if (!isTowerOpen(me)) return ErrorCode.Err_Nor_Open;
    settle(me);
    return { BoxList: mine(me).boxes, ...times(me) };
  },
  C2S_GetFriendSkyTowerBox(me) {
    if (!isTowerOpen(me)) return ErrorCode.Err_Nor_Open;
    const friends = ties(me).friends.flatMap((id) => me.world.character(id) ?? []).filter((who) => !who.isPlayer || isTowerOpen(who));
    return { BoxList: friends.map((who) => ({ FriendId: who.id, BoxList: closedFor(me, who) })).filter(({ BoxList }) => BoxList.length) };
  },
  C2S_UseSkyTowerBox(me, { BoxId, UseType, FriendId }) {
    const friend = FriendId && ties(me).friends.includes(FriendId) ? me.world.character(FriendId) : null;
    const Box = (friend ? closedFor(me, friend) : FriendId ? [] : mine(me).boxes).find((box) => box.BoxId === BoxId && !box.IsOpen);
    if (!Box || (friend && !UseType)) return ErrorCode.Err_Param;
    const BoxRewardList = UseType ? open(me, Box, UseType, friend ? 'friends' : 'own') : [];
    if (typeof BoxRewardList === 'number') return BoxRewardList;
    if (friend) mine(me).opened.push(BoxId);
    else Object.assign(Box, { IsOpen: 1, BoxNextUpdateTime: me.world.second + towerSetting('boxRefreshTime') });
    return { Box, BoxRewardList };
  },
  C2S_UpdateSkyTowerBox(me, { BoxPosition }) {
    const Box = mine(me).boxes.find((box) => box.BoxPosition === BoxPosition && box.IsOpen);
    if (!Box) return ErrorCode.Err_Param;
    const paid = pay(me, [[ItemId.水晶, towerSetting('skyTowerBoxUpdateCost')]]);
    return paid === ErrorCode.Sucess ? { Box: fill(me.world, Box) } : paid;
  },
  C2S_OpenSkyTowerBoxPosition(me) {
    const { boxes } = mine(me), place = GetBoxListUnlockTable().all()[boxes.length];
    if (!boxes.length || !place) return ErrorCode.Err_Param;
    const paid = pay(me, [[place.Consume, place.Count]]);
    if (paid !== ErrorCode.Sucess) return paid;
    boxes.push(fill(me.world, SkyTowerBox.create({ BoxPosition: boxes.length + 1 })));
    me.push(S2C_NoticeSkyTowerBoxUpdate.create({ BoxList: boxes.slice(-1) }));
  },
};
