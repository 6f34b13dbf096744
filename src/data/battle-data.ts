import type { BattleInitPet, BattleInitTeam, BattleRoundRecord, S2C_SendAllBattleRoundRecord } from '@proto';
import { catchRoom } from './above.ts';
import { BattleType } from './enums.ts';
import { BattleSide, FIELD_SIZE } from './battle/kinds.ts';
import type { BattlePet } from './battle/pet.ts';
import { battleStage } from './battle/screens.ts';
import { gameData } from './root.ts';

/** The battle that is being fought: its two teams and the rounds that the server has sent so far. */
export class BattleData {
  type: BattleType | null = null;
  team1Info: BattleInitTeam | null = null;
  team2Info: BattleInitTeam | null = null;
  team1Pets: BattlePet[] = [];
  team2Pets: BattlePet[] = [];
  /** On the field now; a `WeatherType`. */
  weather = '';
  roundRecords: BattleRoundRecord[] | null = null;
  isPause = false;
  isStart = false;
  isEnd = false;
  /** A whole series is being skipped: its next battle isn't wanted. */
  isBreak = false;
  /** All rounds before a reconnect, while their pages arrive. */
  oldBattleRecord: S2C_SendAllBattleRoundRecord | null = null;

  get isBattleFighting(): boolean {
    return this.isStart && !this.isEnd;
  }

  /** False when the list doesn't hold two teams. */
  Init(type: BattleType, teams: readonly BattleInitTeam[], records: readonly BattleRoundRecord[] = []): boolean {
    this.disponse();
    this.type = type;
    const { id } = gameData().playerData;
    const own = teams.find((team) => team.PlayerId === id) ?? teams[0];
    const other = teams.find((team) => team !== own);
    if (!own || !other) {
      console.error('战斗队伍有问题，找不到队伍1和队伍2的数据匹配');
      return false;
    }
    this.team1Info = own;
    this.team2Info = other;
    const field = (side: BattleSide, step: number) => (info: BattleInitPet, i: number) => {
      const pet = battleStage.newPet(info, side);
      if (i < FIELD_SIZE) pet.posIndex = step * (i + 1);
      return pet;
    };
    this.team1Pets = own.PetList.map(field(BattleSide.正方, 1));
    this.team2Pets = other.PetList.map(field(BattleSide.对方, 11));
    this.roundRecords = [...records];
    this.isStart = true;
    return true;
  }

  /** The HUD has shown itself: the rounds may come. */
  StartBattle(): void {}
  get Pause(): boolean {
    return this.isPause;
  }
  /** Holds back the next round; the one that plays goes on to its end. */
  SetPause(on: boolean): void {
    this.isPause = on;
  }
  DisposeBattlePetInstances(): void {
    for (const pet of [...this.team1Pets, ...this.team2Pets]) pet.disponse();
  }

  AddBattleRound(record: BattleRoundRecord): void {
    if (!this.roundRecords) console.error('[战斗]为什么战斗还没进入回应，就回合数据先来了!?');
    (this.roundRecords ??= []).push(record);
  }
  AddBattleOldRecord(page: S2C_SendAllBattleRoundRecord): void {
    const held = this.oldBattleRecord;
    if (held && !held.IsEnd) {
      held.RecordList.push(...page.RecordList);
      held.IsEnd = page.IsEnd;
    } else this.oldBattleRecord = page;
  }

  checkIsCanAcceptPVPFight(): boolean {
    return !catchRoom.isOpen() && !(this.isBattleFighting && this.type === BattleType.PVP);
  }

  disponse(): void {
    this.type = this.team1Info = this.team2Info = this.roundRecords = this.oldBattleRecord = null;
    this.isStart = this.isEnd = this.isBreak = false;
  }
}
