import { data } from '@/data/index.ts';
import { Helper } from '@/framework/helper.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { countDown } from '@/ui/countdown.ts';
import { BaseWin, getWindow, Win } from '@/ui/index.ts';

/**
 * Tier of a gym. Key: first character of the name of its mark on the map. The rest of the name is the gym's index: "a0" to "a23" are small gyms,
 * "30" to "33" elite ones.
 */
const TIER_BY_PREFIX: Record<string, number> = { a: 1, 2: 2, 3: 3, 4: 4 };

/** Map of all lands: shows which have merged with the player's land, and which camps hold their gyms. */
export class UI_道馆_地图 extends Win('道馆/道馆_地图', BaseWin, { bg: UrlConst.BigPic_道馆地图背景 }) {
  override onShow(): void {
    this.follow(this.draw);
  }
  private draw(): void {
    const { gymData } = data(), { map, tip, ctrl: { merge, showTip } } = this.ui, merged = gymData.accessibleLandIds, lands = parts(map);
    countDown(this, gymData.myInfo?.NextMergeTime ?? 0, (left) => {
      showTip.setPage(left > 0);
      tip.setVars({ time: Helper.timeDurationToSec(left) });
    });
    merge.setPage(Math.log2(merged.length));
    for (const i of [0, 1, 2, 3, 4, 5, 6, 7] as const) {
      const land = lands[`map${i}`], { ctrl, marks } = parts(land), isOpen = merged.includes(i + 1) && gymData.checkIsActiveMapId(i + 1);
      land.grayed = !isOpen;
      ctrl.show.setPage(isOpen);
      if (isOpen) this.drawMarks(i + 1, marks);
    }
  }
  /** Colours the mark of each gym by the camp that holds the gym. The colour comes from the gym's label in the 3D world. */
  private drawMarks(land: number, marks: UIComponent): void {
    const hud = getWindow('UI_道馆_主界面');
    for (const mark of marks.children) {
      const tier = TIER_BY_PREFIX[mark.name[0]!]!, label = hud?.getGymInstanceByMapId(land, tier, Number(mark.name.slice(1) || 0));
      if (mark instanceof UIComponent) mark.getController('camp')?.setPage(label?.color ?? 0);
    }
  }
}
