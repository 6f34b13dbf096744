/*
 * Keeps the event button current with a loop of one second that runs from `start` to `stop`. Each
 * tick takes the details of the event from `getChaoyueData` and derives icon, countdown and page
 * from them, but does nothing while the button is hidden. `showOrHide` follows the state of the
 * activity, and a change there makes the next tick force new details.
 */
import { timeFormat } from '@/config/queries/formats.ts';
import { getPetMiniUrl } from '@/config/queries/icons.ts';
import { ActBackType, data } from '@/data/index.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { loader } from '@/platform/load/loader.ts';
import type { Embedded3D } from '@/platform/scene3d/index.ts';
import { gameTimer } from '@/platform/timer.ts';
import { type Parts, parts } from '@/platform/ui/index.ts';
import { QoViTool } from '@/ui/figures/index.ts';

/** Button of the excellence event, in which rare pets appear at fixed hours. Shows today's pet and the time until the event begins or ends. */
export class ExcellenceButton {
  private effect: Embedded3D | null = null;
  /**
   * Answers and effects may arrive after `stop`. This flag keeps them from adding an effect that
   * would never be released and from refreshing the map.
   */
  private isRunning = false;
  /** Whether the event has begun or ended since its details were fetched. */
  private isStale = false;

  constructor(private readonly ui: () => Parts<'捕捉/捕捉_主界面'>) {}

  start(): void {
    this.showOrHide();
    this.update();
    gameTimer.loop(1000, this, this.update);
    const url = UrlConst.getPrefabEffectUIEffect('UI_CYLX_tb');
    this.isRunning = true;
    void loader.create3d([url]).then(() => {
      // `??=` keeps a single effect if several loads finish while the button is running.
      if (this.isRunning) this.effect ??= QoViTool.add3dToCom(parts(this.ui().btn_chaoyue).eff, url);
    });
  }
  showOrHide(): void {
    const { showChaoyue } = this.ui().ctrl, page = data().activity.getActStateByType(ActBackType.Act_Back_Type_超越来袭) ? 1 : 0;
    // Compare before `setPage` overwrites the former page.
    if (showChaoyue.selectedIndex !== page) this.isStale = true;
    showChaoyue.setPage(page);
  }
  private update(): void {
    const { catchSceneData } = data(), { btn_chaoyue: button, com_map, ctrl } = this.ui();
    if (!ctrl.showChaoyue.selectedIndex) return;
    const force = this.isStale;
    // Reset before the call, so that one change forces one request and not one per second.
    this.isStale = false;
    catchSceneData.getChaoyueData(({ Param }) => {
      if (!Param) return;
      // A positive time means that the event is running; 0 or less means that it has yet to begin.
      const [pet] = catchSceneData.getChaoyuePetIds(Number(Param)), time = catchSceneData.getOpenChaoyueTime(), { start } = parts(button).ctrl, page = time > 0 ? 1 : 0;
      button.icon = pet ? getPetMiniUrl(pet) : '';
      button.title = timeFormat(Math.abs(time));
      if (start.selectedIndex === page) return;
      start.setPage(page);
      if (this.isRunning) com_map.refreshChaoyue();
    }, force);
  }
  stop(): void {
    this.isRunning = false;
    gameTimer.clearAll(this);
    QoViTool.garbageScene(this.effect);
    this.effect = null;
  }
}
