/*
 * Leads a player without a camp along one of two paths that meet in `choose`. Mode 0 sends the
 * camp that the player picked; mode -1 plays a three-second flicker and then sends 0. The first
 * path goes on to the gyms as soon as the answer arrives, while the second shows the result and
 * waits for one more click.
 */
import { C2S_ChooseCamp, S2C_ChooseCamp } from '@proto';
import { clientFormat } from '@/config/queries/formats.ts';
import { UiConst } from '@/config/UiConst.ts';
import { data } from '@/data/index.ts';
import { MathUtil } from '@/framework/math.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask } from '@/net/ask.ts';
import { systemTimer } from '@/platform/timer.ts';
import { closeUI, FullWin, UIMgr, Win } from '@/ui/index.ts';
import { enter, refreshMenu } from './enter.ts';

/** Values of `Camp` for a player without a camp: either the player chooses one, or the server draws one. */
const CampChoice = { own: 0, drawn: -1 } as const;
const CAMP_RANGE = [1, 3] as const;
const FLICKER_INTERVAL_MS = 100, DRAW_DURATION_MS = 3000;

function enterWorld(): void {
  console.log('进入道馆');
  console.log(`当前阵营:${data().playerData.info.Player!.Camp}`);
  enter();
}

/** Shown before the first visit to the gyms: the player chooses one of three camps, or the server draws one. */
export class UI_道馆_选择阵营 extends Win('道馆/道馆_选择阵营', FullWin, { bg: UrlConst.BigPic_场景_道馆 }) {
  override onAwake(): void {
    super.onAwake();
    const { ui } = this, { selectCamp } = ui.ctrl;
    ui.what.onClick(this, () => UIMgr.getInstance().openExplain('道馆阵营'));
    ui.enter.visible = false;
    // Page 0 means that nothing is picked yet. The button appears with the first pick and then
    // stays.
    selectCamp.onChange(this, () => (ui.enter.visible ||= selectCamp.selectedIndex > 0));
  }
  override onShow(mode: number): void {
    const { ui } = this;
    ui.ctrl.start.setPage(mode === CampChoice.own);
    // The index is read at the click, so the latest pick counts; pages 1 to 3 are sent unchanged
    // as camp ids.
    if (mode === CampChoice.own) ui.enter.setClick(() => this.choose(ui.ctrl.selectCamp.selectedIndex));
    else if (mode === CampChoice.drawn) {
      ui.enter2.title = clientFormat('服务器随机');
      ui.enter2.setClick(() => this.draw());
    }
  }

  /** Asks for a camp; with 0 the server draws one. */
  private choose(CampId: number): void {
    ask(this, C2S_ChooseCamp.create({ CampId }), S2C_ChooseCamp, ({ CampId: Camp }) => (CampId ? enterWorld() : this.showDrawnCamp(Camp)), {
      keep: ({ CampId: Camp, DefaultLand, Land }) => Object.assign(data().playerData.info.Player!, { Camp, DefaultLand, Land }),
      fail: (code) => {
        UIMgr.getInstance().showErrorCode(code);
        closeUI(UI_道馆_选择阵营);
      },
    });
  }

  private draw(): void {
    const { enter2, ctrl } = this.ui;
    // Locked during the draw, so that another click can't schedule a second request.
    Object.assign(enter2, { touchable: false, grayed: true });
    // Keeps running after the three seconds while the answer is awaited; `showDrawnCamp` ends it.
    systemTimer.loop(FLICKER_INTERVAL_MS, this, this.flicker, [ctrl.selectCamp]);
    systemTimer.once(DRAW_DURATION_MS, this, this.choose, [0]);
  }
  private flicker(highlight: { selectedIndex: number }): void {
    highlight.selectedIndex = MathUtil.randomInt(...CAMP_RANGE);
  }
  private showDrawnCamp(camp: number): void {
    const { enter2, auto, ctrl } = this.ui, badge = UiConst.getCampIconIndex(camp);
    // Must stop before the result is set, or the next tick would overwrite the drawn camp with a
    // random one.
    systemTimer.clear(this, this.flicker);
    // Badges count from 0, but page 0 of `selectCamp` means no camp, hence the shift: badge 2
    // belongs to page 3.
    ctrl.selectCamp.selectedIndex = badge + 1;
    auto.getController('cam')!.setPage(badge);
    auto.selected = true;
    ctrl.autoDone.setPage(true);
    Object.assign(enter2, { touchable: true, grayed: false, title: clientFormat('确定') });
    enter2.getController('color')!.setPage(0);
    enter2.setClick(enterWorld);
  }

  override onDestroy(): void {
    super.onDestroy();
    refreshMenu();
  }
}
