import { CatchRandomEvent, S2C_BallUpLevel, Vertex3 } from '@proto';
import { GetCatchRandomEventGroupTable } from '@/config/index.ts';
import { CatchEventType } from '@/data/enums.ts';
import type { Room } from './room.ts';

/** `EVENT_INTERVAL_SECONDS`: seconds between two random events. `MAX_CONCURRENT_EVENTS`: most events at the same time. */
const EVENT_INTERVAL_SECONDS = 25;
const MAX_CONCURRENT_EVENTS = 3;
/** First row in which boxes appear: further back, trees would hide them. */
const FIRST_BOX_ROW = 5;
const POINTS_EVENT = CatchEventType.捕虫加分事件;

/**
 * Lets random events happen: boxes appear, balls get better, pets drop items. A new room starts without events,
 * because otherwise players could get a box each time by leaving and entering again.
 */
export function startRandomEvents(room: Room): () => void {
  const { world, field, kind } = room;
  const rows = GetCatchRandomEventGroupTable().all().filter((row) => row.EventType !== POINTS_EVENT || kind.getPoints);
  const places = field.open.filter((cell) => cell.y >= FIRST_BOX_ROW);
  const startEvent = (row: (typeof rows)[number]) => {
    const { x: X, y: Z } = world.pick(places);
    // `Track` is the cell of a box. `Param` is the species that brings extra points.
    const Param = row.EventType === POINTS_EVENT ? (world.draw([...room.pets.values()])?.info.PetId ?? 0) : 0;
    room.addEvent(CatchRandomEvent.create({ TableId: row.Id, EventEndTime: world.second + row.EventKeepTime, Track: Vertex3.create({ X, Z }), Param }));
    for (const ball of room.boostedBalls) room.broadcast(S2C_BallUpLevel.create({ UpInfo: { BallId: ball, UpLevel: 1 } }));
  };
  let next = world.second + EVENT_INTERVAL_SECONDS;
  return () => {
    const boostedBefore = room.boostedBalls;
    room.events = room.events.filter((event) => event.EventEndTime > world.second);
    const boostedNow = room.boostedBalls;
    for (const ball of boostedBefore) if (!boostedNow.includes(ball)) room.broadcast(S2C_BallUpLevel.create({ UpInfo: { BallId: ball, UpLevel: 0 } }));
    if (world.second < next) return;
    next = world.second + EVENT_INTERVAL_SECONDS;
    const free = rows.filter((row) => !room.events.some((event) => event.TableId === row.Id));
    const row = world.draw(free, ({ EventProbability }) => EventProbability);
    if (row && room.events.length < MAX_CONCURRENT_EVENTS) startEvent(row);
  };
}
