/*
 * Answers the client's requests about gyms, from lists and searches to fights, defenders, feeding
 * and income. Handlers for a single gym first look it up with `findReachableGym` or
 * `findOpenedGym`, which return the gym or an error code, so a number ends the request. Challenges
 * and trainings check the pets, take a ticket, register a visit and start a battle, whose callback
 * applies the result at its end; leader fights need neither ticket nor visit. A timer reports gyms
 * whose defenders have weakened, and `resume` brings a returning player up to date.
 */
import { type Pet, S2C_GetSelfCampGym, S2C_NotifyPlayerUpdateGymInfo } from '@proto';
import { GetGymCoordinatesTable, GetGymOccupyRewardTable } from '@/config/index.ts';
import { countBerries, getCampColour, getDriveLimit, GymOccupiedStatus, getGymRow, getGymSetting } from '@/config/queries/modes/gyms.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { BattleType } from '@/data/enums.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { amount, give, pay, getShortageCode, type Stack } from '../../character/bag.ts';
import { createOwnTeam } from '../../battle/teams.ts';
import type { Character } from '../../character/character.ts';
import { applyChallenge, createDefenceTeam, createSparringTeam, applyTraining } from '../../gyms/fights.ts';
import { takeIncome, holderInfo, occupy, addDefender, replaceDefender } from '../../gyms/occupation.ts';
import { markLeaderBeaten, hasBeaten, mayFight } from '../../gyms/leaders.ts';
import { getStartPrestige } from '../../gyms/prestige.ts';
import { recordsOf } from '../../gyms/records.ts';
import { isOpen, getAccessibleLands, getSeason } from '../../gyms/season.ts';
import { saveAndSendGym, getChangedGyms, getHoldingCamp, driveOf, type Gym, gymInfo, gymOf, gymsOf, getUnbeatenGymInfo, getLeaderTeam, sendGym, startVisit, VisitKind } from '../../gyms/gym-state.ts';
import type { Commands, Handlers } from '../../module.ts';
import type { World } from '../../world.ts';
import { petOf } from '../../character/pets.ts';
import { registerRefill } from '../../character/refills.ts';
import { startBattle } from '../../battle/running-battles.ts';
import { count } from '../../character/tasks.ts';

registerRefill(ItemId.道馆挑战券, { getInterval: () => getGymSetting('fightingTicketRefresh')!, getLimit: () => getGymSetting('fightingTicketMax')! });
registerRefill(ItemId.道馆训练券, { getInterval: () => getGymSetting('traingTicketRefresh')!, getLimit: () => getGymSetting('traingTicketMax')! });

/** Most gyms per message in the list of the camp's gyms. */
const GYMS_PER_MESSAGE = 20;
/**
 * The value of `RecordCamp` that asks for the camp's records; other values give the player's own.
 */
const CAMP_RECORDS = 2;
const SearchKind = { ally: 1, enemy: 2 } as const;
const DRIVE_CHECK_INTERVAL_MS = 60_000;
/** Coins for a won fight, multiplied by the gym's tier. */
const WIN_COINS = 10;

/** Returns the gym if the player can reach it now, otherwise an error code. */
function findReachableGym(me: Character, id: number): Gym | number {
  // Comes before the lookup, so between two seasons the answer is `Err_Gym_Closed` whatever the
  // id. The handlers that go through here need no season check of their own.
  if (!isOpen(me.world)) return ErrorCode.Err_Gym_Closed;
  const gym = gymOf(me.world, id);
  if (!gym || !getAccessibleLands(me).includes(getGymRow(id)!.MapID)) return ErrorCode.Err_Param;
  return gym;
}
/** Like `findReachableGym`, but the player must also have beaten the gym's leader. */
function findOpenedGym(me: Character, id: number): Gym | number {
  const gym = findReachableGym(me, id);
  // An error code from the first lookup is passed on unchanged, so a closed or unreachable gym
  // isn't reported as an unbeaten leader.
  return typeof gym === 'number' || hasBeaten(me, id) ? gym : ErrorCode.Err_Gym_Leader;
}
/**
 * Compares colours, because `Camp` also contains the land where the player started: 11 and 12 are
 * both camp 1.
 */
const isHeldByOwnCamp = (me: Character, gym: Gym): boolean => gym.status === GymOccupiedStatus.Player && getHoldingCamp(me.world, gym) === getCampColour(me.player.Camp);
/**
 * With a protected time of 300, a gym taken at second 1000 is protected up to second 1299 and can
 * be attacked from 1300 on.
 */
const isProtected = (me: Character, gym: Gym): boolean => gym.taken + getGymSetting('freshProtectedTime')! > me.world.second;

/** Returns the pets for a fight, or an error code. All must belong to the player, none may defend a gym, and there may be at most `most`. */
function getFighters(me: Character, guids: readonly string[], most: number): Pet[] | number {
  // Duplicates and unknown guids shorten this list, and the comparison of lengths below then
  // rejects the request: [a, a] gives one pet for two guids. Without that, one pet could fill
  // several places in a team. An empty request gets its own code, `Err_No_Choice`.
  const pets = [...new Set(guids)].flatMap((guid) => petOf(me, guid) ?? []);
  if (!pets.length || pets.length !== guids.length || pets.length > most) return guids.length ? ErrorCode.Err_Param : ErrorCode.Err_No_Choice;
  return pets.some((pet) => pet.IsGymDefend) ? ErrorCode.Err_Gym_Pet_Busy : pets;
}

const getVictoryReward = (gym: Gym): Stack[] => {
  const { Type } = getGymRow(gym.id)!;
  // The reward grows with the tier: a won fight at a gym of tier 3 gives 3 * 10 = 30.
  return [[GetGymOccupyRewardTable().Get(Type)!.ItemID[0]!, WIN_COINS * Type]];
};

/** Notifies players when a gym's defenders have lost drive. */
export function start(world: World): void {
  // In worlds saved by an older version, the prestige has started again at 0 on each level.
  for (const gym of getChangedGyms(world)) gym.prestige = Math.max(gym.prestige, getStartPrestige(gym.level));
  let lastCheckTime = world.second;
  world.every(DRIVE_CHECK_INTERVAL_MS, () => {
    const before = lastCheckTime;
    lastCheckTime = world.second;
    // Compares each defender's drive now with its drive at the previous check. `before` has to be
    // read before `lastCheckTime` is overwritten, or both values would be the same and no loss
    // would be found. Using the stored time instead of a fixed minute also covers jumps of the
    // clock.
    for (const gym of getChangedGyms(world)) if (gym.defenders.some((one) => driveOf(world, one) < driveOf(world, one, before))) sendGym(world, gym.id);
  });
}

/** Starts the fight against a gym's leader. Beating the leader opens the gym for this player only. */
function fightLeader(me: Character, gym: Gym, guids: readonly string[]) {
  if (hasBeaten(me, gym.id)) return ErrorCode.Err_Gym_Changed;
  if (!mayFight(me, gym.id)) return ErrorCode.Err_Gym_Leader;
  // The player may bring as many pets as the leader has, but not more.
  const other = getLeaderTeam(me.world, gym.id), pets = getFighters(me, guids, other.PetList.length);
  if (typeof pets === 'number') return pets;
  return {
    TeamList: startBattle(me, other, (won) => {
      // Runs when the battle ends. A defeat costs nothing and leaves the leader unbeaten, so the
      // player can try again.
      if (!won) return [];
      markLeaderBeaten(me, gym.id);
      return give(me, getVictoryReward(gym));
    }, { type: BattleType.道馆挑战, own: createOwnTeam(me, pets) }),
  };
}

export const handlers: Handlers = {
  C2S_GetMyGymData(me, { OnlyGetGymData }) {
    const { merges, ends } = getSeason(me.world);
    return { OnlyGetGymData, PlayerGymList: gymsOf(me).map((gym) => holderInfo(gym, me)), CurMergeStatus: getAccessibleLands(me), NextMergeTime: merges, GymEndTime: ends };
  },
  C2S_GetGymData(me, { DefaultLandList }) {
    // Keeps the requested lands that the player can access; other lands in the request are ignored
    // without an error.
    const lands = getAccessibleLands(me).filter((land) => DefaultLandList.includes(land));
    return { GymList: getChangedGyms(me.world).filter((gym) => lands.includes(getGymRow(gym.id)!.MapID)).map((gym) => gymInfo(me.world, gym)) };
  },
  C2S_GetSelfCampGym(me) {
    const lands = getAccessibleLands(me), all = getChangedGyms(me.world).filter((gym) => isHeldByOwnCamp(me, gym) && lands.includes(getGymRow(gym.id)!.MapID)).map((gym) => gymInfo(me.world, gym));
    // `splice` removes what it sends, so the list shrinks until the rest fits into the response.
    // 45 gyms give two pushed messages of 20 and a response with 5; exactly 20 go into the
    // response alone. `IsEnd` tells the client that the list is complete.
    while (all.length > GYMS_PER_MESSAGE) me.push(S2C_GetSelfCampGym.create({ Code: ErrorCode.Sucess, GymList: all.splice(0, GYMS_PER_MESSAGE) }));
    return { GymList: all, IsEnd: 1 };
  },
  C2S_GetGymDataByGuid(me, { GymGuid, GetNpc }) {
    const gym = findReachableGym(me, GymGuid);
    if (typeof gym === 'number') return gym;
    return { GymInfo: GetNpc && !hasBeaten(me, GymGuid) ? getUnbeatenGymInfo(me.world, gym) : gymInfo(me.world, gym) };
  },
  C2S_GetGymRecord: (me, { RecordCamp: whose }) => ({ RecordList: recordsOf(me, whose === CAMP_RECORDS) }),
  C2S_SearchGym(me, { SearchType }) {
    const lands = getAccessibleLands(me), gyms = getChangedGyms(me.world).filter((gym) => lands.includes(getGymRow(gym.id)!.MapID) && gym.status === GymOccupiedStatus.Player);
    const fits: Record<number, (gym: Gym) => boolean> = {
      // An ally's gym fits only while it has room for another defender.
      [SearchKind.ally]: (gym) => isHeldByOwnCamp(me, gym) && gymInfo(me.world, gym).PetMaxCount > gym.defenders.length,
      [SearchKind.enemy]: (gym) => !isHeldByOwnCamp(me, gym) && !isProtected(me, gym),
    };
    // An unknown search type matches no gym. The response is then 0, as it is when nothing fits.
    const found = gyms.filter(fits[SearchType] ?? (() => false));
    return { GymGuid: found.length ? me.world.pick(found).id : 0 };
  },

  C2S_ChallengeGym(me, { GymGuid, PetList, IsNpc }) {
    // A leader fight can't require a beaten leader, since winning it is what opens the gym.
    const gym = IsNpc ? findReachableGym(me, GymGuid) : findOpenedGym(me, GymGuid);
    if (typeof gym === 'number') return gym;
    if (IsNpc) return fightLeader(me, gym, PetList);
    if (gym.status === GymOccupiedStatus.Neutral || isHeldByOwnCamp(me, gym)) return ErrorCode.Err_Gym_Changed;
    if (gym.status === GymOccupiedStatus.Player && isProtected(me, gym)) return ErrorCode.Err_Gym_Protected;
    // The defending team sets the limit for the challenger's pets, so it has to be created first.
    const other = createDefenceTeam(me.world, gym), pets = getFighters(me, PetList, other.PetList.length);
    if (typeof pets === 'number') return pets;
    // Payment is the last step that can refuse the challenge, so a refused one costs no ticket.
    // The visit and the task count follow only after it succeeds.
    const paid = pay(me, [[ItemId.道馆挑战券, getGymSetting('fightingCost')!]]);
    if (paid !== ErrorCode.Sucess) return paid;
    const leave = startVisit(gym, me, VisitKind.challenge);
    count(me, TaskConditionType.挑战敌方道馆x次);
    return {
      TeamList: startBattle(me, other, (won) => {
        // `leave` returns false if the gym has changed hands since: then this fight changes nothing there.
        if (leave()) applyChallenge(gym, me, won);
        // The reward and the task depend on the victory alone: the player gets them even if the
        // gym has changed hands during the fight.
        if (!won) return [];
        count(me, TaskConditionType.累计成功挑战敌方道馆x次);
        return give(me, getVictoryReward(gym));
      }, { type: BattleType.道馆挑战, own: createOwnTeam(me, pets) }),
    };
  },
  C2S_TrainGym(me, { GymGuid, PetGuid }) {
    const gym = findOpenedGym(me, GymGuid);
    if (typeof gym === 'number') return gym;
    // The sparring team is made from the gym's defenders, so there must be at least one.
    if (!isHeldByOwnCamp(me, gym) || !gym.defenders.length) return ErrorCode.Err_Gym_Changed;
    // A missing guid becomes an empty list, for which `getFighters` returns `Err_No_Choice`.
    const pets = getFighters(me, PetGuid ? [PetGuid] : [], 1);
    if (typeof pets === 'number') return pets;
    const paid = pay(me, [[ItemId.道馆训练券, getGymSetting('traingCost')!]]);
    if (paid !== ErrorCode.Sucess) return paid;
    const leave = startVisit(gym, me, VisitKind.train);
    count(me, TaskConditionType.训练己方道馆x次);
    return {
      TeamList: startBattle(me, createSparringTeam(me.world, gym), (won) => {
        // `leave` is called after a defeat too, so that the visit ends either way; `applyTraining`
        // is told who won.
        if (leave()) applyTraining(gym, me, won);
        return won ? give(me, getVictoryReward(gym)) : [];
      }, { type: BattleType.道馆训练, own: createOwnTeam(me, pets) }),
    };
  },

  C2S_OccupiedGym(me, { GymGuid, PetGuid }) {
    const gym = findOpenedGym(me, GymGuid);
    if (typeof gym === 'number') return gym;
    const code = occupy(me, gym, PetGuid);
    if (code === ErrorCode.Sucess) count(me, TaskConditionType.道馆占领x座);
    return code;
  },
  C2S_SetGymDefendPet(me, { GymGuid, PetGuid }) {
    const gym = findOpenedGym(me, GymGuid);
    return typeof gym === 'number' ? gym : addDefender(me, gym, PetGuid);
  },
  C2S_ReplaceGymDefendPet(me, { GymGuid, NewPetGuid, OldPetGuid }) {
    const gym = findOpenedGym(me, GymGuid);
    if (typeof gym === 'number') return gym;
    const code = replaceDefender(me, gym, NewPetGuid, OldPetGuid);
    return code === ErrorCode.Sucess ? { GymPetList: gymInfo(me.world, gym).GymPetList } : code;
  },
  /** Uses `Count` berries, or fewer if the pets can't eat that many. */
  C2S_FeedGymPet(me, { GymGuid, IsAll, PetGuid, Count }) {
    const gym = findOpenedGym(me, GymGuid);
    if (typeof gym === 'number') return gym;
    const hungry = gym.defenders.filter((one) => IsAll || one.pet === PetGuid);
    // Feeding a single pet fails if it doesn't defend this gym. With `IsAll`, a gym without
    // defenders passes and simply feeds nobody.
    if (!isHeldByOwnCamp(me, gym) || (!IsAll && !hungry.length)) return ErrorCode.Err_Gym_Changed;
    if (Count < 0 || (!IsAll && !Count)) return ErrorCode.Err_Param;
    // The drive up to which pets can be fed depends on whether one or all are fed.
    const each = getGymSetting('berryPlusDrive')!, full = getDriveLimit(!!IsAll);
    // Clients without berries send a count of 0.
    if (!Count && !amount(me, ItemId.草莓) && hungry.some((one) => driveOf(me.world, one) < full)) return getShortageCode(ItemId.草莓);
    let left = Count;
    // Plans the meals without changing anything, so that a failed payment leaves the pets as they
    // were. Defenders are served in order: if two need 3 berries each and `Count` is 5, they get 3
    // and 2, and 5 are paid; if it is 99, they get 3 and 3, and `Count - left` = 99 - 93 = 6 are
    // paid.
    const meals = hungry.map((one) => {
      const berries = Math.min(left, countBerries(driveOf(me.world, one), full));
      left -= berries;
      return { one, berries };
    });
    const paid = pay(me, [[ItemId.草莓, Count - left]]);
    if (paid !== ErrorCode.Sucess) return paid;
    for (const { one, berries } of meals) {
      // `drive` holds for the moment `since`, and the current drive is worked out from both. They
      // must change together, or the loss up to now would be deducted twice. The last berry may
      // exceed the limit, hence the minimum.
      if (berries) Object.assign(one, { drive: Math.min(full, driveOf(me.world, one) + berries * each), since: me.world.second });
    }
    if (Count > left) count(me, TaskConditionType.喂食道馆精灵树果x次, Count - left);
    saveAndSendGym(me.world, gym);
    const fed = gymInfo(me.world, gym).GymPetList.filter(({ PetData }) => meals.some(({ one }) => one.pet === PetData?.Guid));
    return { GymPetList: fed };
  },
  C2S_GetGymReward(me, { GymGuid }) {
    // Collecting income doesn't ask for a beaten leader here; `takeIncome` decides whether there
    // is something to collect and returns an error code if not.
    const gym = findReachableGym(me, GymGuid);
    if (typeof gym === 'number') return gym;
    const won = takeIncome(me, gym);
    return typeof won === 'number' ? won : { RewardList: give(me, won) };
  },
};

/** Sends all gyms after a reconnect, because updates go only to players who are online. Only the message about a lost gym is queued. */
export function resume(me: Character): void {
  const lands = getAccessibleLands(me);
  for (const gym of getChangedGyms(me.world)) {
    if (lands.includes(getGymRow(gym.id)!.MapID)) me.push(S2C_NotifyPlayerUpdateGymInfo.create({ GymInfo: gymInfo(me.world, gym) }));
  }
}

export const commands: Commands = {
  /** Counts a gym's leader as beaten by the player; without a gym, those of all gyms in the land where the player started. */
  beatLeaders(me, gym = 0) {
    // A land without gym rows gives an empty list, and then nothing is marked.
    const { DefaultLand } = me.player, all = Number(gym) ? [Number(gym)] : (GetGymCoordinatesTable().Get_mapID(DefaultLand) ?? []).map((row) => row.GymID);
    for (const id of all) markLeaderBeaten(me, id);
  },
};
