import { GetCatchMapTable } from '@/config/tables/index.ts';
import { data } from '@/data/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { parts, UIComponent, UIGraph, type UIObject } from '@/platform/ui/index.ts';
import { VT_捕捉_地图按钮 } from './map-button.ts';

/** `MapType` of lands. Other types are scenes of events. */
const LAND_MAP_TYPE = 1;
/** The stones that mark a path between lands, in pixels: `STONE_SIZE` is their side, `STONE_DISTANCE` their distance, `MIN_SIGN_DISTANCE` their distance from the lands' signs. */
const STONE_SIZE = 18, STONE_DISTANCE = 30, MIN_SIGN_DISTANCE = 57;
const TEXEL_SIZE = 3;
const paintStone = (stone: UIGraph, isLit: boolean) => (isLit ? stone.drawRect('#ffe14d', 1, ['#7a4a12', TEXEL_SIZE]) : stone.drawRect('#fff3d6', 0.85, ['#4d3526', TEXEL_SIZE]));

interface MapHandlers {
  /** Called when the player taps an unlocked land. */
  onSceneBtn?: (map: number) => void;
  /** Called when another land is selected. */
  onCtrlStateChange?: (map: number) => void;
  onTouchLayer?: () => void;
  /** Whether to mark the land where the team idles. Otherwise `refreshSelectBtn` marks the land chosen for catching. */
  showHangupLocation?: boolean;
}

/** All lands, the paths between them, and how far the player has come. */
export class VT_捕捉_地图 extends UIComponent {
  private readonly ui = parts(this, '通用/通用_地图容器');
  private mapIds: number[] = [];
  private buttons: VT_捕捉_地图按钮[] = [];
  /** The stones between the lands. Index: button at which the path to the next land begins. */
  private pathStones: UIGraph[][] = [];
  private currentMapId = 0;
  private maxMapId = -1;
  private markedIndex = -1;
  private handlers: MapHandlers = {};

  override constructFromXML(): void {
    super.constructFromXML();
    ListenerMgr.inst.on(GameEventType.HangupLevelChange, this, this.refresh);
  }

  initMap(handlers: MapHandlers): void {
    this.handlers = handlers;
    const { com_catchMap } = this.ui, { ctrl, loader_bg, layer_touch } = parts(com_catchMap);
    loader_bg.url = UrlConst.BigPic_捕捉关卡地图;
    for (const { Id, MapName } of GetCatchMapTable().all().filter(({ MapType }) => MapType === LAND_MAP_TYPE)) {
      const button = com_catchMap.getChild(`btn_${Id}`);
      if (!(button instanceof VT_捕捉_地图按钮)) {
        console.log('未找到匹配的场景按钮', Id);
        continue;
      }
      button.title = MapName;
      button.onClick(this, () => this.handlers.onSceneBtn?.(Id));
      this.mapIds.push(Id);
      this.buttons.push(button);
    }
    ctrl.ctrl_scene.onChange(this, () => this.handlers.onCtrlStateChange?.(Number(ctrl.ctrl_scene.selectedPage)));
    layer_touch.onClick(this, () => this.handlers.onTouchLayer?.());
    this.pathStones = this.buttons.slice(1).map((next, i) => this.createPath(i, next));
    this.refresh();
    ctrl.ctrl_scene.setSelectedIndex(this.changeBtnId2BtnIndex(data().hangupData.getCurrentMapId()) + 1);
  }

  private createPath(i: number, next: UIObject): UIGraph[] {
    const { com_catchMap } = this.ui, button = this.buttons[i]!;
    const bend = com_catchMap.getChild(`middle${i + 1}_1`) ?? next, stones: UIGraph[] = [];
    const at = (t: number) => (['x', 'y'] as const).map((axis) => (1 - t) ** 2 * button[axis] + 2 * t * (1 - t) * bend[axis] + t * t * next[axis]) as [number, number];
    const isFree = ([x, y]: readonly number[], sign: UIObject) => Math.hypot(x! - sign.x, y! - sign.y) > MIN_SIGN_DISTANCE;
    let last: readonly number[] = [button.x, button.y];
    for (let t = 0; t < 1; t += 0.01) {
      const point = at(t);
      if (Math.hypot(point[0] - last[0]!, point[1] - last[1]!) < STONE_DISTANCE) continue;
      last = point;
      if (isFree(point, button) && isFree(point, next)) stones.push(this.placeStone(point));
    }
    return stones;
  }
  private placeStone([x, y]: readonly [number, number]): UIGraph {
    const stone = new UIGraph(), snap = (value: number) => Math.round((value - STONE_SIZE / 2) / TEXEL_SIZE) * TEXEL_SIZE;
    stone.setSize(STONE_SIZE, STONE_SIZE);
    stone.setXY(snap(x), snap(y));
    parts(this.ui.com_catchMap).layer_line.addChild(stone);
    return stone;
  }

  /** Returns the index of a land's button, or -1 for a land without one. */
  changeBtnId2BtnIndex(map: number): number {
    return this.mapIds.indexOf(map);
  }

  refresh(): void {
    const { hangupData } = data(), maxMapId = hangupData.getMaxHungupMapId(), currentMapId = hangupData.getCurrentMapId();
    if (maxMapId !== this.maxMapId) {
      // The furthest land may have no button yet, because the server is newer.
      const reached = this.mapIds.filter((map) => map <= maxMapId).length - 1;
      this.buttons.forEach((button, i) => button.setOpenState(i <= reached));
      this.pathStones.forEach((stones, i) => stones.forEach((stone) => paintStone(stone, i < reached)));
    }
    if (this.handlers.showHangupLocation && currentMapId !== this.currentMapId) this.markLand(this.changeBtnId2BtnIndex(currentMapId));
    this.maxMapId = maxMapId;
    this.currentMapId = currentMapId;
  }
  private markLand(index: number): void {
    const button = this.buttons[index];
    if (!button) return;
    this.buttons[this.markedIndex]?.setCurHangupState(false);
    button.setCurHangupState(true);
    this.markedIndex = index;
    this.scrollToMarked();
  }
  /** Phones change the height of the page while it is used, so the marked land is scrolled to the middle again. */
  protected override onSizeChanged(): void {
    super.onSizeChanged();
    this.scrollToMarked();
  }
  private scrollToMarked(): void {
    const button = this.buttons?.[this.markedIndex];
    if (button) this.scroll?.setPos(0, button.y - this.height / 2);
  }
  /** Marks the land that is chosen for catching. */
  refreshSelectBtn(): void {
    const index = this.changeBtnId2BtnIndex(data().catchSceneData.chooseMapId ?? 0);
    parts(this.ui.com_catchMap).ctrl.ctrl_scene.setSelectedIndex(index + 1);
    this.buttons[this.markedIndex]?.setCurHangupState(false);
    this.markLand(index);
  }

  /** Shows on each land's sign whether the excellence event takes place there. */
  refreshChaoyue(): void {
    const { catchSceneData } = data(), isOpen = catchSceneData.getOpenChaoyueTime() > 0;
    this.buttons.forEach((button, i) => {
      const event = isOpen ? catchSceneData.getExcellenceComeData(this.mapIds[i]!) : null;
      if (event) button.setChaoyue(event);
      else button.hideChaoyue();
    });
  }

  /** Removes the pets from the map. Called when its window closes but the map is kept, because the pets' pictures are freed then. */
  hideChaoyue(): void {
    for (const button of this.buttons) button.hideChaoyue();
  }

  override dispose(): void {
    ListenerMgr.inst.offAllCaller(this);
    super.dispose();
  }
}
