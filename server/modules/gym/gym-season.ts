import type { Init, RankPlayerInfo } from '@proto';
import { getCampColour, getGymRow, GymType } from '@/config/queries/modes/gyms.ts';
import { GetGymMapsTable } from '@/config/index.ts';
import { ActBackType, RankPanelType, RankType } from '@/data/enums.ts';
import { ItemId, PlayerVariableId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, type Stack } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import { freeGym, removeHolders } from '../../gyms/occupation.ts';
import { startBots as startBotVisits, distributeGyms } from '../../gyms/bots.ts';
import { clearRecords } from '../../gyms/records.ts';
import { isOpen, landOf, mergeLands, startNextSeason, endSeason, getSeason } from '../../gyms/season.ts';
import { saveAndSendGym, getChangedGyms, getHoldingCamp, clearGyms, gymsOf } from '../../gyms/gym-state.ts';
import type { Commands, Handlers } from '../../module.ts';
import { getBots } from '../../people/people.ts';
import type { World } from '../../world.ts';
import { timeGetters, sendActivityTime } from '../activity/activities.ts';
import { sendMail } from '../../character/mail.ts';
import { pushPlayerRecord } from '../../character/record.ts';
import { setNumber } from '../../character/variables.ts';
import { columnGetters, globalScoreGetters, scoreGetters } from '../arena/ranks.ts';

const CAMPS = [1, 2, 3] as const;
/** Number of new players who start in the same land before the next land is used, so that they meet. */
const PLAYERS_PER_LAND = 12;
const CHECK_MS = 5000;
/** Index: tier of a gym. Points that the gym is worth to its camp and to each player who holds it. */
const POINTS_BY_TIER = [0, 1, 3, 6, 15];
/** Crystals at the end of a season: `CRYSTALS_BY_PLACE` by the camp's place, `CRYSTALS_PER_POINT` for each point of the player. */
const CRYSTALS_BY_PLACE = [500, 300, 200];
const CRYSTALS_PER_POINT = 20;
const SEASON_VARIABLES = [PlayerVariableId.道馆训练次数, PlayerVariableId.道馆训练增加声望值, PlayerVariableId.道馆挑战次数, PlayerVariableId.道馆挑战扣除声望值];

type Counts = Pick<Init<RankPlayerInfo>, 'NormalGymCount' | 'SeniorGymCount' | 'EliteGymCount' | 'ChampionGymCount'>;
interface Result {
  /** One entry per land: the camp that leads there, or 0. */
  lands: number[];
  camps: number[];
  /** Key: player id. */
  players: Record<string, { points: number; crystals: number; paid: boolean; counts: Counts }>;
}
const getLastResult = (world: World) => world.getSaved('gymResult', (): Result => ({ lands: GetGymMapsTable().all().map(() => 0), camps: CAMPS.map(() => 0), players: {} }));

const getHeldTiers = (who: Character): number[] => gymsOf(who).map((gym) => getGymRow(gym.id)!.Type);
const getPoints = (who: Character): number => getHeldTiers(who).reduce((sum, type) => sum + POINTS_BY_TIER[type]!, 0);
function countGymsByTier(who: Character): Counts {
  const types = getHeldTiers(who), of = (type: number) => types.filter((t) => t === type).length;
  return { NormalGymCount: of(GymType.Normal), SeniorGymCount: of(GymType.Senior), EliteGymCount: of(GymType.Elite), ChampionGymCount: of(GymType.Champion) };
}

function calculateResult(world: World): Result {
  const gyms = getChangedGyms(world).map((gym) => ({ land: getGymRow(gym.id)!.MapID, camp: getHoldingCamp(world, gym), worth: POINTS_BY_TIER[getGymRow(gym.id)!.Type]! }));
  const sums = (list: typeof gyms) => CAMPS.map((camp) => list.reduce((sum, gym) => (gym.camp === camp ? sum + gym.worth : sum), 0));
  const camps = sums(gyms), places = camps.toSorted((a, b) => b - a);
  const lands = GetGymMapsTable().all().map(({ Id }) => {
    const here = sums(gyms.filter((gym) => gym.land === Id)), most = Math.max(...here);
    return most ? here.indexOf(most) + 1 : 0;
  });
  const players = world.allCharacters.filter((who) => who.player.Camp > 0);
  const result = players.map((who) => {
    const place = places.indexOf(camps[getCampColour(who.player.Camp) - 1]!), own = getPoints(who);
    return [who.id, { points: own, crystals: CRYSTALS_BY_PLACE[place]! + own * CRYSTALS_PER_POINT, paid: false, counts: countGymsByTier(who) }] as const;
  });
  return { lands, camps, players: Object.fromEntries(result) };
}

function settleSeason(world: World): void {
  Object.assign(getLastResult(world), calculateResult(world));
  for (const gym of getChangedGyms(world)) removeHolders(world, gym);
  clearGyms(world);
  clearRecords(world);
  endSeason(world);
  sendActivityTime(world, ActBackType.Act_Back_Type_道馆);
}
/** Mails unclaimed rewards, because players can claim them only on the one day between two seasons. */
function sendPrizes(world: World): void {
  for (const [id, result] of Object.entries(getLastResult(world).players)) {
    const who = world.character(id);
    if (!who?.isPlayer || result.paid) continue;
    result.paid = true;
    sendMail(who, '赛季奖励', '道馆赛季结束了，这是你和你的阵营赢得的水晶。', [[ItemId.水晶, result.crystals]]);
  }
}
function beginSeason(world: World): void {
  sendPrizes(world);
  for (const who of world.allCharacters) for (const key of SEASON_VARIABLES) if (who.state.numbers[key]) setNumber(who, key, 0);
  startNextSeason(world);
  distributeGyms(world);
  sendActivityTime(world, ActBackType.Act_Back_Type_道馆);
}

/** Ends or begins the season and merges lands when it is time. Several merges may be due at once, because the clock can jump. */
function runDueChanges(world: World): void {
  const now = getSeason(world), { second } = world;
  if (now.reopens) return now.reopens <= second ? beginSeason(world) : undefined;
  while (now.merges && now.merges <= second) mergeLands(world);
  if (now.ends <= second) settleSeason(world);
}

export function start(world: World): void {
  if (!getChangedGyms(world).length && isOpen(world)) distributeGyms(world);
  startBotVisits(world);
  world.every(CHECK_MS, () => runDueChanges(world));
}

timeGetters[ActBackType.Act_Back_Type_道馆] = (world) => ({ StartTime: getSeason(world).reopens, EndTime: getSeason(world).reopens ? 0 : getSeason(world).ends });

/** Puts a player into a camp. New players also get the land where newcomers currently start. */
function joinCamp(me: Character, camp: number): void {
  const { world, player } = me, playerCount = Object.values(world.state.characters).filter((one) => one.account && one.player.Camp > 0).length;
  player.DefaultLand ||= 1 + (Math.floor(playerCount / PLAYERS_PER_LAND) % GetGymMapsTable().all().length);
  player.Camp = camp * 10 + player.DefaultLand;
  player.Land = landOf(me);
}
function findSmallestCamp(world: World): number {
  const all = Object.values(world.state.characters).map((one) => getCampColour(one.player.Camp)), size = (camp: number) => all.filter((one) => one === camp).length;
  return CAMPS.toSorted((a, b) => size(a) - size(b))[0]!;
}

export const handlers: Handlers = {
  /** The choice is final. A client that asks again has missed the response, and gets the same one. */
  C2S_ChooseCamp(me, { CampId }) {
    const { player, world } = me, isDrawn = player.Camp < 0;
    if (!player.Camp && !CAMPS.some((camp) => camp === CampId)) return ErrorCode.Err_Param;
    if (player.Camp <= 0) joinCamp(me, isDrawn ? findSmallestCamp(world) : CampId);
    return { CampId: player.Camp, DefaultLand: player.DefaultLand, Land: player.Land };
  },
  /** Result of the last season. Its reward can be claimed until the next season begins. */
  C2S_GymCampInfoGet(me) {
    const { lands, camps, players } = getLastResult(me.world), mine = players[me.id];
    return { LandLeadCamp: lands, CampScore: camps, RewardList: mine ? [{ ItemId: ItemId.水晶, ItemNum: mine.crystals }] : [], GetSeasonReward: mine && !mine.paid ? 0 : 1 };
  },
  C2S_GymCampSeasonRewardGet(me) {
    const mine = getLastResult(me.world).players[me.id];
    if (!mine || mine.paid) return ErrorCode.Err_NoComplete;
    mine.paid = true;
    return { RewardList: give(me, [[ItemId.水晶, mine.crystals] satisfies Stack]) };
  },
};

const createVariableGetter = (id: number) => (who: Character): number => who.state.numbers[id] ?? 0;
const [countTrainings, getGainedPrestige, countChallenges, getReducedPrestige] = SEASON_VARIABLES.map(createVariableGetter) as [typeof getPoints, typeof getPoints, typeof getPoints, typeof getPoints];
scoreGetters[RankType.道馆数量] = (who) => gymsOf(who).length;
scoreGetters[RankType.道馆训练] = getGainedPrestige;
scoreGetters[RankType.道馆挑战] = getReducedPrestige;
scoreGetters[RankType.道馆赛季Top] = (who) => getLastResult(who.world).players[who.id]?.points ?? 0;
globalScoreGetters[RankPanelType.道馆活跃排行榜] = (who) => gymsOf(who).length * 5 + countTrainings(who) + countChallenges(who);
columnGetters.push((who, board) => ({
  ...(board === RankType.道馆赛季Top ? getLastResult(who.world).players[who.id]?.counts : countGymsByTier(who)),
  TrainTimes: countTrainings(who), AddPrestige: getGainedPrestige(who), ChallengeTimes: countChallenges(who), ReducePrestige: getReducedPrestige(who), OccupiedGymTotalCount: gymsOf(who).length,
}));

export const commands: Commands = {
  /** Puts the player into a camp, 1 to 3. 0: the player may choose again; -1: the server will choose the camp. */
  camp(me, camp = 0) {
    if (Number(camp) > 0) joinCamp(me, Math.min(Number(camp), CAMPS.length));
    else me.player.Camp = Number(camp) < 0 ? -1 : 0;
    pushPlayerRecord(me);
  },
  mergeLands: ({ world }) => mergeLands(world),
  endSeason: ({ world }) => settleSeason(world),
  beginSeason: ({ world }) => beginSeason(world),
  /** A bot takes a gym from the player. */
  loseGym(me, gym = 0) {
    const lost = gymsOf(me).find((one) => !Number(gym) || one.id === Number(gym)), by = getBots(me.world).find((who) => getCampColour(who.player.Camp) !== getCampColour(me.player.Camp));
    if (!lost || !by) throw new Error('there is no such gym');
    freeGym(lost, by);
    saveAndSendGym(me.world, lost);
  },
};
