import { strengthOf } from '../../../content/tables/modes/monsters.ts';
import type { TableFile } from '../tables/file.ts';

type Tables = Map<string, TableFile>;
type Row = TableFile['_Datas'][string];

/** Behind the first map no boss may be more than so much stronger than the one before. */
const STEEPEST = 1.25;
const LEARNING = 10;
/** Windows show it in place of any fragment; nobody can own one. */
const EXAMPLES = [301207];
const FIRST_PICTURE = 800_000;

/** What would spoil the game although all tables fit together. */
export const checkBalance = (tables: Tables): string[] => [...bosses(tables), ...sources(tables), ...skills(tables)];

const rowsOf = (tables: Tables, name: string): Row[] => Object.values(tables.get(name)?._Datas ?? {});

function bosses(tables: Tables): string[] {
  const levels = rowsOf(tables, 'mainLevel').map((level) => ({
    place: Number(level.Id),
    name: String(level.MapName),
    strength: strengthOf(rowsOf(tables, 'mainMonstersBoss').filter((monster) => monster.BossID === level.BossId)),
  }));
  return levels.slice(1).flatMap(({ place, name, strength }, i) => {
    const rise = strength / levels[i]!.strength;
    if (rise < 1) return [`the boss of ${name} is weaker than the one before`];
    return place > LEARNING && rise > STEEPEST ? [`the boss of ${name} is ${Math.round((rise - 1) * 100)}% stronger than the one before`] : [];
  });
}

/** Every skill is somebody's, and opens before he can't awaken any further. */
function skills(tables: Tables): string[] {
  const learners = rowsOf(tables, 'petskill');
  const known = new Set(learners.flatMap((row) => [row.Skill, row.Move].flat().map(Number)));
  const last = ({ Id }: Row) => Number(tables.get('petAwakeDefault')?._Datas[String(tables.get('pet')?._Datas[String(Id)]?.Petrarity)]?.AwakeLimited);
  return [
    ...rowsOf(tables, 'skill').filter(({ Id }) => !known.has(Number(Id))).map(({ Name }) => `no pet can learn ${Name}`),
    ...learners.filter((row) => Math.max(...(row.Skill_lv as number[])) > last(row)).map(({ Name }) => `${Name} has a skill that never opens`),
  ];
}

/** The ways to an item are worked out from the tables that give it: an item without one can't be had. */
function sources(tables: Tables): string[] {
  const ways = tables.get('direct')?._Datas ?? {};
  const forms = new Set(rowsOf(tables, 'petevolution').flatMap((row) => (row.Megaevolution ? [row.Id] : [])));
  return rowsOf(tables, 'item')
    .filter(({ Id, True_item }) => !True_item && Number(Id) < FIRST_PICTURE && !EXAMPLES.includes(Number(Id)) && !forms.has(Id) && !ways[String(Id)])
    .map(({ Id, Name }) => `nothing gives the item ${Id} (${Name})`);
}
