import type { BaseUI, WindowType } from './base-ui.ts';

/** Names of queues. In a queue, opening a window closes the previous one, and closing it brings the previous one back. */
export const UIQueueName = {
  战斗_地图关卡: '战斗_地图关卡',
  背包_精灵培养: '背包_精灵培养',
  集市_精灵球市场: '集市_精灵球市场',
  寻宝队: '寻宝队',
  种植园: '种植园',
  商店: '商店',
  成就堂: '成就堂',
  捉宠: '捉宠',
  私聊: '私聊',
  图鉴: '图鉴',
  玩家信息: '玩家信息',
  捕捉: '捕捉',
  扭蛋机: '扭蛋机',
  活动: '活动',
  道馆排行榜: '道馆排行榜',
  PVP: 'PVP',
} as const;
export type UIQueueName = (typeof UIQueueName)[keyof typeof UIQueueName];

/** The history of each queue, oldest first. Windows that were closed by a later one stay in the history, so that they can come back. */
export class UIQueues {
  private queues = new Map<string, BaseUI[]>();

  get(name: string): readonly BaseUI[] | undefined {
    return this.queues.get(name);
  }
  drop(name: string): void {
    this.queues.delete(name);
  }
  clear(): void {
    this.queues.clear();
  }

  /**
   * Puts the window on top of its queue. Returns the classes of the windows below it, which have to close.
   * An older entry of the window's own class is removed, because closing that class would close this window too.
   */
  moveToTop(window: BaseUI): WindowType[] {
    if (!window.queue) return [];
    const below = (this.queues.get(window.queue) ?? []).filter((w) => w !== window && w.tag !== window.tag);
    this.queues.set(window.queue, [...below, window]);
    for (const w of below) {
      w.setupAnimation(false);
      const layer = w.view?.parent;
      if (layer) w.viewBelow = layer.getChildAt(layer.getChildIndex(w.view!) - 1);
    }
    return below.map((w) => w.tag!);
  }

  hasBelow(window: BaseUI): boolean {
    return !!window.queue && (this.queues.get(window.queue)?.indexOf(window) ?? -1) >= 1;
  }

  /** Removes the window and the one below it from the queue. Returns the latter, which is to be opened again. */
  pop(window: BaseUI): BaseUI | null {
    const queue = window.queue ? this.queues.get(window.queue) : undefined;
    const at = queue?.indexOf(window) ?? -1;
    if (at < 0) return null;
    const [before] = at > 0 ? queue!.splice(at - 1, 2) : (queue!.splice(at, 1), []);
    return before ?? null;
  }
}
