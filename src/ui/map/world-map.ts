import { GetCatchMapTable } from '@/config/tables/index.ts';
import { data } from '@/data/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { parts, UIComponent, UIGraph, type UIObject } from '@/platform/ui/index.ts';
import { VT_捕捉_地图按钮 } from './map-button.ts';

/** `MapType` of lands. Other types are scenes of events. */
const LAND = 1;
/** The stones that mark a way, in pixels: `STONE` is their side, `STEP` their distance, `FREE` their distance from the lands' signs. */
const STONE = 18, STEP = 30, FREE = 57;
const TEXEL = 3;
const paint = (stone: UIGraph, isLit: boolean) => (isLit ? stone.drawRect('#ffe14d', 1, ['#7a4a12', TEXEL]) : stone.drawRect('#fff3d6', 0.85, ['#4d3526', TEXEL]));

interface MapHandlers {
  /** Called when the player taps an unlocked land. */
  onSceneBtn?: (map: number) => void;
  /** Called when another land is selected. */
  onCtrlStateChange?: (map: number) => void;
  onTouchLayer?: () => void;
  /** Whether to mark the land where the team idles. Otherwise `refreshSelectBtn` marks the land chosen for catching. */
  showHangupLocation?: boolean;
}

/** All lands, the ways between them, and how far the player has come. */
export class VT_捕捉_地图 extends UIComponent {
  private readonly ui = parts(this, '通用/通用_地图容器');
  private maps: number[] = [];
  private buttons: VT_捕捉_地图按钮[] = [];
  /** The stones between the lands. Index: button at which the way to the next land begins. */
  private ways: UIGraph[][] = [];
  private curMap = 0;
  private maxMap = -1;
  private marked = -1;
  private handlers: MapHandlers = {};

  override constructFromXML(): void {
    super.constructFromXML();
    ListenerMgr.inst.on(GameEventType.HangupLevelChange, this, this.refresh);
  }

  initMap(handlers: MapHandlers): void {
    this.handlers = handlers;
    const { com_catchMap } = this.ui, { ctrl, loader_bg, layer_touch } = parts(com_catchMap);
    loader_bg.url = UrlConst.BigPic_捕捉关卡地图;
    for (const { Id, MapName } of GetCatchMapTable().all().filter(({ MapType }) => MapType === LAND)) {
      const button = com_catchMap.getChild(`btn_${Id}`);
      if (!(button instanceof VT_捕捉_地图按钮)) {
        console.log('未找到匹配的场景按钮', Id);
        continue;
      }
      button.title = MapName;
      button.onClick(this, () => this.handlers.onSceneBtn?.(Id));
      this.maps.push(Id);
      this.buttons.push(button);
    }
    ctrl.ctrl_scene.onChange(this, () => this.handlers.onCtrlStateChange?.(Number(ctrl.ctrl_scene.selectedPage)));
    layer_touch.onClick(this, () => this.handlers.onTouchLayer?.());
    this.ways = this.buttons.slice(1).map((next, i) => this.layWay(i, next));
    this.refresh();
    ctrl.ctrl_scene.setSelectedIndex(this.changeBtnId2BtnIndex(data().hangupData.getCurrentMapId()) + 1);
  }

  private layWay(i: number, next: UIObject): UIGraph[] {
    const { com_catchMap } = this.ui, button = this.buttons[i]!;
    const bend = com_catchMap.getChild(`middle${i + 1}_1`) ?? next, stones: UIGraph[] = [];
    const at = (t: number) => (['x', 'y'] as const).map((axis) => (1 - t) ** 2 * button[axis] + 2 * t * (1 - t) * bend[axis] + t * t * next[axis]) as [number, number];
    const isFree = ([x, y]: readonly number[], sign: UIObject) => Math.hypot(x! - sign.x, y! - sign.y) > FREE;
    let last: readonly number[] = [button.x, button.y];
    for (let t = 0; t < 1; t += 0.01) {
      const point = at(t);
      if (Math.hypot(point[0] - last[0]!, point[1] - last[1]!) < STEP) continue;
      last = point;
      if (isFree(point, button) && isFree(point, next)) stones.push(this.layStone(point));
    }
    return stones;
  }
  private layStone([x, y]: readonly [number, number]): UIGraph {
    const stone = new UIGraph(), snap = (value: number) => Math.round((value - STONE / 2) / TEXEL) * TEXEL;
    stone.setSize(STONE, STONE);
    stone.setXY(snap(x), snap(y));
    parts(this.ui.com_catchMap).layer_line.addChild(stone);
    return stone;
  }

  /** Returns the index of a land's button, or -1 for a land without one. */
  changeBtnId2BtnIndex(map: number): number {
    return this.maps.indexOf(map);
  }

  refresh(): void {
    const { hangupData } = data(), maxMap = hangupData.getMaxHungupMapId(), curMap = hangupData.getCurrentMapId();
    if (maxMap !== this.maxMap) {
      const reached = this.changeBtnId2BtnIndex(maxMap);
      this.buttons.forEach((button, i) => button.setOpenState(i <= reached));
      this.ways.forEach((bars, i) => bars.forEach((bar) => paint(bar, i < reached)));
    }
    if (this.handlers.showHangupLocation && curMap !== this.curMap) this.mark(this.changeBtnId2BtnIndex(curMap));
    this.maxMap = maxMap;
    this.curMap = curMap;
  }
  private mark(index: number): void {
    const button = this.buttons[index];
    if (!button) return;
    this.buttons[this.marked]?.setCurHangupState(false);
    button.setCurHangupState(true);
    this.marked = index;
    this.showMarked();
  }
  /** Phones change the height of the page while it is used, so the marked land is scrolled to the middle again. */
  protected override sizeChanged(): void {
    super.sizeChanged();
    this.showMarked();
  }
  private showMarked(): void {
    const button = this.buttons?.[this.marked];
    if (button) this.scroll?.setPos(0, button.y - this.height / 2);
  }
  /** Marks the land that is chosen for catching. */
  refreshSelectBtn(): void {
    const index = this.changeBtnId2BtnIndex(data().catchSceneData.chooseMapId ?? 0);
    parts(this.ui.com_catchMap).ctrl.ctrl_scene.setSelectedIndex(index + 1);
    this.mark(index);
  }

  refreshChaoyue(): void {
    const { catchSceneData } = data(), isOpen = catchSceneData.getOpenChaoyueTime() > 0;
    this.buttons.forEach((button, i) => {
      const event = isOpen ? catchSceneData.getExcellenceComeData(this.maps[i]!) : null;
      if (event) button.setChaoyue(event);
      else button.hideChaoyue();
    });
  }

  /** For a map that is kept while its window is closed: removes the pets, because their pictures are freed. */
  hideChaoyue(): void {
    for (const button of this.buttons) button.hideChaoyue();
  }

  override dispose(): void {
    ListenerMgr.inst.offAllCaller(this);
    super.dispose();
  }
}
