import {
  C2S_OpenSkyTowerBoxPosition, C2S_UpdateSkyTowerBox, C2S_UseSkyTowerBox, S2C_OpenSkyTowerBoxPosition, S2C_UpdateSkyTowerBox, S2C_UseSkyTowerBox, type SkyTowerBox,
} from '@proto';
import { GetBoxListUnlockTable, GetOpenBoxWithDiamondTable } from '@/config/index.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { getTowerSetting } from '@/config/queries/modes/modes.ts';
import { data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ItemId } from '@/framework/ids.ts';
import { ask } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { parts, UIButton, UIComponent } from '@/platform/ui/index.ts';
import { showTimeLeft } from '@/ui/countdown.ts';
import { UIMgr } from '@/ui/index.ts';
import type { SkyTowerFriendBox } from './friend-box.ts';

/** How a box is opened; 0 throws it away. */
const UseType = { delete: 0, keys: 1, gems: 2 } as const;
const tip = (key: string) => ConfigHelper.getClientTip(key);

/** Button that opens a box. The price is in keys, or in crystals if the player has too few keys. */
export class VT_爬塔_开箱 extends UIButton {
  private readonly ui = parts(this, '爬塔/爬塔_开箱');

  get costsGems(): boolean {
    return this.ui.ctrl.type.selectedPage === 'gem';
  }
  showPrice({ BoxType }: SkyTowerBox): void {
    const { bagData, skyTowerData } = data(), hasKeys = bagData.getItemAmount(ItemId.爬塔秘宝钥匙) >= BoxType;
    const next = (skyTowerData.getSkyTowerBoxOpenTime(BoxType)?.OpenTimes ?? 0) + 1, price = hasKeys ? undefined : GetOpenBoxWithDiamondTable().Get_boxType_times(BoxType, next)?.[0];
    if (price) return this.showGemPrice(price.Consume, price.Count);
    this.ui.ctrl.type.setPage('key');
    this.ui.ctrl.keyNum.setPage(BoxType - 1);
    this.enabled = hasKeys;
  }
  showGemPrice(item: number, count: number): void {
    this.ui.ctrl.type.setPage('gem');
    this.icon = getIconUrlById(item);
    this.title = String(count);
    this.enabled = true;
  }
}

/** Opens a box or throws it away. `playerData` owns the request, because the window may close before the answer comes. */
function useBox(box: SkyTowerBox, useType: number, friend?: SkyTowerFriendBox): void {
  const { playerData, skyTowerData } = data(), request = C2S_UseSkyTowerBox.create({ BoxId: box.BoxId, UseType: useType, FriendId: friend?.friendInfo.PlayerId });
  ask(playerData, request, S2C_UseSkyTowerBox, ({ Box, BoxRewardList }) => {
    if (useType !== UseType.delete) UIMgr.getInstance().showRewardItemsPopup(BoxRewardList);
    if (friend) skyTowerData.deleteSkyTowerFriendBoxBy(friend);
    else if (Box) skyTowerData.addSkyTowerNewBox([Box]);
  }, {
    fail(code) {
      UIMgr.getInstance().showErrorCode(code);
      // The list of friends' boxes may be some minutes old, and the friend may have opened the box meanwhile.
      if (friend && code === ErrorCode.Err_Hangup_Box_Empty) skyTowerData.deleteSkyTowerFriendBoxBy(friend);
    },
  });
}

/** Slot for a box. It holds a closed box, waits for the next box, or can be bought. */
export class VT_爬塔_秘宝格子 extends UIComponent {
  private readonly ui = parts(this, '爬塔/listitem_爬塔_秘宝');
  private box: SkyTowerBox | null = null;

  override constructFromXML(): void {
    super.constructFromXML();
    const { btn_open, btn_delete, btn_new } = this.ui;
    btn_open.onClick(this, this.open);
    btn_delete.onClick(this, this.discard);
    btn_new.onClick(this, buyBoxSlot);
  }
  refreshBySkyBox(box: SkyTowerBox | null): void {
    const { ctrl, titleTime, btn_open } = this.ui;
    this.box = box;
    ctrl.new.setPage(!box);
    if (!box) return;
    ctrl.box.setPage(box.IsOpen ? 0 : box.BoxType);
    showTimeLeft(titleTime, box.IsOpen ? box.BoxNextUpdateTime : 0);
    if (box.IsOpen) btn_open.showGemPrice(ItemId.水晶, getTowerSetting('skyTowerBoxUpdateCost'));
    else btn_open.showPrice(box);
  }
  private open(): void {
    const { box } = this, { playerData, skyTowerData } = data();
    if (!box) return;
    if (!box.IsOpen) return useBox(box, this.ui.btn_open.costsGems ? UseType.gems : UseType.keys);
    ask(playerData, C2S_UpdateSkyTowerBox.create({ BoxPosition: box.BoxPosition }), S2C_UpdateSkyTowerBox, ({ Box }) => Box && skyTowerData.addSkyTowerNewBox([Box]));
  }
  private discard(): void {
    const { box } = this;
    if (box && !box.IsOpen) UIMgr.getInstance().showPopupTipWindow2Btn(tip('删除操作'), tip('确定删除宝箱吗'), null, () => useBox(box, UseType.delete));
  }
}

/** Buys one more slot for a box. The slot itself comes in a separate message. */
function buyBoxSlot(): void {
  const { playerData, skyTowerData } = data(), price = GetBoxListUnlockTable().all()[skyTowerData.skyTowerBoxInfo?.BoxList.length ?? 0];
  if (!price) return;
  const dialog = UIMgr.getInstance().showPopupTipWindow2Btn(tip('消耗物品'), tip('请确定您的操作'), null, () => ask(playerData, C2S_OpenSkyTowerBoxPosition.create(), S2C_OpenSkyTowerBoxPosition));
  dialog.refreshCost([{ id: price.Consume, count: price.Count }]);
}

export class VT_爬塔_秘宝好友格子 extends UIComponent {
  private readonly ui = parts(this, '爬塔/listitem_爬塔_秘宝好友');
  private entry: SkyTowerFriendBox | null = null;

  override constructFromXML(): void {
    super.constructFromXML();
    const { btn_open } = this.ui;
    btn_open.onClick(this, () => this.entry && useBox(this.entry.box, btn_open.costsGems ? UseType.gems : UseType.keys, this.entry));
  }
  refreshByFriendBox(entry: SkyTowerFriendBox): void {
    const { head, name, ctrl, btn_open } = this.ui, { friendInfo, box } = entry;
    this.entry = entry;
    head.RefreshByFriendInfo(friendInfo);
    name.text = friendInfo.PlayerName;
    ctrl.box.setPage(box.BoxType);
    btn_open.showPrice(box);
  }
}
