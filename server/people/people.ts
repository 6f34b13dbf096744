import { FriendBaseInfo, Pet, Player, SimplePlayerInfo } from '@proto';
import { GetAvatarTable, GetKivadexTable, GetPetevolutionTable, GetRandnameTable, GetSkinTable } from '@/config/index.ts';
import { lv2Star, getMaxPetLevel } from '@/config/queries/pets/pet-costs.ts';
import { UiConst } from '@/config/UiConst.ts';
import type { Character } from '../character/character.ts';
import { createCharacter } from '../character/create.ts';
import { equipForLevel } from './outfits.ts';
import { applyEquipment, newPet, getWornEquipment } from '../character/pets.ts';
import { getTeamPower, getMainTeam } from '../character/team.ts';
import type { World } from '../world.ts';

/** Number of bots: characters that nobody plays. They fill lists and boards, lend pets and respond to players. */
export const BOT_COUNT = 24;
const BOT_SERVER_ID = 3;
/** Factor by which a bot's level has grown after some days, so that bots keep pace with players: about 2 after two days, 3 after a week, 4 after a month. */
const getGrowthFactor = (days: number): number => 0.8 * Math.log(1 + 5 * days);
const MAX_AWAKENINGS = 15;
const getInitialLevel = (i: number): number => 4 + i * 2;

export function getBots(world: World): Character[] {
  return world.getSaved('neighbours', () => createBots(world)).ids.flatMap((id) => world.character(id) ?? []);
}

function createBots(world: World): { ids: string[] } {
  const species = GetKivadexTable().all().map((row) => row.Item_id).filter((id) => GetPetevolutionTable().Get(id)?.Megaevolution === 0);
  const names = new Set<string>(), faces = new Set<string>();
  const words = GetRandnameTable().all();
  if (!species.length || !words.length) return { ids: [] };
  while (names.size < Math.min(BOT_COUNT, words.length)) names.add(world.pick(words).Firstname + world.pick(words).Lastname);
  const ids = [...names].map((name, i) => {
    const id = createCharacter(world, '', BOT_SERVER_ID, name, 1 - (i % 2));
    const { player, pets, items } = world.character(id)!.state;
    const camp = world.randomBetween(1, 3) * 10 + world.randomBetween(1, 8);
    Object.assign(player, { Level: getInitialLevel(i), VipLevel: i % 5, Camp: camp, DefaultLand: camp % 10, PraiseCount: i * 7 });
    for (let k = 0; k < 5; k++) {
      const kind = world.pick(species), Level = world.randomBetween(2 + i, getInitialLevel(i));
      pets.push(newPet(world, kind, { Level, Star: lv2Star(Level) }));
    }
    items.push(...pets.flatMap((pet) => equipForLevel(world, pet)));
    player.BattlePetList = [...pets];
    dressBot(player, i, faces);
    return id;
  });
  return { ids };
}

/** Raises the level of a bot and of all its pets, including those that defend gyms, to what it should be by now. */
export function levelUpBot(world: World, i: number): void {
  const who = getBots(world)[i], days = who ? (world.second - who.player.CreateTime) / 86_400 : 0;
  const Level = Math.min(getMaxPetLevel(), Math.floor(getInitialLevel(i) * getGrowthFactor(days)));
  if (!who || Level <= who.player.Level) return;
  who.player.Level = Level;
  // Creates new objects, because the power of a pet is cached by its object.
  who.state.pets = who.state.pets.map((pet) => {
    const grown = Pet.create({ ...pet, Level: Math.max(pet.Level, Level), Star: Math.max(pet.Star, lv2Star(Level)), AwakeLevel: Math.min(MAX_AWAKENINGS, Math.floor(Level / 9)) });
    applyEquipment(grown, getWornEquipment(who, grown));
    return grown;
  });
}

/** Gives each bot a look of its own: a head and the portrait that fits it. When those are used up, the portrait shows one of the bot's pets. */
function dressBot(player: Player, i: number, usedPortraits: Set<string>): void {
  const [heads, clothes, feet] = [2, 3, 4].map((type) => GetSkinTable().all().filter((row) => row.Type === type));
  const faces = GetAvatarTable().all().filter((row) => row.Type === 1);
  if (!heads?.length || !clothes?.length || !feet?.length) return;
  Object.assign(player.MapImage!, {
    HeadImage: heads[i % heads.length]!.Itemid,
    BodyImage: clothes[(i + Math.floor(i / heads.length)) % clothes.length]!.Itemid,
    FootImage: feet[i % feet.length]!.Itemid,
  });
  const own = player.BattlePetList.flatMap((pet) => GetAvatarTable().Get_kivaronid(pet.ConfigId)?.slice(0, 1) ?? []);
  const portrait = [...faces.slice(i, i + 1), ...own].find((row) => !usedPortraits.has(String(row.Avatarid))) ?? faces[i % faces.length];
  if (!portrait) return;
  player.Icon = String(portrait.Avatarid);
  usedPortraits.add(player.Icon);
}

/** Characters whom the player may meet on the road: everybody who is online, and the bots. */
export const getPassersBy = (me: Character): Character[] => [...new Set([...me.world.online.values(), ...getBots(me.world)])].filter((who) => who !== me);
/** Returns what others see of a character whom they meet. */
export function getAppearance(who: Character): Player {
  const { Id, Name, Sex, Icon, HeadBorderId, Level, VipLevel, Camp, DefaultLand, RealSvrId, ShowSvrId, MapImage, PraiseCount } = who.player;
  return Player.create({ Id, Name, Sex, Icon, HeadBorderId, Level, VipLevel, Camp, DefaultLand, RealSvrId, ShowSvrId, MapImage, PraiseCount, BattlePetList: getMainTeam(who) });
}

/** Whether a character is shown as online. For bots this changes by the hour. */
export const isOnline = (who: Character): boolean => (who.isPlayer ? !!who.link : (Number(who.id) + Math.floor(who.world.second / 3600)) % 3 > 0);

export function simpleInfo(who: Character): SimplePlayerInfo {
  const { Id: PlayerId, Name: PlayerName, Sex, Icon, HeadBorderId, NameBorderId, Address, Level, VipLevel, Camp, DefaultLand, RealSvrId, CreateTime } = who.player;
  return SimplePlayerInfo.create({ PlayerId, PlayerName, Sex, Icon, HeadBorderId, NameBorderId, Address, Level, VipLevel, Camp, DefaultLand, RealSvrId, CreateTime, MaxFight: getTeamPower(who) });
}

export function friendInfo(who: Character): FriendBaseInfo {
  const { Id: PlayerId, ShowId: PlayerShowId, Name: PlayerName, Sex: PlayerSex, Icon: PlayerIcon, Level: PlayerLevel, Address: PlayerAddress } = who.player;
  const { HeadBorderId, NameBorderId, VipLevel, RealSvrId, ShowSvrId } = who.player;
  const Camp = UiConst.getFullCampId(who.player.Camp, who.player.DefaultLand);
  const online = isOnline(who);
  return FriendBaseInfo.create({
    PlayerId, PlayerShowId, PlayerName, PlayerSex, PlayerIcon, PlayerLevel, PlayerAddress, HeadBorderId, NameBorderId, VipLevel, Camp, RealSvrId, ShowSvrId,
    IsOnline: online ? 1 : 0,
    OfflineTime: online ? 0 : who.world.second - 1800,
  });
}
