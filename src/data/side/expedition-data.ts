/*
 * Keeps one server answer about the expedition and changes it in place as later messages arrive.
 * Lookups by floor, pet and box all read that object, and the update methods do nothing until it
 * has been fetched. A reset drops it, so the next request goes to the server again. Resets and
 * moves to the next floor are announced as events.
 */
import { C2S_GetExpedition, type BattleInitPet, type ExpeditionData as Floor, S2C_GetExpedition, type S2C_SendCurFloorExpeditionData, type S2C_SendNextFloorExpeditionData } from '@proto';
import { GetExpeditionRewardsTable } from '@/config/tables/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { MathUtil } from '@/framework/math.ts';
import { ask, silentOptions } from '@/net/ask.ts';
import { BagPet } from '../bag/items.ts';

/** The expedition: the floors reached so far, and the state of the team's pets. */
export class ExpeditionData {
  expeditionInfo: S2C_GetExpedition | null = null;

  getExpeditionData(done?: ((data: S2C_GetExpedition) => void) | null, showError = false): void {
    const cached = this.expeditionInfo;
    // With data already held, `done` runs at once, before this method returns, and nothing is
    // sent.
    if (cached) return done?.(cached);
    const onAnswer = (answer: S2C_GetExpedition) => {
      this.expeditionInfo = answer;
      done?.(answer);
    };
    ask(this, C2S_GetExpedition.create(), S2C_GetExpedition, onAnswer, showError ? {} : silentOptions);
  }
  resetExpedition(): void {
    this.expeditionInfo = null;
    ListenerMgr.inst.event(GameEventType.ExpeditionReset);
  }

  /** State of a box on the way: 0 not reached yet, 1 can be opened, 2 opened. */
  getBoxState(box: number): number {
    // Before the data arrives both values count as 0.
    const { BoxProgress = 0, PassRewardCanGetBox = 0 } = this.expeditionInfo ?? {};
    return MathUtil.checkRewardBoxGetState(BoxProgress, PassRewardCanGetBox, box);
  }
  /** Index of the first box that can be opened, or -1. */
  get claimableBox(): number {
    // Boxes are numbered from 0 by their position in the table, not by a field of the row.
    return GetExpeditionRewardsTable().all().findIndex((_, i) => this.getBoxState(i) === 1);
  }

  getExpeditionLevelByFloor(floor: number): Floor | null {
    return this.expeditionInfo?.ExpeditionDataList.find((data) => data.Floor === floor) ?? null;
  }
  getExpeditionPetByGUID(guid: string | undefined): BattleInitPet | null {
    return this.expeditionInfo?.AllPetList.find((pet) => pet.PetData?.Guid === guid) ?? null;
  }
  /** The team's pets that can still fight. */
  getExpeditionUpTeamPets(): BagPet[] {
    // `AllPetList` has the current state: a message about the current floor replaces it but leaves
    // `PetList` alone. Each team member is therefore looked up there by Guid, and one that isn't
    // found is left out.
    const team = (this.expeditionInfo?.PetList ?? []).flatMap((pet) => this.getExpeditionPetByGUID(pet.PetData?.Guid) ?? []);
    // A pet without `BattleTempProperty` counts as fit; one with `Hp` 0 is dropped.
    return team.filter((pet) => !pet.BattleTempProperty || pet.BattleTempProperty.Hp > 0).map((pet) => new BagPet().initByTeamPet(pet));
  }
  /** The pets from which the expedition's team is chosen. Defeated ones are included. */
  getExpeditionBagPets(): BagPet[] {
    return (this.expeditionInfo?.AllPetList ?? []).map((pet) => new BagPet().initByTeamPet(pet));
  }
  changeExpeditionUpTeam(guids: readonly string[]): void {
    if (!guids.length) return console.error('换远征阵容不能清空啊!');
    if (!this.expeditionInfo) return;
    // The team takes the order of `guids`. Unknown pets are logged and skipped, so it can end up
    // shorter than the list passed in.
    this.expeditionInfo.PetList = guids.flatMap((guid) => {
      const pet = this.getExpeditionPetByGUID(guid);
      if (!pet) console.error(`居然在列表里面找不到宠物:${guid}`);
      return pet ?? [];
    });
  }

  updateExpeditionNextFloor(message: S2C_SendNextFloorExpeditionData): void {
    const info = this.expeditionInfo;
    if (!info) return;
    const { PetList, AllPetList, BoxProgress, PassRewardCanGetBox, NextFloorExpeditionData: next } = message;
    Object.assign(info, { PetList, AllPetList, BoxProgress, PassRewardCanGetBox });
    if (next) info.ExpeditionDataList.push(next);
    // If the next floor is 8, `PassFloor` becomes 7. Without a next floor it just rises by one, so
    // 7 becomes 8.
    info.PassFloor = next ? next.Floor - 1 : info.PassFloor + 1;
    ListenerMgr.inst.event(GameEventType.ExpeditionChange);
  }
  updateExpeditionCurrentFloor({ AllPetList, DefendTeam }: S2C_SendCurFloorExpeditionData): void {
    const info = this.expeditionInfo;
    if (!info) return;
    info.AllPetList = AllPetList;
    // The current floor is the one after the last passed: with `PassFloor` 7, the defenders of
    // floor 8 are replaced.
    const floor = this.getExpeditionLevelByFloor(info.PassFloor + 1);
    if (floor && DefendTeam) floor.DefendTeam = DefendTeam;
  }
  updateExpeditionTicketTime(second = 0): void {
    if (!this.expeditionInfo) return;
    this.expeditionInfo.TicketNextUpdateTime = second;
  }
}
