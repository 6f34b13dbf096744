/*
 * Lists the pets that friends lend for one kind of battle and hands the chosen entry to the
 * caller. The window filters and sorts the entries and passes itself to each row; a tap on a row's
 * button goes back to the window, which runs the callback and closes.
 */
import type { FriendHelpPet } from '@proto';
import { getName } from '@/config/queries/items.ts';
import { data, FormationType } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { Win } from '@/ui/index.ts';
import { setType } from '@/ui/presenters/pets.ts';

/** Daily limits for help from friends: name of the setting, and field that counts today's uses. */
const HELP_LIMIT_FIELDS = {
  [FormationType.玩家挂机]: ['helpPetInMainBattleCount', 'UseFriendByMainBattleCount'],
  [FormationType.爬塔]: ['helpPetInSkyTowerCount', 'UseFriendBySkyTowerCount'],
  [FormationType.远征]: ['helpPetInExpeditionCount', 'UseFriendByExpeditionCount'],
} as const;

/**
 * Row for one friend's pet. The click handler is attached once and reads `info` and `page` at the
 * time of the tap, so a row that is filled again reports its current entry.
 */
export class VT_选择好友协战精灵 extends UIComponent {
  info: FriendHelpPet | null = null;
  private page: UI_选择好友协战精灵 | null = null;
  private readonly ui = parts(this, '通用/VT_选择好友协战精灵');

  override constructFromXML(): void {
    super.constructFromXML();
    this.ui.btn_add.onClick(this, () => this.info && this.page?.OnClickUpteamPet(this.info));
  }
  RefreshByHelpPet(entry: FriendHelpPet, page: UI_选择好友协战精灵): void {
    this.info = entry;
    this.page = page;
    const { HelpPet: record, PlayerId } = entry, { friendData, helpPetData } = data();
    if (!record) return;
    const { list_types, petTitle, playerName, pet, leftCount, ctrl } = this.ui, used = helpPetData.checkHelpPetIsUsedToday(record.Guid);
    setType(list_types, record.ConfigId);
    petTitle.text = getName(record.ConfigId) ?? '';
    playerName.setVars({ name: friendData.getFriendBaseInfoById(PlayerId)?.PlayerName ?? '' });
    pet.initByIpet(record);
    leftCount.setVars({ count: used ? 0 : 1 });
    ctrl.select.setPage(used);
  }
}

/** Lets the player choose a friend's pet. Pets that have helped today are left out. */
export class UI_选择好友协战精灵 extends Win('通用/通用_协战选择精灵') {
  clickCallback: ((entry: FriendHelpPet) => void) | null = null;
  private kind: FormationType;

  override onShow(kind: FormationType, onChoose: (entry: FriendHelpPet) => void): void {
    // `kind` has to be set before `draw` runs, because it selects the daily limit.
    Object.assign(this, { kind, clickCallback: onChoose });
    this.ui.list_items.setVirtual();
    this.follow(this.draw);
  }
  private draw(): void {
    const { list_items, leftCount } = this.ui, { friendHelpInfo: info } = data().helpPetData, limit = HELP_LIMIT_FIELDS[this.kind as keyof typeof HELP_LIMIT_FIELDS];
    if (!info) return;
    // Kinds without an entry in `HELP_LIMIT_FIELDS` leave the counter untouched. With a limit of
    // 3, 2 uses show 1 and 4 uses show 0 instead of -1.
    if (limit) leftCount.setVars({ count: Math.max(0, ConfigHelper.getGlobalConfigNum(limit[0]) - info[limit[1]]) });
    // Entries without a pet are dropped here, which the `!` in the sort relies on. `filter` also
    // returns a new array, so sorting by level, highest first, leaves the order in the shared data
    // alone.
    const able = info.HelpPetList.filter(({ HelpPet }) => HelpPet && !info.TodayUseHelpPetIdList.includes(HelpPet.Guid));
    list_items.fill(able.sort((a, b) => b.HelpPet!.Level - a.HelpPet!.Level), (row, entry) => row.RefreshByHelpPet(entry, this));
  }
  OnClickUpteamPet(entry: FriendHelpPet): void {
    this.clickCallback?.(entry);
    this.closeWin();
  }
}
