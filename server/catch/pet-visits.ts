import { ExcellenceComeData } from '@proto';
import { GetCatchMapTable, GetExcellenceComeDateTable } from '@/config/index.ts';
import { CatchMapType } from '@/data/enums.ts';
import type { World } from '../world.ts';

/** `PetGroup` of the pets that visit at present. */
export const VISIT_GROUP = 1;
/** Number of visitors that can be caught on each map per day. */
const VISITORS_PER_MAP = 20;

/** Returns today's visits: rare pets, each on a map of its own. The first map is used last, because new players learn to catch there. */
export function getTodaysVisits(world: World): ExcellenceComeData[] {
  const saved = world.getSaved('visits', () => ({ day: 0, rooms: [] as ExcellenceComeData[] }));
  if (saved.day === world.day) return saved.rooms;
  saved.day = world.day;
  const weekday = new Date(world.now).getDay() || 7;
  const [first, ...others] = GetCatchMapTable().Get_mapType(CatchMapType.捕捉场景) ?? [], maps = first ? [...others, first] : [];
  const pets = (GetExcellenceComeDateTable().Get_petGroup(VISIT_GROUP) ?? []).filter((row) => row.ShowDate.includes(weekday));
  saved.rooms = pets.slice(0, maps.length).map(({ PetId }, i) => {
    const { Id: MapId, RoomMaxPlayerNum: PlayerMaxCount } = maps[i]!;
    return ExcellenceComeData.create({ MapId, PetId, PlayerMaxCount, RemainCount: VISITORS_PER_MAP });
  });
  return saved.rooms;
}
