import { getSmallIconUrl } from '@/config/queries/icons.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { LayerName } from '@/framework/constants.ts';
import { ListenerType } from '@/framework/events.ts';
import { logoutCallbacks } from '@/framework/higher-layers.ts';
import { ItemId } from '@/framework/ids.ts';
import { MathUtil } from '@/framework/math.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { emptyPool, returnToPool, takeFromPool } from '@/platform/pool.ts';
import { stage } from '@/platform/stage/stage.ts';
import { gameTimer, systemTimer } from '@/platform/timer.ts';
import { killTweens, tween, tweenValues } from '@/platform/tween.ts';
import { parts, type UIComponent, type UIObject, UIPackage } from '@/platform/ui/index.ts';
import { BaseUI } from '../windows/base-ui.ts';
import { BaseWin } from '../windows/base-win.ts';
import { closeUIInstance } from '../functions.ts';
import type { HudTargets } from './rewards.ts';
import { UIMgr } from '../UIMgr.ts';
import { Win } from '../windows/win.ts';
import { uiList } from '../windows/window-files.ts';
import { FlyRewardItem } from './fly-item.ts';

const MAX_ICONS = 14;
const STEP_SECONDS = 1 / 60;
const LIFETIME_MS = 3200;
const ICON_SCALE = 1.5;
/** All icons share one pool. With a pool for each picture, the page would keep icons of every item that the player has ever won. */
const ICON_POOL = 'FlyingIcon';

type Target = 'icon_gold' | 'icon_gem' | 'icon_playerExp' | 'icon_bag';
const FLIGHT_TARGETS: Record<Target, { items: readonly number[]; sound: string }> = {
  icon_gold: { items: [ItemId.金币], sound: UrlConst.Audio_金币 },
  icon_gem: { items: [ItemId.水晶], sound: UrlConst.Audio_宝石 },
  icon_playerExp: { items: [ItemId.角色经验, ItemId.VIP经验], sound: UrlConst.Audio_exp获得 },
  // All items that aren't listed in this table also fly to the bag. Only their icons can have another size than `ICON_SCALE`.
  icon_bag: { items: [ItemId.精灵糖果, ItemId.捉宠币, ItemId.放生币, ItemId.精灵经验, ItemId.集市币], sound: UrlConst.Audio_选中精灵 },
};

interface Landing {
  target: UIObject;
  scale: number;
  x: number;
  y: number;
}

/** Lets icons of a reward fly from where it was shown to the place where it is counted, such as the gold display or the bag. */
export class UI_通用_获得物品动效 extends Win('通用/通用_获得物品动效', BaseUI) {
  override layerName = LayerName.Loading;
  override mDontDestroyAtCloseAll = true;
  private flyItems: FlyRewardItem[] = [];
  /** Seconds since the last step of the icons. */
  private secondPerFrameCount = 0;

  /** `x` and `y` are the starting point on the stage. */
  override onAwake(x: number, y: number, itemId: number, count: number, isFragment: boolean, scale: number): void {
    this.view!.touchable = false;
    const names = Object.keys(FLIGHT_TARGETS) as Target[];
    const listedTarget = names.find((name) => FLIGHT_TARGETS[name].items.includes(itemId));
    const isListed = listedTarget !== undefined;
    this.launchIcons(listedTarget ?? 'icon_bag', this.view!.stageToLocal(x, y), itemId, count, !isListed && isFragment, isListed || scale <= 0 ? ICON_SCALE : ICON_SCALE * scale);
    systemTimer.frameLoop(1, this, this.step);
    this.listen(ListenerType.ShowUICompelect, this.fadeForWindow);
    systemTimer.once(LIFETIME_MS, this, () => closeUIInstance(this));
  }
  override onShow(_x: number, _y: number, _itemId: number, _count: number, _isFragment: boolean, _scale: number): void {}

  /** When a window opens, the icons fade out, so that the window can be read. Their sounds still play, and their target still pulses. */
  private fadeForWindow(component: string): void {
    if (uiList.some((window) => window.comName === component && window instanceof BaseWin)) tween(this.view!, { alpha: 0 }, 0.25);
  }

  private launchIcons(name: Target, from: { x: number; y: number }, itemId: number, count: number, isChip: boolean, scale: number): void {
    const hud: HudTargets = UIMgr.getInstance();
    const target = hud[name];
    if (!target || target.isDisposed || !target.isOnStage) return console.error(`找不到${name}`);
    AudioMgr.inst.playSound(FLIGHT_TARGETS[name].sound);
    const picture = getSmallIconUrl(itemId);
    if (!picture) return console.error(`为啥奖励这个url物品是空的？ ${itemId}`);

    const to = target.localToLocal(this.view!, target.width / 2, target.height / 2);
    const landing = { target, scale: hud[`${name}_scale`], ...to };
    const [gap, length] = stage.frameMode === 'slow' ? [2, 60] : [3, 75];
    const odd = count === 1 && MathUtil.randomInt(0, 100) > 50 ? 1 : 0;
    for (let k = 0; k < Math.min(count, MAX_ICONS); k++) {
      const side = (k + odd) % 2 ? -1 : 1;
      const start = () => this.startIcon(picture, isChip, scale, from, landing, side, length);
      if (k) gameTimer.frameOnce(k * gap, this, start);
      else start();
    }
  }

  private startIcon(picture: string, isChip: boolean, scale: number, from: { x: number; y: number }, landing: Landing, side: number, length: number): void {
    const icon = takeFromPool(ICON_POOL, () => UIPackage.createObject('通用', 'com_获得物品item') as UIComponent);
    const ui = parts(icon, '通用/com_获得物品item');
    ui.icon.url = picture;
    ui.ctrl.isChip.setSelectedPage(isChip ? 'true' : 'false');
    icon.visible = true;
    icon.touchable = false;
    icon.setPivot(0.5, 0.5, true);
    icon.setScale(scale, scale);
    const a = { x: from.x + MathUtil.randomInt(-20, 20), y: from.y + MathUtil.randomInt(-20, 20), z: 0 };
    const b = { x: landing.x, y: landing.y, z: 0 };
    icon.setXY(a.x, a.y);
    this.view!.addChild(icon);
    const bend = MathUtil.GetCtrPoint(a, b, MathUtil.random(0.1, 0.4), side * MathUtil.random(200, 350));
    const points = MathUtil.CreateBezierPoints([a, bend, b], length);
    this.flyItems.push(FlyRewardItem.New(icon, () => this.onIconArrival(icon, landing), points));
  }

  private onIconArrival(icon: UIObject, { target, scale }: Landing): void {
    icon.visible = false;
    if (target.isDisposed || !target.isOnStage || !(scale > 0)) return;
    killTweens(this);
    tweenValues(this, 0.8 * scale, scale, 0.15, ([s]) => {
      if (!target.isDisposed) target.setScale(s!, s!);
    });
  }

  /** Moves the icons by sixty steps a second, whatever the frame rate. */
  private step(): void {
    this.secondPerFrameCount += Math.min(0.1, systemTimer.delta / 1000);
    while (this.secondPerFrameCount >= STEP_SECONDS) {
      this.secondPerFrameCount -= STEP_SECONDS;
      for (const item of this.flyItems) item.move();
    }
  }

  override onDestroy(): void {
    for (const item of this.flyItems) {
      item.target!.removeFromParent();
      returnToPool(ICON_POOL, item.target!);
      item.dispose();
    }
    this.flyItems = [];
  }
}

// The next start may load new versions of the icons' pictures.
logoutCallbacks.push(() => emptyPool(ICON_POOL).forEach((icon) => (icon as UIObject).dispose()));
