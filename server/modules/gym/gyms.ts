import { type Pet, S2C_GetSelfCampGym, S2C_NotifyPlayerUpdateGymInfo } from '@proto';
import { GetGymCoordinatesTable, GetGymOccupyRewardTable } from '@/config/index.ts';
import { colourOf, FULL_DRIVE, GymOccupiedStatus, gymRow, gymSetting } from '@/config/queries/modes/gyms.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { BattleType } from '@/data/enums.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { amount, give, pay, shortage, type Stack } from '../../character/bag.ts';
import { ownTeam } from '../../battle/teams.ts';
import type { Character } from '../../character/character.ts';
import { challenged, defence, sparring, trained } from '../../gyms/fights.ts';
import { claim, holderInfo, occupy, putIn, replace } from '../../gyms/holding.ts';
import { beat, hasBeaten, mayFight } from '../../gyms/leaders.ts';
import { recordsOf } from '../../gyms/records.ts';
import { isOpen, openLands, season } from '../../gyms/season.ts';
import { announce, changedGyms, colourOfGym, driveOf, type Gym, gymInfo, gymOf, gymsOf, leaderInfo, nativeTeam, tell, visit, Visit } from '../../gyms/war.ts';
import type { Commands, Handlers } from '../../module.ts';
import type { World } from '../../world.ts';
import { petOf } from '../../character/pets.ts';
import { refill } from '../../character/refills.ts';
import { startBattle } from '../../battle/running.ts';
import { count } from '../../character/tasks.ts';

refill(ItemId.道馆挑战券, { every: () => gymSetting('fightingTicketRefresh')!, most: () => gymSetting('fightingTicketMax')! });
refill(ItemId.道馆训练券, { every: () => gymSetting('traingTicketRefresh')!, most: () => gymSetting('traingTicketMax')! });

/** Gyms per message in the list of the camp's gyms. */
const PAGE = 20;
const CAMP_RECORDS = 2;
const Search = { ally: 1, enemy: 2 } as const;
const TIRING_MS = 60_000;
/** Coins for a won fight, multiplied by the gym's tier. */
const PRIZE = 10;

/** Returns the gym if the player can reach it now, otherwise an error code. */
function gymFor(me: Character, id: number): Gym | number {
  if (!isOpen(me.world)) return ErrorCode.Err_Gym_Closed;
  const gym = gymOf(me.world, id);
  if (!gym || !openLands(me).includes(gymRow(id)!.MapID)) return ErrorCode.Err_Param;
  return gym;
}
/** Like `gymFor`, but the player must also have beaten the gym's leader. */
function opened(me: Character, id: number): Gym | number {
  const gym = gymFor(me, id);
  return typeof gym === 'number' || hasBeaten(me, id) ? gym : ErrorCode.Err_Gym_Leader;
}
const isOwn = (me: Character, gym: Gym): boolean => gym.status === GymOccupiedStatus.Player && colourOfGym(me.world, gym) === colourOf(me.player.Camp);
const isProtected = (me: Character, gym: Gym): boolean => gym.taken + gymSetting('freshProtectedTime')! > me.world.second;

/** Returns the pets for a fight, or an error code. All must belong to the player, none may defend a gym, and there may be at most `most`. */
function fighters(me: Character, guids: readonly string[], most: number): Pet[] | number {
  const pets = [...new Set(guids)].flatMap((guid) => petOf(me, guid) ?? []);
  if (!pets.length || pets.length !== guids.length || pets.length > most) return guids.length ? ErrorCode.Err_Param : ErrorCode.Err_No_Choice;
  return pets.some((pet) => pet.IsGymDefend) ? ErrorCode.Err_Gym_Pet_Busy : pets;
}

const prize = (gym: Gym): Stack[] => {
  const { Type } = gymRow(gym.id)!;
  return [[GetGymOccupyRewardTable().Get(Type)!.ItemID[0]!, PRIZE * Type]];
};

/** Notifies players when a gym's defenders have lost drive. */
export function start(world: World): void {
  let told = world.second;
  world.every(TIRING_MS, () => {
    const before = told;
    told = world.second;
    for (const gym of changedGyms(world)) if (gym.defenders.some((one) => driveOf(world, one) < driveOf(world, one, before))) tell(world, gym.id);
  });
}

/** Starts the fight against a gym's leader. Beating the leader opens the gym for this player only. */
function fightLeader(me: Character, gym: Gym, guids: readonly string[]) {
  if (hasBeaten(me, gym.id)) return ErrorCode.Err_Gym_Changed;
  if (!mayFight(me, gym.id)) return ErrorCode.Err_Gym_Leader;
  const other = nativeTeam(me.world, gym.id), pets = fighters(me, guids, other.PetList.length);
  if (typeof pets === 'number') return pets;
  return {
    TeamList: startBattle(me, other, (won) => {
      if (!won) return [];
      beat(me, gym.id);
      return give(me, prize(gym));
    }, { type: BattleType.道馆挑战, own: ownTeam(me, pets) }),
  };
}

export const handlers: Handlers = {
  C2S_GetMyGymData(me, { OnlyGetGymData }) {
    const { merges, ends } = season(me.world);
    return { OnlyGetGymData, PlayerGymList: gymsOf(me).map((gym) => holderInfo(gym, me)), CurMergeStatus: openLands(me), NextMergeTime: merges, GymEndTime: ends };
  },
  C2S_GetGymData(me, { DefaultLandList }) {
    const lands = openLands(me).filter((land) => DefaultLandList.includes(land));
    return { GymList: changedGyms(me.world).filter((gym) => lands.includes(gymRow(gym.id)!.MapID)).map((gym) => gymInfo(me.world, gym)) };
  },
  C2S_GetSelfCampGym(me) {
    const lands = openLands(me), all = changedGyms(me.world).filter((gym) => isOwn(me, gym) && lands.includes(gymRow(gym.id)!.MapID)).map((gym) => gymInfo(me.world, gym));
    while (all.length > PAGE) me.push(S2C_GetSelfCampGym.create({ Code: ErrorCode.Sucess, GymList: all.splice(0, PAGE) }));
    return { GymList: all, IsEnd: 1 };
  },
  C2S_GetGymDataByGuid(me, { GymGuid, GetNpc }) {
    const gym = gymFor(me, GymGuid);
    if (typeof gym === 'number') return gym;
    return { GymInfo: GetNpc && !hasBeaten(me, GymGuid) ? leaderInfo(me.world, gym) : gymInfo(me.world, gym) };
  },
  C2S_GetGymRecord: (me, { RecordCamp: whose }) => ({ RecordList: recordsOf(me, whose === CAMP_RECORDS) }),
  C2S_SearchGym(me, { SearchType }) {
    const lands = openLands(me), gyms = changedGyms(me.world).filter((gym) => lands.includes(gymRow(gym.id)!.MapID) && gym.status === GymOccupiedStatus.Player);
    const fits: Record<number, (gym: Gym) => boolean> = {
      [Search.ally]: (gym) => isOwn(me, gym) && gymInfo(me.world, gym).PetMaxCount > gym.defenders.length,
      [Search.enemy]: (gym) => !isOwn(me, gym) && !isProtected(me, gym),
    };
    const found = gyms.filter(fits[SearchType] ?? (() => false));
    return { GymGuid: found.length ? me.world.pick(found).id : 0 };
  },

  C2S_ChallengeGym(me, { GymGuid, PetList, IsNpc }) {
    const gym = IsNpc ? gymFor(me, GymGuid) : opened(me, GymGuid);
    if (typeof gym === 'number') return gym;
    if (IsNpc) return fightLeader(me, gym, PetList);
    if (gym.status === GymOccupiedStatus.Neutral || isOwn(me, gym)) return ErrorCode.Err_Gym_Changed;
    if (gym.status === GymOccupiedStatus.Player && isProtected(me, gym)) return ErrorCode.Err_Gym_Protected;
    const other = defence(me.world, gym), pets = fighters(me, PetList, other.PetList.length);
    if (typeof pets === 'number') return pets;
    const paid = pay(me, [[ItemId.道馆挑战券, gymSetting('fightingCost')!]]);
    if (paid !== ErrorCode.Sucess) return paid;
    const leave = visit(gym, me, Visit.challenge);
    count(me, TaskConditionType.挑战敌方道馆x次);
    return {
      TeamList: startBattle(me, other, (won) => {
        // `leave` returns false if the gym has changed hands since: then this fight changes nothing there.
        if (leave()) challenged(gym, me, won);
        if (!won) return [];
        count(me, TaskConditionType.累计成功挑战敌方道馆x次);
        return give(me, prize(gym));
      }, { type: BattleType.道馆挑战, own: ownTeam(me, pets) }),
    };
  },
  C2S_TrainGym(me, { GymGuid, PetGuid }) {
    const gym = opened(me, GymGuid);
    if (typeof gym === 'number') return gym;
    if (!isOwn(me, gym) || !gym.defenders.length) return ErrorCode.Err_Gym_Changed;
    const pets = fighters(me, PetGuid ? [PetGuid] : [], 1);
    if (typeof pets === 'number') return pets;
    const paid = pay(me, [[ItemId.道馆训练券, gymSetting('traingCost')!]]);
    if (paid !== ErrorCode.Sucess) return paid;
    const leave = visit(gym, me, Visit.train);
    count(me, TaskConditionType.训练己方道馆x次);
    return {
      TeamList: startBattle(me, sparring(me.world, gym), (won) => {
        if (leave()) trained(gym, me, won);
        return won ? give(me, prize(gym)) : [];
      }, { type: BattleType.道馆训练, own: ownTeam(me, pets) }),
    };
  },

  C2S_OccupiedGym(me, { GymGuid, PetGuid }) {
    const gym = opened(me, GymGuid);
    if (typeof gym === 'number') return gym;
    const code = occupy(me, gym, PetGuid);
    if (code === ErrorCode.Sucess) count(me, TaskConditionType.道馆占领x座);
    return code;
  },
  C2S_SetGymDefendPet(me, { GymGuid, PetGuid }) {
    const gym = opened(me, GymGuid);
    return typeof gym === 'number' ? gym : putIn(me, gym, PetGuid);
  },
  C2S_ReplaceGymDefendPet(me, { GymGuid, NewPetGuid, OldPetGuid }) {
    const gym = opened(me, GymGuid);
    if (typeof gym === 'number') return gym;
    const code = replace(me, gym, NewPetGuid, OldPetGuid);
    return code === ErrorCode.Sucess ? { GymPetList: gymInfo(me.world, gym).GymPetList } : code;
  },
  /** Uses `Count` berries, or fewer if the pets can't eat that many. */
  C2S_FeedGymPet(me, { GymGuid, IsAll, PetGuid, Count }) {
    const gym = opened(me, GymGuid);
    if (typeof gym === 'number') return gym;
    const hungry = gym.defenders.filter((one) => IsAll || one.pet === PetGuid);
    if (!isOwn(me, gym) || (!IsAll && !hungry.length)) return ErrorCode.Err_Gym_Changed;
    if (Count < 0 || (!IsAll && !Count)) return ErrorCode.Err_Param;
    const each = gymSetting('berryPlusDrive')!, full = IsAll ? FULL_DRIVE : gymSetting('kivaronDriveOverflowMax')!;
    // Clients without berries send a count of 0.
    if (!Count && !amount(me, ItemId.草莓) && hungry.some((one) => driveOf(me.world, one) < full)) return shortage(ItemId.草莓);
    let left = Count;
    const meals = hungry.map((one) => {
      const berries = Math.min(left, Math.max(0, Math.ceil((full - driveOf(me.world, one)) / each)));
      left -= berries;
      return { one, berries };
    });
    const paid = pay(me, [[ItemId.草莓, Count - left]]);
    if (paid !== ErrorCode.Sucess) return paid;
    for (const { one, berries } of meals) {
      if (berries) Object.assign(one, { drive: Math.min(full, driveOf(me.world, one) + berries * each), since: me.world.second });
    }
    if (Count > left) count(me, TaskConditionType.喂食道馆精灵树果x次, Count - left);
    announce(me.world, gym);
    const fed = gymInfo(me.world, gym).GymPetList.filter(({ PetData }) => meals.some(({ one }) => one.pet === PetData?.Guid));
    return { GymPetList: fed };
  },
  C2S_GetGymReward(me, { GymGuid }) {
    const gym = gymFor(me, GymGuid);
    if (typeof gym === 'number') return gym;
    const won = claim(me, gym);
    return typeof won === 'number' ? won : { RewardList: give(me, won) };
  },
};

/** Sends all gyms after a reconnect, because updates go only to players who are online. Only the message about a lost gym is queued. */
export function resume(me: Character): void {
  const lands = openLands(me);
  for (const gym of changedGyms(me.world)) {
    if (lands.includes(gymRow(gym.id)!.MapID)) me.push(S2C_NotifyPlayerUpdateGymInfo.create({ GymInfo: gymInfo(me.world, gym) }));
  }
}

export const commands: Commands = {
  /** Counts a gym's leader as beaten by the player; without a gym, those of all gyms in the land where the player started. */
  beatLeaders(me, gym = 0) {
    const { DefaultLand } = me.player, all = Number(gym) ? [Number(gym)] : (GetGymCoordinatesTable().Get_mapID(DefaultLand) ?? []).map((row) => row.GymID);
    for (const id of all) beat(me, id);
  },
};
