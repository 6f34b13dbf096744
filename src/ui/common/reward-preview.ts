import { C2S_GetCatchAllPetReward, C2S_GetCompleteEventBox, type RewardItem, S2C_GetCatchAllPetReward, S2C_GetCompleteEventBox } from '@proto';
import { data } from '@/data/index.ts';
import { LayerName } from '@/framework/constants.ts';
import { ask } from '@/net/ask.ts';
import { UIMgr } from '../UIMgr.ts';
import { Win } from '../windows/win.ts';

export const RewardPreviewKind = { 任务收集奖励: 0, 捕捉收集奖励: 1, 事件累计奖励: 2, 远征进度奖励: 3, 每月签到奖励: 4, 快速战斗进度奖励: 5, 捉宠PK首胜: 6 } as const;

interface Preview {
  /** Names of the table columns with the item ids and their amounts. */
  items: readonly [ids: string, counts: string];
  /** Returns the player's progress and the goal. `b` and `c` are the arguments of `onShow`. */
  progress?(row: any, b: number, c: number): readonly [value: number, needed: number];
  /** Returns 1 if the rewards can be claimed, 2 if they have been claimed, otherwise 0. */
  state?(value: number, needed: number): number;
  claim?(owner: object, done: () => void, row: any, c: number): void;
}
const getProgressState = (value: number, needed: number) => (value >= needed ? 1 : 0);
const getChosenMapId = () => data().catchSceneData.chooseMapId ?? 0;

const previews: Partial<Record<number, Preview>> & { 1: Preview } = {
  0: {
    items: ['ItemID', 'ItemCount'], progress: (row, done) => [done, row.AchieveAmount], state: getProgressState,
    claim: (_, done, row, taskType) => data().taskData.claimBox(taskType, row.AchieveAmount, done),
  },
  1: {
    items: ['AllCatchRewardID', 'AllCatchRewardCount'], progress: (_, caught, all) => [caught, all], state: () => data().playerData.getCollectPetRewardState(getChosenMapId()),
    claim: (owner, done) => ask(owner, C2S_GetCatchAllPetReward.create({ MapId: getChosenMapId() }), S2C_GetCatchAllPetReward, done),
  },
  2: {
    items: ['ItemID', 'ItemCount'], progress: (_, count, needed) => [count, needed], state: getProgressState,
    claim: (owner, done) => ask(owner, C2S_GetCompleteEventBox.create(), S2C_GetCompleteEventBox, done),
  },
  3: { items: ['RewardItemID', 'RewardItemCount'], progress: (row, floor) => [floor, row.PassFloor] },
  4: { items: ['', ''], progress: (_, days, needed) => [days, needed] },
  5: { items: ['Item_id', 'Item_num'], progress: (row, fights) => [fights, row.Num] },
  6: { items: ['ItemID', 'ItemCount'] },
};

/**
 * Shows the rewards in a chest, the progress towards opening it, and the button that claims them.
 * `kind` (`RewardPreviewKind`) names the feature to which the chest belongs.
 */
export class UI_任务_累计完成奖励 extends Win('任务/任务_累计完成奖励') {
  override layerName = LayerName.Fixed;
  override dependencies = ['comm', 'item'];

  /** `row` is the chest's row in its table, or its rewards. */
  override onShow(kind: number, row: object, b = 0, c = 0): void {
    const { list, bar, text_num, btn, ctrl } = this.ui, type = previews[kind] ? kind : RewardPreviewKind.捕捉收集奖励, preview = previews[type]!;
    ctrl.type.setPage(type);
    const [ids, counts] = preview.items.map((column) => (row as Record<string, number[]>)[column] ?? []);
    const rewards = Array.isArray(row) ? (row as RewardItem[]).map(({ ItemId, ItemNum }) => [ItemId, ItemNum] as const) : ids!.map((id, i) => [id, counts![i] ?? 1] as const);
    list.fill(rewards, (cell, [id, count]) => cell.initByIdNum(id, count));
    const [value, needed] = preview.progress?.(row, b, c) ?? [0, 0];
    bar.max = needed;
    bar.value = value;
    text_num.setVars({ v: value, max: needed });
    ctrl.state.setPage(preview.state?.(value, needed) ?? 0);
    btn.setClick(() => preview.claim?.(this, () => {
      if (!this.view) return;
      UIMgr.getInstance().PlayUIRewardListItemFly(list);
      this.closeWin();
    }, row, c));
  }
}
