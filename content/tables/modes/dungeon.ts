import { strengthAt } from '../curve.ts';
import { dungeonLevels } from '../guide.ts';
import { items } from '../ids.ts';
import { maps, wildPetsOf } from './maps.ts';
import { teamOf } from './monsters.ts';
import { roundToTwoDigits, stack, type Row, type Sheets } from '../source.ts';

/** The treasure dungeon: gold, candy and star stages. */
const stageNames = ['金币', '糖果', '星星'];
const grades = ['简单', '普通', '困难', '专家', '大师', '传说', '超越'];
const stageReward = [items.gold, items.candy, items.starStone];
const stageAmount = [20000, 10000, 60];
const dungeonGroup = (type: number, stage: number) => 800000 + type * 100 + stage;
const stages = dungeonLevels.flatMap((opens, t) => opens.map((level, i) => ({ type: t + 1, stage: i + 1, level })));

/** Number of the main-line level that players have usually reached at this player level. */
const placeOf = (level: number): number => 16 + level * 0.35;

/** The dungeon's opponents. They are part of the table `mainMonsters`, which holds the teams of all trainers. */
export const dungeonMonsters: Row[] = stages.flatMap(({ type, stage, level }) =>
  teamOf(wildPetsOf(maps[(type + stage) % maps.length]!).slice(0, 3), strengthAt(placeOf(level)), { MonsterGroupID: dungeonGroup(type, stage) }),
);

export const sheets: Sheets = {
  lumboTreasure: stages.map(({ type, stage }) => ({
    StageType: type,
    StageName: `${stageNames[type - 1]}副本`,
    StageLevel: stage,
    StageLevelName: grades[stage - 1]!,
    ...stack('PassReward PassRewardNum', stageReward[type - 1]!, roundToTwoDigits(stageAmount[type - 1]! * stage ** 1.3)),
    PassRewardFloat: [10],
    ...stack('FirstPassReward FirstPassRewardNum', items.crystal, 50 * stage, items.gachaCoin, stage),
    MonsterIDGroup: dungeonGroup(type, stage),
  })),
};
