/*
 * Checks that the data tables fit together: ids that one table names exist in another, lists of
 * items and counts are equally long, ids have no gaps, and there are rows for the levels that can
 * be reached. `checkTables` passes the main tables to five independent checks and joins their
 * messages; an empty list means that all is well. The checks read cells through `rowsOf`, `idsOf`
 * and `getColumnValues`, which treat an absent table as an empty one. None of them changes a
 * table.
 */
import { readSchema } from '../../tables/schema.ts';
import type { TableFile } from '../tables/file.ts';

/** After "=": columns whose values must exist in the table before "=", as ids of its rows or, with "table.Column", as values of that column. */
const REFERENCES = `
item = kivamart.Itemid kivamart.Buytype merge.Id merge.Consumeid exchange.ItemID exchange.CurrencyID direct.Item_id drop.Order drop.ItemId
  kivarondrop.Order kivarondrop.ItemId gashapon.ItemId exgashapon.ItemId getgashapon.Reduceitemid shopconfig.Currencyid shopconfig.Consumeid
  equipment.Id lvup_consumed.Id skill.Studmid pet.Id pet.Pieceid item.True_item item.Icon petevolution.Megaevolution petMixRate.ItemID
  rename.Renameitemtype petBagExtend.ItemID pvpRefreshCost.ItemID legionRefreshCost.ItemID teamUpRefreshCost.ItemID skyTower.HangupKeyId
  boxListUnlock.Consume openBoxWithDiamond.Consume plantationGroundUnlock.Consume completeTasksWithDiamonds.CostItemID treasureTasks.RewardItemID
  catchEventRewardsPool.Itemid Kivadex.Item_id ballMart.BallId ballExchange.ConsumedID ballExchange.ExchangeID avatar.Avatarid
pet = petinit.Id petevolution.Id petevolution.Yet_id petevolution.Evolution_id petevolution.Evolution_branch petevolution.Mega_evolution
  petskill.Id petdirection.Petid Kivadex.Item_id equipment.Equippetid mainMonsters.Petid mainMonstersBoss.Petid skyTower.ShowPetId
  skyTowerMonsters.PetId normalPetGroup.Monsterid mapmonster.Monsterid legendPetGroup.PetId kivaronPool.Monsterid excellenceComeDate.PetId
  avatar.Kivaronid
petinit = pet.Id
petskill = pet.Id
petevolution = pet.Id
petdirection.Petid = pet.Id
pettype = pet.Pettype skill.Type
petrarity = pet.Petrarity
features = pet.Features
ability = pet.Features features.Id
skill = petskill.Skill petskill.Move mainMonsters.Skill_list mainMonsters.Skill_list2 mainMonstersBoss.Skill_list skyTowerMonsters.Skill_list
result.Result_id = skill.Result_id ability.Result_id
equipment = lvup_consumed.Id skyTowerMonsters.Equip
mainLevel.LevelId = mainMap.MapLevelIdList
mainNpc.NpcId = mainLevel.NpcId mainLevel.BossId
mainMonsters.MonsterGroupID = gymCoordinates.MonsterGroupID lumboTreasure.MonsterIDGroup
mainMap.MapId = mapmonster.Mapid
catchMap = mapmonster.Mapid mainMap.MapId
catchMap.Group = normalPetGroup.Group legendPetGroup.Group
npc = mainNpc.NpcResId gymCoordinates.LeaderID
npcdirection.Resid = npc.Npcmapres
gymMaps = gymCoordinates.MapID gymMaps.TaskSort
task = task.Recievepar gymCoordinates.Param1
shopconfig = kivamart.Shoptype
btnlimit.BtnName = shopconfig.Btn_limit
newguide.Guideid = guidetype.Guideid task.Url
gashaponlucky.Typeid = gashapon.Order getgashapon.Type
mainBattleAllTypeEvent = mainBattleEvent.EventType
ClientTip.Key = equipment.N_id
Kivadex_type.Sub_type = Kivadex.Sub_type Kivadex_reward.Sub_type kivaron_Reward.Sub_type
`;

/** Tables whose ids must have no gaps, because the code loops over them from 1 to the number of rows. */
const GAPLESS_TABLES =
  'randname skyTower expeditionWar expeditionRewards boxListUnlock pvpRefreshCost legionRefreshCost teamUpRefreshCost teamTreasure assistKivaronRewards plantationGroundUnlock petBagExtend fast_fight_reward vipdesc mainLevel playerExp petexperience';

type Tables = Map<string, TableFile>;
type Row = TableFile['_Datas'][string];

/** Finds invalid references and missing rows, one line each. */
export function checkTables(files: Tables): string[] {
  // Tables in subfolders, such as `copy_right/completeTasksWithDiamonds`, have a slash in their
  // name and are left out here.
  const main = new Map([...files].filter(([name]) => !name.includes('/')));
  return [...checkReferences(main), ...checkItemCounts(main), ...checkGaps(main), ...checkCurves(main), ...checkDescriptions(main)];
}

const rowsOf = (tables: Tables, name: string): Row[] => Object.values(tables.get(name)?._Datas ?? {});
/**
 * Ids are object keys and therefore texts, so a number from a cell must go through `String` before
 * it is looked up.
 */
const idsOf = (tables: Tables, name: string): Set<string> => new Set(Object.keys(tables.get(name)?._Datas ?? {}));

/** Returns all values of a column, with lists flattened. 0 and the empty text are left out, because they refer to nothing. */
function getColumnValues(tables: Tables, place: string): { row: string; value: string }[] {
  // `place` has the form `table.Column`. A single value and a list are treated alike, and each
  // value keeps the id of its row for the message.
  const [table, column] = place.split('.') as [string, string];
  return Object.entries(tables.get(table)?._Datas ?? {}).flatMap(([row, cells]) =>
    [cells[column] ?? []]
      .flat()
      .filter((value) => value !== 0 && value !== '')
      .map((value) => ({ row, value: String(value) })),
  );
}

function checkReferences(tables: Tables): string[] {
  // Lines that begin with two spaces continue the line above, so they are joined to it before the
  // text is split into one rule per line.
  const lines = REFERENCES.trim()
    .replace(/\n {2}/g, ' ')
    .split('\n');
  return lines.flatMap((line) => {
    const [target, places] = line.split(' = ') as [string, string];
    // A bare table name means the ids of its rows; with a dot, the values of that column. For
    // `item = kivamart.Itemid`, a 77 in row 1001 without such an item gives "kivamart.Itemid of
    // row 1001: item has no 77".
    const known = target.includes('.') ? new Set(getColumnValues(tables, target).map((v) => v.value)) : idsOf(tables, target);
    return places.split(' ').flatMap((place) =>
      getColumnValues(tables, place)
        .filter((v) => !known.has(v.value))
        .map((v) => `${place} of row ${v.row}: ${target} has no ${v.value}`),
    );
  });
}

/** Finds pets and items without the description that the bag and the pet index show. Items that stand for a pet use the pet's description. */
function checkDescriptions(tables: Tables): string[] {
  const pets = rowsOf(tables, 'pet'), ids = idsOf(tables, 'pet');
  return [
    ...pets.filter(({ Desc }) => !Desc).map(({ Id }) => `pet.Desc of row ${Id} is empty`),
    ...rowsOf(tables, 'item').filter(({ Id, Desc }) => !Desc && !ids.has(String(Id))).map(({ Id, Name }) => `item.Desc of row ${Id} (${Name}) is empty`),
  ];
}

/** Names of columns that hold counts. Such a list belongs to the list of items in the column before it. */
const COUNT_COLUMN_PATTERN = /(num|numb|count|par)$/i;
/**
 * Columns that `COUNT_COLUMN_PATTERN` matches but that aren't to be paired with the column before
 * them. They are spared both the look-up of items and the comparison of lengths.
 */
const COUNT_COLUMNS_WITHOUT_ITEMS = new Set([
  'equipQualityLevel.OtherCostNum',
  'gymOccupyReward.OccupyPetCount',
  'gymOccupyReward.ItemCount',
  'petAwakeLevel.ConsumeCount',
  'treasureTasks.RandomItemCount',
]);

/**
 * Finds the pairs by the order of columns in the schema: a list whose name ends like a count,
 * directly after another list. Moving or renaming a column can therefore start or stop its check.
 */
function checkItemCounts(tables: Tables): string[] {
  const items = idsOf(tables, 'item');
  return readSchema().flatMap(({ file, columns }) => {
    const name = file.slice(0, -'.json'.length);
    return columns.flatMap((column, i) => {
      const before = columns[i - 1];
      if (column.kind !== 'list' || before?.kind !== 'list' || !COUNT_COLUMN_PATTERN.test(column.name) || COUNT_COLUMNS_WITHOUT_ITEMS.has(`${name}.${column.name}`)) return [];
      return rowsOf(tables, name).flatMap((row) => {
        const [ids, counts] = [row[before.name] as number[], row[column.name] as number[]];
        // 0 marks an entry without an item: it isn't looked up, but it still counts towards the
        // length of the list.
        const unknown = ids.filter((id) => id && !items.has(String(id)));
        // The first column of the schema serves as the row's id in messages.
        const where = `${name}.${before.name} of row ${String(row[columns[0]!.name])}`;
        return [
          ...unknown.map((id) => `${where}: there is no item ${id}`),
          ...(ids.length === counts.length ? [] : [`${where} has ${ids.length} entries, ${column.name} ${counts.length}`]),
        ];
      });
    });
  });
}

/**
 * Relies on whole-number keys being listed in ascending order, so that each id can be compared
 * with its position. Ids 1, 2, 4 fail at position 2, where 3 is due: "row 3 has the id 4". Only
 * the first gap of a table is reported, and an empty table passes.
 */
function checkGaps(tables: Tables): string[] {
  return GAPLESS_TABLES.split(' ').flatMap((name) => {
    const ids = Object.keys(tables.get(name)?._Datas ?? {}).map(Number);
    // `petexperience` is the one table here whose ids begin at 2.
    const first = name === 'petexperience' ? 2 : 1;
    const missing = ids.findIndex((id, i) => id !== i + first);
    return missing < 0 ? [] : [`${name}: the ids must run from ${first} without a gap, but row ${missing + 1} has the id ${ids[missing]}`];
  });
}

/** Checks that there is a row for every rarity and level that a creature or a piece of equipment can reach. */
function checkCurves(tables: Tables): string[] {
  const faults: string[] = [];
  // `columns` holds names separated by spaces, and `wanted` their values in the same order. The
  // comparison is strict, so a cell with the text "1" doesn't meet a wanted 1, and NaN is never
  // met.
  const requireRow = (table: string, columns: string, ...wanted: number[]) => {
    const names = columns.split(' ');
    if (!rowsOf(tables, table).some((row) => names.every((n, i) => row[n] === wanted[i])))
      faults.push(`${table} has no row for ${names.map((n, i) => `${n} ${wanted[i]}`).join(', ')}`);
  };
  const stars = rowsOf(tables, 'petStarLevel').map((row) => Number(row.AwakeLevelID));
  // Rows come in ascending order of id, so the last one supplies the highest level that needs
  // experience. If `petStarLevel` is empty this is NaN, which is reported on the next line.
  const levelCap = Number(rowsOf(tables, 'petStarLevel').at(-1)?.MaxLevel);
  if (!idsOf(tables, 'petexperience').has(String(levelCap))) faults.push(`petexperience ends before level ${levelCap}`);
  for (const { Id, AwakeLimited } of rowsOf(tables, 'petAwakeDefault')) {
    const rarity = Number(Id);
    // Star 0 is dropped, so no row of `petStarUp` is asked for it.
    for (const star of stars.filter(Boolean)) requireRow('petStarUp', 'Rarity Star', rarity, star);
    // The limit itself is included: with `AwakeLimited` 3, the levels 0 to 3 each need a row in
    // both tables.
    for (let awake = 0; awake <= Number(AwakeLimited); awake++) {
      requireRow('petAwakeLevel', 'RareType Awake_level', rarity, awake);
      requireRow('petAwakeParam', 'Rarity Awake', rarity, awake);
    }
    for (const table of ['randomPetGrowth', 'petMixRate']) requireRow(table, 'Rarity', rarity);
    for (const table of ['petMixGrowth', 'petSkillMosaic', 'petrarity']) requireRow(table, 'Id', rarity);
  }
  for (const row of rowsOf(tables, 'petAwakeLevel')) {
    // Takes the row whose id equals the awake level as the model. All rows of that level, whatever
    // their rarity, must have its colour and number, so that a look-up by level alone gives the
    // right name.
    const same = tables.get('petAwakeLevel')!._Datas[String(row.Awake_level)];
    if (!same || same.Awake_level !== row.Awake_level || same.Color !== row.Color || same.ShowNumber !== row.ShowNumber)
      faults.push(`petAwakeLevel: row ${String(row.Awake_level)} should name awake level ${String(row.Awake_level)} for every rarity`);
  }
  for (const { Id } of rowsOf(tables, 'equipment')) {
    // The rarity stands in the item table under the same id. If the item is absent this is NaN,
    // and every row required below is reported as missing.
    const rarity = Number(tables.get('item')?._Datas[String(Id)]?.Rarity);
    requireRow('starup_consumed', 'Rarity ToStar', rarity, 0);
    // Quality starts at 1, while awake levels start at 0. A missing row is reported again for each
    // piece of equipment of that rarity.
    for (let quality = 1; quality <= 19; quality++) {
      requireRow('equipQualityLevel', 'Rarity QualityLevel', rarity, quality);
      requireRow('equipQualityParam', 'Rarity Quality', rarity, quality);
    }
  }
  return faults;
}
