/*
 * Runs a saved journey through a fixed sequence of floors. A floor is either a fight against
 * generated opponents or a choice of supplies, and both ways end in `passFloor`, which counts the
 * floor, creates the next one, sends it and gives the reward. The floor in `ahead` is created once
 * and stored, so its opponents or supplies stay the same until it is passed or the journey
 * restarts. Wounds and stat supplies carry over between fights, and `startJourney` clears them.
 * `power` doubles as the sign that a journey exists, so it has to be above 0 once one has begun.
 */
import { type BattleInitPet, type BattleInitTeam, ExpeditionData, type Pet, S2C_SendCurFloorExpeditionData, S2C_SendNextFloorExpeditionData } from '@proto';
import { GetExpeditionDepotTable, GetExpeditionRewardsTable, GetExpeditionWarConfigTable, GetExpeditionWarTable } from '@/config/index.ts';
import { arr2Cost, combineCost, type CostEntry } from '@/config/queries/costs.ts';
import { getIPetFightPower } from '@/config/queries/pets/pets.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { BattleType } from '@/data/enums.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { toBitmask } from '../../bitmask.ts';
import { give, pay, toStacks } from '../../character/bag.ts';
import type { Outcome } from '../../battle/fight.ts';
import { createOwnTeam, createPlayerTeam } from '../../battle/teams.ts';
import { prepareNextFight, saveWounds, applyWounds, type Wounds } from '../../battle/wounds.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import { getBots } from '../../people/people.ts';
import { newPet, petOf, refreshStats } from '../../character/pets.ts';
import { isOpen, getPrivilege } from '../../character/progress.ts';
import { getNextRefillTime, registerRefill } from '../../character/refills.ts';
import { startBattle } from '../../battle/running-battles.ts';
import { prepareFight } from '../social/lent-pets.ts';
import { progressGetters, count } from '../../character/tasks.ts';
import { readTeam } from '../../character/team.ts';

const TICKET = ItemId.远征入场券;
const FULL_RATE = 10_000;
const SUPPLY_COUNT = 3;
const MAX_RIVAL_LEVEL = 200;
const TEAM_SIZE = 6;
/** Kinds of supplies (first number of `Buff`): `HEAL_SUPPLY` heals the wounded, `REVIVE_SUPPLY` revives a fallen pet, `STATS_BY_SUPPLY` raise stats until the journey ends. */
const HEAL_SUPPLY = 4, REVIVE_SUPPLY = 5;
const STATS_BY_SUPPLY: Record<number, ('Atk' | 'MAtk' | 'Def' | 'MDef' | 'Speed')[]> = { 1: ['Atk'], 2: ['Def', 'MDef'], 3: ['Speed'], 6: ['MAtk'] };

const getExpeditionSetting = (key: string): number => GetExpeditionWarConfigTable().Get_key(key)?.[0]?.Value ?? 0;
const getFloors = () => GetExpeditionWarTable().all();
registerRefill(TICKET, { getInterval: () => getExpeditionSetting('expeditionResetTicketRefresh'), getLimit: () => getExpeditionSetting('resetTicketMax') });

interface Journey {
  /**
   * Floors passed in this journey. Floor numbers start at 1 and table rows at 0, so this is also
   * the index of the next floor's row.
   */
  passed: number;
  /** `best`: most floors passed in any journey; `ends`: journeys that reached the last floor. */
  best: number;
  ends: number;
  /** Power of the player's best team at the start of the journey. The opponents' power is based on it. */
  power: number;
  team: string[];
  /**
   * Health left after earlier fights, by pet guid. It holds the player's pets and the opponents
   * alike; a pet without an entry is unhurt.
   */
  wounds: Wounds;
  buffs: number[];
  /**
   * Indexes of rows in the rewards table, not floor numbers.
   */
  claimed: number[];
  /** The next floor, or null after the last one. */
  ahead: ExpeditionData | null;
}
/**
 * A `power` of 0 in the initial state means that no journey has started yet. `C2S_GetExpedition`
 * then starts one, and `C2S_ResetExpedition` refuses.
 */
const getJourney = (me: Character) => me.getSaved('expedition', (): Journey => ({ passed: 0, best: 0, ends: 0, power: 0, team: [], wounds: {}, buffs: [], claimed: [], ahead: null }));

progressGetters[TaskConditionType.远征X层] = (me) => getJourney(me).best;
progressGetters[TaskConditionType.远征累计通关全部关卡x次] = (me) => getJourney(me).ends;

const getAllowedPets = (me: Character): Pet[] => me.state.pets.filter(({ Level, Rarity }) => Level >= getExpeditionSetting('expeditionBattlePetLevel') && Rarity >= getExpeditionSetting('expeditionBattlePetRarity'));

/** Always fills in the pets' remaining health, because windows show a pet without it as defeated. */
function toBattlePets(me: Character, pets: readonly Pet[]): BattleInitPet[] {
  return createOwnTeam(me, pets).PetList.map((pet) => applyWounds(Object.assign(pet, { BattleTempProperty: { ...pet.BattleBaseProperty! } }), getJourney(me).wounds));
}

/** Creates a pet of about this power. It gets as many stars and awakenings as the player's pets have, because levels alone wouldn't be enough. */
function createRival(me: Character, species: number, power: number): Pet {
  const most = (gift: 'Star' | 'AwakeLevel') => Math.max(0, ...getAllowedPets(me).map((pet) => pet[gift]));
  const pet = newPet(me.world, species, { Star: most('Star'), AwakeLevel: most('AwakeLevel') });
  const powerAt = (level: number) => {
    pet.Level = level;
    refreshStats(pet);
    return getIPetFightPower(pet);
  };
  // Binary search for the lowest level whose power reaches the target, which relies on power
  // growing with the level. The first try is level 100; if that is too weak, the range becomes 101
  // to 200 and the next try is 150. If even level 200 is too weak, the search ends there.
  let low = 1;
  for (let high = MAX_RIVAL_LEVEL, middle; low < high; ) {
    middle = Math.floor((low + high) / 2);
    if (powerAt(middle) < power) low = middle + 1;
    else high = middle;
  }
  // The last level tried needn't be the one found: with 5 and 6 left, a too weak 5 moves `low` to
  // 6 while the pet is still at level 5.
  powerAt(low);
  return pet;
}

function createNextFloor(me: Character): ExpeditionData | null {
  const { passed, power } = getJourney(me), { world } = me, row = getFloors()[passed];
  if (!row) return null;
  const Floor = passed + 1;
  if (row.IsDepot) {
    // Works on a copy, because drawn rows are removed from the list so that a floor doesn't offer
    // the same supply twice. The list of the table has to stay whole.
    const left = [...GetExpeditionDepotTable().all()], BuffIdList: number[] = [];
    for (let chosen; BuffIdList.length < SUPPLY_COUNT && (chosen = world.draw(left, ({ Rate }) => Rate)); left.splice(left.indexOf(chosen), 1)) BuffIdList.push(chosen.Id);
    return ExpeditionData.create({ Floor, IsExpeditionBuff: true, BuffIdList });
  }
  // Example: with a power of 50,000, a `CpRate` of 9000 and a random offset of 200, the opponents
  // have 50,000 * 9200 / 10,000 = 46,000 together. Four pets then get 11,500 each.
  const who = world.pick(getBots(world)), [least = 0, most = 0] = row.CpRateUpDown, strength = (power * (row.CpRate + world.randomBetween(least, most))) / FULL_RATE;
  const pets = Array.from({ length: row.PetNum }, () => createRival(me, world.pick(who.state.pets).ConfigId, strength / row.PetNum));
  const { Id: PlayerId, Name: PlayerName, Icon, HeadBorderId, Sex: PlayerSex, Level: PlayerLevel } = who.player;
  return ExpeditionData.create({ Floor, DefendTeam: { PlayerId, PlayerName, Icon, HeadBorderId, PlayerSex, PlayerLevel, DefendPetList: createPlayerTeam(who, pets).PetList } });
}

function startJourney(me: Character): void {
  const power = getAllowedPets(me).map(getIPetFightPower).sort((a, b) => b - a).slice(0, TEAM_SIZE).reduce((sum, one) => sum + one, 0);
  // `best` and `ends` are left out, so they outlast the journey. The power is at least 1 even
  // without allowed pets, since 0 would mean that no journey has started.
  Object.assign(getJourney(me), { passed: 0, power: Math.max(power, 1), team: [], wounds: {}, buffs: [], claimed: [] });
  getJourney(me).ahead = createNextFloor(me);
}

function getBoxState(me: Character) {
  const { passed, claimed } = getJourney(me), reached = GetExpeditionRewardsTable().all().flatMap(({ PassFloor }, i) => (passed >= PassFloor ? i : []));
  return { BoxProgress: toBitmask(reached), PassRewardCanGetBox: toBitmask(reached.filter((i) => !claimed.includes(i))) };
}
function getTeamState(me: Character) {
  const { team } = getJourney(me);
  return { AllPetList: toBattlePets(me, getAllowedPets(me)), PetList: toBattlePets(me, team.flatMap((guid) => petOf(me, guid) ?? [])), ...getBoxState(me) };
}
/** The floors that the client knows: passed ones without their opponents, and the next one. */
const getKnownFloors = (me: Character): ExpeditionData[] => {
  const { passed, ahead } = getJourney(me);
  return [...getFloors().slice(0, passed).map(({ IsDepot }, i) => ExpeditionData.create({ Floor: i + 1, IsExpeditionBuff: !!IsDepot })), ...(ahead ? [ahead] : [])];
};

const rewardOf = (floor: number): CostEntry[] => arr2Cost(getFloors()[floor - 1]!.PassReward, getFloors()[floor - 1]!.PassRewardNum) ?? [];

/** Passes a floor and returns its reward. Sends the next floor first, because the client must know that floor when the fight ends. */
function passFloor(me: Character) {
  const mine = getJourney(me);
  mine.passed++;
  if (mine.passed === getFloors().length) mine.ends++;
  mine.best = Math.max(mine.best, mine.passed);
  mine.ahead = createNextFloor(me);
  const { AllPetList, PetList, BoxProgress, PassRewardCanGetBox } = getTeamState(me);
  me.push(S2C_SendNextFloorExpeditionData.create({ AllPetList, PetList, BoxProgress, PassRewardCanGetBox, NextFloorExpeditionData: mine.ahead }));
  return give(me, toStacks(rewardOf(mine.passed)));
}

/** After a defeat the player meets the same opponents again, with the health that they have left. */
function handleDefeat(me: Character): void {
  const { ahead, wounds } = getJourney(me), DefendTeam = ahead?.DefendTeam;
  // Changes the stored opponents in place, so a later `C2S_GetExpedition` shows their wounds too.
  // `onEnd` has saved the wounds just before.
  for (const pet of DefendTeam?.DefendPetList ?? []) applyWounds(pet, wounds);
  me.push(S2C_SendCurFloorExpeditionData.create({ AllPetList: getTeamState(me).AllPetList, DefendTeam }));
}

function strengthen(team: BattleInitTeam, buffs: readonly number[]): BattleInitTeam {
  for (const id of buffs) {
    const [kind = 0, rate = 0] = GetExpeditionDepotTable().Get(id)?.Buff ?? [];
    for (const pet of team.PetList) {
      // Copies the stats before multiplying, so the base stats stay as they are. Supplies multiply
      // each other: two of 1000 for the same stat give 1.1 * 1.1 = 1.21 times the value.
      const stats = (pet.BattleTempProperty = { ...(pet.BattleTempProperty ?? pet.BattleBaseProperty!) });
      for (const stat of STATS_BY_SUPPLY[kind] ?? []) stats[stat] *= 1 + rate / FULL_RATE;
    }
  }
  return team;
}

function useSupply(me: Character, id: number): void {
  const { wounds, buffs } = getJourney(me), [kind = 0, rate = 0] = GetExpeditionDepotTable().Get(id)?.Buff ?? [];
  const pets = toBattlePets(me, getAllowedPets(me)), healthOf = (pet: BattleInitPet) => pet.BattleTempProperty!.Hp, mostOf = (pet: BattleInitPet) => pet.BattleBaseProperty!.Hp;
  const setHealth = (pet: BattleInitPet, Hp: number) => (wounds[pet.PetData!.Guid] = { Hp, ActionPoint: pet.CurActionPoint });
  // Skips fallen pets. With a full health of 1000, 700 left and a rate of 5000, the sum of 1200 is
  // cut to 1000.
  if (kind === HEAL_SUPPLY) for (const pet of pets) if (healthOf(pet) > 0) setHealth(pet, Math.min(mostOf(pet), healthOf(pet) + (mostOf(pet) * rate) / FULL_RATE));
  if (kind === REVIVE_SUPPLY) {
    // Picks the fallen pet with the highest `Fight`. If nobody has fallen, the supply has no
    // effect, but the floor is passed all the same.
    const fallen = pets.filter((pet) => healthOf(pet) <= 0).sort((a, b) => b.Fight - a.Fight)[0];
    if (fallen) setHealth(fallen, (mostOf(fallen) * rate) / FULL_RATE);
  }
  // Stat supplies are just remembered here; `strengthen` applies them at the start of each later
  // fight.
  if (STATS_BY_SUPPLY[kind]) buffs.push(id);
}

export const handlers: Handlers = {
  C2S_GetExpedition(me) {
    if (!isOpen(me, 'btn_expedition')) return ErrorCode.Err_Nor_Open;
    if (!getJourney(me).power) startJourney(me);
    return { ...getTeamState(me), ExpeditionDataList: getKnownFloors(me), PassFloor: getJourney(me).passed, TicketNextUpdateTime: getNextRefillTime(me, TICKET) };
  },
  C2S_ChallengeExpedition(me, { PetGuidList, HelpPetPlayerId }) {
    const mine = getJourney(me), pets = readTeam(me, PetGuidList), able = getAllowedPets(me), { ahead } = mine, opponents = ahead?.DefendTeam;
    // At least one pet must still be standing; without a wound entry it counts as healthy. A depot
    // floor and the end of the journey have no opponents, so both are refused.
    if (!pets?.every((pet) => able.includes(pet)) || !pets.some(({ Guid }) => (mine.wounds[Guid]?.Hp ?? 1) > 0) || !opponents) return ErrorCode.Err_Param;
    const own = prepareFight(me, { mode: 'expedition', pets, friend: HelpPetPlayerId });
    if (typeof own === 'number') return own;
    mine.team = PetGuidList;
    const other = createPlayerTeam(me.world.character(opponents.PlayerId)!, []);
    // The fight gets its own copy, because the stored opponents are met again after a defeat.
    other.PetList = structuredClone(opponents.DefendPetList);
    for (const kind of [TaskConditionType.x场远征战斗, TaskConditionType.远征挑战x次]) count(me, kind);
    // `ahead` is the floor object from the start of the fight. `createNextFloor` makes a new
    // object each time, so comparing identity is enough to notice that the journey has moved on.
    const onEnd = (won: boolean, outcome: Outcome) => {
      // The result doesn't count if the player has skipped floors or started again during the fight.
      if (mine.ahead !== ahead) return;
      saveWounds(mine.wounds, outcome);
      // The wounds of a friend's pet aren't kept.
      for (const { PetData } of own.PetList) if (!petOf(me, PetData!.Guid)) delete mine.wounds[PetData!.Guid];
      return won ? passFloor(me) : handleDefeat(me);
    };
    // Supplies are applied after the wounds, since `strengthen` builds on the temporary stats.
    // Quitting counts as a defeat, and the wounds up to then are kept.
    return { TeamList: startBattle(me, prepareNextFight(other, mine.wounds), onEnd, { type: BattleType.远征, own: strengthen(prepareNextFight(own, mine.wounds), mine.buffs), onQuit: (outcome) => onEnd(false, outcome) }) };
  },
  C2S_ChooseExpeditionBuff(me, { BuffId }) {
    if (!getJourney(me).ahead?.BuffIdList.includes(BuffId)) return ErrorCode.Err_Param;
    useSupply(me, BuffId);
    passFloor(me);
  },
  C2S_GetExpeditionBox(me, { BoxIndex }) {
    const { claimed, passed } = getJourney(me), row = GetExpeditionRewardsTable().all()[BoxIndex];
    if (!row || passed < row.PassFloor) return ErrorCode.Err_NoComplete;
    if (claimed.includes(BoxIndex)) return ErrorCode.Err_AlreadySigned;
    claimed.push(BoxIndex);
    return { RewardList: give(me, toStacks(arr2Cost(row.RewardItemID, row.RewardItemCount) ?? [])), PassRewardCanGetBox: getBoxState(me).PassRewardCanGetBox };
  },
  C2S_ResetExpedition(me) {
    if (!getJourney(me).power) return ErrorCode.Err_Param;
    const paid = pay(me, [[TICKET, 1]]);
    if (paid !== ErrorCode.Sucess) return paid;
    startJourney(me);
    const { AllPetList, BoxProgress, PassRewardCanGetBox } = getTeamState(me);
    return { AllPetList, BoxProgress, PassRewardCanGetBox, FirstFloorExpeditionData: getJourney(me).ahead };
  },
  /** Skips to the farthest floor that the player has ever passed, with the rewards on the way. */
  C2S_CleanExpedition(me) {
    const mine = getJourney(me), from = mine.passed;
    if (!getPrivilege(me, 'ExpeditionClean')) return ErrorCode.Err_Nor_Open;
    if (mine.best <= from) return ErrorCode.Err_NoComplete;
    mine.passed = mine.best;
    mine.ahead = createNextFloor(me);
    // `from` is the count before the jump. Going from 3 to 5 takes the rows 3 and 4, which are the
    // floors 4 and 5. Depots on the way give their reward but no choice of supplies.
    const RewardList = give(me, toStacks(combineCost(getFloors().slice(from, mine.passed).flatMap((_, i) => rewardOf(from + i + 1)))));
    return { ...getTeamState(me), ExpeditionDataList: getKnownFloors(me), PassFloor: mine.passed, RewardList };
  },
};

export const commands: Commands = {
  /** Starts a new journey with this many floors passed. */
  expedition(me, passed) {
    startJourney(me);
    const mine = getJourney(me);
    mine.passed = Number(passed);
    mine.best = Math.max(mine.best, mine.passed);
    // `startJourney` has created the first floor, so the floor has to be created again for the new
    // count.
    getJourney(me).ahead = createNextFloor(me);
  },
};
