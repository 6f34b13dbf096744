import { getIconUrlById } from '@/config/queries/icons.ts';
import { creatRewardItem } from '@/config/queries/items.ts';
import type { MainLevelConfig } from '@/config/index.ts';
import { data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ItemId } from '@/framework/ids.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { changeIdleLevel, notifyLevelChange } from '@/ui/navigation/mode-routes.ts';

export const LevelState = { locked: 0, passed: 1, here: 2 } as const;

/** Row of a level: its idle income, the items found there, and a button to go there. */
export class VT_战斗_地图关卡 extends UIComponent {
  level_cfg: MainLevelConfig;
  private readonly ui = parts(this, '战斗/listitem_地图关卡');

  /** Fills the row. `number`: the level's number within its land, from 1; `state`: one of `LevelState`. */
  Init(number: number, level: MainLevelConfig, state: number): void {
    const { ui } = this, perMinute = ConfigHelper.getClientTip('挂机固定收益');
    const isOtherLevel = this.level_cfg !== level;
    this.level_cfg = level;
    ui.title.setVars({ level: number });
    ui.ctrl.state.setPage(state);
    const incomes = [[ui.item0, ItemId.金币, level.HookGolden], [ui.item1, ItemId.角色经验, level.HookExp], [ui.item2, ItemId.精灵糖果, level.HookSpiritExp]] as const;
    for (const [label, item, rate] of incomes) {
      label.icon = getIconUrlById(item);
      label.title = `+${perMinute.replace('{count=}', String(rate))}`;
    }
    ui.list_rewards.setVirtual();
    // Rows are reused: the player may have scrolled the rewards of another level.
    if (isOtherLevel) ui.list_rewards.scroll!.posX = 0;
    ui.list_rewards.fill(level.HangupRandReward, (cell, item, i) => cell.Init(creatRewardItem(item, level.HangupRandRewardNum[i] ?? 0)));
    ui.btn_go.setClick(() => this.go());
  }

  private go(): void {
    const { hangupData } = data(), { LevelId } = this.level_cfg;
    if (LevelId !== hangupData.getMaxHangupLevelId()) return changeIdleLevel(LevelId);
    hangupData.jumpToMaxLevelId();
    notifyLevelChange();
  }
}
