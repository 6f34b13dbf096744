import type { GymInfo } from '@proto';
import { getLvSortOrderGroup } from '@/config/queries/orders.ts';
import { type BagPet, data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ErrorCode } from '@/net/error-code.ts';
import type { Controller, UIButton } from '@/platform/ui/index.ts';
import { type Extension_精灵列表, PetListMode } from '@/ui/cells/pet-list.ts';
import { BaseWin, showUI, UIMgr, Win } from '@/ui/index.ts';
import { kindsIn } from './placement.ts';
import { sellTickets } from './tickets.ts';

type Chosen = (BagPet | null)[];
type Guids = (guids: string[]) => void;
/** Pages of the line-up window for a single pet. */
export const Purpose = { train: 0, occupy: 1 } as const;

/** Base class of the windows where the player chooses pets for a gym. `done` gets their guids. */
class GymLineUp extends BaseWin {
  declare readonly ui: { bag: Extension_精灵列表; allup: UIButton; fight: UIButton; btn_autogym: UIButton; ctrl: { ready: Controller<'false' | 'true'> } };
  protected gymId = 0;
  protected pets: BagPet[] = [];
  protected chosen: Chosen = [];
  protected done: Guids | null = null;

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
    btn_autogym.selected = gymData.autoGymId > 0;
    btn_autogym.onClick(this, () => {
      if (btn_autogym.selected) console.log('开启道馆自动挑战');
      gymData.autoGymId = btn_autogym.selected ? this.gymId : 0;
    });
  }
  override refreshLabelList(): void {
    super.refreshLabelList();
    sellTickets(this);
  }
  protected open(gymId: number, chosen: Chosen, pets: BagPet[], done: Guids): void {
    Object.assign(this, { gymId, chosen, pets, done });
    this.ui.bag.init(PetListMode.自定义, (pet) => {
      this.tapped(pet);
      this.redraw();
    }, null, [...pets]);
    this.redraw();
  }
  protected get team(): BagPet[] {
    return this.chosen.filter((pet) => pet !== null);
  }
  refreshByPetGuids(guids: readonly string[]): boolean {
    this.chosen = guids.flatMap((guid) => data().bagData.GetPetByGuid(guid) ?? []);
    this.redraw();
    return this.chosen.length > 0;
  }

  protected tapped(_pet: BagPet): void {}
  /** Fills the free slots with the best pets. */
  protected fillUp(): void {}
  protected drawStrip(): void {}
  protected redraw(): void {
    const { bag, ctrl } = this.ui, { team } = this;
    this.drawStrip();
    bag.selectPetGuids = team.map((pet) => pet.guidS);
    bag.onClassifyChange();
    ctrl.ready.turn(team.length > 0);
    this.showReady(team.length > 0);
  }
  protected showReady(ready: boolean): void {
    this.ui.fight.enabled = ready;
  }
  protected start(): void {
    const { done, team } = this;
    this.closeWin();
    done?.(team.map((pet) => pet.guidS));
  }
  override onDestroy(): void {
    this.pets = this.chosen = [];
    this.done = null;
  }
}

/** Line-up of a single pet, which trains in a gym or takes it over. */
export class UI_我的阵容道馆训练 extends Win('通用/通用_我的阵容道馆训练', GymLineUp) {
  private barred: readonly BagPet[] = [];

  static Show(gymId: number, purpose: number, pet: BagPet | null, pets: BagPet[], done: (guid: string) => void): void {
    showUI(this, gymId, purpose, pet, pets, done);
  }
  override onAwake(): void {
    super.onAwake();
    this.ui.up.onClick(this, this.start);
    this.ui.chuzhan.onClickPetCallBack = () => {
      this.chosen = [];
      this.redraw();
    };
  }
  override onShow(gymId: number, purpose: number, pet: BagPet | null, pets: BagPet[], done: (guid: string) => void): void {
    const { ui } = this, gym = purpose === Purpose.occupy ? data().gymData.getGymInfoExistById(gymId) : null, kinds = gym && kindsIn(gym);
    this.barred = pets.filter(({ id }) => kinds?.has(id));
    ui.bag.untouchablePetGuids = this.barred.map(({ guidS }) => guidS);
    ui.bag.whyUntouchable = () => ErrorCode.errMean(ErrorCode.Err_Gym_Same_Pet);
    ui.ctrl.type.turn(purpose);
    this.open(gymId, pet ? [pet] : [], [...pets].sort((a, b) => b.getBattle - a.getBattle), ([guid = '']) => done(guid));
  }
  protected override tapped(pet: BagPet): void {
    this.chosen = this.chosen[0]?.guidS === pet.guidS ? [] : [pet];
  }
  protected override fillUp(): void {
    this.chosen = this.pets.filter((pet) => !this.barred.includes(pet)).slice(0, 1);
  }
  protected override drawStrip(): void {
    this.ui.chuzhan.RefreshByIPet(this.chosen[0]?.info);
  }
  protected override showReady(ready: boolean): void {
    super.showReady(ready);
    this.ui.up.enabled = ready;
  }
}

/** Line-up against a gym: at most as many pets as defend it. */
export class UI_我的阵容道馆挑战 extends Win('通用/通用_我的阵容道馆挑战', GymLineUp) {
  private places = 0;

  static Show(gym: GymInfo, team: Chosen | null, pets: BagPet[], done: Guids): void {
    showUI(this, gym, team, pets, done);
  }
  override onAwake(): void {
    super.onAwake();
    this.ui.chuzhan.onClickPetCallBack = (_, place) => {
      this.chosen[place] = null;
      this.redraw();
    };
  }
  override onShow(gym: GymInfo, team: Chosen | null, pets: BagPet[], done: Guids): void {
    this.places = gym.GymPetList.length;
    this.open(gym.GymGuid, [...(team ?? [])], pets, done);
  }
  protected override tapped(pet: BagPet): void {
    const at = this.chosen.findIndex((one) => one?.guidS === pet.guidS);
    if (at >= 0) this.chosen[at] = null;
    else if (this.team.length >= this.places) UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('阵容已经达到最大数'));
    else this.add(pet);
  }
  private add(pet: BagPet): void {
    const free = this.chosen.indexOf(null);
    if (free >= 0 && free < this.places) this.chosen[free] = pet;
    else this.chosen.push(pet);
  }
  protected override fillUp(): void {
    const { team } = this, others = getLvSortOrderGroup(false, this.pets.filter((pet) => !team.includes(pet)));
    for (const pet of others.slice(0, this.places - team.length)) this.add(pet);
  }
  protected override drawStrip(): void {
    this.ui.chuzhan.RefreshByIPetList(this.chosen, this.places);
  }
}
