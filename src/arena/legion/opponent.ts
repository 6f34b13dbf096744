/*
 * Fills one row of the legion's opponent list. A row can be tapped only while the mode is open and
 * the opponent hasn't been beaten yet.
 */
import type { LegionEnemy } from '@proto';
import { CP } from '@/config/queries/formats.ts';
import { getIPetFightPower } from '@/config/queries/pets/pets.ts';
import { parts, UIButton } from '@/platform/ui/index.ts';
import { fillFlags } from '../flags.ts';
import { showOpponentFigure } from '../opponent-figure.ts';

/** An opponent in the legion's window, with the flags that can be won from them. */
export class VT_军团_对手 extends UIButton {
  private readonly ui = parts(this, '军团对战/军团_对手');

  show(enemy: LegionEnemy, isOpen: boolean, onTap: () => void): void {
    const { ctrl, avatar, txt_playerName, txt_power, lv, myflags } = this.ui, { PlayerInfo: player, AllPetList, IsWin, FlagCount } = enemy;
    txt_playerName.text = player?.PlayerName ?? '';
    lv.title = String(player?.Level ?? '');
    // An opponent has several teams, so their pets are joined into one list first: teams of 100
    // and 250 show 350.
    txt_power.text = CP(AllPetList.flatMap((team) => team.List).reduce((sum, pet) => sum + getIPetFightPower(pet), 0));
    showOpponentFigure(avatar, player?.Sex);
    fillFlags(myflags, FlagCount, FlagCount);
    ctrl.state.setPage(IsWin === 1 ? 'true' : 'flag');
    this.touchable = isOpen && !IsWin;
    // Set on every call, because a virtual list reuses its rows for other opponents.
    this.setClick(onTap);
  }
}
