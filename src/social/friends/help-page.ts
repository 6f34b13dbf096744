/*
 * Draws the page for lending pets on a view that the friends window hands over. Each call of draw
 * reads the help data and the reward table afresh and fills the counters, reward rows and pets
 * from them, so the class keeps no state but its view parts. A tap on a ready reward goes through
 * claimHelpReward, which writes the server's answer into the same help data, and the next draw
 * shows it.
 */
import type { S2C_GetHelpPet } from '@proto';
import { getGlobalTableParam } from '@/config/queries/texts.ts';
import { type AssistKivaronRewardsConfig, GetAssistKivaronRewardsTable } from '@/config/tables/index.ts';
import { data } from '@/data/index.ts';
import { MathUtil } from '@/framework/math.ts';
import { parts, type Parts, type UIComponent } from '@/platform/ui/index.ts';
import { openWindow } from '@/ui/index.ts';
import { claimHelpReward } from './requests.ts';

const Reward = { ahead: 0, ready: 1, taken: 2 };
/**
 * Each entry names a text field, the global parameter that holds its limit, and the field of the
 * help data that holds its count. The literal types from `as const` let draw index the view and
 * the data with these names.
 */
const BORROW_COUNTERS = [
  ['txt_main', 'helpPetInMainBattleCount', 'UseFriendByMainBattleCount'],
  ['txt_tower', 'helpPetInSkyTowerCount', 'UseFriendBySkyTowerCount'],
  ['txt_expedition', 'helpPetInExpeditionCount', 'UseFriendByExpeditionCount'],
] as const;

/** Page with the pet that the player lends to friends, the rewards for lending it, and the pets that friends lend. */
export class HelpPage {
  private readonly ui: Parts<'好友/好友_协战'>;

  constructor(view: UIComponent) {
    this.ui = parts(view, '好友/好友_协战');
    for (const button of [this.ui.btn_choose, this.ui.pet]) button.onClick(this, () => openWindow('UI_好友_选择协战精灵'));
  }

  draw(): void {
    // Before any help data has arrived, the empty object makes each count below fall back to 0.
    const help: Partial<S2C_GetHelpPet> = data().helpPetData.friendHelpInfo ?? {}, { ui } = this, used = help.FriendUseCount ?? 0, rows = GetAssistKivaronRewardsTable().all();
    ui.txt_used.setVars({ count: used });
    for (const [text, most, times] of BORROW_COUNTERS) ui[text].text = `${help[times] ?? 0}/${getGlobalTableParam(most)?.[0] ?? 0}`;
    ui.list_reward.fill(rows, (cell, row, i) => {
      const next = rows[i + 1], state = MathUtil.checkRewardBoxGetState(help.RewardProgress ?? 0, help.CanGetReward ?? 0, i);
      this.fillReward(parts(cell), row, i, state);
      parts(cell).ctrl.noBar.setPage(!next);
      // The bar covers the stretch from this row to the next: with 7 uses and rows at 5 and 10 it
      // gets 100 * 2 / 5 = 40. The last row has no next one to measure against, so its bar is
      // switched off above.
      if (next) parts(cell).bar.value = (100 * (used - row.Count)) / (next.Count - row.Count);
    });
    if (help.HelpPetList) ui.list_pets.fill(help.HelpPetList, (cell, { HelpPet }) => {
      if (HelpPet) cell.initByIpet(HelpPet);
    });
    this.showOwnPet(help.MyHelpPetGuid ?? '');
  }
  private fillReward({ item, title, ctrl }: Parts<'好友/好友_协战.list_reward'>, row: AssistKivaronRewardsConfig, index: number, state: number): void {
    item.initByIdNum(row.RewardItemID[0] ?? 0, row.RewardItemCount[0] ?? 0);
    item.ShowInfo(state === Reward.ahead);
    item.showCanGet(state === Reward.ready);
    parts(item).ctrl.isGet.setPage(state === Reward.taken ? 1 : 0);
    // Null takes away the handler that a cell got while its reward was ready; otherwise a taken
    // reward could be claimed again. The index sent is the row's position from 0, the same one
    // that its state was worked out with.
    item.setClick(state === Reward.ready ? () => claimHelpReward(index) : null);
    title.text = String(row.Count);
    ctrl.check.setPage(state !== Reward.ahead);
  }
  private showOwnPet(guid: string): void {
    const pet = data().bagData.GetPetByGuid(guid);
    // Having lent no pet is normal and stays silent; only a guid that the bag doesn't know is
    // reported. In both cases the page shows that there is no pet.
    if (guid && !pet) console.warn(`[好友]协战精灵已经不在背包里:${guid}`);
    if (pet) this.ui.pet.init(pet, false, false);
    this.ui.ctrl.existPet.setPage(!!pet);
  }
}
