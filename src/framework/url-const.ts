import { tables } from './above.ts';
import { ItemClassify } from './constants.ts';
import { CopyrightMgr } from './host/copyright.ts';
import { pathCatalogue as paths } from './paths/index.ts';

type Id = number | string;

const review = CopyrightMgr.getInstance();
const fill = (template: string, place: string, value: Id) => template.replaceAll(`{${place}}`, () => String(value));
const prefab = (name: string) => fill(paths.PREFAB_URL, 'particleName', name);

/** A sheet name is a pet id, with "_b" for the view from behind; review pets have one sheet for both views. */
function petGifMeta(name: string): string {
  if (review.isCopyright) {
    const id = review.copyright(Number.parseInt(name.replace('_b', ''), 10));
    if (review.isCopyrightItem(id)) return fill(paths.GIF_PET_META_URL, 'imageName', id);
  }
  return fill(paths.GIF_PET_META_URL, 'imageName', name);
}

function headIcon(avatar: number): string {
  if (review.isCopyright) return fill(paths.HeadIcon_URL, 'name', avatar === 882001 ? 980002 : 980001);
  const picture = tables.GetAvatarTable().Get_avatarid(avatar)?.[0]?.Kivaronavatar;
  return fill(paths.HeadIcon_URL, 'name', picture && picture !== '0' ? picture : avatar);
}

function defaultHead(sex: number): string {
  const [male, female] = review.isCopyright ? [980001, 980002] : [881001, 882001];
  return fill(paths.HeadIcon_URL, 'name', sex === 0 ? female : male);
}

/** Path of a catch map's file; empty for a map without a row. */
function ofCatchMap(template: string, mapId: number): string {
  const map = tables.GetCatchMapTable().Get(mapId);
  if (map) return fill(template, 'mapId', map.Mapid);
  console.error(`读取不到捕捉地图:${mapId}`);
  return '';
}

const ITEM_CELLS: Partial<Record<number, string>> = {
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

  getCatchSceneUrl: (mapId: number) => ofCatchMap(paths.CATCH_SCENE_URL, mapId),
  getCatchSceneDataUrl: (mapId: number) => ofCatchMap(paths.CATCH_SCENE_DATA_URL, mapId),
  getPetSpriteTextureUrl: (petId: number) => fill(paths.PET_SPRITE_TEXTURE_URL, 'petId', review.copyright(petId)),
  /** A shiny pet shares the description file of its ordinary form, but not the picture (`getPetSpriteTextureUrl`). */
  getPetSpriteMetaUrl: (petId: number) => fill(paths.PET_SPRITE_META_URL, 'petId', review.copyright(tables.GetItemTable().Get(petId)?.True_item || petId)),
  getNPCSpriteTextureUrl: (name: string) => fill(paths.NPC_SPRITE_TEXTURE_URL, 'imageName', name),
  getNPCSpriteMetaUrl: (name: string) => fill(paths.NPC_SPRITE_META_URL, 'imageName', name),
  getGifPetSpriteTextureUrl: (id: Id, file: string) => fill(fill(paths.GIF_PET_TEXTURE_URL, 'imageName', file), 'ID', review.copyright(Number(id)) || id),
  getGifPetSpriteMetaUrl: petGifMeta,
  getGifSkillEffectSpriteTextureUrl: (name: string) => fill(paths.GIF_SKILL_TEXTURE_URL, 'imageName', name),
  getGifSkillEffectSpriteMetaUrl: (name: string) => fill(paths.GIF_SKILL_META_URL, 'imageName', name),
  getSceneUrl: (name: string) => fill(paths.SCENE_URL, 'sceneName', name),
  getItemIconUrl: (itemId: number) => `ui://道具装备/${itemId}`,
  /** Sex 0 is female, any other male. */
  getPlayerIconUrl: (icon: string | null | undefined, sex: number) => (icon ? headIcon(Number(icon)) : defaultHead(sex)),
  getHeadIconUrl: headIcon,
  getFrameUrl: (frameId?: number | null) => `res/avatar/${frameId || 879999}.png`,
  getPrefabPlayerShadowUrl: () => paths.PREFAB_CHARACTER_SHADOW,
  getPrefabPlayerExclaimUrl: () => paths.PREFAB_CHARACTER_EXCLAIM,
  getPrefabBallShadowUrl: () => paths.PREFAB_BALLShadow,
  getPrefabBallUrl: (ballId: number) => (review.isCopyright ? prefab('oldball') : fill(paths.PREFAB_BALL, 'id', ballId)),
  getPrefabBallTrail: () => prefab('BallTrail'),
  getPrefabHighLightUrl: () => prefab('highLight'),
  getPrefabEffect: prefab,
  getParticleEffect: (name: string) => fill(paths.PARTICLE_URL, 'particleName', name),
  getPrefabEffectUIEffect: (name: string) => fill(paths.UIEFFECT_URL, 'eff', name),
  /** One file with all small prefabs, because battles and catch rooms need dozens of them. */
  Effects: 'res/plf/effects.plfb.zip',
  /** Effects of skills, weather and sky in battles. */
  getSkillEffectUrl: (name: string) => `scene/MeshScene_Sky_effect/Conventional/${name}.lh`,
  getSpineUrls: (name: string) => fill(paths.SPINE_SK_URL, 'spineName', name),
  getBallTextureUrl: (ballId: number) => fill(paths.BALL_URL, 'id', review.isCopyright ? `${ballId}0` : ballId),
  /** Address of the component that shows an item of this kind; undefined for items that aren't kept in the bag. */
  getPropVTUrl: (kind: number): string | undefined => ITEM_CELLS[kind],
  getPropTipIconUrl: (id: number) => paths.TipIconUrl_道具.replace('id', String(id)),
  getCategoryUrl: (name: string) => `res/bigpic/${name}.png`,
  getCampRuleImage: (page: number) => `res/bigpic/banner_camp_rule_${page}.png`,
};
