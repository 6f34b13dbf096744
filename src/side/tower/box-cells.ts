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
import type { FriendBox } from './friend-box.ts';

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

/** Opens a box, of the player or of a friend, or throws it away. `skyTowerData` owns the request, because the window may close before the answer comes. */
function useBox(BoxId: number, useType: number, FriendId?: string): void {
  const { skyTowerData } = data();
  ask(skyTowerData, C2S_UseSkyTowerBox.create({ BoxId, UseType: useType, FriendId }), S2C_UseSkyTowerBox, ({ BoxRewardList }) => {
    if (useType !== UseType.delete) UIMgr.getInstance().showRewardItemsPopup(BoxRewardList);
  }, {
    keep({ Box }) {
      if (FriendId) skyTowerData.deleteFriendBox(FriendId, BoxId);
      else if (Box) skyTowerData.addSkyTowerNewBox([Box]);
    },
    fail(code) {
      UIMgr.getInstance().showErrorCode(code);
      // The list of friends' boxes may be some minutes old, and the friend may have opened the box meanwhile.
      if (FriendId && code === ErrorCode.Err_Hangup_Box_Empty) skyTowerData.deleteFriendBox(FriendId, BoxId);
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
    const { box } = this, { skyTowerData } = data();
    if (!box) return;
    if (!box.IsOpen) return useBox(box.BoxId, this.ui.btn_open.costsGems ? UseType.gems : UseType.keys);
    ask(this, C2S_UpdateSkyTowerBox.create({ BoxPosition: box.BoxPosition }), S2C_UpdateSkyTowerBox, undefined, { keep: ({ Box }) => Box && skyTowerData.addSkyTowerNewBox([Box]) });
  }
  private discard(): void {
    const { box } = this;
    if (box && !box.IsOpen) UIMgr.getInstance().showPopupTipWindow2Btn(tip('删除操作'), tip('确定删除宝箱吗'), null, () => useBox(box.BoxId, UseType.delete));
  }
}

/** Buys one more slot for a box. The slot itself comes in a separate message. */
function buyBoxSlot(): void {
  const { skyTowerData } = data(), price = GetBoxListUnlockTable().all()[skyTowerData.skyTowerBoxInfo?.BoxList.length ?? 0];
  if (!price) return;
  const dialog = UIMgr.getInstance().showPopupTipWindow2Btn(tip('消耗物品'), tip('请确定您的操作'), null, () => ask(skyTowerData, C2S_OpenSkyTowerBoxPosition.create(), S2C_OpenSkyTowerBoxPosition));
  dialog.refreshCost([{ id: price.Consume, count: price.Count }]);
}

export class VT_爬塔_秘宝好友格子 extends UIComponent {
  private readonly ui = parts(this, '爬塔/listitem_爬塔_秘宝好友');

  refreshByFriendBox({ friend, box }: FriendBox): void {
    const { head, name, ctrl, btn_open } = this.ui;
    head.RefreshByFriendInfo(friend);
    name.text = friend.PlayerName;
    btn_open.setClick(() => useBox(box.BoxId, btn_open.costsGems ? UseType.gems : UseType.keys, friend.PlayerId));
    ctrl.box.setPage(box.BoxType);
    btn_open.showPrice(box);
  }
}
