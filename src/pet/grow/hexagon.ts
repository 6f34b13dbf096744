import { type UIComponent, UIGraph } from '@/platform/ui/index.ts';

const NAME = '六边形';
/** How far the four vertices at the sides stand from the middle, for a radius of 1. */
const SIDE = 1 - Math.cos(30);

type Point = [x: number, y: number];

/** The six values of a pet as a filled hexagon. The first vertex is at the top, the others follow clockwise. */
export class DrawSexangle {
  private static instance: DrawSexangle | null = null;
  static getInstance(): DrawSexangle {
    return (this.instance ??= new DrawSexangle());
  }
  /** x, y, x, y … of the last one. */
  drawPath: number[] = [];
  canvas: UIGraph | null = null;

  draw(holder: UIComponent, rHp: number, rMatk: number, rDef: number, rSpeed: number, rMdef: number, rAtk: number): UIGraph {
    const { width, height } = holder;
    const path = [this.getHpCoord(rHp), this.getMatkCoord(rMatk), this.getDefCoord(rDef), this.getSpeedCoord(rSpeed), this.getMdefCoord(rMdef), this.getAtkCoord(rAtk)];
    this.drawPath = path.flatMap(([x, y]) => [width / 2 + x, height / 2 + y]);
    holder.getChild(NAME)?.dispose();
    const shape = (this.canvas = holder.addChild(new UIGraph()));
    shape.name = NAME;
    shape.setSize(width, height);
    shape.alpha = 0.8;
    shape.drawPolygon(this.drawPath.map((at, i) => at / (i % 2 ? height : width)), '#51E14E', 1, ['#D5EFF3', 3]);
    return shape;
  }

  getHpCoord = (r: number): Point => [0, -r];
  getMatkCoord = (r: number): Point => [SIDE * r, -r / 2];
  getDefCoord = (r: number): Point => [SIDE * r, r / 2];
  getSpeedCoord = (r: number): Point => [0, r];
  getMdefCoord = (r: number): Point => [-SIDE * r, r / 2];
  getAtkCoord = (r: number): Point => [-SIDE * r, -r / 2];
}
