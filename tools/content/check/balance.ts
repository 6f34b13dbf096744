import { strengthOf } from '../../../content/tables/modes/monsters.ts';
import type { TableFile } from '../tables/file.ts';

type Tables = Map<string, TableFile>;
type Row = TableFile['_Datas'][string];

/** After the first `LEARNING_LEVELS` levels, how many times stronger a boss may be than the one before. */
const MAX_STRENGTH_RISE = 1.25;
const LEARNING_LEVELS = 10;
/** Items that no player can own: windows show them in place of any fragment. */
const EXAMPLE_ITEM_IDS = [301207];
const FIRST_PICTURE_ID = 800_000;
const CRYSTAL_ID = 2;
/** `CERTAIN_REWARD`: reward condition of packs that give all their items. `CUSTOM_PACK_TYPE`: type of the activity in which buyers pick the items of a pack. */
const CERTAIN_REWARD = 2, CUSTOM_PACK_TYPE = 56;

/** Finds faults that spoil the game, although the tables are valid. */
export const checkBalance = (tables: Tables): string[] => [...checkBosses(tables), ...checkSources(tables), ...checkSkills(tables), ...checkPacks(tables)];

const rowsOf = (tables: Tables, name: string): Row[] => Object.values(tables.get(name)?._Datas ?? {});

function checkBosses(tables: Tables): string[] {
  const levels = rowsOf(tables, 'mainLevel').map((level) => ({
    place: Number(level.Id),
    name: String(level.MapName),
    strength: strengthOf(rowsOf(tables, 'mainMonstersBoss').filter((monster) => monster.BossID === level.BossId)),
  }));
  return levels.slice(1).flatMap(({ place, name, strength }, i) => {
    const rise = strength / levels[i]!.strength;
    if (rise < 1) return [`the boss of ${name} is weaker than the boss of the level before`];
    return place > LEARNING_LEVELS && rise > MAX_STRENGTH_RISE ? [`the boss of ${name} is ${Math.round((rise - 1) * 100)}% stronger than the boss of the level before; at most ${Math.round((MAX_STRENGTH_RISE - 1) * 100)}% is allowed`] : [];
  });
}

/**
 * Checks prices, in crystals:
 * - A pack in a shop must not cost more than the items in it.
 * - If buyers pick the items of a pack themselves, no item may be worth far less than the others.
 * - A personal offer must return the percentage that it promises.
 */
function checkPacks(tables: Tables): string[] {
  const goods = rowsOf(tables, 'kivamart').filter(({ Buytype }) => (Buytype as number[])[0] === CRYSTAL_ID).map((row) => ({ id: Number(row.Itemid), price: (row.Buynum as number[])[0]! / Number(row.Itemnum) }));
  const worth = (id: number, count: number) => count * Math.min(...goods.filter((one) => one.id === id).map(({ price }) => price)), name = (id: number) => String(tables.get('item')?._Datas[String(id)]?.Name);
  /** Returns the percentage of its price that an offer gives back. One yuan buys ten crystals. Offers with an item that no shop sells for crystals always pass. */
  const returned = ({ Wares_id, Gift_item, Gift_num }: Row) => {
    const paid = 10 * Number(rowsOf(tables, 'tovani_recharge').find((ware) => ware.Wares_id === Wares_id)?.Rmb);
    return (100 / paid) * (Gift_item as number[]).reduce((sum, id, i) => sum + (id === CRYSTAL_ID ? 1 : worth(id, 1)) * (Gift_num as number[])[i]!, 0);
  };
  const certain = rowsOf(tables, 'drop').filter(({ RewardCondition }) => RewardCondition === CERTAIN_REWARD);
  return [
    ...goods.flatMap(({ id, price }) => {
      const inside = certain.filter(({ Order }) => Order === id).map((row) => worth(Number(row.ItemId), Number(row.DropCount))).filter(Number.isFinite);
      return inside.length && inside.reduce((sum, one) => sum + one) < price ? [`${name(id)} costs more than the items in it`] : [];
    }),
    ...rowsOf(tables, 'activity_gift').filter(({ Type }) => Type === CUSTOM_PACK_TYPE).flatMap(({ Item, Num }) => {
      const values = (Item as number[]).map((id, i) => ({ id, value: worth(id, (Num as number[])[i]!) })).filter(({ value }) => Number.isFinite(value));
      return values.filter(({ value }) => value < Math.max(...values.map((one) => one.value)) / 3).map(({ id }) => `${name(id)} is worth far less than the other items that buyers can pick for the same pack`);
    }),
    ...rowsOf(tables, 'gift_push').filter((offer) => returned(offer) < Number(offer.Image)).map((offer) => `offer ${offer.Id} returns ${Math.round(returned(offer))}%, not ${offer.Image}%`),
  ];
}

/** Each skill must belong to a pet, and open at an awakening level that the pet can reach. */
function checkSkills(tables: Tables): string[] {
  const learners = rowsOf(tables, 'petskill');
  const known = new Set(learners.flatMap((row) => [row.Skill, row.Move].flat().map(Number)));
  const last = ({ Id }: Row) => Number(tables.get('petAwakeDefault')?._Datas[String(tables.get('pet')?._Datas[String(Id)]?.Petrarity)]?.AwakeLimited);
  return [
    ...rowsOf(tables, 'skill').filter(({ Id }) => !known.has(Number(Id))).map(({ Name }) => `no pet can learn ${Name}`),
    ...learners.filter((row) => Math.max(...(row.Skill_lv as number[])) > last(row)).map(({ Name }) => `${Name} has a skill that needs a higher awake level than this pet can reach`),
  ];
}

/**
 * Each item needs a row in the table `direct`, which lists the ways to it. The rows
 * come from the tables that give items, so an item without a row can't be obtained.
 */
function checkSources(tables: Tables): string[] {
  const ways = tables.get('direct')?._Datas ?? {};
  const forms = new Set(rowsOf(tables, 'petevolution').flatMap((row) => (row.Megaevolution ? [row.Id] : [])));
  return rowsOf(tables, 'item')
    .filter(({ Id, True_item }) => !True_item && Number(Id) < FIRST_PICTURE_ID && !EXAMPLE_ITEM_IDS.includes(Number(Id)) && !forms.has(Id) && !ways[String(Id)])
    .map(({ Id, Name }) => `players can't get the item ${Id} (${Name}) anywhere`);
}
