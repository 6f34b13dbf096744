import type { GymInfo, SimplePlayerInfo } from '@proto';
import { parts, type UIComponent, UIPackage } from '@/platform/ui/index.ts';

/** Distance in pixels from the middle of the gym's label up to the lower edge of the portraits. */
const STRIP_OFFSET = 68;

/** Portraits of players above a gym: in the middle players of its own camp who train there, on both sides players who attack it. */
export class Visitors {
  private strip: UIComponent | null = null;

  show({ CurChallengePlayerList: challengers, CurTrainPlayerList: trainers }: GymInfo, layer: UIComponent): void {
    if (!challengers.length && !trainers.length) return this.dispose();
    this.strip ??= layer.addChild(UIPackage.createObject('道馆', 'label_道馆3D标题_玩家头像') as UIComponent);
    this.strip.setPivot(0.5, 1, true);
    // Challengers are added alternately on the right and on the left.
    this.fill('r', challengers.filter((_, i) => i % 2 === 0), false);
    this.fill('l', challengers.filter((_, i) => i % 2), false);
    this.fill('m', trainers, true);
  }
  private fill(column: 'l' | 'm' | 'r', players: readonly SimplePlayerInfo[], isOwnCamp: boolean): void {
    const heads = parts(this.strip, '道馆/label_道馆3D标题_玩家头像');
    for (const i of [0, 1, 2] as const) {
      const head = heads[`${column}${i}`];
      head.RefreshByNetPlayer(players[i] ?? null);
      head.relationCamp.visible = true;
      head.relationCamp.getController('us')!.setPage(String(isOwnCamp));
    }
  }
  /** Keeps the portraits above the gym's label. */
  place(label: UIComponent): void {
    if (!this.strip) return;
    this.strip.visible = label.visible;
    this.strip.alpha = label.alpha;
    if (label.visible) this.strip.setXY(label.x, label.y - STRIP_OFFSET);
  }
  dispose(): void {
    this.strip?.dispose();
    this.strip = null;
  }
}
