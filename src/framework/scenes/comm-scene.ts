import { CopyrightMgr } from '../host/copyright.ts';
import { current } from '../host/bridge.ts';
import { ItemId } from '../ids.ts';
import { LoadGruopInfo } from '../resources/load-group.ts';
import { LoadType, PackType } from '../resources/res-info.ts';
import { ResMgr } from '../resources/res-mgr.ts';
import { UrlConst } from '../url-const.ts';

/** Sprite sheets of the two characters that only the review edition shows. */
const REVIEW_NPCS = ['803004_m', '803018_m'];

/** Builds the load groups that several scenes share. The callers start them. */
export const CommScene = {
  /** What every scene except the login needs. It stays in memory until the game returns to the login. */
  getCommLoadAssetGroup(): LoadGruopInfo {
    const group = new LoadGruopInfo();
    if (current.bridge.isMiniGame) {
      ResMgr.getInstance().useConfigZipFile = true;
      group.add('res/plf/config_data.zip', PackType.PLFZIP, true);
    }
    group.addPackage('comm', '通用', true).addPackage('item', '道具装备', true);
    group.add('res/plf/comm.texture.zip', PackType.TEXTUREZIP, true);
    group.addPackage('petsprites', '精灵序列切图', true).addPackage(CopyrightMgr.getInstance().isCopyright ? 'ball_review' : 'ball', '精灵球', true).addPackage('battle', '战斗', true);
    group.add(UrlConst.Character_Texture, LoadType.IMAGE, true).add(UrlConst.Character_Meta, LoadType.JSON);
    group.addTableArchive('common');
    group.add(UrlConst.TipIconUrl_绿色箭头, LoadType.IMAGE, true).add(UrlConst.getPropTipIconUrl(ItemId.水晶), LoadType.IMAGE, true);
    if (!CopyrightMgr.getInstance().isCopyright) return group;
    group.addPackage('kivaicon', '精灵头像', true).addTables('skin').addPackage('copyright', '提审', true);
    for (const npc of REVIEW_NPCS) group.add(UrlConst.getNPCSpriteTextureUrl(npc), LoadType.IMAGE, true).add(UrlConst.getNPCSpriteMetaUrl(npc), LoadType.JSON);
    return group;
  },

  /** The main city, the first land of the main line and the pictures of the first screens, loaded while the player is still at the login. */
  getPreLoadAssetGroup(): LoadGruopInfo {
    const group = new LoadGruopInfo();
    for (const file of ['petsprites', 'bag']) group.add(`res/uipk/${file}_atlas0.png`, LoadType.IMAGE, true, false, '', false, 2);
    group.addPackage('effect', '特效', true, false, 2).addPackage('comm', '通用', true, true, 2).addPackage('item', '道具装备', true, true, 2);
    return CommScene.addCity(CommScene.addLand(group, CopyrightMgr.getInstance().isCopyright ? 'Hangup_900001_tishen' : 'Hangup_900001', 2)).addOtherGroup(CommScene.getCommLoadAssetGroup());
  },

  /** Adds the scene of a land that the player's team walks through during idle play. */
  addLand(group: LoadGruopInfo, name: string, priority = 1): LoadGruopInfo {
    return group
      .add('res/plf/comm.texture.zip', PackType.TEXTUREZIP, true)
      .add(`res/plf/${name}.texture.zip`, PackType.TEXTUREZIP, true, false, '', false, priority).add(`res/plf/${name}.plfb.zip`, PackType.PLFBZIP, true, false, '', false, priority)
      .add3d(UrlConst.getSceneUrl(name), 'scene', true, priority)
      .add3d(UrlConst.getPrefabPlayerShadowUrl(), 'sprite', true).add3d(UrlConst.getPrefabPlayerExclaimUrl(), 'sprite', true);
  },

  /** Adds what the main city needs in addition to the common group. */
  addCity(group: LoadGruopInfo): LoadGruopInfo {
    const city = CopyrightMgr.getInstance().isCopyright ? 'zhucheng_tishen' : 'zhucheng';
    group.add('res/plf/comm.texture.zip', PackType.TEXTUREZIP, true);
    group.add(`res/plf/${city}.texture.zip`, PackType.TEXTUREZIP, true, false, '', false, 2).add(`res/plf/${city}.plfb.zip`, PackType.PLFBZIP, true, false, '', false, 2);
    group.addPackage('home', '主城', true, true, 2).addPackage('activity', '活动', true, true, 2).addTables('petStarLevel', 'petexperience', 'ballExchange', 'activity_name', 'gashaponlucky');
    return group.add3d(UrlConst.getSceneUrl(city), 'scene', true, 2).add3d(UrlConst.getPrefabPlayerShadowUrl(), 'sprite', true);
  },
};
