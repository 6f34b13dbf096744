/*
 * Works out how many seconds the arena events and the catch contest have left today and shows them
 * as countdowns. The opening hours are read from the config tables at the first refresh and kept
 * until a reset. Each refresh turns them into seconds, and that one number decides both whether a
 * marker appears and which time it displays. The list at the screen's edge is rebuilt each time,
 * so it follows the camera as well as the clock.
 */
import { timeFormat } from '@/config/queries/formats.ts';
import { getOpenTime, isOpenDay } from '@/config/queries/modes/opening-hours.ts';
import { GetCatchEventConfigTable, GetLegionConfigTable, GetTeamUpConfigTable } from '@/config/tables/index.ts';
import { isFeatureUnlocked } from '@/data/arena/pvp-data.ts';
import { worldToView } from '@/platform/scene3d/index.ts';
import { type Parts, parts } from '@/platform/ui/index.ts';
import type { BuildingName } from './buildings.ts';
import type { UI_主城_主界面 } from './main-window.ts';

type Marker = Parts<'主城/按钮_主城'>['btn_act'];
type SettingsTable = { Get_key(key: string): readonly { Value: readonly number[] }[] | undefined };

/** Opening hours of an event: its weekdays, and the times at which it opens and closes. */
interface OpeningHours {
  day: readonly number[];
  open: readonly number[];
  close: readonly number[];
}
/**
 * A key that the table lacks gives an empty list instead of an error.
 */
function getOpeningHours(table: SettingsTable): OpeningHours {
  const value = (key: string) => table.Get_key(key)?.[0]?.Value ?? [];
  return { day: value('openDay'), open: value('openTime'), close: value('closeTime') };
}
/** Seconds until the event closes today; 0 while it is closed. */
const getSecondsLeft = ({ day, open, close }: OpeningHours) => (isOpenDay(day) ? Math.max(0, getOpenTime(open, close)) : 0);

/** Markers for running events of the arena and the catch contest: on their houses, and at the screen's left edge while the house is beyond it. */
export class EventMarkers {
  private openingHours: { legion: OpeningHours; teamUp: OpeningHours; contest: OpeningHours } | null = null;

  constructor(private readonly window: UI_主城_主界面) {}
  reset(): void {
    this.openingHours = null;
  }

  refresh(): void {
    const { ui } = this.window;
    this.openingHours ??= { legion: getOpeningHours(GetLegionConfigTable()), teamUp: getOpeningHours(GetTeamUpConfigTable()), contest: getOpeningHours(GetCatchEventConfigTable()) };
    // Without this, each refresh would add the same markers to the list again.
    ui.list_act.removeChildrenToPool();
    const legion = isFeatureUnlocked('page2') ? getSecondsLeft(this.openingHours.legion) : 0;
    const teamUp = isFeatureUnlocked('page3') ? getSecondsLeft(this.openingHours.teamUp) : 0;
    // Both arena events share one house, and the legion event wins: with 600 and 900 seconds left,
    // the marker shows 600.
    this.show('btn_pvp', legion ? '军团夺宝' : 'pvp组队战', legion || teamUp);
    this.show('btn_catch', '捉宠赛场', ui.btn_catch.grayed ? 0 : getSecondsLeft(this.openingHours.contest));
  }

  private show(name: BuildingName, picture: string, seconds: number): void {
    const { btn_act, ctrl } = parts(this.window.ui[name]);
    // Set before the early return, so that the marker of an event that has just ended disappears.
    ctrl.btn.setPage(seconds > 0 ? 1 : 0);
    if (seconds <= 0) return;
    const icon = `ui://通用/${picture}`;
    fillMarker(btn_act, icon, seconds);
    if (!this.isLeftOfView(name)) return;
    const marker = this.window.ui.list_act.addItemFromPool();
    fillMarker(marker, icon, seconds);
    marker.setClick(() => {
      // This also schedules a refresh, which drops the marker from the list once its house is in
      // view.
      this.window.moveCameraTo(name);
      parts(this.window.ui[name]).trans.t0.play();
    });
  }
  private isLeftOfView(name: BuildingName): boolean {
    const { zcCamera } = this.window;
    const house = this.window.getHouse(name);
    // Until the 3D scene is connected there is no camera or house, so nothing is listed.
    return !!zcCamera && !!house && worldToView(zcCamera, house.position).x < 0;
  }
}

function fillMarker(marker: Marker, icon: string, seconds: number): void {
  marker.icon = icon;
  marker.title = timeFormat(seconds);
  parts(marker).ctrl.left.setPage(1);
}
