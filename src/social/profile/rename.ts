/*
 * Changes the player's name for the price that `getRenameCost` returns. The confirm button is
 * enabled only if the bag covers the price and the name's width is in range. `rename` then removes
 * blanks, has `SensorMgr` check the name and sends the request.
 */
import { C2S_ChangePlayerName, S2C_ChangePlayerName } from '@proto';
import { getRenameCost } from '@/config/queries/costs.ts';
import { getNameWidth } from '@/config/queries/formats.ts';
import { SensorMgr } from '@/config/sensor-mgr.ts';
import { data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ask } from '@/net/ask.ts';
import { UIMgr, Win } from '@/ui/index.ts';
import { setListBtnStyle } from '@/ui/presenters/costs.ts';

/**
 * Both limits are inclusive and apply to the result of `getNameWidth`: 2 and 12 pass, 13 doesn't.
 */
const MIN_NAME_WIDTH = 2;
const MAX_NAME_WIDTH = 12;
const showTip = (key: string) => UIMgr.getInstance().showListTip(ConfigHelper.getClientTip(key));

export class 玩家信息_使用改名卡 extends Win('玩家信息/玩家信息_使用改名卡') {
  override configRes = ['rename'];

  override onAwake(): void {
    super.onAwake();
    const { cancel, comfirm, inputName } = this.ui, cost = getRenameCost();
    cancel.onClick(this, this.closeWin);
    comfirm.onClick(this, this.rename);
    setListBtnStyle(comfirm, cost && [cost]);
    // Disabled before the early return below. Without enough items no `change` handler is set, so
    // typing can't enable it.
    comfirm.enabled = false;
    if (!cost || data().bagData.getItemAmount(cost.id) < cost.num) return this.ui.ctrl.card.setPage('short');
    inputName.on('change', this, this.check);
    this.check();
  }
  private check(): void {
    const width = getNameWidth(this.ui.inputName.text);
    this.ui.comfirm.enabled = width >= MIN_NAME_WIDTH && width <= MAX_NAME_WIDTH;
  }

  private rename(): void {
    // Removes inner blanks too: " a b " becomes "ab". If nothing is left, no request is sent.
    const PlayerName = this.ui.inputName.text.replace(/\s/g, '');
    if (!PlayerName) return;
    if (!SensorMgr.getInstance().IsValid(PlayerName)) return showTip('非法字符');
    ask(this, C2S_ChangePlayerName.create({ PlayerName }), S2C_ChangePlayerName, () => {
      showTip('改名成功');
      this.closeWin();
    }, { keep: () => (data().playerData.name = PlayerName) });
  }
}
