import type { Surface } from '../../../../content/ui/skin.ts';
import type { Picture } from './picture.ts';

const margin = 6;

/** A rounded nine-slice with soft depth: shadow, foot, edge, run of colour and a light upper line. */
export function surfacePicture(name: string, s: Surface): Picture {
  const foot = s.foot?.[0] ?? 0, out = s.shadow ? margin : 0;
  const border = Math.ceil(Math.max(s.radius, 8) + out), size = border * 2 + 4;
  const w = s.size?.[0] ?? size, h = s.size?.[1] ?? size + foot;
  return {
    name, w, h, scale: 2, smooth: true, nine: s.size ? undefined : [border, border, border, border + foot], key: JSON.stringify(s),
    paint(pen) {
      const sunk = s.sunk ?? 0, x = out, y = out + sunk, wide = w - out * 2, full = h - out * 2 - sunk, face = full - foot;
      pen.globalAlpha = s.alpha ?? 1;
      if (s.hollow) {
        pen.strokeStyle = s.fill;
        pen.lineWidth = s.hollow;
        pen.beginPath();
        pen.roundRect(s.hollow / 2, s.hollow / 2, w - s.hollow, h - s.hollow, s.radius - s.hollow / 2);
        pen.stroke();
        return;
      }
      if (s.shadow) {
        pen.shadowColor = 'rgba(40, 25, 15, 0.45)';
        pen.shadowBlur = out * 2;
        pen.shadowOffsetY = 3;
        rounded(pen, x, y, wide, full, s.radius, s.edge ?? s.fill);
        pen.shadowColor = 'transparent';
      }
      const edge = s.edge ? 3 : 0;
      if (s.edge) rounded(pen, x, y, wide, full, s.radius, s.edge);
      if (s.foot) rounded(pen, x + edge, y + edge, wide - edge * 2, full - edge * 2, s.radius - edge, s.foot[1]);
      const run = pen.createLinearGradient(0, y, 0, y + face);
      run.addColorStop(0, s.fill);
      run.addColorStop(1, s.to ?? s.fill);
      if (s.shine) {
        rounded(pen, x + edge, y + edge, wide - edge * 2, face - edge * 2, s.radius - edge, s.shine);
        rounded(pen, x + edge, y + edge + 3, wide - edge * 2, face - edge * 2 - 3, s.radius - edge, run);
      } else rounded(pen, x + edge, y + edge, wide - edge * 2, face - edge * 2, s.radius - edge, run);
    },
  };
}

/** The world's texel: three pixels on the designed screen. */
const T = 3;
/** A box whose corners go in steps of a texel. */
export function rounded(pen: Parameters<Picture['paint']>[0], x: number, y: number, w: number, h: number, r: number, fill: string | CanvasGradient): void {
  pen.fillStyle = fill as string;
  const round = Math.max(0, Math.min(r, w / 2, h / 2)), rows = Math.ceil(round / T);
  const inset = (row: number) => Math.round((round - Math.sqrt(Math.max(0, round ** 2 - (round - (row + 0.5) * T) ** 2))) / T) * T;
  for (let i = 0; i < rows; i++) {
    const d = inset(i);
    pen.fillRect(x + d, y + i * T, w - 2 * d, T);
    pen.fillRect(x + d, y + h - (i + 1) * T, w - 2 * d, T);
  }
  pen.fillRect(x, y + rows * T, w, h - 2 * rows * T);
}
