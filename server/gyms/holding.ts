import { GymPlayerInfo, type Pet, S2C_NotifyLoseGym } from '@proto';
import { GetGymOccupyRewardTable } from '@/config/index.ts';
import { colourOf, GymOccupiedStatus, gymRow, gymSetting } from '@/config/queries/modes/gyms.ts';
import { ErrorCode } from '@/net/error-code.ts';
import type { Stack } from '../character/bag.ts';
import type { Character } from '../character/character.ts';
import { sendMail } from '../character/mail.ts';
import { petOf, pushPet, removePet } from '../character/pets.ts';
import { team } from '../character/team.ts';
import type { World } from '../world.ts';
import { gain } from './prestige.ts';
import { RecordType, tellRecord } from './records.ts';
import { announce, changedGyms, colourOfGym, type Defender, type Gym, gymsOf, type Holder, holderOf, placesOf } from './war.ts';

const isDefender = (world: World, pet: string) => changedGyms(world).some((gym) => gym.defenders.some((one) => one.pet === pet));

/** Returns the pet if it can defend the gym, otherwise an error code. `leaving`: the defender that it replaces. */
function fits(who: Character, gym: Gym, guid: string, leaving?: Defender): Pet | number {
  const pet = petOf(who, guid), staying = gym.defenders.filter((one) => one !== leaving);
  if (!pet) return ErrorCode.Err_Param;
  if (isDefender(who.world, guid)) return ErrorCode.Err_Gym_Pet_Busy;
  if (staying.length >= placesOf(gym) || staying.filter((one) => one.owner === who.id).length >= gymSetting('putinKivaronMax')!) return ErrorCode.Err_Gym_Full;
  if (staying.some((one) => petOf(who.world.character(one.owner)!, one.pet)?.ConfigId === pet.ConfigId)) return ErrorCode.Err_Gym_Same_Pet;
  return pet;
}

function stay(who: Character, gym: Gym, pet: Pet, place = gym.defenders.length): void {
  gym.defenders[place] = { owner: who.id, pet: pet.Guid, drive: gymSetting('putinKivaronInitDrive')!, since: who.world.second };
  setDefends(who, pet, 1);
}
function setDefends(who: Character, pet: Pet, on: number): void {
  pet.IsGymDefend = on;
  pushPet(who, pet);
}
function comeHome({ owner, pet }: Defender, world: World): void {
  const who = world.character(owner), found = who && petOf(who, pet);
  if (!found) return;
  // Bots keep only the pets of their own team. The others were created for this gym.
  if (who.isPlayer || team(who).includes(found)) setDefends(who, found, 0);
  else removePet(who, found);
}

/** Takes a free gym, or joins its holders if they are of the same camp. */
export function occupy(who: Character, gym: Gym, guid: string): number {
  const { world } = who, { second } = world;
  if (gym.status === GymOccupiedStatus.Npc || (gym.holders.length && colourOfGym(world, gym) !== colourOf(who.player.Camp))) return ErrorCode.Err_Gym_Changed;
  if (!gym.holders.length && gym.killer !== who.id && gym.killed + gymSetting('priorityOccupyTime')! > second) return ErrorCode.Err_Gym_Priority;
  if (!holderOf(gym, who) && gymsOf(who).length >= gymSetting('gymOccupyMax')!) return ErrorCode.Err_Gym_Most;
  const pet = fits(who, gym, guid);
  if (typeof pet === 'number') return pet;
  const isFirst = !gym.holders.length;
  if (isFirst) Object.assign(gym, { status: GymOccupiedStatus.Player, taken: second });
  if (!holderOf(gym, who)) gym.holders.push({ id: who.id, since: second, claimed: 0, earned: 0, counted: second, replaced: 1 });
  return putIn(who, gym, guid, isFirst);
}

/** Adds another pet of a character who already holds the gym. */
export function putIn(who: Character, gym: Gym, guid: string, tookIt = false): number {
  const mine = holderOf(gym, who);
  if (!mine) return ErrorCode.Err_Gym_Changed;
  const pet = fits(who, gym, guid);
  if (typeof pet === 'number') return pet;
  earn(gym, mine, who.world);
  stay(who, gym, pet);
  gain(gym, gymSetting('putinKivaronGetPrestige')!);
  if (tookIt) tellRecord(who, gym, RecordType.took);
  announce(who.world, gym);
  return ErrorCode.Sucess;
}

export function replace(who: Character, gym: Gym, guid: string, old: string): number {
  const mine = holderOf(gym, who), place = gym.defenders.findIndex((one) => one.owner === who.id && one.pet === old), leaving = gym.defenders[place];
  if (!mine || !leaving) return ErrorCode.Err_Gym_Changed;
  const pet = fits(who, gym, guid, leaving);
  if (typeof pet === 'number') return pet;
  comeHome(leaving, who.world);
  stay(who, gym, pet, place);
  mine.replaced++;
  announce(who.world, gym);
  return ErrorCode.Sucess;
}

/** Adds what the gym has earned for the holder since the last call. */
function earn(gym: Gym, holder: Holder, world: World): void {
  const { SettleTime, ItemCount, Max } = GetGymOccupyRewardTable().Get(gymRow(gym.id)!.Type)!;
  const steps = Math.floor((world.second - holder.counted) / SettleTime), own = gym.defenders.filter((one) => one.owner === holder.id).length;
  if (steps <= 0) return;
  holder.counted += steps * SettleTime;
  holder.earned = Math.min(Max[0]!, holder.earned + steps * ItemCount[Math.min(Math.max(own, 1), 3) - 1]!);
}
function reward(gym: Gym, { earned }: Holder): Stack[] {
  return earned ? [[GetGymOccupyRewardTable().Get(gymRow(gym.id)!.Type)!.ItemID[0]!, earned]] : [];
}

export function holderInfo(gym: Gym, who: Character): GymPlayerInfo {
  const mine = holderOf(gym, who)!;
  earn(gym, mine, who.world);
  const HangupReward = reward(gym, mine).map(([ItemId, ItemNum]) => ({ ItemId, ItemNum }));
  return GymPlayerInfo.create({ GymGuid: gym.id, OccupiedTime: mine.since, LastGetRewardTime: mine.claimed, ReplaceCount: mine.replaced, HangupReward });
}

/** Claims what the holder has earned, which may be nothing. Returns an error code if it is too early. */
export function claim(who: Character, gym: Gym): Stack[] | number {
  const mine = holderOf(gym, who);
  if (!mine) return ErrorCode.Err_Gym_Changed;
  const { second } = who.world;
  if ((mine.claimed || mine.since) + GetGymOccupyRewardTable().Get(gymRow(gym.id)!.Type)!.Interval > second) return ErrorCode.Err_CD;
  earn(gym, mine, who.world);
  const won = reward(gym, mine);
  Object.assign(mine, { claimed: second, earned: 0 });
  who.world.store.changed();
  return won;
}

/** Sends all defenders home and removes the holders. Players get what they haven't claimed by mail. */
export function leave(world: World, gym: Gym): void {
  for (const holder of gym.holders) {
    const who = world.character(holder.id);
    if (!who) continue;
    earn(gym, holder, world);
    const won = reward(gym, holder);
    if (won.length && who.isPlayer) sendMail(who, '道馆奖励', `你驻守的${gymRow(gym.id)!.GymName}为你带来了丰厚的奖励。`, won);
  }
  for (const one of gym.defenders) comeHome(one, world);
  Object.assign(gym, { holders: [], defenders: [] });
}

/** Removes a gym's holders, so that it can be taken. For a short time only the character who has beaten the gym can take it. */
export function fall(gym: Gym, by: Character): void {
  const { world } = by, losers = gym.holders.flatMap(({ id }) => world.character(id) ?? []);
  for (const who of losers) who.push(S2C_NotifyLoseGym.create({ GymGuid: gym.id }));
  if (losers.length) tellRecord(by, gym, RecordType.lost);
  leave(world, gym);
  Object.assign(gym, { status: GymOccupiedStatus.Neutral, killer: by.id, killed: world.second, prestige: 0 });
}
