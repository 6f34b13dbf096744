/*
 * Sends players random events while they are online and carries out the options that they choose.
 * A timer calls `sendEvent`, which stores an event with an end time in the saved list and pushes
 * it to the client. The answer goes through `applyOption`: a string means that the option was
 * carried out and the event is used up, a number is an error code and leaves the event waiting.
 * Finished events add to a counter that unlocks a row of reward boxes, which begins again after
 * the last.
 */
import { EventData, S2C_MainBattleEventData, S2C_SendNewEventData } from '@proto';
import { GetEventAchieveAmountTable, GetMainBattleAllTypeEventTable, GetMainBattleEventTable, GetMapmonsterTable, type MainBattleEventConfig } from '@/config/index.ts';
import { arr2Cost, type CostEntry } from '@/config/queries/costs.ts';
import { getRarityId } from '@/config/queries/items.ts';
import { getMainLevel } from '@/config/queries/mainline.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { BattleSide } from '@/data/battle/codes.ts';
import { BattleType } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, pay, type Stack, toStacks } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import { createBattleTeam } from '../../battle/teams.ts';
import { createNpcTeam } from '../../battle/monsters.ts';
import { getAppearance, getPassersBy } from '../../people/people.ts';
import { getMainTeam } from '../../character/team.ts';
import { getWornEquipment } from '../../character/pets.ts';
import { progress } from '../../character/progress.ts';
import type { World } from '../../world.ts';
import { startBattle } from '../../battle/running-battles.ts';
import { setNumber } from '../../character/variables.ts';
import { count } from '../../character/tasks.ts';

const EventKind = { player: 2, fingers: 4, choice: 5, robber: 10, rival: 11 } as const;
/** What an option leads to. */
const Result = { nothing: 0, feed: 1, fingers: 2, gain: 5, lose: 6, fight: 7, quiz: 8 } as const;
const DONE_VARIABLE = PlayerVariableId.lj_事件累计完成;
const BOX_VARIABLE = PlayerVariableId.bx_宝箱id;

const getOpenEvents = (me: Character) => {
  const mine = me.getSaved('events', (): { list: EventData[] } => ({ list: [] }));
  // Expired events are dropped whenever the list is read. The filtered array becomes the saved
  // one, so callers can push to it or splice it directly, but an array from an earlier call is no
  // longer the saved list.
  mine.list = mine.list.filter((event) => event.EventEndTime > me.world.second);
  return mine.list;
};

/** Starts again with the first box, and with no finished events. */
function beginBoxes(me: Character): void {
  setNumber(me, BOX_VARIABLE, 1);
  setNumber(me, DONE_VARIABLE, 0);
}

export function load(me: Character): void {
  // A missing or zero number stands for box 1. If the table has no row for the saved box, the
  // player starts over instead of being stuck.
  if (!GetEventAchieveAmountTable().Get(me.state.numbers[BOX_VARIABLE] || 1)) beginBoxes(me);
  me.push(S2C_MainBattleEventData.create({ SendEventList: getOpenEvents(me) }));
}

export function start(world: World): void {
  const pause = ConfigHelper.getGlobalConfigNum('mainBattleEventSendCD');
  // The setting is in seconds and the timer takes milliseconds. Zero turns the random events off.
  if (pause) world.every(pause * 1000, () => world.online.forEach((me) => sendEvent(me)));
}

/** Whether one more event of this type may wait for the player. */
function canAddEvent(list: readonly EventData[], { EventType: kind }: MainBattleEventConfig): boolean {
  const waiting = list.filter((event) => GetMainBattleEventTable().Get(event.EventId)?.EventType === kind);
  // A type without a row of its own may wait only once.
  return waiting.length < (GetMainBattleAllTypeEventTable().Get(kind)?.ExistsMax ?? 1);
}

/** Sends the player an event, the given one or a random one, unless enough are waiting already. */
function sendEvent(me: Character, id = 0): void {
  const list = getOpenEvents(me);
  if (list.length >= ConfigHelper.getGlobalConfigNum('mainBattleEventMaxCount')) return;
  // A known id skips the limit per type, but not the total limit above. The default 0 is meant to
  // match no row and leads to the draw, where types that are full get weight 0.
  const row = GetMainBattleEventTable().Get(id) ?? me.world.draw(GetMainBattleEventTable().all(), (event) => (canAddEvent(list, event) ? event.Probability : 0));
  if (!row) return;
  const event = EventData.create({ InstanceEventId: Number(me.world.newId()), EventId: row.Id, EventEndTime: me.world.second + row.Duration });
  if (row.EventType === EventKind.player) event.Param = JSON.stringify(getAppearance(me.world.pick(getPassersBy(me))));
  // The opponent's hand is fixed now and kept in the event, because `beats` compares the player's
  // hand with it later.
  if (row.EventType === EventKind.fingers) event.Param = String(me.world.randomBetween(0, 2));
  list.push(event);
  me.push(S2C_SendNewEventData.create({ NewEventData: [event] }));
}

/** Items of an event. Each of its `Param` columns holds one item and its count; in some events only the column of the chosen option counts. */
function getEventItems(row: MainBattleEventConfig, option: number): Stack[] {
  const columns = [row.Param1, row.Param2, row.Param3];
  // Option 1 takes only `Param2`. An option outside the three columns gives an empty list, and so
  // no items.
  const chosen = row.EventType === EventKind.choice || row.EventType === EventKind.robber ? columns.slice(option, option + 1) : columns;
  return chosen.flatMap(([item, num]): Stack[] => (item && num ? [[item, num]] : []));
}

/** Rock, scissors, paper: each hand loses to the one before it. */
const beats = (hand: string, other: string) => /^[012]$/.test(hand) && Number(hand) === (Number(other) + 2) % 3;

/** Draws a wild pet of the team's current map, at least as rare as the food if there is one. */
function drawWildPet(me: Character, food = 0): Stack[] {
  // The map is the level id without its last two digits: level 1203 lies on map 12.
  const map = Math.floor(progress(me).CurHangupLevelId / 100);
  const wild = GetMapmonsterTable().Get_mapid(map) ?? [];
  // Pets or food without a known rarity count as 0, so without food the whole map qualifies. If
  // nothing is rare enough, the draw below falls back to all pets of the map.
  const picky = wild.filter((row) => (getRarityId(row.Monsterid) ?? 0) >= (getRarityId(food) ?? 0));
  const found = me.world.draw(picky.length ? picky : wild);
  return found ? [[found.Monsterid, 1]] : [];
}

/** Carries out an option. Returns the response's `Param`, or an error code. */
function applyOption(me: Character, event: EventData, row: MainBattleEventConfig, option: number, hand: string): string | number {
  const result = row.Result[option] ?? Result.nothing;
  const reward = (won: Stack[]) => JSON.stringify(give(me, won));
  const payCosts = (cost: CostEntry[] | undefined) => (cost ? pay(me, toStacks(cost)) : ErrorCode.Err_Config);
  switch (result) {
    case Result.gain: return reward(getEventItems(row, option));
    case Result.fingers: return reward(beats(hand, event.Param) ? getEventItems(row, option) : []);
    case Result.quiz: return reward(row.Param4.includes(option) ? getEventItems(row, option) : []);
    case Result.feed: {
      // Here `Param2` lists items and `Param3` their counts, unlike the item and count pairs that
      // `getEventItems` reads. Payment comes first, so a player who can't pay gets no pet.
      const paid = payCosts(arr2Cost(row.Param2, row.Param3));
      return paid === ErrorCode.Sucess ? reward(drawWildPet(me, row.Param2[0])) : paid;
    }
    case Result.lose: {
      const paid = pay(me, getEventItems(row, option));
      return paid === ErrorCode.Sucess ? '' : paid;
    }
    case Result.fight: {
      const level = getMainLevel(progress(me).CurHangupLevelId);
      if (!level) return ErrorCode.Err_Config;
      const npc = me.world.pick(level.NpcId);
      // A rival has the same pets as the player.
      const enemies = row.EventType === EventKind.rival
        ? createBattleTeam({ PlayerId: String(npc), PlayerName: row.Title }, getMainTeam(me), BattleSide.对方, (pet) => getWornEquipment(me, pet))
        : createNpcTeam(me.world, npc, row.Title);
      // The reward waits for the end of the battle, but the teams are returned at once. The event
      // is therefore used up when the fight starts, even if the player loses it.
      return JSON.stringify(startBattle(me, enemies, (won) => (won ? give(me, getEventItems(row, option)) : []), { type: BattleType.主线随机事件 }));
    }
    default: return '';
  }
}

export const handlers: Handlers = {
  C2S_TriggerEvent(me, { InstanceEventId, OptionIndex, Param }) {
    const list = getOpenEvents(me);
    const event = list.find((one) => one.InstanceEventId === InstanceEventId);
    const row = event && GetMainBattleEventTable().Get(event.EventId);
    if (!row) return ErrorCode.Err_Param;
    const param = applyOption(me, event, row, OptionIndex, Param);
    // Tests the type because an empty string is a success too. After an error the event stays in
    // the list and can be tried again until it expires.
    if (typeof param === 'number') return param;
    list.splice(list.indexOf(event), 1);
    // An option that leads to nothing removes the event without counting it.
    if (row.Result[OptionIndex]) {
      setNumber(me, DONE_VARIABLE, (me.state.numbers[DONE_VARIABLE] ?? 0) + 1);
      count(me, TaskConditionType.累计处理随机事件x次);
    }
    return { Param: param };
  },
  C2S_GetCompleteEventBox(me) {
    const boxes = GetEventAchieveAmountTable(), id = me.state.numbers[BOX_VARIABLE] || 1, box = boxes.Get(id);
    // The counter isn't reset between boxes, so the amounts are totals: with amounts of 5 and 10,
    // the second box needs five more events after the first.
    if (!box || (me.state.numbers[DONE_VARIABLE] ?? 0) < box.EventAchieveAmount) return ErrorCode.Err_NoComplete;
    // The box number changes before the reward is given, but `box` still holds the row that was
    // earned. After the last box, both numbers start again.
    if (boxes.Get(id + 1)) setNumber(me, BOX_VARIABLE, id + 1);
    else beginBoxes(me);
    return { ItemList: give(me, toStacks(arr2Cost(box.ItemID, box.ItemCount) ?? [])) };
  },
};

export const commands: Commands = {
  /** Sends the player an event: the given row of the event table, or a random one. */
  event: (me, id = 0) => sendEvent(me, Number(id)),
};
