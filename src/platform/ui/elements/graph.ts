import { Graphics } from 'pixi.js';
import { parseColor, grayColor } from '../art.ts';
import type { GraphData } from '../files/format.ts';
import { UIObject } from '../object.ts';

/** A drawn shape as large as its box. With the shape `empty` it draws nothing: code can use the box for a figure or an effect. */
export class UIGraph extends UIObject {
  private shape: GraphData = { shape: 'empty' };
  /** PixiJS node of the shape, null until something is drawn. Figures and effects lie above it, not in it: a `Graphics` can't have children. */
  private shapeNode: Graphics | null = null;

  setup(data: GraphData): void {
    this.draw(data);
  }
  draw(shape: GraphData): void {
    this.shape = shape;
    this.redraw();
  }
  /** `points`: x, y, x, y … as fractions of the box. */
  drawPolygon(points: number[], color: string, alpha = 1, line?: [string, number]): void {
    this.draw({ shape: 'polygon', points, color, alpha, line });
  }
  drawRect(color: string, alpha = 1, line?: [string, number]): void {
    this.draw({ shape: 'rect', color, alpha, line });
  }
  clear(): void {
    this.draw({ shape: 'empty' });
  }
  get color(): string {
    return this.shape.color ?? '';
  }
  set color(color: string) {
    this.draw({ ...this.shape, color });
    this.gears?.storeValue('color', color);
  }

  protected override onSizeChanged(): void {
    this.redraw();
  }
  /** An empty graph takes taps only if it has listeners. */
  override hitTest(x: number, y: number): UIObject | null {
    return this.shape.shape === 'empty' && !this.listensToTouch ? null : super.hitTest(x, y);
  }
  override onGrayChanged(): void {
    this.redraw();
  }

  protected override destroyDisplay(): void {
    this.shapeNode?.destroy();
    super.destroyDisplay();
  }

  private redraw(): void {
    if (this.isDisposed) return;
    const { width, height } = this;
    const { shape, color = '#ffffff', alpha = 1, line, radius = 0, points = [] } = this.shape;
    this.shapeNode?.clear();
    if (shape === 'empty' || !width || !height) return;
    const g = (this.shapeNode ??= this.display.addChildAt(new Graphics(), 0));
    if (shape === 'rect') g.rect(0, 0, width, height);
    else if (shape === 'round') g.roundRect(0, 0, width, height, radius);
    else if (shape === 'ellipse') g.ellipse(width / 2, height / 2, width / 2, height / 2);
    else g.poly(points.map((p, i) => p * (i % 2 ? height : width)));
    const paint = (c: string) => (this.looksGray ? grayColor(parseColor(c)) : parseColor(c));
    g.fill({ color: paint(color), alpha });
    if (line) g.stroke({ color: paint(line[0]), width: line[1], alignment: 1 });
  }
}
