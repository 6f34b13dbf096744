import { FriendBaseInfo, Pet, Player, SimplePlayerInfo } from '@proto';
import { GetAvatarTable, GetKivadexTable, GetPetevolutionTable, GetRandnameTable, GetSkinTable } from '@/config/index.ts';
import { lv2Star, petLevelCap } from '@/config/queries/pets/pet-costs.ts';
import { UiConst } from '@/config/UiConst.ts';
import type { Character } from '../character/character.ts';
import { createCharacter } from '../character/create.ts';
import { outfit } from './outfits.ts';
import { dress, newPet, wornBy } from '../character/pets.ts';
import { fight, team } from '../character/team.ts';
import type { World } from '../world.ts';

/** Number of bots: characters that nobody plays. They fill lists and boards, lend pets and respond to players. */
export const NEIGHBOURS = 24;
const SERVER = 3;
/** Factor by which a bot's level has grown after some days, so that bots keep pace with players: about 2 after two days, 3 after a week, 4 after a month. */
const growth = (days: number): number => 0.8 * Math.log(1 + 5 * days);
const MOST_AWAKENINGS = 15;
const firstLevel = (i: number): number => 4 + i * 2;

export function neighbours(world: World): Character[] {
  return world.part('neighbours', () => settle(world)).ids.flatMap((id) => world.character(id) ?? []);
}

function settle(world: World): { ids: string[] } {
  const species = GetKivadexTable().all().map((row) => row.Item_id).filter((id) => GetPetevolutionTable().Get(id)?.Megaevolution === 0);
  const names = new Set<string>(), faces = new Set<string>();
  const words = GetRandnameTable().all();
  if (!species.length || !words.length) return { ids: [] };
  while (names.size < Math.min(NEIGHBOURS, words.length)) names.add(world.pick(words).Firstname + world.pick(words).Lastname);
  const ids = [...names].map((name, i) => {
    const id = createCharacter(world, '', SERVER, name, 1 - (i % 2));
    const { player, pets, items } = world.character(id)!.state;
    const camp = world.between(1, 3) * 10 + world.between(1, 8);
    Object.assign(player, { Level: firstLevel(i), VipLevel: i % 5, Camp: camp, DefaultLand: camp % 10, PraiseCount: i * 7 });
    for (let k = 0; k < 5; k++) {
      const kind = world.pick(species), Level = world.between(2 + i, firstLevel(i));
      pets.push(newPet(world, kind, { Level, Star: lv2Star(Level) }));
    }
    items.push(...pets.flatMap((pet) => outfit(world, pet)));
    player.BattlePetList = [...pets];
    attire(player, i, faces);
    return id;
  });
  return { ids };
}

/** Raises a bot's level and pets to what they should be by now, including the pets that defend gyms. */
export function practise(world: World, i: number): void {
  const who = neighbours(world)[i], days = who ? (world.second - who.player.CreateTime) / 86_400 : 0;
  const Level = Math.min(petLevelCap(), Math.floor(firstLevel(i) * growth(days)));
  if (!who || Level <= who.player.Level) return;
  who.player.Level = Level;
  // Creates new objects, because the power of a pet is cached by its object.
  who.state.pets = who.state.pets.map((pet) => {
    const grown = Pet.create({ ...pet, Level: Math.max(pet.Level, Level), Star: Math.max(pet.Star, lv2Star(Level)), AwakeLevel: Math.min(MOST_AWAKENINGS, Math.floor(Level / 9)) });
    dress(grown, wornBy(who, grown));
    return grown;
  });
}

/** Gives each bot a look of its own: a head and the portrait that fits it. When those are used up, the portrait shows one of the bot's pets. */
function attire(player: Player, i: number, worn: Set<string>): void {
  const [heads, clothes, feet] = [2, 3, 4].map((type) => GetSkinTable().all().filter((row) => row.Type === type));
  const faces = GetAvatarTable().all().filter((row) => row.Type === 1);
  if (!heads?.length || !clothes?.length || !feet?.length) return;
  Object.assign(player.MapImage!, {
    HeadImage: heads[i % heads.length]!.Itemid,
    BodyImage: clothes[(i + Math.floor(i / heads.length)) % clothes.length]!.Itemid,
    FootImage: feet[i % feet.length]!.Itemid,
  });
  const own = player.BattlePetList.flatMap((pet) => GetAvatarTable().Get_kivaronid(pet.ConfigId)?.slice(0, 1) ?? []);
  const portrait = [...faces.slice(i, i + 1), ...own].find((row) => !worn.has(String(row.Avatarid))) ?? faces[i % faces.length];
  if (!portrait) return;
  player.Icon = String(portrait.Avatarid);
  worn.add(player.Icon);
}

/** Characters whom the player may meet on the road: everybody who is online, and the bots. */
export const passersBy = (me: Character): Character[] => [...new Set([...me.world.online.values(), ...neighbours(me.world)])].filter((who) => who !== me);
/** Returns what others see of a character whom they meet. */
export function appearance(who: Character): Player {
  const { Id, Name, Sex, Icon, HeadBorderId, Level, VipLevel, Camp, DefaultLand, RealSvrId, ShowSvrId, MapImage, PraiseCount } = who.player;
  return Player.create({ Id, Name, Sex, Icon, HeadBorderId, Level, VipLevel, Camp, DefaultLand, RealSvrId, ShowSvrId, MapImage, PraiseCount, BattlePetList: team(who) });
}

/** Whether a character is shown as online. For bots this changes by the hour. */
export const isOnline = (who: Character): boolean => (who.isPlayer ? !!who.link : (Number(who.id) + Math.floor(who.world.second / 3600)) % 3 > 0);

export function simpleInfo(who: Character): SimplePlayerInfo {
  const { Id: PlayerId, Name: PlayerName, Sex, Icon, HeadBorderId, NameBorderId, Address, Level, VipLevel, Camp, DefaultLand, RealSvrId, CreateTime } = who.player;
  return SimplePlayerInfo.create({ PlayerId, PlayerName, Sex, Icon, HeadBorderId, NameBorderId, Address, Level, VipLevel, Camp, DefaultLand, RealSvrId, CreateTime, MaxFight: fight(who) });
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
