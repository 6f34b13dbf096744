/*
 * Builds the picture paths for PvP, its league, legion and team modes, and the ranking lists.
 * Backgrounds and words lie in separate folders, so each group has its own builder.
 */
import { buildPicturePaths, buildLetteringPaths } from './path-builders.ts';

/**
 * For example, BigPic_军团新宝藏 is "res/bigpic/legion_treasure.png", while BigPic_军团宝藏 is
 * "res/bigpic/font/treasure.png".
 */
export const arenaPaths = {
  ...buildPicturePaths({
    BigPic_军团未开放: 'legion_closed', BigPic_军团新宝藏: 'legion_treasure', BigPic_组队战未开放: 'team_closed',
    BigPic_pvp底图: 'bg_pvp', BigPic_pvp联赛底图: 'bg_pvp_league', BigPic_pvp军团战底图: 'bg_pvp_legion',
    BigPic_pvp组队战底图: 'bg_pvp_team', BigPic_pvp联赛标题: 'title_pvp_league', BigPic_pvp军团战标题: 'title_pvp_legion',
    BigPic_pvp组队战标题: 'title_pvp_team', BigPic_pvp联赛大底图: 'bg_league', BigPic_pvp联赛赛季底图: 'bg_match',
    BigPic_pvp军团大底图: 'bg_legion', BigPic_pvp组队大底图: 'pvp_team', BigPic_军团标题底: 'legion_title_bg',
  }),
  ...buildLetteringPaths({
    BigPic_赛季: 'season', BigPic_第: 'no', BigPic_军团宝藏: 'treasure', BigPic_排行榜: 'rank',
    BigPic_图鉴排行榜: 'kivadexrank', BigPic_成就排行榜: 'achvrank', BigPic_战力排行榜: 'powerrank',
    BigPic_鲜花排行榜: 'flowerrank',
  }),
};
