import { EventData, S2C_MainBattleEventData, S2C_SendNewEventData } from '@proto';
import { GetEventAchieveAmountTable, GetMainBattleAllTypeEventTable, GetMainBattleEventTable, GetMapmonsterTable, type MainBattleEventConfig } from '@/config/index.ts';
import { arr2Cost, type CostEntry } from '@/config/queries/costs.ts';
import { getRarityId } from '@/config/queries/items.ts';
import { getMainLevel } from '@/config/queries/mainline.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { BattleSide } from '@/data/battle/kinds.ts';
import { BattleType } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, pay, type Stack, stacks } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import { battleTeam } from '../../battle/teams.ts';
import { npcTeam } from '../../battle/monsters.ts';
import { appearance, passersBy } from '../../people/people.ts';
import { team } from '../../character/team.ts';
import { wornBy } from '../../character/pets.ts';
import { progress } from '../../character/progress.ts';
import type { World } from '../../world.ts';
import { startBattle } from '../../battle/running.ts';
import { setNumber } from '../../character/variables.ts';
import { count } from '../../character/tasks.ts';

const Kind = { player: 2, fingers: 4, choice: 5, robber: 10, rival: 11 } as const;
/** What an option leads to. */
const Result = { nothing: 0, feed: 1, fingers: 2, gain: 5, lose: 6, fight: 7, quiz: 8 } as const;
const DONE = PlayerVariableId.lj_事件累计完成;
const BOX = PlayerVariableId.bx_宝箱id;

const open = (me: Character) => {
  const mine = me.part('events', (): { list: EventData[] } => ({ list: [] }));
  mine.list = mine.list.filter((event) => event.EventEndTime > me.world.second);
  return mine.list;
};

/** Starts again with the first box, and with no finished events. */
function beginBoxes(me: Character): void {
  setNumber(me, BOX, 1);
  setNumber(me, DONE, 0);
}

export function load(me: Character): void {
  if (!GetEventAchieveAmountTable().Get(me.state.numbers[BOX] || 1)) beginBoxes(me);
  me.push(S2C_MainBattleEventData.create({ SendEventList: open(me) }));
}

export function start(world: World): void {
  const pause = ConfigHelper.getGlobalConfigNum('mainBattleEventSendCD');
  if (pause) world.every(pause * 1000, () => world.online.forEach((me) => meet(me)));
}

/** Whether one more event of this type may wait for the player. */
function hasRoom(list: readonly EventData[], { EventType: kind }: MainBattleEventConfig): boolean {
  const waiting = list.filter((event) => GetMainBattleEventTable().Get(event.EventId)?.EventType === kind);
  return waiting.length < (GetMainBattleAllTypeEventTable().Get(kind)?.ExistsMax ?? 1);
}

/** Sends the player an event, the given one or a random one, unless enough are waiting already. */
function meet(me: Character, id = 0): void {
  const list = open(me);
  if (list.length >= ConfigHelper.getGlobalConfigNum('mainBattleEventMaxCount')) return;
  const row = GetMainBattleEventTable().Get(id) ?? me.world.draw(GetMainBattleEventTable().all(), (event) => (hasRoom(list, event) ? event.Probability : 0));
  if (!row) return;
  const event = EventData.create({ InstanceEventId: Number(me.world.newId()), EventId: row.Id, EventEndTime: me.world.second + row.Duration });
  if (row.EventType === Kind.player) event.Param = JSON.stringify(appearance(me.world.pick(passersBy(me))));
  if (row.EventType === Kind.fingers) event.Param = String(me.world.between(0, 2));
  list.push(event);
  me.push(S2C_SendNewEventData.create({ NewEventData: [event] }));
}

/** Items of an event. Each of its `Param` columns holds one item and its count; in some events only the column of the chosen option counts. */
function gains(row: MainBattleEventConfig, option: number): Stack[] {
  const columns = [row.Param1, row.Param2, row.Param3];
  const chosen = row.EventType === Kind.choice || row.EventType === Kind.robber ? columns.slice(option, option + 1) : columns;
  return chosen.flatMap(([item, num]): Stack[] => (item && num ? [[item, num]] : []));
}

/** Rock, scissors, paper: each hand loses to the one before it. */
const beats = (hand: string, other: string) => /^[012]$/.test(hand) && Number(hand) === (Number(other) + 2) % 3;

/** Draws a wild pet of the team's current map, at least as rare as the food if there is one. */
function friend(me: Character, food = 0): Stack[] {
  const map = Math.floor(progress(me).CurHangupLevelId / 100);
  const wild = GetMapmonsterTable().Get_mapid(map) ?? [];
  const picky = wild.filter((row) => (getRarityId(row.Monsterid) ?? 0) >= (getRarityId(food) ?? 0));
  const found = me.world.draw(picky.length ? picky : wild);
  return found ? [[found.Monsterid, 1]] : [];
}

/** Carries out an option. Returns the response's `Param`, or an error code. */
function choose(me: Character, event: EventData, row: MainBattleEventConfig, option: number, hand: string): string | number {
  const result = row.Result[option] ?? Result.nothing;
  const reward = (won: Stack[]) => JSON.stringify(give(me, won));
  const price = (cost: CostEntry[] | undefined) => (cost ? pay(me, stacks(cost)) : ErrorCode.Err_Config);
  switch (result) {
    case Result.gain: return reward(gains(row, option));
    case Result.fingers: return reward(beats(hand, event.Param) ? gains(row, option) : []);
    case Result.quiz: return reward(row.Param4.includes(option) ? gains(row, option) : []);
    case Result.feed: {
      const paid = price(arr2Cost(row.Param2, row.Param3));
      return paid === ErrorCode.Sucess ? reward(friend(me, row.Param2[0])) : paid;
    }
    case Result.lose: {
      const paid = pay(me, gains(row, option));
      return paid === ErrorCode.Sucess ? '' : paid;
    }
    case Result.fight: {
      const level = getMainLevel(progress(me).CurHangupLevelId);
      if (!level) return ErrorCode.Err_Config;
      const npc = me.world.pick(level.NpcId);
      // A rival has the same pets as the player.
      const enemies = row.EventType === Kind.rival
        ? battleTeam({ PlayerId: String(npc), PlayerName: row.Title }, team(me), BattleSide.对方, (pet) => wornBy(me, pet))
        : npcTeam(me.world, npc, row.Title);
      return JSON.stringify(startBattle(me, enemies, (won) => (won ? give(me, gains(row, option)) : []), { type: BattleType.主线随机事件 }));
    }
    default: return '';
  }
}

export const handlers: Handlers = {
  C2S_TriggerEvent(me, { InstanceEventId, OptionIndex, Param }) {
    const list = open(me);
    const event = list.find((one) => one.InstanceEventId === InstanceEventId);
    const row = event && GetMainBattleEventTable().Get(event.EventId);
    if (!row) return ErrorCode.Err_Param;
    const answer = choose(me, event, row, OptionIndex, Param);
    if (typeof answer === 'number') return answer;
    list.splice(list.indexOf(event), 1);
    if (row.Result[OptionIndex]) {
      setNumber(me, DONE, (me.state.numbers[DONE] ?? 0) + 1);
      count(me, TaskConditionType.累计处理随机事件x次);
    }
    return { Param: answer };
  },
  C2S_GetCompleteEventBox(me) {
    const boxes = GetEventAchieveAmountTable(), id = me.state.numbers[BOX] || 1, box = boxes.Get(id);
    if (!box || (me.state.numbers[DONE] ?? 0) < box.EventAchieveAmount) return ErrorCode.Err_NoComplete;
    if (boxes.Get(id + 1)) setNumber(me, BOX, id + 1);
    else beginBoxes(me);
    return { ItemList: give(me, stacks(arr2Cost(box.ItemID, box.ItemCount) ?? [])) };
  },
};

export const commands: Commands = {
  /** Sends the player an event: the given row of the event table, or a random one. */
  event: (me, id = 0) => meet(me, Number(id)),
};
