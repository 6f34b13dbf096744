import { type UIComponent, UIGraph } from '@/platform/ui/index.ts';

const POLYGON_NAME = '六边形';
/** Horizontal distance of the four side vertices from the middle, for a radius of 1: 0.846, because `cos` takes the 30 as radians. */
const SIDE_OFFSET = 1 - Math.cos(30);

type Point = [x: number, y: number];

/** The six values of a pet as a filled hexagon. The first vertex is at the top, the others follow clockwise. */
export class DrawSexangle {
  private static instance: DrawSexangle | null = null;
  static getInstance(): DrawSexangle {
    return (this.instance ??= new DrawSexangle());
  }
  /** Vertices of the polygon that was drawn last: x, y, x, y … */
  drawPath: number[] = [];
  canvas: UIGraph | null = null;

  draw(holder: UIComponent, rHp: number, rMatk: number, rDef: number, rSpeed: number, rMdef: number, rAtk: number): UIGraph {
    holder.getChild(POLYGON_NAME)?.dispose();
    const shape = (this.canvas = this.add(holder, [rHp, rMatk, rDef, rSpeed, rMdef, rAtk], '#51E14E', '#D5EFF3', 3));
    shape.name = POLYGON_NAME;
    shape.alpha = 0.8;
    return shape;
  }
  /** Draws three hexagons behind the values, so that the player sees how much is missing. */
  drawRings(holder: UIComponent): void {
    for (const part of [1, 2 / 3, 1 / 3]) this.add(holder, Array<number>(6).fill((part * holder.height) / 2), part === 1 ? '#f1dfbd' : '#e9d3aa', '#cfb182', 2);
  }
  private add(holder: UIComponent, radii: number[], fill: string, line: string, thick: number): UIGraph {
    const { width, height } = holder, shape = holder.addChild(new UIGraph());
    this.drawPath = radii.flatMap((r, i) => {
      const [x, y] = this.vertexGetters[i]!(r);
      return [width / 2 + x, height / 2 + y];
    });
    shape.setSize(width, height);
    shape.drawPolygon(this.drawPath.map((at, i) => at / (i % 2 ? height : width)), fill, 1, [line, thick]);
    return shape;
  }

  getHpCoord = (r: number): Point => [0, -r];
  getMatkCoord = (r: number): Point => [SIDE_OFFSET * r, -r / 2];
  getDefCoord = (r: number): Point => [SIDE_OFFSET * r, r / 2];
  getSpeedCoord = (r: number): Point => [0, r];
  getMdefCoord = (r: number): Point => [-SIDE_OFFSET * r, r / 2];
  getAtkCoord = (r: number): Point => [-SIDE_OFFSET * r, -r / 2];
  private readonly vertexGetters = [this.getHpCoord, this.getMatkCoord, this.getDefCoord, this.getSpeedCoord, this.getMdefCoord, this.getAtkCoord];
}
