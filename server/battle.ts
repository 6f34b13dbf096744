/*
 * Builds the team messages of a battle and plays it out on the server, so that the client gets a
 * finished list of rounds. `fight` makes a `Fighter` of each pet in both teams and lets `turn`
 * strike one blow for each pet that acts. Of a fighter only `hp` changes; the teams passed in keep
 * their values. Targets, skills, hits and damage use the random numbers of `world`, so another
 * order of those draws gives another outcome.
 */
import { BattleInitPet, BattleInitTeam, BattlePet, BattlePetProperty, BattlePetRecord, BattleRoundRecord, type Pet } from '@proto';
import { GetSkillTable, PetPropertyIndex } from '@/config/index.ts';
import { getIPetFightPower } from '@/config/queries/pets.ts';
import type { Character } from './character.ts';
import { team } from './people.ts';
import { rowOf } from './pets.ts';
import type { World } from './world.ts';

const OWN = 1;
const OTHER = 2;
const ON_FIELD = 6;
const MOST_ROUNDS = 30;
/** `Style` of skills that use the ordinary attack and defence. */
const PHYSICAL = 1;
const ACTION = { begins: 1, skill: 2, ends: 4 } as const;
/** The only field of a result that simple blows change. */
const HP = 1;
const MISSED = 2;
export const RoundResult = { goesOn: 0, end: 1 } as const;

export function battleTeam(who: Pick<BattleInitTeam, 'PlayerId' | 'PlayerName'> & Partial<BattleInitTeam>, pets: readonly Pet[], side = OTHER): BattleInitTeam {
  return BattleInitTeam.create({
    ...who,
    PetList: pets.map((pet) => {
      const { Hp, Atk, MAtk, Def, MDef, Speed } = rowOf(pet, PetPropertyIndex.level);
      const Skills = pet.PetSkill.filter((skill) => skill.IsUse).map(({ SkillId }) => ({ SkillId }));
      const BattleBaseProperty = BattlePetProperty.create({ Hp, Atk, MAtk, Def, MDef, Speed });
      return BattleInitPet.create({ PetData: pet, BattleBaseProperty, MaxActionPoint: 100, Skills, Fight: getIPetFightPower(pet), TeamType: side });
    }),
  });
}

export function ownTeam(me: Character): BattleInitTeam {
  const { Id: PlayerId, Name: PlayerName, Level: PlayerLevel, Icon: PlayerIcon, HeadBorderId: PlayerHeadBorderId, Sex: PlayerSex, VipLevel: PlayerVip } = me.player;
  return battleTeam({ PlayerId, PlayerName, PlayerLevel, PlayerIcon, PlayerHeadBorderId, PlayerSex, PlayerVip }, team(me), OWN);
}

interface Fighter {
  guid: string;
  side: number;
  hp: number;
  stats: BattlePetProperty;
  skills: number[];
}

/** The whole battle, round by round: the quickest strikes first, and whoever holds out longer than the rounds has defended himself. */
export function fight(world: World, own: BattleInitTeam, other: BattleInitTeam): BattleRoundRecord[] {
  // `side` is the index 0 or 1 here, so that `1 - side` gives the opponents. It isn't the
  // `TeamType` of the messages, which is 1 or 2.
  const fighters = [own, other].flatMap(({ PetList }, i) =>
    PetList.map((pet): Fighter => ({
      guid: pet.PetData!.Guid, side: i, hp: pet.BattleBaseProperty!.Hp, stats: pet.BattleBaseProperty!, skills: pet.Skills.map((skill) => skill.SkillId),
    })),
  );
  // Takes the first six living pets in team order, so reserves move up without an action of their
  // own. With eight pets, when the third falls, the seventh can be struck at once but acts only
  // from the next round, because `order` is already set.
  const standing = (side: number) => fighters.filter((f) => f.side === side && f.hp > 0).slice(0, ON_FIELD);
  const rounds: BattleRoundRecord[] = [];
  // Runs at least once, since the result is written into the last round even if a team is empty.
  do {
    const order = [...standing(0), ...standing(1)].sort((a, b) => b.stats.Speed - a.stats.Speed);
    const BattleActionList = order.flatMap((actor) => {
      // A pet that fell earlier in this round is still in `order`, hence the look at `hp`.
      const target = actor.hp > 0 && world.pick(standing(1 - actor.side));
      return target ? turn(world, actor, target) : [];
    });
    rounds.push(BattleRoundRecord.create({ CurRound: rounds.length + 1, Result: RoundResult.goesOn, BattleActionList }));
  } while (standing(0).length && standing(1).length && rounds.length < MOST_ROUNDS);
  const won = !standing(1).length;
  const [winner, loser] = won ? [own, other] : [other, own];
  Object.assign(rounds.at(-1)!, { Result: RoundResult.end, WinnerPlayerId: winner.PlayerId, LoserPlayerId: loser.PlayerId });
  return rounds;
}

function turn(world: World, actor: Fighter, target: Fighter): BattlePetRecord[] {
  const skill = GetSkillTable().Get(world.pick(actor.skills));
  const { stats } = actor;
  const [attack, defence] = !skill || skill.Style === PHYSICAL ? [stats.Atk, target.stats.Def] : [stats.MAtk, target.stats.MDef];
  // A hit rate of 0 counts as 100, and so does a missing skill.
  const hits = world.random() * 100 < (skill?.Hitrate || 100);
  // Attack 120, defence 80 and a `Property` of 50 give 120 * 50 / 60 = 100, times 120 / 200 = 60.
  // The random factor then leaves about 51 to 60.
  const blow = ((attack * (skill?.Property || 40)) / 60) * (attack / (attack + defence)) * (0.85 + world.random() * 0.15);
  const damage = hits ? Math.max(1, Math.floor(blow)) : 0;
  target.hp -= damage;
  const result = BattlePet.create({ Guid: target.guid, ChangePropertyValue: HP, FloatHp: -damage, SkillStatus: hits ? 0 : MISSED });
  const act = (PetStatus: number, more: Partial<BattlePetRecord> = {}) => BattlePetRecord.create({ ActionPet: actor.guid, PetStatus, ...more });
  return [act(ACTION.begins), act(ACTION.skill, { UseSkill: skill && { SkillId: skill.Id }, Owner: [result] }), act(ACTION.ends)];
}
