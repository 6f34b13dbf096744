/*
 * Looks up the file names that table cells hold and reports those without a file in the world.
 * Each entry of `FILE_COLUMNS` ties columns to path templates; `checkFiles` collects the names in
 * a column, fills them into each template and keeps the paths that `world` lacks. A fault is
 * paired with the content source where the file is described, so the reader knows where to add it.
 */
import { pathTemplates } from '../../../src/framework/paths/templates.ts';
import { listWorldFiles } from '../step.ts';
import type { TableFile } from '../tables/file.ts';

/** Table columns that name files. `source`: where these files are described. `paths`: templates of their paths. */
const FILE_COLUMNS: [source: string, columns: string, ...paths: string[]][] = [
  ['scenes/battle/effects.ts', 'skill.Skilleffect skill.Skillfull skill.Skillhiteffect', pathTemplates.GIF_SKILL_TEXTURE_URL, pathTemplates.GIF_SKILL_META_URL],
  ['sound/effects.ts', 'skill.SoundEffect', 'res/audio/skill/{name}.mp3'],
  ['scenes/battle/lands.ts', 'mainLevel.BattleSceneName', pathTemplates.SCENE_URL],
  ['scenes/roads.ts', 'mainLevel.HangupMapSceneName', pathTemplates.SCENE_URL],
  ['scenes/catch/lands.ts', 'catchMap.Mapid', pathTemplates.CATCH_SCENE_URL],
  ['art/species.ts', 'pet.Model pet.Shiny_model', pathTemplates.PET_SPRITE_TEXTURE_URL, pathTemplates.PET_SPRITE_META_URL],
  ['art/wardrobe.ts', 'npc.Npcmapres', pathTemplates.NPC_SPRITE_TEXTURE_URL, pathTemplates.NPC_SPRITE_META_URL],
  ['art/wardrobe.ts', 'avatar.Kivaronavatar', pathTemplates.HeadIcon_URL],
  ['pictures/items.ts', 'ballExchange.ExchangeID', pathTemplates.BALL_URL, pathTemplates.PREFAB_BALL],
  ['pictures/big.xml', 'Kivadex_type.Res', 'res/bigpic/{name}.png'],
  ['pictures/big.xml', 'getgashapon.Image_path getgashapon.Word_path', '{name}'],
];

/** Files that the tables name and the world lacks. */
export function checkFiles(tables: Map<string, TableFile>, world = listWorldFiles()): [source: string, fault: string][] {
  return FILE_COLUMNS.flatMap(([source, columns, ...paths]) =>
    columns.split(' ').flatMap((place) => {
      const [table, column] = place.split('.') as [string, string];
      // The set makes a name that many rows share count once per column. Empty cells and 0 become
      // the empty text, which is removed next because it names no file.
      const names = new Set(Object.values(tables.get(table)!._Datas).map((row) => String(row[column] || '')));
      names.delete('');
      // Every placeholder gets the same name, whatever stands in its braces: `huo` in
      // `skill.SoundEffect` gives `res/audio/skill/huo.mp3`. With the template `{name}` the cell
      // itself is the whole path.
      return [...names].flatMap((name) => paths.map((path) => path.replaceAll(/\{\w+\}/g, name))).filter((path) => !world.has(path)).map((path) => [`content/${source}`, `${place} names ${path}, which is not in the world`] as [string, string]);
    }),
  );
}
