/*
 * Edits a gym's line-up locally and sends at most one change when the player confirms. `team`
 * starts as a copy of `ownDefenders`. Picks in the bag and clicks on the line-up alter `team`, and
 * `redraw` then derives the view from the fields. `confirm` compares the two lists index by index,
 * so the own defenders have to keep their places at the front of `team`.
 */
import { C2S_ReplaceGymDefendPet, C2S_SetGymDefendPet, type GymInfo, S2C_ReplaceGymDefendPet, S2C_SetGymDefendPet } from '@proto';
import { getGymSetting } from '@/config/queries/modes/gyms.ts';
import { type BagPet, data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType } from '@/framework/events.ts';
import { ask } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { PetListMode } from '@/ui/cells/pet-list.ts';
import { showUI, UIMgr, Win } from '@/ui/index.ts';

export const PlacementMode = { up: 0, switch: 1 } as const;
const NO_SLOT = -1;
const isDefending = (guid: string) => data().gymData.checkIsMyGymPetByPetId(guid);
/** Species that already defend the gym, not counting the pet `leaving`. A gym takes only one pet of each species. */
export const getDefenderSpecies = ({ GymPetList }: GymInfo, leaving?: string) => new Set(GymPetList.flatMap(({ PetData }) => (PetData && PetData.Guid !== leaving ? PetData.ConfigId : [])));
const tip = (key: string) => UIMgr.getInstance().showListTip(ConfigHelper.getClientTip(key));

/** Adds one of the player's pets to the defenders of a gym, or exchanges one that already defends it. */
export class UI_我的阵容道馆上阵 extends Win('通用/通用_我的阵容道馆上阵') {
  private gym!: GymInfo;
  /** The player's pets that already defend the gym. */
  private ownDefenders: readonly BagPet[] = [];
  private team: BagPet[] = [];
  private pets: readonly BagPet[] = [];
  /**
   * Equals the number of own defenders when no newcomer fits, and is one higher when there is
   * room. `choosePet` tells the two cases apart by this difference.
   */
  private slotCount = 0;
  private selected = NO_SLOT;

  static Show(mode: number, gym: GymInfo, ownDefenders: readonly BagPet[], pets: readonly BagPet[]): void {
    showUI(this, mode, gym, ownDefenders, pets);
  }

  override onAwake(): void {
    super.onAwake();
    this.ui.confirm.onClick(this, this.confirm);
    this.ui.ctrl.mode.onChange(this, this.resetTeam);
    this.ui.chuzhan.onClickPetCallBack = (_, place) => {
      if (this.mode === PlacementMode.switch) this.select(place);
      else this.removePet(place);
      this.redraw();
    };
    this.listen(GameEventType.Camp_Update_Gym, (gym) => gym.GymGuid === this.gym.GymGuid && (this.gym = gym));
  }
  override onShow(mode: number, gym: GymInfo, ownDefenders: readonly BagPet[], pets: readonly BagPet[]): void {
    // Stored before the page is set, because a mode change runs `resetTeam`, which reads these
    // fields.
    Object.assign(this, { gym, ownDefenders, pets });
    this.ui.ctrl.mode.setPage(mode);
    // A pet can be barred for both reasons at once; being a defender already is tested first and
    // wins over the shared species.
    this.ui.bag.getUntouchableReason = ({ guidS }) => ErrorCode.errMean(isDefending(guidS) ? ErrorCode.Err_Gym_Pet_Busy : ErrorCode.Err_Gym_Same_Pet);
    this.ui.bag.init(PetListMode.自定义, (pet) => {
      this.choosePet(pet);
      this.redraw();
    }, null, [...pets]);
    this.resetTeam();
  }
  private get mode(): number {
    return this.ui.ctrl.mode.selectedIndex;
  }

  private resetTeam(): void {
    // Both limits must leave room: the gym's total and the player's own share. With 5 of 6 places
    // taken, 1 own defender and a setting of 2, there is room and `slotCount` becomes 2 in `up`
    // mode. A missing setting counts as 0, so no newcomer fits.
    const { gym, ownDefenders } = this, hasRoom = gym.PetMaxCount > gym.GymPetList.length && ownDefenders.length < (getGymSetting('putinKivaronMax') ?? 0);
    this.team = [...ownDefenders];
    this.slotCount = ownDefenders.length + (this.mode === PlacementMode.up && hasRoom ? 1 : 0);
    this.selected = NO_SLOT;
    this.redraw();
  }
  /**
   * Guids of the pets that can't be chosen: pets that already defend a gym, and pets of a species that already defends this one.
   * The species of the pet to be replaced is allowed.
   */
  private get excludedGuids(): string[] {
    // Without a selection the index is -1, which yields undefined, so no species is let through.
    const species = getDefenderSpecies(this.gym, this.ownDefenders[this.selected]?.guidS);
    // A pet that already defends stays barred even if its species is let through, so the selected
    // defender can't be picked as its own replacement.
    return this.pets.filter((pet) => species.has(pet.id) || isDefending(pet.guidS)).map((pet) => pet.guidS);
  }
  private redraw(): void {
    const { ui, mode, team, slotCount, selected, ownDefenders } = this;
    ui.chuzhan.RefreshByIPetList(mode, team, slotCount, selected);
    ui.bag.selectPetGuids = team.map((pet) => pet.guidS);
    ui.bag.untouchablePetGuids = this.excludedGuids;
    ui.bag.onClassifyChange();
    ui.ctrl.ready.setPage(mode === PlacementMode.up ? team.length > ownDefenders.length : selected !== NO_SLOT);
  }

  /**
   * In `up` mode the newcomer goes to a fixed index just behind the own defenders, so a second
   * pick replaces the first instead of adding another pet.
   */
  private choosePet(pet: BagPet): void {
    if (this.mode === PlacementMode.switch) {
      if (this.selected === NO_SLOT) tip('道馆替换精灵选择提示');
      else this.team[this.selected] = pet;
    } else if (this.slotCount === this.ownDefenders.length) tip('道馆上阵精灵已经满员');
    else this.team[this.ownDefenders.length] = pet;
  }
  private select(place: number): void {
    const { selected, ownDefenders } = this;
    // Puts the original defender back when another place is selected, so that no more than one
    // place differs from `ownDefenders`. `confirm` sends just the first difference. Clicking the
    // same place again keeps the pick.
    if (selected !== NO_SLOT && selected !== place) this.team[selected] = ownDefenders[selected]!;
    this.selected = place;
  }
  private removePet(place: number): void {
    if (place < this.ownDefenders.length) tip('道馆上阵精灵不能下阵');
    else this.team.length = this.ownDefenders.length;
  }

  private confirm(): void {
    const { gym, gym: { GymGuid }, team, ownDefenders } = this, { gymData } = data(), close = () => this.closeWin();
    // With own defenders A and B, a team of A, B, C gives newcomer C and `at` -1, since index 2
    // has no counterpart. A team of A, C gives no newcomer and `at` 1, so C replaces B.
    const newcomer = team[ownDefenders.length], at = team.findIndex((pet, i) => ownDefenders[i] && pet.guidS !== ownDefenders[i].guidS);
    const fail = (code: number) => {
      UIMgr.getInstance().showErrorCode(code);
      close();
    };
    if (this.mode === PlacementMode.up && newcomer) ask(this, C2S_SetGymDefendPet.create({ GymGuid, PetGuid: newcomer.guidS }), S2C_SetGymDefendPet, close, { fail });
    else if (this.mode === PlacementMode.switch && at >= 0) {
      const request = C2S_ReplaceGymDefendPet.create({ GymGuid, NewPetGuid: team[at]!.guidS, OldPetGuid: ownDefenders[at]!.guidS });
      // Uses the newest record, because the gym may have changed since the window opened.
      const keep = ({ GymPetList }: S2C_ReplaceGymDefendPet) => gymData.updateGymInfo(Object.assign(gymData.getGymInfoExistById(GymGuid) ?? gym, { GymPetList }));
      ask(this, request, S2C_ReplaceGymDefendPet, close, { fail, keep });
    } else close();
  }
  override onDestroy(): void {
    this.ownDefenders = this.team = this.pets = [];
  }
}
