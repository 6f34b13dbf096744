import type { PinData } from './files/format.ts';
import type { UIObject } from './object.ts';

/** Moves or stretches an object (`target`) when its parent or a sibling (`host`) moves or changes its size. */
export class Pin {
  private constructor(readonly target: UIObject, private readonly host: UIObject, readonly side: PinData['side']) {
    (host.attachedPins ??= []).push(this);
  }

  static add(target: UIObject, data: readonly PinData[], find: (name: string) => UIObject | null): void {
    for (const d of data) {
      const host = d.to ? find(d.to) : target.parent;
      if (host && host !== target) new Pin(target, host, d.side);
    }
  }

  /** `dx`, `dy`: how far the host's top left corner has moved; `dw`, `dh`: how much the host has grown. */
  follow(host: UIObject, dx: number, dy: number, dw: number, dh: number): void {
    const t = this.target;
    if (t.isDisposed) return this.drop();
    // Children move with their parent anyway: only its size matters to them.
    if (host === t.parent) dx = dy = 0;
    const { side } = this;
    if (side === 'width') t.width += dw;
    else if (side === 'height') t.height += dh;
    else if (side === 'left') t.x += dx;
    else if (side === 'top') t.y += dy;
    else if (side === 'right' || side === 'after') t.x += dx + dw;
    else if (side === 'bottom' || side === 'below') t.y += dy + dh;
    else if (side === 'rest') {
      // The sibling above has grown: this object begins lower and loses as much height, so that its lower edge stays in place.
      t.y += dy + dh;
      t.height -= dy + dh;
    } else if (side === 'center') t.x += dx + dw / 2;
    else t.y += dy + dh / 2;
  }

  drop(): void {
    const { host } = this;
    if (host.attachedPins) host.attachedPins = host.attachedPins.filter((p) => p !== this);
  }
}
