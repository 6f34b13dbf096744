import { GetCatchMapTable } from '@/config/tables/index.ts';
import { GameDataMgr } from '@/data/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { parts, UIComponent, UIGraph, type UIObject } from '@/platform/ui/index.ts';
import { VT_捕捉_地图按钮 } from './map-button.ts';

/** `MapType` of lands; others are scenes of events. */
const LAND = 1;
const THICK = 9;
const paint = (bar: UIGraph, isLit: boolean) => (isLit ? bar.drawRect('#fffb12') : bar.drawRect('#223000', 0.53));

interface MapHandlers {
  /** An open land has been tapped. */
  onSceneBtn?: (map: number) => void;
  /** Another land is chosen. */
  onCtrlStateChange?: (map: number) => void;
  onTouchLayer?: () => void;
  /** The land where the team idles is marked; otherwise the one chosen for catching (`refreshSelectBtn`). */
  showHangupLocation?: boolean;
}

/** All lands, the ways between them, and how far the player has come. */
export class VT_捕捉_地图 extends UIComponent {
  private readonly ui = parts(this, '通用/通用_地图容器');
  private maps: number[] = [];
  private buttons: VT_捕捉_地图按钮[] = [];
  /** The bars of the way that leads on from each button. */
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
    ctrl.ctrl_scene.setSelectedIndex(this.changeBtnId2BtnIndex(GameDataMgr.getInstance().hangupData.getCurrentMapId()) + 1);
  }

  private layWay(i: number, next: UIObject): UIGraph[] {
    const { com_catchMap } = this.ui, button = this.buttons[i]!;
    const corners = Array.from({ length: Number(button.customData) }, (_, r) => com_catchMap.getChild(`middle${i + 1}_${r + 1}`)).filter((corner) => !!corner);
    const points = [button, ...corners, next];
    return points.slice(1).map((to, p) => this.layBar(points[p]!, to));
  }
  private layBar(from: UIObject, to: UIObject): UIGraph {
    const [dx, dy] = [to.x - from.x, to.y - from.y], isFlat = Math.abs(dx) > Math.abs(dy), bar = new UIGraph();
    bar.setSize(isFlat ? Math.abs(dx) + THICK : THICK, isFlat ? THICK : Math.abs(dy) + THICK);
    bar.setXY(isFlat ? Math.min(from.x, to.x) - THICK / 2 : to.x - THICK / 2, isFlat ? to.y - THICK / 2 : Math.min(from.y, to.y) - THICK / 2);
    paint(bar, false);
    parts(this.ui.com_catchMap).layer_line.addChild(bar);
    return bar;
  }

  /** The button's place among those of the map; -1 for a land without one. */
  changeBtnId2BtnIndex(map: number): number {
    return this.maps.indexOf(map);
  }

  refresh(): void {
    const { hangupData } = GameDataMgr.getInstance(), maxMap = hangupData.getMaxHungupMapId(), curMap = hangupData.getCurrentMapId();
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
    this.scroll?.setPos(0, button.y - this.height / 2);
  }
  /** Marks the land that is chosen for catching. */
  refreshSelectBtn(): void {
    const index = this.changeBtnId2BtnIndex(GameDataMgr.getInstance().catchSceneData.chooseMapId ?? 0);
    parts(this.ui.com_catchMap).ctrl.ctrl_scene.setSelectedIndex(index + 1);
    this.mark(index);
  }

  refreshChaoyue(): void {
    const { catchSceneData } = GameDataMgr.getInstance(), isOpen = catchSceneData.getOpenChaoyueTime() > 0;
    this.buttons.forEach((button, i) => {
      const event = isOpen ? catchSceneData.getExcellenceComeData(this.maps[i]!) : null;
      if (event) button.setChaoyue(event);
      else button.hideChaoyue();
    });
  }

  /** For a map that stays while its window is closed: pets' pictures don't. */
  hideChaoyue(): void {
    for (const button of this.buttons) button.hideChaoyue();
  }

  override dispose(): void {
    ListenerMgr.inst.offAllCaller(this);
    super.dispose();
  }
}
