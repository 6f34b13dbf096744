import { OpenBoxTimes, S2C_NoticeSkyTowerBoxUpdate, S2C_NoticeUpdateOpenBoxTimes, SkyTowerBox } from '@proto';
import { GetBoxListUnlockTable, GetOpenBoxWithDiamondTable, GetSkyTowerBoxTable } from '@/config/index.ts';
import { getIdleIncome } from '@/config/queries/mainline.ts';
import { getTowerSetting } from '@/config/queries/modes/modes.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, pay, type Stack } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import { progress } from '../../character/progress.ts';
import type { Handlers } from '../../module.ts';
import type { World } from '../../world.ts';
import { getSocialState } from '../social/friends.ts';
import { count } from '../../character/tasks.ts';
import { isTowerOpen } from './tower.ts';

const FULL_RATE = 10_000;
/** How a box is paid for (`UseType`). 0: the player throws the box away. */
const PAY_WITH_KEYS = 1, PAY_WITH_CRYSTALS = 2;

interface BoxState {
  boxes: SkyTowerBox[];
  /** Boxes opened today. `kinds`: number by kind; `own` and `friends`: number by owner; `opened`: ids of the friends' boxes. */
  kinds: Record<number, number>;
  own: number;
  friends: number;
  opened: number[];
}
const getBoxState = (me: Character) => me.getSaved('towerBoxes', (): BoxState => ({ boxes: [], kinds: {}, own: 0, friends: 0, opened: [] }));

function fillSlot(world: World, slot: SkyTowerBox): SkyTowerBox {
  const luck = world.random() * FULL_RATE, legend = getTowerSetting('legendBoxRate');
  return Object.assign(slot, { BoxId: Number(world.newId()), BoxType: luck < legend ? 3 : luck < legend + getTowerSetting('rareBoxRate') ? 2 : 1, IsOpen: 0, BoxNextUpdateTime: 0 });
}

/** First creates a box in each slot that is free of charge, later replaces boxes that were opened some time ago. Returns the boxes that have changed. */
function refillBoxes(me: Character): SkyTowerBox[] {
  const { boxes } = getBoxState(me), places = GetBoxListUnlockTable().all();
  if (boxes.length) return boxes.filter((box) => box.IsOpen && box.BoxNextUpdateTime <= me.world.second).map((box) => fillSlot(me.world, box));
  boxes.push(...places.filter(({ Count }) => !Count).map((_, i) => fillSlot(me.world, SkyTowerBox.create({ BoxPosition: i + 1 }))));
  return boxes;
}

const getOpenCounts = (me: Character) => {
  const { kinds, own, friends } = getBoxState(me);
  return { TodayOpenBoxTimes: Object.entries(kinds).map(([kind, OpenTimes]) => OpenBoxTimes.create({ BoxType: Number(kind), OpenTimes })), OpenSelfBoxTimes: own, OpenFriendBoxTimes: friends };
};

export function start(world: World): void {
  world.every(1000, () => {
    for (const me of world.online.values()) {
      const BoxList = getBoxState(me).boxes.length ? refillBoxes(me) : [];
      if (BoxList.length) me.push(S2C_NoticeSkyTowerBoxUpdate.create({ BoxList }));
    }
  });
}

export function newDay(me: Character): void {
  const treasure = getBoxState(me);
  // The client resets only the kinds that it is sent, so they are set to 0 instead of deleted.
  for (const kind of Object.keys(treasure.kinds)) treasure.kinds[Number(kind)] = 0;
  Object.assign(treasure, { own: 0, friends: 0, opened: [] });
  me.push(S2C_NoticeUpdateOpenBoxTimes.create(getOpenCounts(me)));
}

/** Returns a friend's boxes. Friends who are bots get new boxes every day. */
function boxesOf(friend: Character): SkyTowerBox[] {
  const { boxes } = getBoxState(friend), day = friend.getSaved('towerDay', () => ({ day: 0 }));
  refillBoxes(friend);
  if (!friend.isPlayer && day.day !== friend.world.day) for (const box of boxes) fillSlot(friend.world, box);
  day.day = friend.world.day;
  return boxes;
}
const getUnopenedBoxes = (me: Character, friend: Character) => boxesOf(friend).filter((box) => !box.IsOpen && !getBoxState(me).opened.includes(box.BoxId));

function getPrice(me: Character, { BoxType }: SkyTowerBox, way: number): Stack[] | null {
  if (way === PAY_WITH_KEYS) return [[ItemId.爬塔秘宝钥匙, BoxType]];
  const row = way === PAY_WITH_CRYSTALS ? GetOpenBoxWithDiamondTable().Get_boxType_times(BoxType, (getBoxState(me).kinds[BoxType] ?? 0) + 1)?.[0] : undefined;
  return row ? [[row.Consume, row.Count]] : null;
}

/** Pays for a box and gives its contents. Returns the contents, or an error code. */
function openBox(me: Character, box: SkyTowerBox, way: number, whose: 'own' | 'friends') {
  const treasure = getBoxState(me), { BoxType } = box, cost = getPrice(me, box, way);
  if (!cost) return ErrorCode.Err_Param;
  if (treasure[whose] >= getTowerSetting(whose === 'own' ? 'openSelfieBoxTimes' : 'openFriendBoxTimes')) return ErrorCode.Err_Max_Time;
  const paid = pay(me, cost);
  if (paid !== ErrorCode.Sucess) return paid;
  treasure[whose]++;
  treasure.kinds[BoxType] = (treasure.kinds[BoxType] ?? 0) + 1;
  me.push(S2C_NoticeUpdateOpenBoxTimes.create(getOpenCounts(me)));
  count(me, TaskConditionType.开启秘宝箱x次);
  const found = (GetSkyTowerBoxTable().Get_boxType(BoxType) ?? []).filter(({ Rate }) => me.world.random() * FULL_RATE < Rate);
  // Gold and candies are given as minutes of the player's idle income, so that a box stays worth its price.
  const worth = (item: number, count: number) => getIdleIncome(progress(me).CurBattleMaxLevelId, count * 60).find(({ id }) => id === item)?.num ?? count;
  return give(me, found.map(({ ItemID, Count: [least = 1, most = least] }): Stack => [ItemID, worth(ItemID, me.world.randomBetween(least, most))]));
}

export const handlers: Handlers = {
  C2S_GetSkyTowerBox(me) {
    if (!isTowerOpen(me)) return ErrorCode.Err_Nor_Open;
    refillBoxes(me);
    return { BoxList: getBoxState(me).boxes, ...getOpenCounts(me) };
  },
  C2S_GetFriendSkyTowerBox(me) {
    if (!isTowerOpen(me)) return ErrorCode.Err_Nor_Open;
    const friends = getSocialState(me).friends.flatMap((id) => me.world.character(id) ?? []).filter((who) => !who.isPlayer || isTowerOpen(who));
    return { BoxList: friends.map((who) => ({ FriendId: who.id, BoxList: getUnopenedBoxes(me, who) })).filter(({ BoxList }) => BoxList.length) };
  },
  C2S_UseSkyTowerBox(me, { BoxId, UseType, FriendId }) {
    const friend = FriendId && getSocialState(me).friends.includes(FriendId) ? me.world.character(FriendId) : null;
    const Box = (friend ? getUnopenedBoxes(me, friend) : FriendId ? [] : getBoxState(me).boxes).find((box) => box.BoxId === BoxId && !box.IsOpen);
    // The player's list of friends' boxes may be some minutes old, so the friend may have opened the box meanwhile.
    if (!Box) return friend ? ErrorCode.Err_Hangup_Box_Empty : ErrorCode.Err_Param;
    if (friend && !UseType) return ErrorCode.Err_Param;
    const BoxRewardList = UseType ? openBox(me, Box, UseType, friend ? 'friends' : 'own') : [];
    if (typeof BoxRewardList === 'number') return BoxRewardList;
    if (friend) getBoxState(me).opened.push(BoxId);
    else Object.assign(Box, { IsOpen: 1, BoxNextUpdateTime: me.world.second + getTowerSetting('boxRefreshTime') });
    return { Box, BoxRewardList };
  },
  C2S_UpdateSkyTowerBox(me, { BoxPosition }) {
    const Box = getBoxState(me).boxes.find((box) => box.BoxPosition === BoxPosition && box.IsOpen);
    if (!Box) return ErrorCode.Err_Param;
    const paid = pay(me, [[ItemId.水晶, getTowerSetting('skyTowerBoxUpdateCost')]]);
    return paid === ErrorCode.Sucess ? { Box: fillSlot(me.world, Box) } : paid;
  },
  C2S_OpenSkyTowerBoxPosition(me) {
    const { boxes } = getBoxState(me), place = GetBoxListUnlockTable().all()[boxes.length];
    if (!boxes.length || !place) return ErrorCode.Err_Param;
    const paid = pay(me, [[place.Consume, place.Count]]);
    if (paid !== ErrorCode.Sucess) return paid;
    boxes.push(fillSlot(me.world, SkyTowerBox.create({ BoxPosition: boxes.length + 1 })));
    me.push(S2C_NoticeSkyTowerBoxUpdate.create({ BoxList: boxes.slice(-1) }));
  },
};
