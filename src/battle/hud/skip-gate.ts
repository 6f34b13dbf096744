import { BattleType } from '@/data/index.ts';

const INSTANT_SKIP_TYPES: readonly (BattleType | null)[] = [
  BattleType.爬塔, BattleType.远征, BattleType.军团, BattleType.竞技场, BattleType.组队战, BattleType.主线随机事件, BattleType.道馆挑战, BattleType.道馆训练, BattleType.战斗记录播放,
];
const ROUNDS_BEFORE_SKIP = 3;

/** When the player may skip a battle: at once, after some rounds, or never. */
export class SkipGate {
  /** Whether the player has to wait for some rounds before they can skip the battle. */
  is_break_wait = false;
  /** Rounds left until the battle can be skipped. */
  break_round_left = 0;
  private break_pre_round: number | null = null;
  isOffered = false;

  begin(type: BattleType | null): void {
    this.isOffered = type !== BattleType.主线BOSS战斗;
    this.is_break_wait = this.isOffered && !INSTANT_SKIP_TYPES.includes(type);
    this.break_round_left = ROUNDS_BEFORE_SKIP;
    this.break_pre_round = null;
  }
  /** Called whenever the round's label is drawn, so it may be called several times with the same round. */
  countRound(round: number): void {
    if (round === this.break_pre_round) return;
    this.break_pre_round = round;
    this.break_round_left--;
  }
  get isOpen(): boolean {
    return !this.is_break_wait || this.break_round_left <= 0;
  }
}
