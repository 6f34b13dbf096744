import type { Pet } from '@proto';
import type { BagPet } from '@/data/index.ts';
import { parts, type UIButton, UIComponent } from '@/platform/ui/index.ts';

/** Sets up the buttons that move a row up or down in its list. `onMoved` has to redraw the list. */
function bindMoveButtons<T>(up: UIButton, down: UIButton, rows: T[], i: number, onMoved: () => void): void {
  const swap = (other: number) => () => {
    [rows[i], rows[other]] = [rows[other]!, rows[i]!];
    onMoved();
  };
  up.visible = i > 0;
  down.visible = i < rows.length - 1;
  up.setClick(swap(i - 1));
  down.setClick(swap(i + 1));
}

/** One of the player's own teams; a tap on its pets edits it. */
export class VT_通用_阵容多组 extends UIComponent {
  private readonly ui = parts(this, '通用/listitem_阵容多组');

  show<T>(pets: readonly BagPet[], rows: T[], i: number, onMoved: () => void, onEdit: () => void): void {
    const { index, team, up, down } = this.ui;
    index.text = String(i + 1);
    team.RefreshByBagPet([...pets], true, false);
    team.setClick(onEdit);
    bindMoveButtons(up, down, rows, i, onMoved);
  }
}

/** Read-only row: one of an opponent's teams, or the pets of one member of a team. */
export class VT_通用_阵容多组对手 extends UIComponent {
  private readonly ui = parts(this, '通用/listitem_阵容多组对手');

  show(i: number, name: string, pets: readonly Pet[]): void {
    this.ui.index.text = String(i + 1);
    this.ui.title.text = name;
    this.ui.team.RefreshByIPet(pets, true, true);
  }
}

/** Row of a team member with their pets, in a list that gives the order of battle. */
export class VT_通用_阵容多组小 extends UIComponent {
  private readonly ui = parts(this, '通用/listitem_阵容多组小');

  show(i: number, name: string, pets: readonly Pet[]): void {
    this.ui.index.text = String(i + 1);
    this.ui.name.text = name;
    this.ui.team.RefreshByIPet(pets, true, true);
    this.ui.up.visible = this.ui.down.visible = false;
  }
  showMoveButtons<T>(rows: T[], i: number, onMoved: () => void): void {
    bindMoveButtons(this.ui.up, this.ui.down, rows, i, onMoved);
  }
}
