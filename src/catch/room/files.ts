import { getMapCfg } from '@/config/queries/catching.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import type { LoadGruopInfo } from '@/framework/resources/load-group.ts';
import { LoadType, PackType } from '@/framework/resources/res-info.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { findWindowClass } from '@/ui/windows/registry.ts';
import { HUD_WINDOW } from './hud.ts';

const BALL_IDS = [201001, 201002, 201003, 201004];
const TABLE_NAMES = ['pet', 'petrarity', 'petdirection', 'catchMap', 'mapmonster', 'pettype', 'cost', 'catchRandomEventGroup', 'born', 'kivaronPool', 'catchAuxiliarySkill'];

/** Adds all files that the catch room of a map needs. They include every kind of ball, because a throw can't wait for a download. */
export function addRoomFiles(group: LoadGruopInfo, map: number): void {
  group.addTables(...TABLE_NAMES);
  addSceneFiles(group, getMapCfg(map)?.Mapid ?? 0);
}
/** Adds the files of a scene, but no tables. Also used for a scene that belongs to no map. */
export function addSceneFiles(group: LoadGruopInfo, scene: number): void {
  const prefabs = [UrlConst.getPrefabPlayerShadowUrl(), UrlConst.getPrefabHighLightUrl(), UrlConst.getPrefabBallTrail(), UrlConst.getPrefabPlayerExclaimUrl()];
  for (const name of ['ball_aim', 'ball_hit', 'ball_dust']) prefabs.push(UrlConst.getPrefabEffect(name));
  for (const ball of BALL_IDS) {
    prefabs.push(UrlConst.getPrefabBallUrl(ball), UrlConst.getPrefabEffect(`Ball_${ball}_n`));
    if (!CopyrightMgr.getInstance().isCopyright) continue;
    prefabs.push(UrlConst.getParticleEffect(`ball_${ball}_guoshen`));
    group.add(UrlConst.getBallTextureUrl(ball), LoadType.IMAGE);
  }
  for (const url of prefabs) group.add3d(url, 'sprite');
  const pack = `res/plf/Catch_${scene}`;
  group.add(UrlConst.Effects, PackType.PLFBZIP, true).add(`${pack}.texture.zip`, PackType.TEXTUREZIP).add(`${pack}.plfb.zip`, PackType.PLFBZIP);
  group.add3d(sceneUrl(scene), 'scene').add(UrlConst.CATCH_SCENE_DATA_URL.replaceAll('{mapId}', String(scene)), LoadType.JSON);
  if (findWindowClass(HUD_WINDOW)) group.addPackage('catch', '捕捉');
}
export const sceneUrl = (scene: number): string => UrlConst.CATCH_SCENE_URL.replaceAll('{mapId}', String(scene));
