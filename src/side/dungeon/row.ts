/*
 * Draws one dungeon stage with its rewards and sends the player's sweep or fight. `init` looks up
 * whether the stage has been won, and that one answer sets the button's colour, its text and what
 * a click does. A sweep is a single request whose rewards fly out of the row's list. A fight
 * leaves through `startFight`, with a handler set beforehand that leads back to the stages of the
 * same kind.
 */
import { C2S_ChallengeLuBo, C2S_CleanLuBo, S2C_ChallengeLuBo, S2C_CleanLuBo } from '@proto';
import type { LumboTreasureConfig } from '@/config/index.ts';
import { arr2Cost } from '@/config/queries/costs.ts';
import { LimitType } from '@/config/queries/limits.ts';
import { getStageCode } from '@/config/queries/modes/dungeon.ts';
import { BattleType, data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { ask } from '@/net/ask.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { UIMgr } from '@/ui/index.ts';
import { afterFightHandlers, reopenWindow, startFight } from '@/ui/navigation/fight.ts';
import { isOpen, getStageLimit } from './stages.ts';

const Label = { none: 0, first: 1, always: 2 } as const;
const player = () => data().playerData;

/** Row for one stage. Once the player has won it, they can sweep it: get its rewards without a fight. */
export class List_露波的宝藏_副本item extends UIComponent {
  private readonly ui = parts(this, '露波的宝藏/露波的宝藏_副本item');

  init(stage: LumboTreasureConfig, place: number): void {
    // `level` comes from the stage's config row, while `place` is its position in the list,
    // counted from 1. The opening limits are looked up by `place`, the first win by `level`.
    const { nandu, txt_lv, ctrl, list, btn } = this.ui, { StageType: kind, StageLevel: level } = stage, limit = getStageLimit(kind, place);
    const isCleared = player().getVariables(PlayerVariableId.露波的宝藏首通数据).includes(getStageCode(kind, level));
    // Levels count from 1 and pages from 0, so level 3 shows page 2.
    parts(nandu).ctrl.nandu.setPage(level - 1);
    ctrl.isOpen.setPage(Number(isOpen(kind, place)));
    // Only the first condition is looked at: a level limit of 30 shows `Lv30`, and a limit of
    // another type leaves the text empty.
    txt_lv.text = limit?.OpenlimitType[0] === LimitType.等级 ? `Lv${limit.OpenlimitValue[0]}` : '';
    // Only the first item of each group carries a label. With two regular and two first-win
    // rewards, the cells get `always`, `none`, `first`, `none`.
    const always = (arr2Cost(stage.PassReward, stage.PassRewardNum) ?? []).map((cost, i) => ({ ...cost, label: i ? Label.none : Label.always, isGot: false }));
    // First-win rewards stay in the list after the win and are marked as received, whereas the
    // regular ones never are.
    const first = (arr2Cost(stage.FirstPassReward, stage.FirstPassRewardNum) ?? []).map((cost, i) => ({ ...cost, label: i ? Label.none : Label.first, isGot: isCleared }));
    list.fill([...always, ...first], (cell, { id, num, label, isGot }) => {
      const { icon } = parts(cell);
      icon.initByIdNum(id, num);
      parts(icon).ctrl.isGet.setPage(Number(isGot));
      parts(cell).ctrl.reType.setPage(label);
    });
    parts(btn).ctrl.color.setPage(Number(isCleared));
    btn.title = ConfigHelper.getClientTip(isCleared ? '扫荡' : '挑战');
    btn.setClick(() => (isCleared ? this.sweep(stage) : fight(stage, place)));
  }

  private sweep({ StageType: LuBoType, StageLevel: Stage }: LumboTreasureConfig): void {
    ask(player(), C2S_CleanLuBo.create({ LuBoType, Stage }), S2C_CleanLuBo, ({ RewardList }) => {
      // The answer can arrive after the row is disposed; then its list must not be used as the
      // starting point, and null is passed instead.
      UIMgr.getInstance().PlayUIRewardItemFlyStartAtUI(this.isDisposed ? null : this.ui.list, RewardList);
    });
  }
}

function fight({ StageType: LuBoType, StageLevel: Stage }: LumboTreasureConfig, place: number): void {
  // Set before the fight starts, so that it is in place when the fight ends. The main window takes
  // the kind as its argument and opens that kind's stages itself.
  afterFightHandlers[BattleType.露波的宝藏] = () => reopenWindow('UI_露波的宝藏_主界面', LuBoType);
  startFight(BattleType.露波的宝藏, {
    request: C2S_ChallengeLuBo.create({ LuBoType, Stage, PetLst: player().teamGuids }),
    answer: S2C_ChallengeLuBo,
    // For a locked stage, `isOpen` tells the player what is missing. The server's error code says only that the stage isn't open.
    askOptions: { fail: (code) => void (isOpen(LuBoType, place, true) && UIMgr.getInstance().showErrorCode(code)) },
  });
}
