import { updateTimer } from '@/platform/timer.ts';
import { type Listener, UIButton, UIList, type UIObject } from '@/platform/ui/index.ts';

const listOf = (from: UIObject): UIList | null => {
  for (let host = from.parent; host; host = host.parent) if (host instanceof UIList) return host;
  return null;
};
const isSeen = (o: UIObject, list: UIList): boolean => o === list || (o.shown && !!o.parent && isSeen(o.parent, list));
const waiting = new WeakMap<UIList, Set<ClaimButton>>();

/** In a list, only the first button with a reward to claim is golden. The others stay plain until that reward has been claimed. */
function sort(list: UIList): void {
  const buttons = [...waiting.get(list)!].filter((one) => one.onStage && listOf(one) === list);
  waiting.set(list, new Set(buttons));
  const places = buttons.filter((one) => one.waits && isSeen(one, list)).map((one) => ({ one, at: one.localToStage() })).sort((a, b) => a.at.y - b.at.y || a.at.x - b.at.x);
  for (const [i, { one }] of places.entries()) one.getController('turn')?.setSelectedPage(i ? 'later' : 'first');
}

/** `<button look="claim">`: claims a reward, alone or in the rows of a list. */
export class ClaimButton extends UIButton {
  private list: UIList | null = null;

  /** Whether there is a reward to claim. */
  get waits(): boolean {
    return true;
  }
  /** Called when the button appears, disappears or gets another handler. Afterwards another button may be the first one with a reward to claim. */
  private changed(): void {
    if (this.onStage) this.list = listOf(this);
    const { list } = this;
    if (!list) return;
    if (!waiting.has(list)) waiting.set(list, new Set());
    waiting.get(list)!.add(this);
    updateTimer.callLater(list, sort, [list]);
  }
  override setStaged(on: boolean): void {
    super.setStaged(on);
    this.changed();
  }
  override updateVisible(): void {
    super.updateVisible();
    this.changed();
  }
  override setClick(fn: Listener | null): void {
    super.setClick(fn);
    this.changed();
  }
}
