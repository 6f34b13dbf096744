import { type BattleInitPet, type BattleInitTeam, ExpeditionData, type Pet, S2C_SendCurFloorExpeditionData, S2C_SendNextFloorExpeditionData } from '@proto';
import { GetExpeditionDepotTable, GetExpeditionRewardsTable, GetExpeditionWarConfigTable, GetExpeditionWarTable } from '@/config/index.ts';
import { arr2Cost, combineCost, type CostEntry } from '@/config/queries/costs.ts';
import { getIPetFightPower } from '@/config/queries/pets/pets.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { BattleType } from '@/data/enums.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, pay, stacks } from '../../character/bag.ts';
import type { Outcome } from '../../battle/fight.ts';
import { ownTeam, playerTeam } from '../../battle/teams.ts';
import { goOn, keepWounds, wounded, type Wounds } from '../../battle/wounds.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import { neighbours } from '../../people/people.ts';
import { newPet, petOf, refreshStats } from '../../character/pets.ts';
import { isOpen, privilege } from '../../character/progress.ts';
import { nextRefill, refill } from '../../character/refills.ts';
import { startBattle } from '../../battle/running.ts';
import { setOut } from '../social/lent-pets.ts';
import { conditions, count } from '../../character/tasks.ts';
import { readTeam } from '../../character/team.ts';

const TICKET = ItemId.远征入场券;
const CERTAIN = 10_000;
const OFFERS = 3;
const STRONGEST = 200;
const TEAM = 6;
/** Kinds of supplies (first number of `Buff`): `HEAL` heals the wounded, `RISE` revives a fallen pet, `RAISES` raise stats until the journey ends. */
const HEAL = 4, RISE = 5;
const RAISES: Record<number, ('Atk' | 'MAtk' | 'Def' | 'MDef' | 'Speed')[]> = { 1: ['Atk'], 2: ['Def', 'MDef'], 3: ['Speed'], 6: ['MAtk'] };

const setting = (key: string): number => GetExpeditionWarConfigTable().Get_key(key)?.[0]?.Value ?? 0;
const floors = () => GetExpeditionWarTable().all();
refill(TICKET, { every: () => setting('expeditionResetTicketRefresh'), most: () => setting('resetTicketMax') });

interface Journey {
  passed: number;
  /** `best`: most floors passed in any journey; `ends`: journeys that reached the last floor. */
  best: number;
  ends: number;
  /** Power of the player's best team at the start of the journey. The opponents' power is based on it. */
  power: number;
  team: string[];
  wounds: Wounds;
  buffs: number[];
  claimed: number[];
  /** The next floor, or null after the last one. */
  ahead: ExpeditionData | null;
}
const journey = (me: Character) => me.part('expedition', (): Journey => ({ passed: 0, best: 0, ends: 0, power: 0, team: [], wounds: {}, buffs: [], claimed: [], ahead: null }));

conditions[TaskConditionType.远征X层] = (me) => journey(me).best;
conditions[TaskConditionType.远征累计通关全部关卡x次] = (me) => journey(me).ends;

const travellers = (me: Character): Pet[] => me.state.pets.filter(({ Level, Rarity }) => Level >= setting('expeditionBattlePetLevel') && Rarity >= setting('expeditionBattlePetRarity'));

/** Always fills in the pets' remaining health, because windows show a pet without it as defeated. */
function shown(me: Character, pets: readonly Pet[]): BattleInitPet[] {
  return ownTeam(me, pets).PetList.map((pet) => wounded(Object.assign(pet, { BattleTempProperty: { ...pet.BattleBaseProperty! } }), journey(me).wounds));
}

/** Creates a pet of about this power. It gets as many stars and awakenings as the player's pets have, because levels alone wouldn't be enough. */
function rival(me: Character, species: number, power: number): Pet {
  const most = (gift: 'Star' | 'AwakeLevel') => Math.max(0, ...travellers(me).map((pet) => pet[gift]));
  const pet = newPet(me.world, species, { Star: most('Star'), AwakeLevel: most('AwakeLevel') });
  const powerAt = (level: number) => {
    pet.Level = level;
    refreshStats(pet);
    return getIPetFightPower(pet);
  };
  let low = 1;
  for (let high = STRONGEST, middle; low < high; ) {
    middle = Math.floor((low + high) / 2);
    if (powerAt(middle) < power) low = middle + 1;
    else high = middle;
  }
  powerAt(low);
  return pet;
}

function floorAhead(me: Character): ExpeditionData | null {
  const { passed, power } = journey(me), { world } = me, row = floors()[passed];
  if (!row) return null;
  const Floor = passed + 1;
  if (row.IsDepot) {
    const left = [...GetExpeditionDepotTable().all()], BuffIdList: number[] = [];
    for (let chosen; BuffIdList.length < OFFERS && (chosen = world.draw(left, ({ Rate }) => Rate)); left.splice(left.indexOf(chosen), 1)) BuffIdList.push(chosen.Id);
    return ExpeditionData.create({ Floor, IsExpeditionBuff: true, BuffIdList });
  }
  const who = world.pick(neighbours(world)), [least = 0, most = 0] = row.CpRateUpDown, strength = (power * (row.CpRate + world.between(least, most))) / CERTAIN;
  const pets = Array.from({ length: row.PetNum }, () => rival(me, world.pick(who.state.pets).ConfigId, strength / row.PetNum));
  const { Id: PlayerId, Name: PlayerName, Icon, HeadBorderId, Sex: PlayerSex, Level: PlayerLevel } = who.player;
  return ExpeditionData.create({ Floor, DefendTeam: { PlayerId, PlayerName, Icon, HeadBorderId, PlayerSex, PlayerLevel, DefendPetList: playerTeam(who, pets).PetList } });
}

function begin(me: Character): void {
  const power = travellers(me).map(getIPetFightPower).sort((a, b) => b - a).slice(0, TEAM).reduce((sum, one) => sum + one, 0);
  Object.assign(journey(me), { passed: 0, power: Math.max(power, 1), team: [], wounds: {}, buffs: [], claimed: [] });
  journey(me).ahead = floorAhead(me);
}

const bits = (places: readonly number[]): number => places.reduce((sum, i) => sum + 2 ** i, 0);
function boxes(me: Character) {
  const { passed, claimed } = journey(me), reached = GetExpeditionRewardsTable().all().flatMap(({ PassFloor }, i) => (passed >= PassFloor ? i : []));
  return { BoxProgress: bits(reached), PassRewardCanGetBox: bits(reached.filter((i) => !claimed.includes(i))) };
}
function state(me: Character) {
  const { team } = journey(me);
  return { AllPetList: shown(me, travellers(me)), PetList: shown(me, team.flatMap((guid) => petOf(me, guid) ?? [])), ...boxes(me) };
}
/** The floors that the client knows: passed ones without their opponents, and the next one. */
const known = (me: Character): ExpeditionData[] => {
  const { passed, ahead } = journey(me);
  return [...floors().slice(0, passed).map(({ IsDepot }, i) => ExpeditionData.create({ Floor: i + 1, IsExpeditionBuff: !!IsDepot })), ...(ahead ? [ahead] : [])];
};

const rewardOf = (floor: number): CostEntry[] => arr2Cost(floors()[floor - 1]!.PassReward, floors()[floor - 1]!.PassRewardNum) ?? [];

/** Passes a floor. The next floor is sent before the reward, because the client moves on as soon as it arrives. */
function pass(me: Character) {
  const mine = journey(me);
  mine.passed++;
  if (mine.passed === floors().length) mine.ends++;
  mine.best = Math.max(mine.best, mine.passed);
  mine.ahead = floorAhead(me);
  const { AllPetList, PetList, BoxProgress, PassRewardCanGetBox } = state(me);
  me.push(S2C_SendNextFloorExpeditionData.create({ AllPetList, PetList, BoxProgress, PassRewardCanGetBox, NextFloorExpeditionData: mine.ahead }));
  return give(me, stacks(rewardOf(mine.passed)));
}

/** After a defeat the player meets the same opponents again, with the health that they have left. */
function lose(me: Character): void {
  const { ahead, wounds } = journey(me), DefendTeam = ahead?.DefendTeam;
  for (const pet of DefendTeam?.DefendPetList ?? []) wounded(pet, wounds);
  me.push(S2C_SendCurFloorExpeditionData.create({ AllPetList: state(me).AllPetList, DefendTeam }));
}

function strengthen(team: BattleInitTeam, buffs: readonly number[]): BattleInitTeam {
  for (const id of buffs) {
    const [kind = 0, rate = 0] = GetExpeditionDepotTable().Get_id(id)?.[0]?.Buff ?? [];
    for (const pet of team.PetList) {
      const stats = (pet.BattleTempProperty = { ...(pet.BattleTempProperty ?? pet.BattleBaseProperty!) });
      for (const stat of RAISES[kind] ?? []) stats[stat] *= 1 + rate / CERTAIN;
    }
  }
  return team;
}

function supply(me: Character, id: number): void {
  const { wounds, buffs } = journey(me), [kind = 0, rate = 0] = GetExpeditionDepotTable().Get_id(id)?.[0]?.Buff ?? [];
  const pets = shown(me, travellers(me)), healthOf = (pet: BattleInitPet) => pet.BattleTempProperty!.Hp, mostOf = (pet: BattleInitPet) => pet.BattleBaseProperty!.Hp;
  const put = (pet: BattleInitPet, Hp: number) => (wounds[pet.PetData!.Guid] = { Hp, ActionPoint: pet.CurActionPoint });
  if (kind === HEAL) for (const pet of pets) if (healthOf(pet) > 0) put(pet, Math.min(mostOf(pet), healthOf(pet) + (mostOf(pet) * rate) / CERTAIN));
  if (kind === RISE) {
    const fallen = pets.filter((pet) => healthOf(pet) <= 0).sort((a, b) => b.Fight - a.Fight)[0];
    if (fallen) put(fallen, (mostOf(fallen) * rate) / CERTAIN);
  }
  if (RAISES[kind]) buffs.push(id);
}

export const handlers: Handlers = {
  C2S_GetExpedition(me) {
    if (!isOpen(me, 'btn_expedition')) return ErrorCode.Err_Nor_Open;
    if (!journey(me).power) begin(me);
    return { ...state(me), ExpeditionDataList: known(me), PassFloor: journey(me).passed, TicketNextUpdateTime: nextRefill(me, TICKET) };
  },
  C2S_ChallengeExpedition(me, { PetGuidList, HelpPetPlayerId }) {
    const mine = journey(me), pets = readTeam(me, PetGuidList), able = travellers(me), { ahead } = mine, opponents = ahead?.DefendTeam;
    if (!pets?.every((pet) => able.includes(pet)) || !pets.some(({ Guid }) => (mine.wounds[Guid]?.Hp ?? 1) > 0) || !opponents) return ErrorCode.Err_Param;
    const own = setOut(me, { mode: 'expedition', pets, friend: HelpPetPlayerId });
    if (typeof own === 'number') return own;
    mine.team = PetGuidList;
    const other = playerTeam(me.world.character(opponents.PlayerId)!, []);
    other.PetList = structuredClone(opponents.DefendPetList);
    for (const kind of [TaskConditionType.x场远征战斗, TaskConditionType.远征挑战x次]) count(me, kind);
    const settle = (outcome: Outcome) => {
      keepWounds(mine.wounds, outcome);
      // The wounds of a friend's pet aren't kept.
      for (const { PetData } of own.PetList) if (!petOf(me, PetData!.Guid)) delete mine.wounds[PetData!.Guid];
    };
    const ended = (won: boolean, outcome: Outcome) => {
      // The player is on another floor by now: they have skipped floors or started again during the fight.
      if (mine.ahead !== ahead) return;
      settle(outcome);
      return won ? pass(me) : lose(me);
    };
    return { TeamList: startBattle(me, goOn(other, mine.wounds), ended, { type: BattleType.远征, own: strengthen(goOn(own, mine.wounds), mine.buffs), left: (outcome) => ended(false, outcome) }) };
  },
  C2S_ChooseExpeditionBuff(me, { BuffId }) {
    if (!journey(me).ahead?.BuffIdList.includes(BuffId)) return ErrorCode.Err_Param;
    supply(me, BuffId);
    pass(me);
  },
  C2S_GetExpeditionBox(me, { BoxIndex }) {
    const { claimed, passed } = journey(me), row = GetExpeditionRewardsTable().all()[BoxIndex];
    if (!row || passed < row.PassFloor) return ErrorCode.Err_NoComplete;
    if (claimed.includes(BoxIndex)) return ErrorCode.Err_AlreadySigned;
    claimed.push(BoxIndex);
    return { RewardList: give(me, stacks(arr2Cost(row.RewardItemID, row.RewardItemCount) ?? [])), PassRewardCanGetBox: boxes(me).PassRewardCanGetBox };
  },
  C2S_ResetExpedition(me) {
    if (!journey(me).power) return ErrorCode.Err_Param;
    const paid = pay(me, [[TICKET, 1]]);
    if (paid !== ErrorCode.Sucess) return paid;
    begin(me);
    const { AllPetList, BoxProgress, PassRewardCanGetBox } = state(me);
    return { AllPetList, BoxProgress, PassRewardCanGetBox, FirstFloorExpeditionData: journey(me).ahead };
  },
  /** Skips to the farthest floor that the player has ever passed, with the rewards on the way. */
  C2S_CleanExpedition(me) {
    const mine = journey(me), from = mine.passed;
    if (!privilege(me, 'ExpeditionClean')) return ErrorCode.Err_Nor_Open;
    if (mine.best <= from) return ErrorCode.Err_NoComplete;
    mine.passed = mine.best;
    mine.ahead = floorAhead(me);
    const RewardList = give(me, stacks(combineCost(floors().slice(from, mine.passed).flatMap((_, i) => rewardOf(from + i + 1)))));
    return { ...state(me), ExpeditionDataList: known(me), PassFloor: mine.passed, RewardList };
  },
};

export const commands: Commands = {
  /** Starts a new journey with this many floors passed. */
  expedition(me, passed) {
    begin(me);
    const mine = journey(me);
    mine.passed = Number(passed);
    mine.best = Math.max(mine.best, mine.passed);
    journey(me).ahead = floorAhead(me);
  },
};
