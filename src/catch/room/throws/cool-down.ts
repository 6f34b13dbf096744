import { data } from '@/data/index.ts';
import { updateTimer } from '@/platform/timer.ts';
import { tweenValues } from '@/platform/tween.ts';
import { parts, UIComponent, type UIObject } from '@/platform/ui/index.ts';

const FULL_CHARGE = 100;

/** Bar above the player's name that shows how many balls they can throw right now. Used throws recharge one after the other. */
export class Extension_扔球冷却条 extends UIComponent {
  private readonly ui = parts(this, '通用/通用_Extension_扔球冷却条');
  /** Number of throws that the bar can hold. */
  maxHP = 0;
  /** Number of throws that are ready. */
  curHP = 0;
  /** Seconds that a throw takes to recharge. */
  private cd = 0;
  private followedName: UIObject | null = null;
  private slots: ReturnType<typeof this.ui.list_cd.addItemFromPool>[] = [];

  init(charges: number, secondsEach: number, follow: UIObject | null): void {
    this.maxHP = this.curHP = charges;
    this.cd = secondsEach;
    this.followedName = follow;
    // Places the bar above the name.
    this.setPivot(0.5, 2.6, true);
    this.slots = [];
    this.ui.list_cd.fill(Array.from({ length: charges }, (_, i) => i), (slot) => {
      this.slots.push(slot);
      this.setSlot(slot, FULL_CHARGE, 'full');
    });
    updateTimer.frameLoop(1, this, this.recharge);
    this.onDispose(() => this.stop());
    this.syncRoomData();
  }

  private recharge(): void {
    // The name gets its position only at the end of the frame.
    updateTimer.callLater(this, this.followName);
    const slot = this.slots[this.curHP];
    if (!slot) return;
    const value = slot.value + (0.1 * updateTimer.delta) / this.cd;
    if (value < FULL_CHARGE) return this.setSlot(slot, value, 'growth');
    this.setSlot(slot, FULL_CHARGE, 'full');
    slot.setPivot(0.5, 0.5);
    tweenValues(slot, 1.5, 1, 0.2, ([size]) => slot.setScale(size!, size!)).ease('backOut');
    this.curHP++;
    this.syncRoomData();
  }
  private followName(): void {
    if (this.followedName && !this.followedName.isDisposed && !this.isDisposed) this.setXY(this.followedName.x + 7, this.followedName.y);
  }

  /** Uses up one throw. If another throw was recharging, its progress is kept. */
  forceSubtract(): void {
    if (!this.curHP) return;
    const refilling = this.slots[this.curHP], spent = this.slots[this.curHP - 1]!;
    this.setSlot(spent, refilling?.value ?? 0, refilling ? 'growth' : 'empty');
    if (refilling) this.setSlot(refilling, 0, 'empty');
    this.curHP--;
    this.syncRoomData();
  }
  forceAdd(): void {}
  stop(): void {
    updateTimer.clear(this, this.recharge);
  }

  private setSlot(slot: (typeof this.slots)[number], value: number, state: 'full' | 'growth' | 'empty'): void {
    slot.value = value;
    parts(slot).ctrl.state.setPage(state);
  }
  private syncRoomData(): void {
    data().roomData.curHp = this.curHP;
  }
}
