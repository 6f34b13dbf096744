/*
 * Draws the expedition's floors as rows and opens the details of a floor, either its opponent or
 * its supplies. The buttons of a row are bound once, while the row can be filled again, so the
 * handlers look up the stored floor at the time of the click. From the details of an opponent,
 * control passes on to the team choice.
 */
import type { ExpeditionData } from '@proto';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { showUI, Win } from '@/ui/index.ts';
import { chooseTeam, getPowerText } from './challenge.ts';
import { getBuffIcon, getBuffRow, UI_远征_补给选择 } from './supply.ts';

/**
 * Pages of the row's controller `state`.
 */
const State = { later: 0, next: 1, supply: 2, chosen: 3, passed: 4 } as const;

/** Row for one floor of the expedition. */
export class VT_远征_层 extends UIComponent {
  private readonly ui = parts(this, '远征/listitem_远征_层');
  private floor: ExpeditionData | null = null;

  override constructFromXML(): void {
    super.constructFromXML();
    this.ui.btn_enter.onClick(this, () => this.floor && showUI(UI_远征_层信息, this.floor));
    this.ui.btn_buff.onClick(this, () => this.floor && showUI(UI_远征_补给选择, this.floor.BuffIdList));
    // With the floor cleared, a late click on a disposed row opens nothing.
    this.onDispose(() => (this.floor = null));
  }
  refreshByExpeditionData(floor: ExpeditionData, passed: number): void {
    const { level, ctrl, head, playerName, power, icon, desc } = this.ui, { Floor, IsExpeditionBuff, BuffIdList, DefendTeam } = floor, isNext = passed + 1 === Floor;
    this.floor = floor;
    level.setVars({ level: Floor });
    // With 4 floors passed, floor 4 shows `passed`, floor 5 `next` and floor 6 `later`.
    const fight = passed >= Floor ? State.passed : isNext ? State.next : State.later;
    // A supply floor ignores that progress. A single id in its list means that the choice has been
    // made; any other number means that it is still open.
    ctrl.state.setPage(IsExpeditionBuff ? (BuffIdList.length === 1 ? State.chosen : State.supply) : fight);
    ctrl.canGetBuff.setPage(isNext);
    // An empty list gives id 0, and a missing row for it leaves the description empty.
    const buff = BuffIdList[0] ?? 0;
    icon.url = getBuffIcon(buff);
    desc.text = getBuffRow(buff)?.Desc ?? '';
    head.RefreshByExpeditionInfo(DefendTeam);
    playerName.text = DefendTeam?.PlayerName ?? '';
    power.text = getPowerText(floor);
  }
}

/** Shows the opponent of a floor with the whole team. */
export class UI_远征_层信息 extends Win('远征/远征_层状态') {
  override onAwake(): void {
    super.onAwake();
    this.ui.fight.onClick(this, () => {
      chooseTeam();
      this.closeWin();
    });
  }
  override onShow(floor: ExpeditionData): void {
    const { frame, head, playerName, power, team } = this.ui, { DefendTeam } = floor;
    frame.title = `第${floor.Floor}层`;
    head.RefreshByExpeditionInfo(DefendTeam);
    playerName.text = DefendTeam?.PlayerName ?? '';
    power.text = getPowerText(floor);
    team.RefreshByBattleInitPetList(DefendTeam?.DefendPetList ?? [], true);
  }
}
