import { GetKivaronPoolTable } from '@/config/index.ts';
import { Win } from '@/ui/index.ts';

/** Lists the points that each pet brings in the contest. */
export class UI_捉宠_积分池 extends Win('通用/通用_捉宠积分池') {
  override dependencies = ['item', 'petsprites'];
  override configRes = ['kivaronPool'];

  override onAwake(): void {
    super.onAwake();
    this.ui.list0_petlist.setVirtual();
  }
  override onShow(): void {
    this.ui.list0_petlist.fill(GetKivaronPoolTable().all(), (cell, row) => cell.simpleInit(row));
  }
}
