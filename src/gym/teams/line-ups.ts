/*
 * Lets the player choose the pets for a gym, either a single pet or a team. The base class holds
 * the chosen pets in `slots`, and each change ends in `redraw`, which updates the team, the marks
 * in the bag and the fight button. The two windows override how a pet is toggled, how free slots
 * are filled and how the team is drawn. Confirming closes the window first and then passes the
 * guids to the callback given on opening.
 */
import type { GymInfo } from '@proto';
import { getLvSortOrderGroup } from '@/config/queries/sorting.ts';
import { type BagPet, data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType } from '@/framework/events.ts';
import { ErrorCode } from '@/net/error-code.ts';
import type { Controller, UIButton } from '@/platform/ui/index.ts';
import { type Extension_精灵列表, PetListMode } from '@/ui/cells/pet-list.ts';
import { BaseWin, showUI, UIMgr, Win } from '@/ui/index.ts';
import { getDefenderSpecies } from './placement.ts';
import { bindTicketButtons } from './tickets.ts';

/**
 * A `null` is a place that has been emptied. It stays in the list so that the other pets keep
 * their positions.
 */
type TeamSlots = (BagPet | null)[];
type GuidsCallback = (guids: string[]) => void;
/** Pages of the line-up window for a single pet. */
export const LineUpPurpose = { train: 0, occupy: 1 } as const;

/** Base class of the windows where the player chooses pets for a gym. `onConfirm` gets their guids. */
class GymLineUp extends BaseWin {
  /**
   * Type only, without creating a field. It names the parts that the views of both windows must
   * have in common.
   */
  declare readonly ui: { bag: Extension_精灵列表; allup: UIButton; fight: UIButton; btn_autogym: UIButton; ctrl: { ready: Controller<'false' | 'true'> } };
  protected gymId = 0;
  protected pets: BagPet[] = [];
  protected slots: TeamSlots = [];
  protected onConfirm: GuidsCallback | null = null;

  /**
   * This getter and the two below offer parts of the view under the names that auto-fight uses.
   */
  get ctrl_ready(): Controller {
    return this.ui.ctrl.ready;
  }
  get btn_allup(): UIButton {
    return this.ui.allup;
  }
  get btn_fight(): UIButton {
    return this.ui.fight;
  }

  override onAwake(): void {
    super.onAwake();
    const { allup, fight, btn_autogym } = this.ui, { gymData } = data();
    allup.onClick(this, () => {
      this.fillUp();
      this.redraw();
    });
    fight.onClick(this, this.start);
    bindTicketButtons(this);
    // Shows whether auto-fight is already on, since the window opens again for every fight.
    btn_autogym.selected = gymData.autoGymId > 0;
    btn_autogym.onClick(this, () => {
      if (btn_autogym.selected) console.log('开启道馆自动挑战');
      // The id of the gym doubles as the switch: 0 means that auto-fight is off.
      gymData.autoGymId = btn_autogym.selected ? this.gymId : 0;
    });
  }
  /**
   * Common last step of both `onShow` methods. The fields are set before the bag and the first
   * redraw, which rely on them.
   */
  protected open(gymId: number, slots: TeamSlots, pets: BagPet[], onConfirm: GuidsCallback): void {
    Object.assign(this, { gymId, slots, pets, onConfirm });
    // The bag gets a copy of the list, so `pets` keeps the order that `fillUp` may depend on,
    // whatever the bag does with its own.
    this.ui.bag.init(PetListMode.自定义, (pet) => {
      this.togglePet(pet);
      this.redraw();
    }, null, [...pets]);
    this.redraw();
  }
  /**
   * The chosen pets without the gaps. Use this for counting, since `slots` may contain `null`.
   */
  protected get team(): BagPet[] {
    return this.slots.filter((pet) => pet !== null);
  }
  /** Replaces the chosen pets. Returns false if the player has none of the new ones. */
  refreshByPetGuids(guids: readonly string[]): boolean {
    // Guids without a pet in the bag are dropped, so three guids with one unknown give two slots.
    this.slots = guids.flatMap((guid) => data().bagData.GetPetByGuid(guid) ?? []);
    this.redraw();
    return this.slots.length > 0;
  }

  /**
   * Called for a tap on a pet in the bag. `open` redraws afterwards, so overrides need only change
   * `slots`.
   */
  protected togglePet(_pet: BagPet): void {}
  /** Called to fill the free slots with the best pets. */
  protected fillUp(): void {}
  protected drawTeam(): void {}
  /**
   * Has to run after every change of `slots`, because the marks in the bag and the ready state are
   * derived from the team here.
   */
  protected redraw(): void {
    const { bag, ctrl } = this.ui, { team } = this;
    this.drawTeam();
    bag.selectPetGuids = team.map((pet) => pet.guidS);
    bag.onClassifyChange();
    // Auto-fight reads this page to find out whether a team has been chosen.
    ctrl.ready.setPage(team.length > 0);
    this.setReady(team.length > 0);
  }
  protected setReady(ready: boolean): void {
    this.ui.fight.enabled = ready;
  }
  protected start(): void {
    // Read before the window closes, because `onDestroy` empties the slots and the callback.
    const { onConfirm, team } = this;
    this.closeWin();
    onConfirm?.(team.map((pet) => pet.guidS));
  }
  override onDestroy(): void {
    this.pets = this.slots = [];
    this.onConfirm = null;
  }
}

/** Line-up of a single pet, which trains in a gym or takes it over. */
export class UI_我的阵容道馆训练 extends Win('通用/通用_我的阵容道馆训练', GymLineUp) {
  /**
   * Pets that can't be chosen because their species already defends the gym. Empty when the window
   * is opened for training.
   */
  private excludedPets: readonly BagPet[] = [];

  static Show(gymId: number, purpose: number, pet: BagPet | null, pets: BagPet[], onConfirm: (guid: string) => void): void {
    showUI(this, gymId, purpose, pet, pets, onConfirm);
  }
  override onAwake(): void {
    super.onAwake();
    this.ui.up.onClick(this, this.start);
    this.ui.chuzhan.onClickPetCallBack = () => {
      // There is just one slot, so a tap on the chosen pet clears the whole list.
      this.slots = [];
      this.redraw();
    };
  }
  override onShow(gymId: number, purpose: number, pet: BagPet | null, pets: BagPet[], onConfirm: (guid: string) => void): void {
    // Defenders matter only for taking over or joining a gym. For training, or if the gym isn't
    // loaded, `species` stays empty and no pet is excluded.
    const { ui } = this, gym = purpose === LineUpPurpose.occupy ? data().gymData.getGymInfoExistById(gymId) : null, species = gym && getDefenderSpecies(gym);
    this.excludedPets = pets.filter(({ id }) => species?.has(id));
    ui.bag.untouchablePetGuids = this.excludedPets.map(({ guidS }) => guidS);
    ui.bag.getUntouchableReason = () => ErrorCode.errMean(ErrorCode.Err_Gym_Same_Pet);
    ui.ctrl.type.setPage(purpose);
    // Sorts a copy with the strongest pet first, which `fillUp` relies on. The wrapper takes the
    // first guid out of the list, since callers of this window expect a single one.
    this.open(gymId, pet ? [pet] : [], [...pets].sort((a, b) => b.getBattle - a.getBattle), ([guid = '']) => onConfirm(guid));
  }
  protected override togglePet(pet: BagPet): void {
    // A tap on the chosen pet removes it, and a tap on another one replaces it, so there is at
    // most one pet.
    this.slots = this.slots[0]?.guidS === pet.guidS ? [] : [pet];
  }
  protected override fillUp(): void {
    // Takes the first allowed pet, which is the strongest because of the sorting in `onShow`. If
    // all pets are excluded, the slot stays empty.
    this.slots = this.pets.filter((pet) => !this.excludedPets.includes(pet)).slice(0, 1);
  }
  protected override drawTeam(): void {
    this.ui.chuzhan.RefreshByIPet(this.slots[0]?.info);
  }
  protected override setReady(ready: boolean): void {
    super.setReady(ready);
    // This window has a second button that confirms, so it has to follow the ready state as well.
    this.ui.up.enabled = ready;
  }
}

/** Line-up against a gym: at most as many pets as defend it. */
export class UI_我的阵容道馆挑战 extends Win('通用/通用_我的阵容道馆挑战', GymLineUp) {
  /**
   * Number of the gym's defenders, and thereby the limit for the team.
   */
  private slotCount = 0;

  static Show(gym: GymInfo, team: TeamSlots | null, pets: BagPet[], onConfirm: GuidsCallback): void {
    showUI(this, gym, team, pets, onConfirm);
  }
  override onAwake(): void {
    super.onAwake();
    this.ui.chuzhan.onClickPetCallBack = (_, place) => {
      // Leaves a gap instead of removing the entry, so the pets behind it don't move up.
      this.slots[place] = null;
      this.redraw();
    };
    this.listen(GameEventType.Camp_Update_Gym, this.onGymUpdate);
  }
  override onShow(gym: GymInfo, team: TeamSlots | null, pets: BagPet[], onConfirm: GuidsCallback): void {
    this.slotCount = gym.GymPetList.length;
    // Copies the team, because `slots` is changed in place and the caller's list shouldn't change
    // with it.
    this.open(gym.GymGuid, [...(team ?? [])], pets, onConfirm);
  }
  /**
   * Adapts the limit if defenders come or go while the player is choosing. Updates of other gyms,
   * of a gym with its leader present, or with the same number of defenders are ignored.
   */
  private onGymUpdate({ GymGuid, GymPetList: { length } }: GymInfo): void {
    if (GymGuid !== this.gymId || data().gymData.isLeaderThere(GymGuid) || length === this.slotCount) return;
    this.slotCount = length;
    // Gaps are closed before cutting: with slots [A, null, B, C] and a new limit of 2, A and B
    // stay.
    if (this.slots.length > length) this.slots = this.team.slice(0, length);
    this.redraw();
  }
  protected override togglePet(pet: BagPet): void {
    const at = this.slots.findIndex((one) => one?.guidS === pet.guidS);
    // A pet that is already chosen is removed even if the team is full. The check after it counts
    // pets and not slots, so a gap can be filled again.
    if (at >= 0) this.slots[at] = null;
    else if (this.team.length >= this.slotCount) UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('阵容已经达到最大数'));
    else this.add(pet);
  }
  /**
   * Puts the pet into the first gap, otherwise at the end: [A, null, C] plus D becomes [A, D, C].
   * Both callers check the limit beforehand.
   */
  private add(pet: BagPet): void {
    const free = this.slots.indexOf(null);
    if (free >= 0 && free < this.slotCount) this.slots[free] = pet;
    else this.slots.push(pet);
  }
  protected override fillUp(): void {
    // Pets chosen by the player stay, and only the free places are filled. With 5 places and 2
    // chosen pets, the first 3 of the sorted others are added.
    const { team } = this, others = getLvSortOrderGroup(false, this.pets.filter((pet) => !team.includes(pet)));
    for (const pet of others.slice(0, this.slotCount - team.length)) this.add(pet);
  }
  protected override drawTeam(): void {
    // Passes `slots` with its gaps instead of `team`, so that each pet is drawn at its own place.
    this.ui.chuzhan.RefreshByIPetList(this.slots, this.slotCount);
  }
}
