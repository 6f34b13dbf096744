import type { Init, RankPlayerInfo, S2C_GlobalRank } from '@proto';
import { GetMainLevelTable } from '@/config/index.ts';
import { RankPanelType, RankType } from '@/data/enums.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';
import { createNpcTeam } from '../../battle/monsters.ts';
import { simpleInfo } from '../../people/people.ts';
import { getTeamPower } from '../../character/team.ts';
import { progress } from '../../character/progress.ts';
import type { World } from '../../world.ts';
import { getDexCompletion } from '../../character/dex.ts';

/** Runs before the player record is sent, because that contains the power and the ranks set here. */
export const callOrder = -20;
export function load(me: Character): void {
  me.player.MaxFight = Math.max(me.player.MaxFight, getTeamPower(me));
  Object.assign(me.player, getProfileRanks(me));
}

type Score = (who: Character) => number;
const MAX_ROWS = 50;

/** Score for rankings whose mode provides none: a share of the team's power for bots, 0 for players. */
const createPowerScore = (share: number): Score => (who) => (who.isPlayer ? 0 : Math.floor(getTeamPower(who) * share));

const bossPowerCache = new WeakMap<World, readonly { level: number; power: number }[]>();
/** Main-line level that a bot is assumed to have reached: the first level whose boss is stronger than the bot's team. */
function getBotLevel(who: Character): number {
  const { world } = who;
  const all = bossPowerCache.get(world) ?? GetMainLevelTable().all().map(({ LevelId: level, BossId }) => ({ level, power: createNpcTeam(world, BossId, '').PetList.reduce((sum, pet) => sum + pet.Fight, 0) }));
  bossPowerCache.set(world, all);
  const own = getTeamPower(who);
  return (all.find(({ power }) => power > own) ?? all.at(-1))?.level ?? 0;
}

const countSpecies = (who: Character): number => new Set(who.state.pets.map((pet) => pet.ConfigId)).size;
/** Species per level that a bot is assumed to have met, because bots own only the pets of their team. */
const SPECIES_PER_LEVEL = 0.2;

/** Key: `RankType`. Returns the score by which the board ranks a character. Modes that keep real scores register their own function here. */
export const scoreGetters: Record<number, Score> = {
  [RankType.战力]: getTeamPower,
  [RankType.等级]: (who) => who.player.Level,
  [RankType.图鉴]: (who) => Math.max(countSpecies(who), who.isPlayer ? 0 : Math.floor(who.player.Level * SPECIES_PER_LEVEL)),
  [RankType.天空之塔]: createPowerScore(0.01),
  [RankType.道馆数量]: createPowerScore(0.001),
  [RankType.主线通关]: (who) => (who.isPlayer ? progress(who).CurBattleMaxLevelId : getBotLevel(who)),
  [RankType.鲜花]: (who) => who.player.PraiseCount,
};
export const globalScoreGetters: Record<number, Score> = {
  [RankPanelType.全服战力排行]: getTeamPower,
  [RankPanelType.全服天空之塔排行]: (who) => scoreGetters[RankType.天空之塔]!(who),
};

/** Key: `RankPanelType`. Boards that rank teams instead of players. */
export const teamBoards: Record<number, (me: Character) => Init<S2C_GlobalRank>> = {};

const defaultScore = createPowerScore(0.1);

/** Seconds for which a board is cached, because ranking all characters by all their pets is slow. */
const CACHE_SECONDS = 5;
const leaderboardCache = new WeakMap<World, Map<Score, { since: number; rows: { who: Character; value: number }[] }>>();

/** Characters with a score above 0, the best first. */
export function getLeaderboard(world: World, score: Score = defaultScore): readonly { who: Character; value: number }[] {
  const boards = leaderboardCache.get(world) ?? new Map(), cached = boards.get(score), { second } = world;
  if (cached && second - cached.since < CACHE_SECONDS) return cached.rows;
  const all = world.allCharacters;
  const rows = all.map((who) => ({ who, value: score(who) })).filter((row) => row.value > 0).sort((a, b) => b.value - a.value);
  leaderboardCache.set(world, boards.set(score, { since: second, rows }));
  return rows;
}

/** Drops the cached board, so that the next request gets the latest scores. */
export const clearLeaderboardCache = (world: World, score: Score): void => void leaderboardCache.get(world)?.delete(score);

/** The character's place on a board, beginning with 1; 0 if they aren't on it. */
export const getRank = (who: Character, score: Score | undefined): number => getLeaderboard(who.world, score).findIndex((row) => row.who === who) + 1;

/** Ranks and counts that a player's profile shows. */
export const getProfileRanks = (who: Character) => ({
  PetMapComplete: getDexCompletion(who),
  CampOccupyCount: scoreGetters[RankType.道馆数量]!(who),
  SeasonLeagueRank: getRank(who, scoreGetters[RankType.PVP竞技场]),
  CatchPetPkRank: getRank(who, globalScoreGetters[RankPanelType.捕虫大会]),
});

/** Modes add functions here that fill more fields of a board's rows. `board` is the `RankType`, or 0 for boards of all servers. */
export const columnGetters: ((who: Character, board: number) => Init<RankPlayerInfo>)[] = [];

function createRanking(me: Character, score: Score | undefined, kind = 0) {
  const all = getLeaderboard(me.world, score), at = all.findIndex((row) => row.who === me);
  // Players who have reached the same floor of the tower share a place.
  const isShared = kind === RankType.天空之塔, placeAt = (i: number) => (isShared ? all.findIndex((row) => row.value === all[i]!.value) : i) + 1;
  const rows = all.slice(0, MAX_ROWS).map(({ who, value }, i) => ({
    ...simpleInfo(who), Rank: placeAt(i), Value: value, Like: who.player.PraiseCount,
    // How many others have reached this floor, not counting the player who requests the ranking.
    RankPlayerCount: isShared ? all.filter((row) => row.value === value && row.who !== me).length : 0,
    SkyTowerCurFloorCount: value,
    ...Object.assign({}, ...columnGetters.map((of) => of(who, kind))),
  }));
  return { Rank: at < 0 ? 0 : placeAt(at), Value: all[at]?.value ?? 0, rows };
}

export const handlers: Handlers = {
  C2S_QueRank(me, { Type }) {
    const { Rank, Value, rows } = createRanking(me, scoreGetters[Type], Type);
    return { Type, Rank, Value, PlayerList: rows };
  },
  C2S_GlobalRank(me, { RankType: kind }) {
    if (teamBoards[kind]) return { RankType: kind, ...teamBoards[kind](me) };
    const { Rank, Value, rows } = createRanking(me, globalScoreGetters[kind]);
    return { RankType: kind, Rank, Value, PlayerList: rows.map((row) => ({ ...row, ServerId: row.RealSvrId })) };
  },
};
