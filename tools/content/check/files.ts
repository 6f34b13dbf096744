import { templates } from '../../../src/framework/paths/templates.ts';
import { worldFiles } from '../step.ts';
import type { TableFile } from '../tables/file.ts';

/** Columns that name files, and the files that they name. */
const NAMED: [columns: string, ...paths: string[]][] = [
  ['skill.Skilleffect skill.Skillfull skill.Skillhiteffect', templates.GIF_SKILL_TEXTURE_URL, templates.GIF_SKILL_META_URL],
  ['skill.SoundEffect', 'res/audio/skill/{name}.mp3'],
  ['mainLevel.BattleSceneName mainLevel.HangupMapSceneName', templates.SCENE_URL],
  ['catchMap.Mapid', templates.CATCH_SCENE_URL, templates.CATCH_SCENE_DATA_URL],
  ['pet.Model pet.Shiny_model', templates.PET_SPRITE_TEXTURE_URL, templates.PET_SPRITE_META_URL],
  ['npc.Npcmapres', templates.NPC_SPRITE_TEXTURE_URL, templates.NPC_SPRITE_META_URL],
  ['avatar.Kivaronavatar', templates.HeadIcon_URL],
  ['ballExchange.ExchangeID', templates.BALL_URL, templates.PREFAB_BALL],
  ['Kivadex_type.Res', 'res/bigpic/{name}.png'],
  ['getgashapon.Image_path getgashapon.Word_path', '{name}'],
];
/** Files that the tables name and the world lacks. */
export function checkFiles(tables: Map<string, TableFile>, world = worldFiles()): string[] {
  return NAMED.flatMap(([columns, ...paths]) =>
    columns.split(' ').flatMap((place) => {
      const [table, column] = place.split('.') as [string, string];
      const names = new Set(Object.values(tables.get(table)!._Datas).map((row) => String(row[column] || '')));
      names.delete('');
      return [...names].flatMap((name) => paths.map((path) => path.replaceAll(/\{\w+\}/g, name))).filter((path) => !world.has(path)).map((path) => `${place} names ${path}, which is not in the world`);
    }),
  );
}
