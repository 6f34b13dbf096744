import { type C2S_CatchPet, type C2S_StartCatchPet, S2C_CatchedPet, type S2C_CatchPet, S2C_SyncStartCatchPet, type Vertex3 } from '@proto';
import type { CatchRandomEventGroupConfig } from '@/config/index.ts';
import { getCatchChance, getTrueItem, isShiny } from '@/config/queries/items.ts';
import { getCatchEventInfo } from '@/config/queries/catching.ts';
import { getIdleIncome } from '@/config/queries/mainline.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { CatchEventType } from '@/data/enums.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, pay, type Stack, toStacks } from '../character/bag.ts';
import { recordCatch } from './caught-species.ts';
import { count } from '../character/tasks.ts';
import { addPet, newPet } from '../character/pets.ts';
import { progress } from '../character/progress.ts';
import type { Character } from '../character/character.ts';
import type { Room, RoomPet } from './room.ts';
import { type Seat, SEAT_TIMEOUT_MS } from './seat.ts';
import { countCatch } from './shiny.ts';

/** Values of `PetIndex` in a client's report when the ball didn't hit a pet. */
const HIT_GROUND = -1, HIT_GIFT_BOX = -2;
/** How long after a throw its hit can be reported. After a lost connection, the client throws the ball only when it has reconnected. */
const REPORT_TIMEOUT_MS = SEAT_TIMEOUT_MS + 9000;
/** Farthest target of a throw, in hundredths of a unit. Everything beyond lies outside the scene. */
const MAX_DISTANCE = 6000;
/** Chance that a ball opens the box that it hits. */
const BOX_CHANCE = 0.75;
const FULL_RATE = 10_000;

const takeBallFromBag = ({ who }: Seat, ball: number) => pay(who, [[ball, 1]]);

export function startThrow(room: Room, seat: Seat, { BallId, StartPoint, EndPoint }: C2S_StartCatchPet): number {
  const far = !EndPoint || Math.hypot(EndPoint.X, EndPoint.Y, EndPoint.Z) > MAX_DISTANCE;
  if (!seat.isCatching || far || BallId === ItemId.大师球 || !getCatchChance(FULL_RATE, BallId)) return ErrorCode.Err_Param;
  const paid = (room.kind.takeBall ?? takeBallFromBag)(seat, BallId);
  if (paid === ErrorCode.Sucess) registerThrow(room, seat, BallId, StartPoint, EndPoint);
  return paid;
}
/** Registers a throw and shows it to everybody else in the room. The thrower's client shows it by itself. */
export function registerThrow(room: Room, seat: Seat, BallId: number, StartPoint: Vertex3 | null, EndPoint: Vertex3): void {
  const now = room.world.now;
  seat.thrownBalls = seat.thrownBalls.filter((ball) => now - ball.at < REPORT_TIMEOUT_MS);
  seat.thrownBalls.push({ ball: BallId, at: now, target: { x: EndPoint.X / 100, z: EndPoint.Z / 100 } });
  room.broadcast(S2C_SyncStartCatchPet.create({ PlayerId: seat.who.id, BallId, StartPoint, EndPoint }), seat);
}

/** Handles a client's report of what a ball has hit. Returns the response, which says whether the ball has caught the pet or opened the box. */
export function handleHit(room: Room, seat: Seat, { BallId, PetIndex, BallIndex, EventTableId }: C2S_CatchPet): Partial<S2C_CatchPet> | number {
  const missed = { PetIndex, BallIndex, IsSucc: 0 };
  // The report doesn't say which ball it was: another one, still in the air, may hit a pet.
  if (PetIndex === HIT_GROUND) return missed;
  const thrown = seat.thrownBalls.filter(({ ball, at }) => ball === BallId && room.world.now - at < REPORT_TIMEOUT_MS);
  if (!thrown.length) return ErrorCode.Err_Param;
  const pet = room.pets.get(PetIndex), aimed = pet && thrown.find(({ target }) => room.isTrackNear(pet, target)), used = aimed ?? thrown[0];
  seat.thrownBalls = seat.thrownBalls.filter((ball) => ball !== used);
  if (PetIndex === HIT_GIFT_BOX) return { ...missed, ...openBox(room, seat, EventTableId) };
  if (!aimed) return missed;
  const { PetId, IsExcellencePet } = pet.info;
  const response = { ...missed, PetId, IsExcellencePet };
  return !room.kind.isImmune?.(pet, BallId) && room.world.random() < chanceOf(room, pet, BallId) ? { ...response, IsSucc: 1, ...catchPet(room, seat, pet, BallId) } : response;
}

/** Returns the chance that a ball catches a pet, including the bonus of running events. */
function chanceOf(room: Room, { wild }: RoomPet, ball: number): number {
  const lift = room.eventsOf(CatchEventType.捕捉概率up类).reduce((sum, row) => sum + (row.Param1.includes(ball) ? (row.Param2[0] ?? 0) : 0), 0);
  return getCatchChance(wild.chance + lift, ball);
}
const getBoxReward = ({ Param1, Param2 }: CatchRandomEventGroupConfig) => Param1.map((id, i): Stack => [id, Param2[i] ?? 1]);
/** Returns what a caught pet drops during an event: the catcher's idle income for the seconds that the event's row states, but only the items that it lists. */
const dropOf = ({ Param1, Param2: [seconds = 0] }: CatchRandomEventGroupConfig, who: Character) =>
  toStacks(getIdleIncome(progress(who).CurBattleMaxLevelId, seconds).filter(({ id }) => Param1.includes(id)));

/** Gives a caught pet to its catcher and notifies everybody else in the room. */
export function catchPet(room: Room, seat: Seat, pet: RoomPet, ball: number): Partial<S2C_CatchPet> {
  const { info: { PetIndex, PetId, IsExcellencePet } } = pet, { who } = seat, { kind } = room;
  const shared = kind.onCatch?.(room, seat, pet), ThisScore = kind.getPoints ? kind.getPoints(pet) * pointFactor(room, PetId) : 0;
  seat.score += ThisScore;
  if (!shared?.left) room.pets.delete(PetIndex);
  room.broadcast(S2C_CatchedPet.create({ CatchPetPlayerId: who.id, PetIndex, IsExcellencePet, ThisScore, CatchScore: seat.score, RemainCount: shared?.left }), seat);
  if (!seat.isPlayer) return { ThisScore };
  for (const row of room.eventsOf(CatchEventType.掉落类)) give(who, dropOf(row, who));
  if (kind.getPoints) return { ThisScore };
  count(who, TaskConditionType.野外成功捕捉x只精灵);
  if (shared) return { Reward: give(who, shared.instead) };
  const species = getTrueItem(PetId);
  addPet(who, newPet(room.world, species, { Shiny: isShiny(PetId) ? 1 : 0 }));
  recordCatch(who, room.map, species, ball);
  countCatch(room, species);
  return {};
}
/** Factor for a species' points while an event raises them. */
const pointFactor = (room: Room, species: number): number =>
  room.events.reduce((factor, { TableId, Param }) => (Param === species ? factor * (getCatchEventInfo(TableId)?.Param2[0] ?? 1) : factor), 1);

function openBox(room: Room, seat: Seat, table: number): Partial<S2C_CatchPet> {
  const row = getCatchEventInfo(table);
  if (row?.EventType !== CatchEventType.捕捉场景出宝箱 || !room.events.some((event) => event.TableId === table) || room.world.random() >= BOX_CHANCE) return {};
  room.events = room.events.filter((event) => event.TableId !== table);
  room.broadcast(S2C_CatchedPet.create({ CatchPetPlayerId: seat.who.id, PetIndex: HIT_GIFT_BOX, EventTableId: table }), seat);
  return { IsSucc: 1, Reward: seat.isPlayer ? give(seat.who, getBoxReward(row)) : [] };
}
