import { Vector3 } from 'three';
import { MathUtil } from '@/framework/math.ts';
import { type CharacterBase3D, getFacingDirection } from '@/ui/figures/index.ts';
import { Script } from '@/platform/scene3d/index.ts';

/** Walks a figure to its goal, first along x and then along z. Without a goal the figure strolls about by itself. */
export class Walker extends Script {
  speed = 1.6;
  private goal: Vector3 | null = null;
  private restSeconds = MathUtil.random(0, 3);

  /** `home`: centre of the area in which the figure strolls; `strollRadius`: greatest distance from there; 0 if the figure doesn't stroll. */
  constructor(private readonly figure: CharacterBase3D, private readonly home: Vector3, private readonly strollRadius: number) {
    super();
  }

  override onAwake(): void {
    this.figure.setStop();
  }

  goTo(point: Vector3): void {
    this.goal = point.clone();
    this.figure.setPlay();
  }

  override onUpdate(seconds: number): void {
    if (!this.goal) {
      this.restSeconds -= seconds;
      if (this.restSeconds < 0 && this.strollRadius) this.goTo(this.getRandomPoint());
      return;
    }
    const here = this.node.localPosition;
    const axis = Math.abs(this.goal.x - here.x) > 0.01 ? 'x' : 'z';
    const displacement = this.goal[axis] - here[axis];
    const step = Math.min(Math.abs(displacement), this.speed * seconds);
    here[axis] += Math.sign(displacement) * step;
    if (Math.abs(displacement) > 0.01) this.turnTowards(axis, displacement);
    else {
      this.goal = null;
      this.restSeconds = MathUtil.random(1, 4);
      this.figure.setStop();
    }
  }

  private turnTowards(axis: 'x' | 'z', way: number): void {
    const direction = getFacingDirection(axis === 'x', way);
    if (direction !== this.figure.direction) this.figure.setDirection(direction);
  }

  private getRandomPoint(): Vector3 {
    const along = Math.random() < 0.5;
    const by = MathUtil.random(-this.strollRadius, this.strollRadius);
    return new Vector3(this.home.x + (along ? by : 0), 0, this.home.z + (along ? 0 : by));
  }
}
