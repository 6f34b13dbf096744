import { ItemClassify } from './constants.ts';
import { tables } from './higher-layers.ts';
import { CopyrightMgr } from './host/copyright.ts';
import { pathCatalogue as paths } from './paths/index.ts';

type Id = number | string;

const copyrightMgr = CopyrightMgr.getInstance();
const fillPlaceholder = (template: string, place: string, value: Id) => template.replaceAll(`{${place}}`, () => String(value));
const getPrefabUrl = (name: string) => fillPlaceholder(paths.PREFAB_URL, 'particleName', name);

/** A sheet name is a pet id, with "_b" for the view from behind; review pets have one sheet for both views. */
function getPetMetaUrl(name: string): string {
  if (copyrightMgr.isCopyright) {
    const id = copyrightMgr.copyright(Number.parseInt(name.replace('_b', ''), 10));
    if (copyrightMgr.isCopyrightItem(id)) return fillPlaceholder(paths.GIF_PET_META_URL, 'imageName', id);
  }
  return fillPlaceholder(paths.GIF_PET_META_URL, 'imageName', name);
}

function toHeadIconUrl(avatar: number): string {
  if (copyrightMgr.isCopyright) return fillPlaceholder(paths.HeadIcon_URL, 'name', avatar === 882001 ? 980002 : 980001);
  const picture = tables.GetAvatarTable().Get_avatarid(avatar)?.[0]?.Kivaronavatar;
  return fillPlaceholder(paths.HeadIcon_URL, 'name', picture && picture !== '0' ? picture : avatar);
}

function getDefaultHeadUrl(sex: number): string {
  const [male, female] = copyrightMgr.isCopyright ? [980001, 980002] : [881001, 882001];
  return fillPlaceholder(paths.HeadIcon_URL, 'name', sex === 0 ? female : male);
}

/** Path of a catch map's file; empty for a map without a row. */
function getCatchMapUrl(template: string, mapId: number): string {
  const map = tables.GetCatchMapTable().Get(mapId);
  if (map) return fillPlaceholder(template, 'mapId', map.Mapid);
  console.error(`读取不到捕捉地图:${mapId}`);
  return '';
}

const ITEM_CELL_URLS: Partial<Record<number, string>> = {
  [ItemClassify.EQUIPMENT]: 'ui://通用/通用_icon_装备',
  [ItemClassify.PIECES]: 'ui://通用/通用_icon_碎片',
  [ItemClassify.PROP]: 'ui://通用/通用_icon_道具',
  [ItemClassify.STUDY]: 'ui://通用/通用_icon_道具',
  [ItemClassify.OTHER]: 'ui://通用/通用_icon_道具',
  [ItemClassify.CULTIVATE]: 'ui://通用/通用_icon_道具',
  [ItemClassify.PET]: 'ui://通用/通用_精灵道具对象',
};

/** All resource paths of the game: fixed ones as constants, the others through getters. */
export const UrlConst = {
  ...paths,

  getCatchSceneUrl: (mapId: number) => getCatchMapUrl(paths.CATCH_SCENE_URL, mapId),
  getCatchSceneDataUrl: (mapId: number) => getCatchMapUrl(paths.CATCH_SCENE_DATA_URL, mapId),
  getPetSpriteTextureUrl: (petId: number) => fillPlaceholder(paths.PET_SPRITE_TEXTURE_URL, 'petId', copyrightMgr.copyright(petId)),
  /** A shiny pet shares the description file of its ordinary form, but not the picture (`getPetSpriteTextureUrl`). */
  getPetSpriteMetaUrl: (petId: number) => fillPlaceholder(paths.PET_SPRITE_META_URL, 'petId', copyrightMgr.copyright(tables.GetItemTable().Get(petId)?.True_item || petId)),
  getNPCSpriteTextureUrl: (name: string) => fillPlaceholder(paths.NPC_SPRITE_TEXTURE_URL, 'imageName', name),
  getNPCSpriteMetaUrl: (name: string) => fillPlaceholder(paths.NPC_SPRITE_META_URL, 'imageName', name),
  getGifPetSpriteTextureUrl: (id: Id, file: string) => fillPlaceholder(fillPlaceholder(paths.GIF_PET_TEXTURE_URL, 'imageName', file), 'ID', copyrightMgr.copyright(Number(id)) || id),
  getGifPetSpriteMetaUrl: getPetMetaUrl,
  getGifSkillEffectSpriteTextureUrl: (name: string) => fillPlaceholder(paths.GIF_SKILL_TEXTURE_URL, 'imageName', name),
  getGifSkillEffectSpriteMetaUrl: (name: string) => fillPlaceholder(paths.GIF_SKILL_META_URL, 'imageName', name),
  getSceneUrl: (name: string) => fillPlaceholder(paths.SCENE_URL, 'sceneName', name),
  getItemIconUrl: (itemId: number) => `ui://道具装备/${itemId}`,
  /** Sex 0 is female, any other male. */
  getPlayerIconUrl: (icon: string | null | undefined, sex: number) => (icon ? toHeadIconUrl(Number(icon)) : getDefaultHeadUrl(sex)),
  getHeadIconUrl: toHeadIconUrl,
  getFrameUrl: (frameId?: number | null) => `res/avatar/${frameId || 879999}.png`,
  getPrefabPlayerShadowUrl: () => paths.PREFAB_CHARACTER_SHADOW,
  getPrefabPlayerExclaimUrl: () => paths.PREFAB_CHARACTER_EXCLAIM,
  getPrefabBallShadowUrl: () => paths.PREFAB_BALLShadow,
  getPrefabBallUrl: (ballId: number) => (copyrightMgr.isCopyright ? getPrefabUrl('oldball') : fillPlaceholder(paths.PREFAB_BALL, 'id', ballId)),
  getPrefabBallTrail: () => getPrefabUrl('BallTrail'),
  getPrefabHighLightUrl: () => getPrefabUrl('highLight'),
  getPrefabEffect: getPrefabUrl,
  getParticleEffect: (name: string) => fillPlaceholder(paths.PARTICLE_URL, 'particleName', name),
  getPrefabEffectUIEffect: (name: string) => fillPlaceholder(paths.UIEFFECT_URL, 'eff', name),
  /** One file with all small prefabs, because battles and catch rooms need dozens of them. */
  Effects: 'res/plf/effects.plfb.zip',
  /** Effects of skills, weather and sky in battles. */
  getSkillEffectUrl: (name: string) => `scene/MeshScene_Sky_effect/Conventional/${name}.lh`,
  getSpineUrls: (name: string) => fillPlaceholder(paths.SPINE_SK_URL, 'spineName', name),
  getBallTextureUrl: (ballId: number) => fillPlaceholder(paths.BALL_URL, 'id', copyrightMgr.isCopyright ? `${ballId}0` : ballId),
  /** Address of the component that shows an item of this kind; undefined for items that aren't kept in the bag. */
  getPropVTUrl: (kind: number): string | undefined => ITEM_CELL_URLS[kind],
  getPropTipIconUrl: (id: number) => paths.TipIconUrl_道具.replace('id', String(id)),
  getCategoryUrl: (name: string) => `res/bigpic/${name}.png`,
  /** A short sound. Each `tone` from 1 to 8 is higher than the one before. */
  getToneUrl: (tone: number) => `res/audio/ui_pop${tone}.mp3`,
  getCampRuleImage: (page: number) => `res/bigpic/banner_camp_rule_${page}.png`,
};
