import { type BattleRoundRecord, S2C_BattleRoundRecord, S2C_SendAllBattleRoundRecord } from '@proto';
import { BattleMarkStatus, BattleRoundResult, BattleSide } from '@/data/battle/codes.ts';
import { BattleType } from '@/data/enums.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { battles, quitBattle, startBattle } from '../../battle/running-battles.ts';
import { createSamplePets, getSampleEquipment } from '../../battle/samples.ts';
import { createBattleTeam, createOwnTeam } from '../../battle/teams.ts';
import { give, type Stack } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import { wasAway } from './offline.ts';

/** Most rounds in one message when a battle is sent again. */
const ROUNDS_PER_MESSAGE = 8;

/** Reward shown after a battle that an operator has started. */
const SAMPLE_PRIZE: readonly Stack[] = [[ItemId.金币, 500], [ItemId.精灵糖果, 20], [201001, 3]];

export const handlers: Handlers = {
  C2S_MarkBattle(me, { MarkStatus }) {
    const battle = battles.get(me);
    if (!battle) return ErrorCode.Err_Param;
    const { rounds, won } = battle.outcome;
    if (MarkStatus === BattleMarkStatus.跳过战斗) battle.sentRounds = rounds.length - 1;
    let Record: BattleRoundRecord = rounds[battle.sentRounds++]!;
    if (Record.Result !== BattleRoundResult.继续战斗) {
      battles.delete(me);
      Record = { ...Record, RewardList: battle.onEnd(won, battle.outcome) ?? [] };
    }
    me.push(S2C_BattleRoundRecord.create({ Record }));
  },
  C2S_ExitMainBattle: quitBattle,
};

export const commands: Commands = {
  /** Starts a battle between strong sample teams. `kind`: number or name of a `BattleType`; `pets`: species that lead the player's team. */
  fight(me, kind = BattleType.竞技场, level = 40, size = 8, ...pets) {
    const type = (BattleType as Record<string, BattleType>)[kind] ?? (Number(kind) as BattleType);
    const own = createSamplePets(me.world, Number(size), Number(level), pets.map(Number)), other = createSamplePets(me.world, Number(size), Number(level));
    const enemy = createBattleTeam({ PlayerId: 'sample', PlayerName: '样品队', PlayerLevel: Number(level), PlayerIcon: me.player.Icon }, other, BattleSide.对方, getSampleEquipment);
    startBattle(me, enemy, (won) => (won ? give(me, SAMPLE_PRIZE) : []), { type, own: createOwnTeam(me, own, getSampleEquipment) });
    const battle = battles.get(me)!;
    if (type !== BattleType.战斗记录播放) return resume(me);
    // A replay is sent with all its rounds at once.
    battle.sentRounds = battle.outcome.rounds.length;
    resume(me);
    battles.delete(me);
  },
};

/** Sends the player's unfinished battle again, up to the round that the client had reached. */
export function resume(me: Character): void {
  const battle = battles.get(me);
  if (!battle) return;
  const { type, teams, outcome, sentRounds } = battle;
  for (let at = 0; at === 0 || at < sentRounds; at += ROUNDS_PER_MESSAGE) {
    const RecordList = outcome.rounds.slice(at, Math.min(at + ROUNDS_PER_MESSAGE, sentRounds));
    me.push(S2C_SendAllBattleRoundRecord.create({ BattleType: type, TeamList: at ? [] : teams, RecordList, IsEnd: at + ROUNDS_PER_MESSAGE >= sentRounds }));
  }
}
/** Ends a battle that the player left long ago, with the result that it was going to have, including all further fights of a series. */
export function settle(me: Character): void {
  if (!wasAway(me)) return;
  for (let battle = battles.get(me); battle; battle = battles.get(me)) {
    battles.delete(me);
    battle.onEnd(battle.outcome.won, battle.outcome);
  }
}
/** Continues battles after a new login too, because players may have paid for them and may win something. Duels cost and give nothing, so they end. */
export function load(me: Character): void {
  if (battles.get(me)?.type === BattleType.PVP) quitBattle(me);
  resume(me);
}
/** Runs late, because the client needs the player and their pets before the battle. */
export const callOrder = 100;
