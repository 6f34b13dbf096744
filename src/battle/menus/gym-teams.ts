import type { Pet } from '@proto';
import { CP } from '@/config/queries/formats.ts';
import { getIPetFightPower } from '@/config/queries/pets/pets.ts';
import { parts, UIComponent, type UIList } from '@/platform/ui/index.ts';
import type { Of } from '@/platform/ui/files/views.ts';
import type { VT_背包_精灵 } from '@/ui/cells/pet-cell.ts';
import { type LineUp, getTeamPets } from './own-team.ts';

type TapHandler = ((cell: VT_背包_精灵, place: number) => void) | null;

/** One slot of a gym's team. */
export class VT_阵容_上阵格子 extends UIComponent {
  private readonly ui = parts(this, '通用/com_阵容上阵位置');

  get cell(): VT_背包_精灵 {
    return this.ui.pet;
  }
  init(pet: LineUp[number], onTap: (cell: VT_背包_精灵) => void): void {
    const { cell, ui: { ctrl } } = this;
    cell.setClick(() => onTap(cell));
    ctrl.exist.setPage(!!pet);
    ctrl.emptyStyle.setPage('add');
    ctrl.switching.setPage(false);
    if (pet) cell.init(pet, false, false);
  }
  /** Marks the pet that the player is about to exchange for another. */
  showSwitch(on: boolean): void {
    this.cell.getController('button')?.setPage(on ? 1 : 0);
    this.ui.ctrl.switching.setPage(on);
  }
}
type TeamSlots = UIList<Of<'通用/com_阵容上阵位置', VT_阵容_上阵格子>>;

/** Draws `count` slots, empty ones included. `mark` is called for each slot that has a pet. */
function fillSlots(list: TeamSlots, pets: LineUp, count: number, getTapHandler: () => TapHandler, mark: (row: VT_阵容_上阵格子, place: number) => void = () => {}): void {
  list.fill(Array.from({ length: count }, (_, i) => pets[i]), (row, pet, i) => {
    row.init(pet, (cell) => getTapHandler()?.(cell, i));
    if (pet) mark(row, i);
  });
}

/** The team that attacks a gym. */
export class Extension_出战阵容道馆挑战 extends UIComponent {
  onClickPetCallBack: TapHandler = null;
  private readonly ui = parts(this, '通用/通用_精灵出战阵容道馆');

  RefreshByIPetList(pets: LineUp, count: number): void {
    fillSlots(this.ui.pets, pets, count, () => this.onClickPetCallBack);
    this.ui.txt_power.text = CP(getTeamPets(pets.slice(0, count)).reduce((sum, pet) => sum + pet.getBattle, 0));
  }
}

/** The pets that defend a gym. In mode 1, the player replaces the pet at `replacedIndex`; -1 for none. */
export class Extension_出战阵容道馆上阵 extends UIComponent {
  onClickPetCallBack: TapHandler = null;
  private readonly ui = parts(this, '通用/通用_精灵出战阵容道馆上阵');

  RefreshByIPetList(mode: number, pets: LineUp, count: number, replacedIndex = -1): void {
    this.ui.ctrl.mode.setPage(mode);
    fillSlots(this.ui.pets, pets, count, () => this.onClickPetCallBack, (row, i) => {
      row.cell.showHighLight(mode === 1);
      if (mode === 1) row.showSwitch(i === replacedIndex);
    });
  }
}

/** The one pet that trains in a gym. */
export class Extension_出战阵容道馆训练 extends UIComponent {
  onClickPetCallBack: ((cell: VT_背包_精灵) => void) | null = null;
  private readonly ui = parts(this, '通用/通用_精灵出战阵容道馆1');

  override constructFromXML(): void {
    super.constructFromXML();
    this.ui.pos.onClick(this, () => this.onClickPetCallBack?.(this.ui.pos));
  }
  RefreshByIPet(pet: Pet | null | undefined): void {
    const { pos, add, txt_power } = this.ui;
    pos.visible = !!pet;
    add.visible = !pet;
    if (pet) pos.initByIpet(pet);
    txt_power.text = CP(pet ? getIPetFightPower(pet) : 0);
  }
}
