/*
 * Fills one opponent button from a server record and reports taps through the callback it is
 * given. A place without an opponent shows its empty page.
 */
import type { PVPLeagueEnemy } from '@proto';
import { CP } from '@/config/queries/formats.ts';
import { getIPetFightPower } from '@/config/queries/pets/pets.ts';
import { parts, UIButton } from '@/platform/ui/index.ts';
import { showOpponentFigure } from '../opponent-figure.ts';

/** An opponent in the league's window. A tap challenges them. */
export class VT_联赛_对手 extends UIButton {
  private readonly ui = parts(this, '军团对战/联赛_对手');

  show(enemy: PVPLeagueEnemy | undefined, challenge: (enemy: PVPLeagueEnemy) => void): void {
    const { ctrl, avatar, txt_playerName, txt_power, lv, score } = this.ui, player = enemy?.PlayerInfo;
    ctrl.empty.setPage(!player);
    this.touchable = !!player && !enemy.IsWin;
    showOpponentFigure(avatar, player?.Sex);
    txt_playerName.text = player?.PlayerName ?? '';
    // An empty place returns with any earlier click handler still set; `touchable`, already false,
    // keeps taps from reaching it.
    if (!enemy || !player) return void (txt_power.text = '');
    ctrl.state.setPage(enemy.IsWin === 1);
    // Pets with 300 and 200 show 500. A sum of 0, as for an empty list, falls back to `MaxFight`.
    txt_power.text = CP(enemy.PetList.reduce((sum, pet) => sum + getIPetFightPower(pet), 0) || player.MaxFight);
    lv.title = String(player.Level);
    score.setVars({ score: enemy.WinScore });
    this.setClick(() => challenge(enemy));
  }
}
