import { C2S_ReplaceGymDefendPet, C2S_SetGymDefendPet, type GymInfo, S2C_ReplaceGymDefendPet, S2C_SetGymDefendPet } from '@proto';
import { gymSetting } from '@/config/queries/modes/gyms.ts';
import { type BagPet, data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType } from '@/framework/events.ts';
import { ask } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { PetListMode } from '@/ui/cells/pet-list.ts';
import { showUI, UIMgr, Win } from '@/ui/index.ts';

export const PlaceMode = { up: 0, switch: 1 } as const;
const NONE = -1;
const isAway = (guid: string) => data().gymData.checkIsMyGymPetByPetId(guid);
/** Species that already defend the gym, not counting the pet `leaving`. A gym takes only one pet of each species. */
export const kindsIn = ({ GymPetList }: GymInfo, leaving?: string) => new Set(GymPetList.flatMap(({ PetData }) => (PetData && PetData.Guid !== leaving ? PetData.ConfigId : [])));
const tip = (key: string) => UIMgr.getInstance().showListTip(ConfigHelper.getClientTip(key));

/** Adds one of the player's pets to the defenders of a gym, or replaces one. */
export class UI_我的阵容道馆上阵 extends Win('通用/通用_我的阵容道馆上阵') {
  private gym!: GymInfo;
  /** The player's pets that already defend the gym. */
  private placed: readonly BagPet[] = [];
  private team: BagPet[] = [];
  private pets: readonly BagPet[] = [];
  private places = 0;
  private selected = NONE;

  static Show(mode: number, gym: GymInfo, placed: readonly BagPet[], pets: readonly BagPet[]): void {
    showUI(this, mode, gym, placed, pets);
  }

  override onAwake(): void {
    super.onAwake();
    this.ui.confirm.onClick(this, this.confirm);
    this.ui.ctrl.mode.onChange(this, this.begin);
    this.ui.chuzhan.onClickPetCallBack = (_, place) => {
      if (this.mode === PlaceMode.switch) this.select(place);
      else this.takeBack(place);
      this.redraw();
    };
    this.listen(GameEventType.Camp_Update_Gym, (gym) => gym.GymGuid === this.gym.GymGuid && (this.gym = gym));
  }
  override onShow(mode: number, gym: GymInfo, placed: readonly BagPet[], pets: readonly BagPet[]): void {
    Object.assign(this, { gym, placed, pets });
    this.ui.ctrl.mode.turn(mode);
    this.ui.bag.whyUntouchable = ({ guidS }) => ErrorCode.errMean(isAway(guidS) ? ErrorCode.Err_Gym_Pet_Busy : ErrorCode.Err_Gym_Same_Pet);
    this.ui.bag.init(PetListMode.自定义, (pet) => {
      this.tapped(pet);
      this.redraw();
    }, null, [...pets]);
    this.begin();
  }
  private get mode(): number {
    return this.ui.ctrl.mode.selectedIndex;
  }

  private begin(): void {
    const { gym, placed } = this, hasRoom = gym.PetMaxCount > gym.GymPetList.length && placed.length < (gymSetting('putinKivaronMax') ?? 0);
    this.team = [...placed];
    this.places = placed.length + (this.mode === PlaceMode.up && hasRoom ? 1 : 0);
    this.selected = NONE;
    this.redraw();
  }
  /**
   * Guids of the pets that can't be chosen: pets that already defend a gym, and pets of a species that already defends this one.
   * The species of the pet to be replaced is allowed.
   */
  private get barred(): string[] {
    const kinds = kindsIn(this.gym, this.placed[this.selected]?.guidS);
    return this.pets.filter((pet) => kinds.has(pet.id) || isAway(pet.guidS)).map((pet) => pet.guidS);
  }
  private redraw(): void {
    const { ui, mode, team, places, selected, placed } = this;
    ui.chuzhan.RefreshByIPetList(mode, team, places, selected);
    ui.bag.selectPetGuids = team.map((pet) => pet.guidS);
    ui.bag.untouchablePetGuids = this.barred;
    ui.bag.onClassifyChange();
    ui.ctrl.ready.turn(mode === PlaceMode.up ? team.length > placed.length : selected !== NONE);
  }

  private tapped(pet: BagPet): void {
    if (this.mode === PlaceMode.switch) {
      if (this.selected === NONE) tip('道馆替换精灵选择提示');
      else this.team[this.selected] = pet;
    } else if (this.places === this.placed.length) tip('道馆上阵精灵已经满员');
    else this.team[this.placed.length] = pet;
  }
  private select(place: number): void {
    const { selected, placed } = this;
    if (selected !== NONE && selected !== place) this.team[selected] = placed[selected]!;
    this.selected = place;
  }
  private takeBack(place: number): void {
    if (place < this.placed.length) tip('道馆上阵精灵不能下阵');
    else this.team.length = this.placed.length;
  }

  private confirm(): void {
    const { gym: { GymGuid }, team, placed } = this, { gymData } = data();
    const newcomer = team[placed.length], at = team.findIndex((pet, i) => placed[i] && pet.guidS !== placed[i].guidS);
    const otherwise = {
      fail: (code: number) => {
        UIMgr.getInstance().showErrorCode(code);
        if (this.view) this.closeWin();
      },
    };
    if (this.mode === PlaceMode.up && newcomer) ask(this, C2S_SetGymDefendPet.create({ GymGuid, PetGuid: newcomer.guidS }), S2C_SetGymDefendPet, () => this.closeWin(), otherwise);
    else if (this.mode === PlaceMode.switch && at >= 0) {
      ask(this, C2S_ReplaceGymDefendPet.create({ GymGuid, NewPetGuid: team[at]!.guidS, OldPetGuid: placed[at]!.guidS }), S2C_ReplaceGymDefendPet, ({ GymPetList }) => {
        // Uses the newest record, because the gym may have changed since the window opened.
        gymData.updateGymInfo(Object.assign(gymData.getGymInfoExistById(GymGuid) ?? this.gym, { GymPetList }));
        this.closeWin();
      }, otherwise);
    } else this.closeWin();
  }
  override onDestroy(): void {
    this.placed = this.team = this.pets = [];
  }
}
