import { type PlantationGround } from '@proto';
import { getItemInfo } from '../items.ts';
import { GetPlantationConfigTable, GetSeedStateDisplayTable } from '../../tables/index.ts';

/** State of the player's own plot. The pages of the plot's UI cell have the same numbers. */
export const SoilState = { 开垦荒地: 0, 成长中: 1, 已浇水: 2, 播种: 3, 收获: 4 } as const;
export type SoilState = (typeof SoilState)[keyof typeof SoilState];
/** State of a friend's plot, as the visiting player sees it. */
export const FriendSoilState = { 未播种: 0, 不可以偷取: 1, 可以偷取: 2, 果实不足: 3, 已经浇水: 4, 不可浇水: 5, 可以浇水: 6 } as const;
export type FriendSoilState = (typeof FriendSoilState)[keyof typeof FriendSoilState];
export const PlantStage = { 无: 0, 种子: 1, 草: 2, 花: 3, 果实: 4 } as const;

/** Row ids in the table of plantation settings. */
export const PlantationConfigKey = {
  浇水时间间隔: 1, 我每次浇水减少的时间: 2, 好友浇水时间间隔: 3, 他人每次浇水减少的时间: 4, 浇水最大倍率: 5, 种子兑换卷的间隔: 6, 种子兑换卷的上限: 7, 每天能赠与种子的数量: 8,
  每天给好友浇水的次数: 9, 每天偷取好友果实的次数: 10, 偷取好友果实的时间: 11, 偷取好友果实的最大个数: 12, 每个田每天好友浇水最大次数: 13, 每天被好友偷取果实的次数: 14,
} as const;
export const getGardenSetting = (key: keyof typeof PlantationConfigKey): number => GetPlantationConfigTable().Get(PlantationConfigKey[key])?.Value ?? 0;

/** Seconds until the plant is ripe. */
const getGrowthSecondsLeft = (ground: PlantationGround, now: number): number => ground.MatureCostTime - ground.WateringShortenTime - (now - ground.SownTime);

export function getSoilState(ground: PlantationGround, now: number): SoilState {
  if (!ground.SeedId) return SoilState.播种;
  if (getGrowthSecondsLeft(ground, now) <= 0) return SoilState.收获;
  return ground.LastWateringTime && now - ground.LastWateringTime < getGardenSetting('浇水时间间隔') ? SoilState.已浇水 : SoilState.成长中;
}
export const isGrowing = (ground: PlantationGround, now: number): boolean => ground.SeedId > 0 && getGrowthSecondsLeft(ground, now) > 0;

/** A visitor, and how often they have stolen fruit and watered plants in friends' gardens today. */
export interface GardenVisitor {
  id: string;
  steals: number;
  waterings: number;
}

/** `stolen` is how often somebody took fruit from this garden today. */
export function getFriendSoilState(ground: PlantationGround, now: number, visitor: GardenVisitor, stolen: number): FriendSoilState {
  const own = getSoilState(ground, now);
  if (own === SoilState.播种) return FriendSoilState.未播种;
  if (own === SoilState.收获) {
    if (visitor.steals >= getGardenSetting('每天偷取好友果实的次数') || stolen >= getGardenSetting('每天被好友偷取果实的次数')) return FriendSoilState.不可以偷取;
    return ground.MatureFruitCount <= ground.MinMatureFruitCount ? FriendSoilState.果实不足 : FriendSoilState.可以偷取;
  }
  if (visitor.waterings >= getGardenSetting('每天给好友浇水的次数') || ground.FriendWateringCount >= getGardenSetting('每个田每天好友浇水最大次数')) return FriendSoilState.不可浇水;
  const last = ground.FriendWaterDataList.find(({ PlayerId }) => PlayerId === visitor.id)?.LastWateringTime ?? 0;
  return now - last < getGardenSetting('好友浇水时间间隔') ? FriendSoilState.已经浇水 : FriendSoilState.可以浇水;
}

/** The `PlantStage` of a plant that is ripe in `left` seconds; undefined when no row fits. */
export function getPlantStage(left: number): number | undefined {
  if (left <= 0) return PlantStage.果实;
  return GetSeedStateDisplayTable().all().find(({ TimeInterval }) => (TimeInterval[1] ?? 0) <= left)?.Id;
}

/** What a seed grows to, in how many seconds, and how many fruits it bears. */
export function getCrop(seed: number): { fruit: number; seconds: number; count: number } {
  const { Para1: fruit = 0, Para2: seconds = 0, Para3: count = 0 } = getItemInfo(seed) ?? {};
  return { fruit, seconds, count };
}
