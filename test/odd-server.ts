import { messageTypes, typeOf } from '@proto';
import type { WebSocket } from 'ws';
import { ErrorCode } from '@/net/error-code.ts';
import { createSeededRandom } from '../server/dice.ts';
import { Link } from '../server/link.ts';
import { IRREGULAR_RESPONSES } from '../server/module.ts';
import { load as sendActivities } from '../server/modules/activity/activities.ts';
import { load as sendEvents } from '../server/modules/mainline/events.ts';
import { load as sendPlayer } from '../server/modules/player/player.ts';
import { load as sendOffers } from '../server/modules/shop/offers.ts';
import { load as sendTasks } from '../server/modules/side/tasks.ts';
import { load as sendFriends } from '../server/modules/social/friends.ts';
import { load as sendMails } from '../server/modules/social/mail.ts';
import { Routes } from '../server/routes.ts';

type Fields = Record<string, any>;

const LATE_MS = 300, SLOW_MS = 700;
/** Id of all entries that only newer tables have. */
export const UNKNOWN_ID = 987_654;
const RESPONSES = new Set(messageTypes.filter(({ typeName }) => typeName.startsWith('C2S_')).map(({ typeName }) => (IRREGULAR_RESPONSES as Fields)[typeName] ?? typeName.replace('C2S_', 'S2C_')));
/** Messages about something that happens. If they came twice, it would happen twice. All others say how things are now. */
const EVENTS = /^Key$|Round|BattleTeam$|NextBattle|Success|PushGiftSend|LevelUp|CatchRoom|Catched|Sync(Start|Use|ChangeFriend)|CompareFight|Countdown|CatchEnd|Settle|OfflineFix/;
/** Requests that raise pets or use items. Their windows read the pet and the bag when the response arrives, so these changes must come first. */
const ORDERED_REQUESTS = /^C2S_(Pet|Equip|Upgrade|Awake|Add(Bag|Skill)|ChangePet|Decompose|DeleteItem|ExchangeItem|ItemNew|Learn|Merge|Piece|ReleasePet|ResetPet|Use(Item|Feat))/;
/** Messages with lists whose order means nothing. */
const UNSORTED_LISTS = /^S2C_(PetList|ItemList|VariableList|Task_Info|AllFriendData|MailList|PushGiftList|LotteryInfo|ResponseWaresList|BackActCommStatusList|RedPoint_List|MainBattleEventData|GetPlantation|GetTreasureHunt|GetSkyTowerBox|GetHelpPet|GetTeamUpBattleAllTeam|SendAllMapPetCatchStatus)$/;
/** Fields that contain the id of a table row, and those that contain an id of the entry's own. */
const TABLE_IDS = /^(Id|(Item|Config|Event|Shop|Wares|Push|MailConfig|TreasureCfg|Table|Map|Pet)Id|(Act|Task|Shop)?Type|GymGuid)$/, OWN_IDS = /^(Guid|MailId|InstanceEventId|PetIndex|TreasureGuid)$/;

let random: () => number;
const isRecord = (value: unknown): value is Fields => !!value && typeof value === 'object' && !Array.isArray(value);
const copy = (record: Fields, change: (value: any, key: string) => unknown): Fields => typeOf(record)!.create(Object.fromEntries(Object.entries(record).map(([key, value]) => [key, change(value, key)])));

function addUnknown(list: Fields[]): Fields[] {
  const last = list.at(-1), id = isRecord(last) && Object.keys(last).find((key) => TABLE_IDS.test(key) && (typeof last[key] === 'number' || key === 'WaresId'));
  if (!id) return list;
  const entry = copy(last, (value, key) => (key !== id && !OWN_IDS.test(key) ? value : typeof value === 'string' ? String(UNKNOWN_ID) : UNKNOWN_ID));
  return random() < 0.5 ? [entry, ...list] : [...list, entry];
}
/** Removes unknown pets from the teams of a request: players may choose them, but the sample server doesn't have them. */
const withoutUnknown = (value: unknown): unknown =>
  Array.isArray(value) ? value.filter((one) => one !== String(UNKNOWN_ID)).map(withoutUnknown) : isRecord(value) ? copy(value, withoutUnknown) : value;
/** Changes the fields of a message, and of all records in it. */
const changeFields = (message: Fields, change: (value: unknown, key: string) => unknown): Fields =>
  copy(message, (value, key) => (Array.isArray(value) ? value.map((one) => (isRecord(one) ? changeFields(one, change) : one)) : isRecord(value) ? changeFields(value, change) : change(value, key)));

/** What other servers do differently. Each habit returns the messages that are sent instead of the given one. */
const changes: Record<string, (message: Fields, name: string) => Fields[]> = {
  /** Lists come in several messages. */
  split: (message, name) => (/^S2C_(ItemList|PetList|Task_Info|SendNewEventData)$/.test(name) ? Object.values(message)[0].map((one: Fields) => copy(message, () => [one])) : [message]),
  /** Lists contain an entry that only newer tables have. */
  newer: (message, name) => [EVENTS.test(name) ? message : copy(message, (value) => (Array.isArray(value) ? addUnknown(value) : value))],
  /** The rank of players who have none is -1, and the id of equipment that a pet doesn't wear is "0". */
  none: (message) => [changeFields(message, (value, key) => (value === 0 && key.endsWith('Rank') ? -1 : value === '' && /^(UsePetId|(Shiny)?EquipGuid|EquipStone)$/.test(key) ? '0' : value))],
  /** Players have neither a portrait nor a frame around it. */
  plain: (message) => [changeFields(message, (value, key) => (/^(Player)?Icon$/.test(key) ? '' : key === 'HeadBorderId' ? 0 : value))],
  /** Nothing is refreshed by itself, and offers never end. */
  endless: (message) => [changeFields(message, (value, key) => (/^(?!Box)\w*(Next\w*|Refresh|PushEffect)Time$/.test(key) ? 0 : value))],
  /** Lists are sorted differently. */
  order: (message, name) => [UNSORTED_LISTS.test(name) ? copy(message, (value) => (Array.isArray(value) ? value.toReversed() : value)) : message],
  /** Each change is sent twice. */
  twice: (message, name) => (RESPONSES.has(name) || EVENTS.test(name) ? [message] : [message, message]),
  /** Requests for whose response the client doesn't wait get none. */
  silent: (message, name) => (/^S2C_(DeleteItem|ClearChatHistoryNew|LeaveWaitingRoom|PlayerMoveInCatchRoom)$/.test(name) ? [] : [message]),
  /** The server's clock is a second ahead or behind. */
  clock: (message, name) => [name === 'S2C_SyncGameTime' ? copy(message, (value, key) => (key === 'GameTime' ? value + (random() < 0.5 ? 1000 : -1000) : value)) : message],
};
/**
 * `late`: changes follow the response, instead of coming before it. `again`: now and then the player's data is sent again.
 * Two more are used only by name: `slow`: requests take most of a second to arrive. `refuse`, for the monkey: now and then a request is refused.
 */
export const HABITS = [...Object.keys(changes), 'late', 'again'];

/** Gives the sample server the habits of other game servers, to find out whether the client relies on its own. Returns a function that ends this. */
export function makeOdd(habits: readonly string[] = HABITS, seed = 1): () => void {
  const { push, send } = Link.prototype, { receive } = Link.prototype as any, { handle } = Routes.prototype, delayed = new Map<Link, (() => void)[]>();
  const change = (message: object): Fields[] => {
    // A copy, because the server goes on changing its records, and because not all of them have the type that `copy` needs.
    const type = typeOf(message)!, sent: Fields[] = [type.decode(type.encode(message))];
    return habits.reduce((all, habit) => all.flatMap((one) => changes[habit]?.(one, type.typeName) ?? [one]), sent);
  };
  const flush = (link: Link) => {
    for (const run of delayed.get(link)?.splice(0) ?? []) run();
  };
  /** Whether the server is handling a request whose changes may follow the response. */
  let isChanging = false;
  random = createSeededRandom(seed);

  Routes.prototype.handle = function (link, name, request) {
    const me = link.character;
    flush(link);
    if (me && habits.includes('refuse') && random() < 0.1) return ErrorCode.Err_db_Fail;
    isChanging = !!me && habits.includes('late') && !ORDERED_REQUESTS.test(name);
    const reply = handle.call(this, link, name, withoutUnknown(request) as object);
    if (me && habits.includes('again') && random() < 0.1) {
      for (const sendList of [sendPlayer, sendActivities, sendEvents, sendOffers, sendTasks, sendFriends, sendMails]) sendList(me);
    }
    isChanging = false;
    return reply;
  };
  Link.prototype.push = function (message) {
    const sent = change(message), { character } = this, isResponse = RESPONSES.has(typeOf(message)!.typeName);
    if (!isChanging || isResponse) {
      // Changes keep their order: an older list must not replace a newer one.
      if (!isResponse) flush(this);
      return sent.forEach((one) => push.call(this, one));
    }
    if (!delayed.has(this)) delayed.set(this, []);
    delayed.get(this)!.push(...sent.map((one) => () => push.call(character?.link ?? this, one)));
    setTimeout(flush, LATE_MS, this);
  };
  Link.prototype.send = function (message, encoded) {
    if (encoded) send.call(this, message, encoded);
    else for (const one of change(message)) send.call(this, one);
  };
  if (habits.includes('slow')) {
    Object.assign(Link.prototype, {
      receive(this: { socket: WebSocket }, ...frame: unknown[]) {
        setTimeout(() => this.socket.readyState === this.socket.OPEN && receive.apply(this, frame), SLOW_MS);
      },
    });
  }
  return () => {
    Object.assign(Link.prototype, { push, send, receive });
    Object.assign(Routes.prototype, { handle });
  };
}
