import { CP } from '@/config/queries/formats.ts';
import { parts, UIComponent, type UIText } from '@/platform/ui/index.ts';
import { showCamp } from '@/ui/presenters/camp.ts';

const NONE = '无';
const DEX_BAR_MAX = 900;

/** Shows one value on another player's card, such as power or rank. The component's page decides which value; each has its own `show…` method. */
export class VT_好友_游戏信息条 extends UIComponent {
  private readonly ui = parts(this, '好友/label_好友_游戏信息条');
  /** Template of a rank's text. Stored here, because `NONE` replaces it in the text while there is no rank. */
  private rankTemplate = '';

  override constructFromXML(): void {
    super.constructFromXML();
    this.rankTemplate = this.ui.txt_pk.text;
  }

  showPower(power: number): void {
    this.ui.txt_power.text = CP(power, 1, false);
  }
  /** `part`: share of all species that the player has found, from 0 to 1. */
  showDex(part: number): void {
    this.ui.bar_tujian.max = DEX_BAR_MAX;
    this.ui.bar_tujian.value = Math.floor(DEX_BAR_MAX * part);
    this.ui.txt_tujian.text = `${Math.floor(100 * part)}%`;
  }
  showCamp(camp: number): void {
    const { qizi, mapName, ctrl } = this.ui;
    showCamp(qizi, mapName, camp);
    ctrl.showMapName.setPage(camp > 0 ? 1 : 0);
  }
  showGyms(count: number): void {
    this.ui.txt_zhanling.setVars({ count });
  }
  /** `rank`: 0 or less if the player has none. */
  showRank(rank: number): void {
    for (const text of [this.ui.txt_pk, this.ui.txt_catch]) this.writeRank(text, rank);
  }
  private writeRank(text: UIText, rank: number): void {
    text.text = rank > 0 ? this.rankTemplate : NONE;
    if (rank > 0) text.setVars({ count: rank });
  }
}
