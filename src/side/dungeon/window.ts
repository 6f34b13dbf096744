/*
 * Lists the stages of one kind with the visits left today. `onShow` stores the kind before
 * `refresh` is followed, because `refresh` takes no argument and reads it from the field.
 */
import { GetLumboTreasureTable } from '@/config/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { Win } from '@/ui/index.ts';
import { stageKinds, getVisitsLeft } from './stages.ts';

/** The stages of one kind, the easiest first. */
export class UI_露波的宝藏_副本界面 extends Win('露波的宝藏/露波的宝藏_副本界面') {
  override configRes = ['btnlimit'];
  private kind = 0;

  override onShow(kind: number): void {
    console.log('打开副本 =', kind);
    this.kind = kind;
    // A kind without stages closes the window before anything is drawn or followed.
    if (!GetLumboTreasureTable().Get_stageType(kind)?.length) {
      console.error('露波配置表错误 没有找到副本id =', kind);
      return this.closeWin();
    }
    this.ui.frame.title = ConfigHelper.getClientTip(stageKinds.find((one) => one.kind === kind)?.name ?? '');
    this.follow(this.refresh);
  }
  private refresh(): void {
    const { txt_shengyu, list } = this.ui;
    txt_shengyu.setVars({ count: getVisitsLeft(this.kind) });
    // Places count from 1, matching the default level of `isOpen`.
    list.fill(GetLumboTreasureTable().Get_stageType(this.kind) ?? [], (row, stage, i) => row.init(stage, i + 1));
  }
}
