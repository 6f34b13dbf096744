/*
 * Keeps several UI objects in step with one box. Moving or fading the box acts on the members,
 * while arranging them writes their positions or the box itself. `isArranging` marks the group's
 * own writes, so that they neither shift the members again nor start another round. Members can
 * join earlier, but nothing is moved or measured until `start`.
 */
import type { LayoutData } from '../files/format.ts';
import { UIObject } from '../object.ts';

/** Shows, moves and fades its members together. With a layout it lines them up and closes the gaps of hidden ones. */
export class UIGroup extends UIObject {
  layout: LayoutData = { kind: 'none' };
  readonly members: UIObject[] = [];
  private isArranging = false;
  private isReady = false;

  add(member: UIObject): void {
    member.group = this;
    this.members.push(member);
    member.updateVisible();
  }
  remove(member: UIObject): void {
    const at = this.members.indexOf(member);
    if (at >= 0) this.members.splice(at, 1);
    member.group = null;
    this.onMemberChanged();
  }
  /** Called when all members are in their designed places. From then on the group arranges them. */
  start(): void {
    this.isReady = true;
    this.arrange();
  }

  override setXY(x: number, y: number): void {
    const dx = x - this._x;
    const dy = y - this._y;
    super.setXY(x, y);
    // While the group arranges, its box follows the members; shifting them as well would move them
    // twice.
    if (!this.isReady || this.isArranging || (!dx && !dy)) return;
    this.isArranging = true;
    for (const m of this.members) m.setXY(m.x + dx, m.y + dy);
    this.isArranging = false;
  }
  override get alpha(): number {
    return super.alpha;
  }
  override set alpha(v: number) {
    super.alpha = v;
    for (const m of this.members) m.alpha = v;
  }
  override updateVisible(): void {
    super.updateVisible();
    for (const m of this.members) m.updateVisible();
  }
  override hitTest(): null {
    return null;
  }

  onMemberChanged(): void {
    if (this.isReady && !this.isArranging) this.arrange();
  }

  arrange(): void {
    const { kind, gap = 0, align = 'start', keepHidden } = this.layout;
    this.isArranging = true;
    if (kind === 'none') this.fitToMembers();
    else {
      const row = kind === 'row';
      const seen = this.members.filter((m) => keepHidden || m.isShown);
      // Three members 20 wide with a gap of 5 need 60 + 10 = 70. Without members the gaps count as
      // 0, not -5.
      const length = seen.reduce((sum, m) => sum + (row ? m.width : m.height), gap * Math.max(0, seen.length - 1));
      const room = row ? this.width : this.height;
      let at = (row ? this.x : this.y) + (align === 'start' ? 0 : (room - length) * (align === 'center' ? 0.5 : 1));
      for (const m of seen) {
        // Moves by the distance between the edges, so `x` needn't be the left edge.
        if (row) m.x += at - m.left;
        else m.y += at - m.top;
        at += (row ? m.width : m.height) + gap;
      }
      // Other alignments need the designed size as their room, so it stays.
      if (align === 'start') this.resize(row ? length : this.width, row ? this.height : length);
    }
    this.isArranging = false;
  }

  /** Without a layout, the group's box is the bounding box of its members. */
  private fitToMembers(): void {
    // An empty group keeps its box, which would otherwise become infinite.
    if (!this.members.length) return;
    let [left, top, right, bottom] = [Infinity, Infinity, -Infinity, -Infinity];
    for (const m of this.members) {
      left = Math.min(left, m.left);
      top = Math.min(top, m.top);
      right = Math.max(right, m.left + m.width);
      bottom = Math.max(bottom, m.top + m.height);
    }
    super.setXY(left, top);
    this.resize(right - left, bottom - top);
  }
}
