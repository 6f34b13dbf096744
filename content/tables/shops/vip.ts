/*
 * Produces the tables for VIP levels, paid cards and rewarded advertisements. The `privileges`
 * grid feeds both `vipprivilege`, which holds the values, and `vipdesc`, which holds the text
 * shown per level. Both go through `valueAt`, so the text cannot differ from the value. Speed and
 * needed experience do not grow evenly and have lists of their own.
 */
import { items } from '../ids.ts';
import { grid, range, stack, type Row, type Sheets } from '../source.ts';

/**
 * `EXP_NEEDED` is read with these numbers as index, so a further level needs a further entry
 * there.
 */
const LEVELS = range(0, 15);

/** `first`: value at VIP 0, `step`: gain per VIP level, `line`: text in the list of privileges, in which "%" stands for the value. */
const privileges = grid(
  'KEY first step line',
  `
FastFightTimes | 5 | 1 | 每日快速战斗次数%
MainBattleFixRewardOffLineTime | 8 | 1 | 离线挂机时间%小时
PetReset | 5 | 2 | 每日精灵重置次数%
FriendsMartRefreshTimes | 3 | 1 | 友好商店刷新次数%
FreeMartRefreshTimes | 3 | 1
SkytowerMartRefreshTimes | 3 | 1 | 爬塔商店刷新次数%
PlantMartRefreshTimes | 3 | 1
CatchingInsectsMartRefreshTimes | 3 | 1
LeagueMatchMartRefreshTimes | 3 | 1
TeamMartRefreshTimes | 3 | 1
DaoguanMartRefreshTimes | 3 | 1
ExpeditionBuyTimes | 1 | 0.5 | 远征入场券购买次数%
ExpeditionClean | 0 | 0.5
SkyTowerTimes | 3 | 1 | 爬塔入场券购买次数%
PvpChallengeTimes | 3 | 1 | 联赛入场券购买次数%
GymChallengeTimes | 3 | 1
GymTrainTimes | 3 | 1
KivaBallMartLimitCurrencyExchange | 150000 | 50000
SkyTowerKeyDropMax | 5 | 1 | 天空之塔钥匙上限%
GoldadventureTimes | 2 | 0.34 | 金币副本次数%
ExpadventureTimes | 2 | 0.34 | 糖果副本次数%
StarsadventureTimes | 2 | 0.34 | 星星副本次数%
TolvetExpedition | 0 | 0.34 | 寻宝队免费加速次数+%
`,
);
/**
 * Rounding down turns a fractional step into a gain every few levels. A step of 0.34 adds one
 * every third level: 2 + 0.34 * 3 = 3.02 gives 3. With 0.33 the sum would be 2.99 and the gain
 * would come a level late.
 */
const valueAt = (row: Row, vip: number) => Math.floor(Number(row.first) + Number(row.step) * vip);

/** VIP experience that each level needs. Players get 1 for each yuan that they pay. */
const EXP_NEEDED = [0, 6, 24, 68, 100, 150, 300, 350, 500, 750, 1000, 1500, 2000, 2500, 3500, 5000];
/**
 * Index is the VIP level; levels above 3 use the last entry. The line for VIP 3 in `vipdesc`
 * announces the same speed and has to be changed along with it.
 */
const BATTLE_SPEEDS = [2, 2, 2, 3];

const columns = (value: (vip: number) => number): Row => Object.fromEntries(LEVELS.map((vip) => [`VIP${vip}`, value(vip)]));

/**
 * In `vipdesc` VIP 0 has no level below it to compare with, so it lists every privilege that has a
 * `line`. A half step leaves gaps: expedition tickets stay at 1 for VIP 1, which shows nothing,
 * and rise to 2 at VIP 2. Master balls join the extra reward at level 6, starting with one. The
 * `Type` of an advertisement is its position, so new ones belong at the end.
 */
export const sheets: Sheets = {
  vipprivilege: [
    { KEY: 'VIPNeedChargecrystal', Desc: '升级所需VIP经验', ...columns((vip) => EXP_NEEDED[vip]!) },
    { KEY: 'FightSpeed', Desc: '战斗最高倍速', ...columns((vip) => BATTLE_SPEEDS[Math.min(vip, 3)]!) },
    ...privileges.map((row) => ({ KEY: row.KEY!, Desc: String(row.line ?? '').replace('%', ''), ...columns((vip) => valueAt(row, vip)) })),
  ],
  // Each level lists only the privileges that it raises. Its gift comes from `vip_extra_reward`.
  vipdesc: [
    Object.fromEntries(
      LEVELS.map((vip) => [`VIP${vip}`, vip === 2 ? '远征可以扫荡' : vip === 3 ? '战斗可以使用3倍速' : vip === 5 ? '道馆可以自动挑战' : vip === 6 ? '可以用水晶洗练精灵' : '']),
    ),
    ...privileges
      .filter((row) => row.line)
      .map((row) =>
        Object.fromEntries(
          LEVELS.map((vip) => [
            `VIP${vip}`,
            !vip || valueAt(row, vip) > valueAt(row, vip - 1) ? String(row.line).replace('%', `[color=#00cc30]${valueAt(row, vip)}[/color]`) : '',
          ]),
        ),
      ),
  ],
  vip_extra_reward: range(1, 15).map((Vip_level) => ({
    Vip_level,
    ...stack('Gift_item Gift_num', items.gachaCoin, Vip_level * 2, items.individualStone, Vip_level * 3, ...(Vip_level >= 6 ? [items.masterBall, Vip_level - 5] : [])),
  })),
  card_reward: [
    {
      Card_type: 2,
      ...stack('Daily_item Daily_num', items.crystal, 100),
      Hungup_time: 4,
      ...stack('Hungup_up_item Hungup_up_num', items.gold, 20, items.playerExp, 20, items.candy, 20),
      Hungup_other_up_num: 20,
    },
    {
      Card_type: 3,
      ...stack('Daily_item Daily_num', items.crystal, 120),
      Hungup_time: 8,
      ...stack('Hungup_up_item Hungup_up_num', items.gold, 30, items.playerExp, 30, items.candy, 30),
      Hungup_other_up_num: 30,
    },
  ],
  advertising: (
    [
      ['快速战斗', 1, '免费进行一次快速战斗', []],
      ['挂机双倍', 2, '离线收益翻倍', []],
      ['远征券', 1, '获得一张远征入场券', [items.expeditionTicket, 1]],
      ['爬塔券', 2, '获得一张爬塔入场券', [items.towerTicket, 1]],
      ['PvP联赛', 2, '获得一张联赛入场券', [items.arenaTicket, 1]],
      ['种植园时长', 3, '缩短成熟时间', []],
      ['精灵球捕捉', 3, '获得精灵球', [items.ball, 5]],
      ['道馆挑战券', 2, '获得一张道馆挑战券', [items.gymTicket, 1]],
      ['道馆训练券', 2, '获得一张道馆训练券', [items.trainingTicket, 1]],
      ['免费扭蛋机', 1, '免费扭蛋一次', [items.adToken, 1]],
      ['寻宝队立即完', 2, '立即完成寻宝任务', []],
    ] as [string, number, string, number[]][]
  ).map(([Name, LimitedDaily, Des, gives], i) => ({ Type: i + 1, Name, LimitedDaily, Des, ...stack('ExItemID ExItemCount', ...gives) })),
};
