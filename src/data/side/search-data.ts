import { C2S_GetTreasureHunt, type CompleteTreasureHuntCondition, S2C_GetTreasureHunt, type TreasureHunt } from '@proto';
import { getFreeSpeedUpInfo } from '@/config/queries/costs.ts';
import { meetsCondition, getBackdatedStart } from '@/config/queries/modes/hunt.ts';
import { getTreasureInfo } from '@/config/queries/modes/modes.ts';
import { sortPetsGroup } from '@/config/queries/sorting.ts';
import { getVipPrivilege } from '@/config/queries/vip.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { ask } from '@/net/ask.ts';
import { silentModeOptions } from '../arena/pvp-data.ts';
import type { BagPet } from '../bag/items.ts';
import { gameData } from '../root.ts';

const nowSeconds = () => GameTimeMgr.getInstance().secondTime;

/** The treasure-hunt team. Windows send the requests and call this model once the server has granted them. */
export class SearchData {
  taskData: S2C_GetTreasureHunt | null = null;
  selectedIndex = -1;

  getSearchData(done?: (() => void) | null, showError = true): void {
    if (this.taskData) return done?.();
    const onAnswer = (answer: S2C_GetTreasureHunt) => {
      this.taskData = answer;
      this.sortTaskArr();
      done?.();
    };
    ask(this, C2S_GetTreasureHunt.create(), S2C_GetTreasureHunt, onAnswer, showError ? {} : silentModeOptions);
  }

  get taskArr(): TreasureHunt[] | undefined {
    return this.taskData?.TaskList;
  }
  /** Sorts the tasks by progress, the most advanced first. */
  sortTaskArr(): TreasureHunt[] | undefined {
    const progress = ({ StartTime, TreasureCfgId }: TreasureHunt) => (StartTime ? (nowSeconds() - StartTime) / (getTreasureInfo(TreasureCfgId)?.TaskTime || 1) : 0);
    return this.taskArr?.sort((a, b) => progress(b) - progress(a));
  }
  private findTask(guid: number): TreasureHunt | undefined {
    return this.taskArr?.find(({ TreasureGuid }) => TreasureGuid === guid);
  }

  addTask(tasks: readonly TreasureHunt[]): void {
    this.taskArr?.push(...tasks.filter(({ TreasureGuid }) => !this.findTask(TreasureGuid)));
    this.selectedIndex = (this.taskArr?.length ?? 0) - 1;
  }
  deleteTask(guid: number): void {
    const task = this.findTask(guid);
    if (task) this.taskArr!.splice(this.taskArr!.indexOf(task), 1);
    this.selectedIndex--;
  }
  startTask(guid: number, pets: readonly string[]): void {
    Object.assign(this.findTask(guid) ?? {}, { StartTime: nowSeconds(), PetList: [...pets] });
  }
  /** Marks a task as finished. Called when the server has ended it early. */
  speedUpTask(guid: number): void {
    const task = this.findTask(guid);
    if (task) task.StartTime = getBackdatedStart(task.TreasureCfgId, nowSeconds());
  }
  /** Sets when the next ordinary task book arrives. */
  updateNTime(second: number): void {
    if (this.taskData) this.taskData.NormalBookNextUpdateTime = second;
  }
  /** Sets when the next rare task book arrives. */
  updateRTime(second: number): void {
    if (this.taskData) this.taskData.RareBookNextUpdateTime = second;
  }

  /** Whether the player can finish a task at once for free. The number per day grows with the VIP level. */
  canFree(stars: number): boolean {
    const used = gameData().playerData.getVariable(PlayerVariableId.寻宝队免费次数);
    return used < (getFreeSpeedUpInfo(stars)?.FreeTimesPerDay ?? 0) + getVipPrivilege('TolvetExpedition');
  }
  /** Guids of the pets that are out on a task. */
  get dispatchArr(): string[] {
    return (this.taskArr ?? []).flatMap((task) => (task.StartTime ? task.PetList : []));
  }
  getCanDispatchData(): BagPet[] {
    const away = this.dispatchArr;
    return gameData().bagData.petsData.filter(({ guidS }) => !away.includes(guidS));
  }

  static isPetMatchCondition({ info }: BagPet, condition: CompleteTreasureHuntCondition): boolean {
    return meetsCondition(info, condition);
  }
  /** Returns the pets that meet the condition, the best first. */
  static fillterPetsByConditionType(condition: CompleteTreasureHuntCondition, pets: readonly BagPet[]): BagPet[] {
    return sortPetsGroup(pets.filter((pet) => this.isPetMatchCondition(pet, condition)));
  }
  /** Despite its name: returns true when these pets can't fill the task. */
  static checkIsCanOneClick({ TreasureCfgId, TaskCondition }: TreasureHunt, pets: readonly BagPet[]): boolean {
    return pets.length < (getTreasureInfo(TreasureCfgId)?.NeedPetNum ?? 0) || TaskCondition.some((condition) => !pets.some((pet) => this.isPetMatchCondition(pet, condition)));
  }
}
