import { updateTimer } from '@/platform/timer.ts';
import { type Listener, UIButton, UIList, type UIObject } from '@/platform/ui/index.ts';

const findParentList = (from: UIObject): UIList | null => {
  for (let host = from.parent; host; host = host.parent) if (host instanceof UIList) return host;
  return null;
};
const isShownIn = (o: UIObject, list: UIList): boolean => o === list || (o.isShown && !!o.parent && isShownIn(o.parent, list));
const buttonsByList = new WeakMap<UIList, Set<ClaimButton>>();

/** Makes the list's first button with a reward to claim golden. The others stay plain until that reward has been claimed. */
function markFirstButton(list: UIList): void {
  const buttons = [...buttonsByList.get(list)!].filter((one) => one.isOnStage && findParentList(one) === list);
  buttonsByList.set(list, new Set(buttons));
  const places = buttons.filter((one) => one.hasReward && isShownIn(one, list)).map((one) => ({ one, at: one.localToStage() })).sort((a, b) => a.at.y - b.at.y || a.at.x - b.at.x);
  for (const [i, { one }] of places.entries()) one.getController('turn')?.setSelectedPage(i ? 'later' : 'first');
}

/** `<button look="claim">`: claims a reward, alone or in the rows of a list. */
export class ClaimButton extends UIButton {
  private list: UIList | null = null;

  /** Whether there is a reward to claim. */
  get hasReward(): boolean {
    return true;
  }
  /** Called when the button appears, disappears or gets another handler. Afterwards another button may be the first one with a reward to claim. */
  private scheduleMarking(): void {
    if (this.isOnStage) this.list = findParentList(this);
    const { list } = this;
    if (!list) return;
    if (!buttonsByList.has(list)) buttonsByList.set(list, new Set());
    buttonsByList.get(list)!.add(this);
    updateTimer.callLater(list, markFirstButton, [list]);
  }
  override setOnStage(on: boolean): void {
    super.setOnStage(on);
    this.scheduleMarking();
  }
  override updateVisible(): void {
    super.updateVisible();
    this.scheduleMarking();
  }
  override setClick(fn: Listener | null): void {
    super.setClick(fn);
    this.scheduleMarking();
  }
}
