import { data } from '@/data/index.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { storage } from '@/platform/storage.ts';
import { BaseWin, Win } from '@/ui/index.ts';

/** Item that is shown as an example of what a catch brings. */
const EXAMPLE_ITEM_ID = 301207;

/** Explains the excellence event, in which rare pets appear at fixed hours. */
export class UI_捕捉_超越来袭玩法介绍 extends Win('捕捉/捕捉_超越来袭玩法介绍', BaseWin, { loader_1: UrlConst.BigPic_chaoyue_1, loader_2: UrlConst.BigPic_chaoyue_2 }) {
  override configRes = ['merge'];
  private shouldSave = false;

  /** Storage key. Its value is "true" once the player has seen the rules in a room of the event. */
  static getKey = () => `${data().playerData.id}_CYFIRST`;

  override onShow(save = false): void {
    const { list_ball, item } = this.ui;
    this.shouldSave = save;
    list_ball.children.forEach((cell) => cell.initByIdNum(Number(cell.name), 0));
    item.initByIdNum(EXAMPLE_ITEM_ID, 0);
  }
  override onDestroy(): void {
    if (this.shouldSave) storage.set(UI_捕捉_超越来袭玩法介绍.getKey(), 'true');
    super.onDestroy();
  }
}
