interface Point {
  x: number;
  y: number;
  z: number;
}

export const MathUtil = {
  /** A whole number from a to b; both ends are half as likely as those between. */
  randomInt: (a: number, b: number) => Math.round(Math.random() * (b - a)) + a,
  random: (a: number, b: number) => Math.random() * (b - a) + a,

  /** Direction of `p1` as seen from `p2`: 右, 后, 左 or 前. */
  directionOf(p1: Point, p2: Point): string {
    const angle = (Math.atan2(p1.z - p2.z, p1.x - p2.x) * 180) / Math.PI;
    if (Number.isNaN(angle)) return '未知';
    if (Math.abs(angle) < 45) return '右';
    if (angle >= 45 && angle <= 135) return '后';
    return angle <= -45 && angle >= -135 ? '前' : '左';
  },

  /** State of a reward box from two bit masks: 0 not reached, 1 claimable, 2 claimed. */
  checkRewardBoxGetState(reached: number, claimable: number, bit: number): 0 | 1 | 2 {
    if (!((reached >> bit) & 1)) return 0;
    return (claimable >> bit) & 1 ? 1 : 2;
  },

  /** Control point for a curve from a to b: the point at fraction t of the straight line, moved sideways by d. */
  GetCtrPoint(a: Point, b: Point, t = 0.4, d = 1): Point {
    const x = b.x - a.x;
    const y = b.y - a.y;
    const length = Math.hypot(x, y) || 1;
    return { x: a.x + t * x + (d * y) / length, y: a.y + t * y - (d * x) / length, z: a.z + t * (b.z - a.z) };
  },

  /** Returns n points of the Bézier curve, without its end point. */
  CreateBezierPoints: (control: readonly Point[], n: number): Point[] => Array.from({ length: n }, (_, i) => MathUtil.MultiPointBezier(control, i / n)),

  MultiPointBezier(control: readonly Point[], t: number): Point {
    const point = { x: 0, y: 0, z: 0 };
    const last = control.length - 1;
    control.forEach((p, k) => {
      const weight = MathUtil.erxiangshi(last, k) * (1 - t) ** (last - k) * t ** k;
      point.x += p.x * weight;
      point.y += p.y * weight;
    });
    return point;
  },

  /** The binomial coefficient n over k. */
  erxiangshi(n: number, k: number): number {
    let result = 1;
    for (let i = 1; i <= k; i++) result = (result * (n - i + 1)) / i;
    return result;
  },
};
