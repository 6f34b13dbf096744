/*
 * Turns short file names into the full paths of the pictures for activities, sign-in and similar
 * rewards. The plain pictures and the one picture of words go through different builders, because
 * they lie in different folders, and both results are spread into one object that the path
 * catalogue takes over.
 */
import { buildPicturePaths, buildLetteringPaths } from './path-builders.ts';

/**
 * BigPic_PopAct becomes "res/bigpic/pop_act.png", and BigPic_活动中心 becomes
 * "res/bigpic/font/act_center.png".
 */
export const activityPaths = {
  ...buildPicturePaths({
    BigPic_道馆冠军任务banner: 'camp_banner', BigPic_tongguan: 'tongguanjiangli', BigPic_7天签到背景: '14day_bg',
    BigPic_7天签到标题: '14day_title', BigPic_7天签到banner: '7day_banner', BigPic_PopAct: 'pop_act',
    BigPic_PopAct_jiannianhua: 'pop_jianianhua', BigPic_在线奖励标题: 'online_reward_title',
    BigPic_在线奖励banner: 'banner_online', BigPic_在线奖励底框: 'online_reward_frame', BigPic_活动中心背景: 'bg_activity',
    BigPic_活动标题底图: 'act_title_bg', BigPic_每日登陆banner: 'banner_daily_sign', BigPic_累计消耗banner: 'banner_leiji',
    BigPic_累计消耗文字: 'title_leiji', BigPic_通关奖励banner: 'banner_tongguan', BigPic_捕捉消耗banner: 'banner_catch',
    BigPic_十连福利banner: 'banner_10lian', BigPic_每月签到banner: 'banner_month_sign',
    BigPic_嘉年华banner: 'banner_meow', BigPic_一元购背景: '1yuangou_bg', BigPic_一元购精灵: '101035',
    BigPic_一元购banner: '1yuangou_banner', BigPic_命运之轮背景: 'lunpan_bg', BigPic_命运之轮背景2: 'lunpan_bg2',
    BigPic_命运之轮banner: 'banner_lunpan', BigPic_命运之轮转盘背景: 'lunpan_reward_bg',
    BigPic_命运之轮转盘中心: 'lunpan_reward_center',
  }),
  ...buildLetteringPaths({
    BigPic_活动中心: 'act_center',
  }),
};
