import { BattleSide } from '@/data/index.ts';
import { closeUIInstance, showUIWithNewInstance } from '@/ui/index.ts';
import { UI_战斗_伤害数字 } from './damage-number.ts';

/** Highest position in the opponent's front row. That row has the positions 11, 22 and 33; the back row has 44, 55 and 66. */
const MAX_FRONT_POSITION = 33;

/** Offset from the pet, scale, and pixels by which a new number pushes up the earlier ones. */
function getNumberLayout(side: number, position: number): { x: number; y: number; scale: number; push: number } {
  if (side === BattleSide.对方) return { x: -120, y: position <= MAX_FRONT_POSITION ? 20 : -20, scale: 0.8, push: 24 };
  return { x: -140, y: -10, scale: 1, push: 10 };
}

/** Shows the damage numbers of all pets. */
export class DamageNumbers {
  readonly hurtNumPool: UI_战斗_伤害数字[] = [];
  /** Numbers that are visible now, oldest first. Key: position of the pet. */
  readonly currentPositionHurtNumCounter = new Map<number, UI_战斗_伤害数字[]>();

  show(x: number, y: number, value: number, hit: number, side: number, effect: number, position: number): void {
    const number = this.hurtNumPool.shift() ?? showUIWithNewInstance(UI_战斗_伤害数字);
    const place = getNumberLayout(side, position), view = number.view!;
    const playing = this.currentPositionHurtNumCounter.get(position) ?? [];
    for (const { view: before } of playing) before!.y -= place.push;
    view.setScale(place.scale, place.scale);
    view.setXY(x + place.x, y + place.y);
    playing.push(number);
    this.currentPositionHurtNumCounter.set(position, playing);
    number.callback = () => {
      playing.splice(playing.indexOf(number), 1);
      this.hurtNumPool.push(number);
    };
    number.initHurtNum(value, hit, effect);
  }

  closeAll(): void {
    const all = [...this.hurtNumPool, ...[...this.currentPositionHurtNumCounter.values()].flat()];
    this.hurtNumPool.length = 0;
    this.currentPositionHurtNumCounter.clear();
    for (const number of all) {
      number.callback = null;
      closeUIInstance(number);
    }
  }
}
