import { GymPlayerInfo, type Pet, S2C_NotifyLoseGym } from '@proto';
import { GetGymOccupyRewardTable } from '@/config/index.ts';
import { getCampColour, GymOccupiedStatus, getGymRow, getGymSetting } from '@/config/queries/modes/gyms.ts';
import { ErrorCode } from '@/net/error-code.ts';
import type { Stack } from '../character/bag.ts';
import type { Character } from '../character/character.ts';
import { sendMail } from '../character/mail.ts';
import { petOf, pushPet, removePet } from '../character/pets.ts';
import { getMainTeam } from '../character/team.ts';
import type { World } from '../world.ts';
import { addPrestige, getStartPrestige } from './prestige.ts';
import { RecordType, addRecord } from './records.ts';
import { saveAndSendGym, getChangedGyms, getHoldingCamp, type Defender, type Gym, gymsOf, type Holder, holderOf, getDefenderSlotCount } from './gym-state.ts';

const isDefender = (world: World, pet: string) => getChangedGyms(world).some((gym) => gym.defenders.some((one) => one.pet === pet));

/** Returns the pet if it can defend the gym, otherwise an error code. `leaving`: the defender that it replaces. */
function checkDefender(who: Character, gym: Gym, guid: string, leaving?: Defender): Pet | number {
  const pet = petOf(who, guid), staying = gym.defenders.filter((one) => one !== leaving);
  if (!pet) return ErrorCode.Err_Param;
  if (isDefender(who.world, guid)) return ErrorCode.Err_Gym_Pet_Busy;
  if (staying.length >= getDefenderSlotCount(gym) || staying.filter((one) => one.owner === who.id).length >= getGymSetting('putinKivaronMax')!) return ErrorCode.Err_Gym_Full;
  if (staying.some((one) => petOf(who.world.character(one.owner)!, one.pet)?.ConfigId === pet.ConfigId)) return ErrorCode.Err_Gym_Same_Pet;
  return pet;
}

function placeDefender(who: Character, gym: Gym, pet: Pet, place = gym.defenders.length): void {
  gym.defenders[place] = { owner: who.id, pet: pet.Guid, drive: getGymSetting('putinKivaronInitDrive')!, since: who.world.second };
  setDefending(who, pet, 1);
}
function setDefending(who: Character, pet: Pet, on: number): void {
  pet.IsGymDefend = on;
  pushPet(who, pet);
}
function sendHome({ owner, pet }: Defender, world: World): void {
  const who = world.character(owner), found = who && petOf(who, pet);
  if (!found) return;
  // Bots keep only the pets of their own team. The others were created for this gym.
  if (who.isPlayer || getMainTeam(who).includes(found)) setDefending(who, found, 0);
  else removePet(who, found);
}

/** Takes a free gym, or joins its holders if they are of the same camp. */
export function occupy(who: Character, gym: Gym, guid: string): number {
  const { world } = who, { second } = world;
  if (gym.status === GymOccupiedStatus.Npc || (gym.holders.length && getHoldingCamp(world, gym) !== getCampColour(who.player.Camp))) return ErrorCode.Err_Gym_Changed;
  if (!gym.holders.length && gym.killer !== who.id && gym.killed + getGymSetting('priorityOccupyTime')! > second) return ErrorCode.Err_Gym_Priority;
  if (!holderOf(gym, who) && gymsOf(who).length >= getGymSetting('gymOccupyMax')!) return ErrorCode.Err_Gym_Most;
  const pet = checkDefender(who, gym, guid);
  if (typeof pet === 'number') return pet;
  const isFirst = !gym.holders.length;
  if (isFirst) Object.assign(gym, { status: GymOccupiedStatus.Player, taken: second });
  if (!holderOf(gym, who)) gym.holders.push({ id: who.id, since: second, claimed: 0, earned: 0, counted: second, replaced: 1 });
  return addDefender(who, gym, guid, isFirst);
}

/** Adds another pet of a character who already holds the gym. */
export function addDefender(who: Character, gym: Gym, guid: string, tookIt = false): number {
  const mine = holderOf(gym, who);
  if (!mine) return ErrorCode.Err_Gym_Changed;
  const pet = checkDefender(who, gym, guid);
  if (typeof pet === 'number') return pet;
  updateEarnings(gym, mine, who.world);
  placeDefender(who, gym, pet);
  addPrestige(gym, getGymSetting('putinKivaronGetPrestige')!);
  if (tookIt) addRecord(who, gym, RecordType.took);
  saveAndSendGym(who.world, gym);
  return ErrorCode.Sucess;
}

export function replaceDefender(who: Character, gym: Gym, guid: string, old: string): number {
  const mine = holderOf(gym, who), place = gym.defenders.findIndex((one) => one.owner === who.id && one.pet === old), leaving = gym.defenders[place];
  if (!mine || !leaving) return ErrorCode.Err_Gym_Changed;
  const pet = checkDefender(who, gym, guid, leaving);
  if (typeof pet === 'number') return pet;
  sendHome(leaving, who.world);
  placeDefender(who, gym, pet, place);
  mine.replaced++;
  saveAndSendGym(who.world, gym);
  return ErrorCode.Sucess;
}

/** Adds what the gym has earned for the holder since the last call. */
function updateEarnings(gym: Gym, holder: Holder, world: World): void {
  const { SettleTime, ItemCount, Max } = GetGymOccupyRewardTable().Get(getGymRow(gym.id)!.Type)!;
  const steps = Math.floor((world.second - holder.counted) / SettleTime), own = gym.defenders.filter((one) => one.owner === holder.id).length;
  if (steps <= 0) return;
  holder.counted += steps * SettleTime;
  holder.earned = Math.min(Max[0]!, holder.earned + steps * ItemCount[Math.min(Math.max(own, 1), 3) - 1]!);
}
function getReward(gym: Gym, { earned }: Holder): Stack[] {
  return earned ? [[GetGymOccupyRewardTable().Get(getGymRow(gym.id)!.Type)!.ItemID[0]!, earned]] : [];
}

export function holderInfo(gym: Gym, who: Character): GymPlayerInfo {
  const mine = holderOf(gym, who)!;
  updateEarnings(gym, mine, who.world);
  const HangupReward = getReward(gym, mine).map(([ItemId, ItemNum]) => ({ ItemId, ItemNum }));
  return GymPlayerInfo.create({ GymGuid: gym.id, OccupiedTime: mine.since, LastGetRewardTime: mine.claimed, ReplaceCount: mine.replaced, HangupReward });
}

/** Empties the holder's income and returns it, for the caller to give to the player. Returns an error code if it is too early. */
export function takeIncome(who: Character, gym: Gym): Stack[] | number {
  const mine = holderOf(gym, who);
  if (!mine) return ErrorCode.Err_Gym_Changed;
  const { second } = who.world;
  if ((mine.claimed || mine.since) + GetGymOccupyRewardTable().Get(getGymRow(gym.id)!.Type)!.Interval > second) return ErrorCode.Err_CD;
  updateEarnings(gym, mine, who.world);
  const won = getReward(gym, mine);
  Object.assign(mine, { claimed: second, earned: 0 });
  who.world.store.scheduleSave();
  return won;
}

/** Sends all defenders home and removes the holders. Players get what they haven't claimed by mail. */
export function removeHolders(world: World, gym: Gym): void {
  for (const holder of gym.holders) {
    const who = world.character(holder.id);
    if (!who) continue;
    updateEarnings(gym, holder, world);
    const won = getReward(gym, holder);
    if (won.length && who.isPlayer) sendMail(who, '道馆奖励', `你驻守的${getGymRow(gym.id)!.GymName}为你带来了丰厚的奖励。`, won);
  }
  for (const one of gym.defenders) sendHome(one, world);
  Object.assign(gym, { holders: [], defenders: [] });
}

/** Removes a gym's holders, so that it can be taken. For a short time only the character who has beaten the gym can take it. */
export function freeGym(gym: Gym, by: Character): void {
  const { world } = by, losers = gym.holders.flatMap(({ id }) => world.character(id) ?? []);
  for (const who of losers) who.push(S2C_NotifyLoseGym.create({ GymGuid: gym.id }));
  if (losers.length) addRecord(by, gym, RecordType.lost);
  removeHolders(world, gym);
  Object.assign(gym, { status: GymOccupiedStatus.Neutral, killer: by.id, killed: world.second, prestige: getStartPrestige(gym.level) });
}
