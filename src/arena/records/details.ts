/*
 * Shows the fights of one battle and lets the player replay each of them. `Show` first asks the
 * server for the records and opens the window from the answer, so `onShow` gets the complete list
 * as an argument. A click on a row's button loads that fight into `pvpData` and plays it from
 * there.
 */
import { type BattleBaseRecord, type BattleInitTeam, type BattleRecordSimpleData, C2S_GetBaseBattleRecord, S2C_GetBaseBattleRecord } from '@proto';
import { BattleType, data } from '@/data/index.ts';
import { ask } from '@/net/ask.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { openWindow, Win } from '@/ui/index.ts';
import { showFight } from '@/ui/navigation/fight.ts';
import { closeWindow } from '@/ui/windows/registry.ts';

const PET_INDEXES = [0, 1, 2, 3, 4, 5] as const;

/** Row of one fight: both teams, who won, and a button that replays it. */
export class VT_对战_记录详情 extends UIComponent {
  private readonly ui = parts(this, '军团对战/listitem_对战_记录详情');

  RefreshByInfo({ RecordId, WinId, TeamList: [left, right] }: BattleBaseRecord): void {
    // The right side gets the opposite mark, so exactly one side is shown as the winner.
    const { player1, player2, player1win, player2win, play } = this.ui, won = !!left && WinId === left.PlayerId;
    player1.RefreshByBattleInitTeam(left);
    player2.RefreshByBattleInitTeam(right);
    parts(player1win).ctrl.win.setPage(won);
    parts(player2win).ctrl.win.setPage(!won);
    this.showPets(left, 'pos', 'add');
    this.showPets(right, 'posr', 'addr');
    play.setClick(() => replayBattle(RecordId));
  }
  setBgColor(page: number): void {
    this.ui.ctrl.bgColor.setPage(page);
  }
  /**
   * Both names are prefixes of fields in `ui`: for index 2 on the left they give `pos2` and
   * `add2`. In each place just one of the two is visible, and a missing team shows six places
   * without a pet.
   */
  private showPets(team: BattleInitTeam | undefined, pets: 'pos' | 'posr', places: 'add' | 'addr'): void {
    for (const i of PET_INDEXES) {
      const pet = team?.PetList[i]?.PetData, cell = this.ui[`${pets}${i}`];
      cell.visible = !!pet;
      this.ui[`${places}${i}`].visible = !pet;
      if (pet) cell.initByIpet(pet);
    }
  }
}

/** Plays a recorded fight and closes the details, so that the player comes back to the list of battles. */
function replayBattle(record: string): void {
  data().pvpData.getPvpBattleRecordPlay(record, () => {
    const { TeamList, RecordList } = data().pvpData.pvpBattleCurrentPlayRecord!;
    // The details stay open if `showFight` doesn't report success.
    if (showFight(BattleType.战斗记录播放, TeamList, RecordList)) closeWindow('UI_对战详情');
  });
}

/** The fights of one battle. */
export class UI_对战详情 extends Win('军团对战/军团_对战历史详情') {
  override dependencies = ['comm'];
  override configRes = ['item', 'pet'];

  static Show({ RecordId }: BattleRecordSimpleData, kind: BattleType): void {
    // Here `RecordId` holds the ids of the battle's fights and is sent as a list, while in
    // `BattleBaseRecord` it is the id of a single fight.
    ask(data(), C2S_GetBaseBattleRecord.create({ RecordIdList: RecordId }), S2C_GetBaseBattleRecord, ({ List }) => openWindow('UI_对战详情', List, kind));
  }
  override onShow(fights: readonly BattleBaseRecord[], _kind: BattleType): void {
    this.ui.items.fill(fights, (row, fight, i) => {
      row.RefreshByInfo(fight);
      row.setBgColor(i % 2);
    });
  }
}
