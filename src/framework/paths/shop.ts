/*
 * Builds the paths of the pictures and lettering for shops, gacha machines, recharging and gift
 * packs. Backgrounds and banners go through the picture builder, words through the lettering
 * builder, and both results end up in one object. Because the folders differ, a file name may
 * occur in both groups, but the keys must differ, or the lettering would replace the picture.
 */
import { buildPicturePaths, buildLetteringPaths } from './path-builders.ts';

/**
 * "peiyanglibao" is used twice: as "res/bigpic/peiyanglibao.png" and as
 * "res/bigpic/font/peiyanglibao.png". Entries with "{0}" are templates, not files, until the
 * caller fills in a value: with 3, BigPic_充值宝石 becomes "res/bigpic/gem3.png". The placeholder may
 * also come first, as in "{0}_ts".
 */
export const shopPaths = {
  ...buildPicturePaths({
    BigPic_充值: 'bg_recharge', BigPic_扭蛋机_精灵: 'machine', BigPic_扭蛋机_装备: 'machine_equip',
    BigPic_扭蛋机_学习: 'machine_study', BigPic_扭蛋机_活动: 'machine_act', BigPic_精灵扭蛋机: 'niudan_kivaron',
    BigPic_学习扭蛋机: 'niudan_study', BigPic_装备扭蛋机: 'niudan_equip', BigPic_会员礼包背景: 'bg_vip_gift',
    BigPic_累计充值banner: 'banner_total_recharge', BigPic_等级礼包banner: 'banner_lvlgift',
    BigPic_单笔充值banner: 'banner_onerecharge', BigPic_成长基金banner: 'banner_fund',
    BigPic_成长基金文字: 'bg_fund_title', BigPic_开服礼包背景: 'bg_kaifulibao', BigPic_开服礼包文字: 'bg_title_kaifu',
    BigPic_开服礼包文字2: 'bg_title_kaifu2', BigPic_开服礼包精灵: '101202', BigPic_特权卡背景: 'card_bg',
    BigPic_特权卡周卡: 'card_week', BigPic_特权卡终身: 'card_whole', BigPic_特权卡月卡: 'card_month',
    BigPic_特权卡紫底: 'car_purple', BigPic_特权卡蓝底: 'car_blue', BigPic_特权卡6元: 'price_6', BigPic_特权卡18元: 'price_18',
    BigPic_首充背景: 'bg_first_recharge', BigPic_首充标题: 'shouchong_title{0}', BigPic_推送精灵球上: 'push_ball_top',
    BigPic_推送精灵球下: 'push_ball_bottom', BigPic_推送精灵球标题: 'push_ball_title', BigPic_充值banner: 'recharge_banner',
    BigPic_充值宝石: 'gem{0}', BigPic_新商店背景: 'new_shop_bg', BigPic_新商店底部: 'new_shop_bottom',
    BigPic_商店白底: 'shop_white', BigPic_集市背景: 'bg_market', BigPic_充值背景: 'bg_blue_charge', BigPic_充值标题: 'recharge_title',
    BigPic_充值商品底框: 'recharge_frame', BigPic_新首充底图: 'bg_shouchong', BigPic_新首充精灵: 'new_recharge_pet{0}',
    BigPic_特惠礼包精灵: '{0}_ts', BigPic_自选礼包: 'zixuanlibao', BigPic_直购礼包: 'bg_zhighoulibao',
    BigPic_新特惠礼包: 'bg_xintehui', BigPic_新培养礼包: 'peiyanglibao',
  }),
  ...buildLetteringPaths({
    BigPic_新首充标题: 'new_shouchong_title{0}', BigPic_新首充标题2: 'shouchong2_{0}', BigPic_商店_水晶: 'shop_gem',
    BigPic_商店_金币: 'shop_gold', BigPic_商店_神秘: 'shop_shenmi', BigPic_商店_友好: 'shop_friend',
    BigPic_商店_放生: 'shop_fangsheng', BigPic_商店_爬塔: 'shop_tower', BigPic_商店_种植: 'shop_plant',
    BigPic_商店_捕虫: 'shop_buchong', BigPic_商店_联赛: 'shop_league', BigPic_商店_组队: 'shop_group',
    BigPic_商店_道馆: 'shop_daoguan', BigPic_商店_广告: 'shop_ad', BigPic_璃囊基金: 'tolveijijin', BigPic_商店文字: 'shop',
    BigPic_扭蛋十连: 'niudan_10', BigPic_广告扭蛋: 'niudan_free', BigPic_单笔充值文字: 'danbi',
    BigPic_自选礼包文字: 'act_dingzhi', BigPic_自选礼包文字2: 'act_dingzhi2', BigPic_直购礼包文字: 'act_zhigoulibao',
    BigPic_新特惠礼包文字: 'fanli', BigPic_新超值礼包文字: 'tehuilibao', BigPic_新培养礼包文字: 'peiyanglibao',
  }),
};
