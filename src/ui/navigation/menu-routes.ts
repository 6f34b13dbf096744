/*
 * Opens the windows behind the menu, such as shops, bag, friends and VIP, and registers which kind
 * of task or source of items leads to which of them. Some routes open a window at once over
 * whatever is shown, others need a certain scene. For those, the action is stored in `QuickPage`
 * before the journey begins, and the scene runs it on arrival; if the player is there already, the
 * action runs directly. A route that returns false tells its caller that it led nowhere.
 */
import { C2S_Shop_Query, type FriendBaseInfo, S2C_Shop_Query } from '@proto';
import { ShopType } from '@/config/enums.ts';
import { getItemTypeById } from '@/config/queries/items.ts';
import { GetMergeTable } from '@/config/tables/index.ts';
import { TaskConditionType as Task } from '@/config/task-conditions.ts';
import { data, guide, InviteStyle } from '@/data/index.ts';
import { isFeatureUnlocked } from '@/data/arena/pvp-data.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { ItemId } from '@/framework/ids.ts';
import { QuickPage } from '@/framework/scenes/quick-page.ts';
import { ask } from '@/net/ask.ts';
import { Handler } from '@/platform/handler.ts';
import { systemTimer } from '@/platform/timer.ts';
import { UIMgr } from '../UIMgr.ts';
import { closePopups, getWindow } from '../windows/registry.ts';
import { UIQueueName } from '../windows/ui-queues.ts';
import { type SourceRow, registerSourceRoutes, registerTaskRoute } from './route-registry.ts';
import { enter, goTo, openInCity, isInScene, openAsyncUi, openWindow } from './navigate.ts';

/** Functions that open the windows of shops, friends and other players. */
export const menuRoutes = {
  // The gold exchange has no page in the shop window: it leads to a purchase window, which needs
  // an item from the server first. All other kinds are passed on as the shop's page, after a
  // journey to the city if needed.
  open商店(kind = 0): void {
    if (kind === ShopType.金币兑换) menuRoutes.openBuyGold();
    else openAsyncUi('HomeScene', 'UI_商店_主界面', UIQueueName.商店, kind);
  },
  // Asks the server for the gold exchange and offers its first item for purchase. If the list is
  // empty, nothing opens.
  openBuyGold(): void {
    const buy = ({ ShopType: kind, ItemList }: S2C_Shop_Query) => {
      // The reply names its own shop, so the list of another shop doesn't open the purchase
      // window.
      if (kind === ShopType.金币兑换 && ItemList[0]) openWindow('UI_商店_购买', ItemList[0]);
    };
    // With the empty `fail`, this code adds nothing of its own when the query fails; no window
    // opens then.
    ask(menuRoutes, C2S_Shop_Query.create({ ShopType: ShopType.金币兑换, IsOpenView: 1 }), S2C_Shop_Query, buy, { fail: () => {} });
  },
  open精灵球市场(): void {
    if (isInScene('HomeScene')) return openMarket();
    // This must come before `goTo`, so that the city finds the handler on arrival.
    QuickPage.inst.setHomeSceneFirstHandler(Handler.create(null, openMarket));
    goTo('HomeScene');
  },
  open是否充值(): void {
    UIMgr.getInstance().showPopupTipWindow2Btn('充值', ConfigHelper.getClientTip('是否充值'), null, () => openWindow('UI_通用_充值界面'));
  },

  /** Tells the player that the day's tries are used up, and leads to the VIP window, because a higher level brings more tries. */
  openVipForMore(title: string, before?: () => void): void {
    UIMgr.getInstance().showPopupTipWindow2Btn(title, ConfigHelper.getClientTip('次数已用完'), null, () => {
      // In this edition the button leads nowhere. `before` isn't called either, so the caller's
      // state stays as it is.
      if (data().isiOSCopyright()) return;
      before?.();
      menuRoutes.openVip();
    });
  },
  /** Opens the VIP window in the next frame, when the window that led there has closed. */
  openVip(): void {
    // The guide is checked when the frame comes, not when this is called: a guide that starts in
    // between still keeps the window away.
    systemTimer.frameOnce(1, null, () => guide.isGuiding() || openWindow('UI_vip礼包_主界面'));
  },

  /** Shows the card of another player; does nothing for the player's own id. Default server: the player's own one. */
  OpenOtherPlayerInfoWindow(playerId: string, serverId = 0): void {
    const { playerData } = data();
    if (!playerId || playerId === playerData.id) return;
    // A `serverId` of 0 counts as not given. `Player!` requires that the player's own data has
    // arrived; the window opens only when the card has.
    data().getOtherPlayerInfo(playerId, serverId || playerData.info.Player!.RealSvrId, (card) => openWindow('UI_好友_查看他人信息', card));
  },
  chatWith(friend: FriendBaseInfo): void {
    // The friend is added first, so that the chat data is complete when the window opens.
    data().chatData.addFriend2Chat(friend);
    openWindow('UI_私聊_主界面');
  },
  open邀请好友私聊(): void {
    // The friends are passed as a function, so the window gets the list as it is when it calls it.
    openWindow('UI_通用_邀请好友', menuRoutes.chatWith, () => data().chatData.privateChat_friendsInfo, InviteStyle.chat);
  },
};

/**
 * Does nothing if the city's main window doesn't exist.
 */
const openMarket = () => getWindow('UI_主城_主界面')?.open精灵球市场();

const getBagWindow = () => getWindow('UI_背包_主界面');

/**
 * From elsewhere the page travels along as an argument of the scene. In the bag, the pop-ups over
 * it close and the open window changes its page.
 */
function goToBag(page: number): void {
  if (!isInScene('BagScene')) return goTo('BagScene', page);
  closePopups();
  getBagWindow()?.setSelectedPage(page);
}

/** Opens the bag and shows how to craft the item. */
function goToCrafting({ itemId }: SourceRow): void {
  if (isInScene('BagScene')) return showCrafting(itemId);
  QuickPage.inst.setBagSceneHandler(Handler.create(null, showCrafting, [itemId]));
  goTo('BagScene');
}
const PIECES_PAGE = 5;
/**
 * Looks up what the item is made of and lets that piece decide the window. The two special windows
 * get the wanted item, the details window gets the piece.
 */
function showCrafting(itemId: number): void {
  const { bagData } = data(), bag = getBagWindow();
  // An item without a merge row yields 0, which goes through the same checks as a real piece.
  const piece = GetMergeTable().Get(itemId)?.Consumeid ?? 0;
  // Mega stones are all made of the same pieces, and awakening stones are made of lower awakening stones. Both kinds have a window of their own.
  if (piece === ItemId.mega石碎片) return openWindow('UI_背包_MEGA石合成', itemId);
  if (getItemTypeById(piece) !== ItemClassify.PIECES) return openWindow('UI_背包_觉醒材料', { id: itemId, num: 1 });
  // Without the bag window only the details open. The page must be chosen and refreshed before
  // scrolling, and there is something to scroll to only if the player owns the piece.
  if (bag) {
    bag.ctrl_itemType.selectedIndex = PIECES_PAGE;
    bag.com_propList.ctrl_subType.selectedIndex = 0;
    bag.com_propList.refresh(true);
    if (bagData.getItemAmount(piece) > 0) bag.com_propList.scrollToView(piece);
  }
  openWindow('UI_背包_物品详情', bagData.getItemInfo(piece));
}

/** Returns false if the gyms are still locked. The menu bar has then told the player why. */
function goToGym(): boolean {
  if (isInScene('GymScene')) closePopups();
  else UIMgr.getInstance().enterGymScene();
  // Asked without the `true` that `ifUnlocked` in `mode-routes.ts` passes for a tip, since only
  // the answer is needed here.
  return isFeatureUnlocked('btn_togym');
}
/**
 * `ShopType.金币兑换` ends in `openBuyGold`, the other kinds in the shop window.
 */
const openShop = (kind: number) => () => menuRoutes.open商店(kind);
const showNotImplemented = () => UIMgr.getInstance().showListTip('暂未开发该功能');

export function registerMenuRoutes(): void {
  registerTaskRoute(
    enter('BagScene'),
    Task.拥有x只精灵y级, Task.精灵升级x次, Task.精灵装备升级x次, Task.精灵资质融合x次, Task.精灵努力值提升x次, Task.精灵个体值洗练x次,
    Task.精灵进化x次, Task.战斗力达到x, Task.拥有x只努力值全满的精灵, Task.拥有x只资质全满的精灵, Task.捕捉x世代精灵x次, Task.将x个x稀有度携带物升级到x级,
    Task.精灵升星x次, Task.性格洗练x场, Task.上阵x只精灵, Task.精灵觉醒x次, Task.合成x次x道具, Task.学习x次技能,
  );
  // These routes open their window over the current scene, whereas `openInCity` below takes the
  // player to the city first.
  registerTaskRoute(() => openWindow('UI_商店_主界面'), Task.商店购物x次);
  registerTaskRoute(() => openWindow('UI_商店_主界面', ShopType.爬塔商店), Task.拥有x件x稀有度装备);
  registerTaskRoute(() => openWindow('UI_商店_主界面', ShopType.联赛商店), Task.竞技商店兑换, Task.竞技商店刷新);
  registerTaskRoute(() => menuRoutes.openBuyGold(), Task.兑换x次x道具);
  registerTaskRoute(() => openWindow('UI_好友_主界面'), Task.向好友送花10次, Task.好友人数达到x人, Task.发起x次好友申请, Task.收好友花x次);
  registerTaskRoute(() => openWindow('UI_扭蛋机_主界面'), Task.扭x次x类型);
  registerTaskRoute(() => openWindow('UI_主城_精灵球集市'), Task.精灵球市场购买x次, Task.精灵球市场卖出x次);

  // The keys must match the names in `ItemSourceName`: a test fails for each name that has no
  // route.
  registerSourceRoutes({
    任务: openInCity('UI_任务_主界面'),
    成就: openInCity('UI_通用_成就堂'),
    图鉴: openInCity('UI_图鉴_主界面'),
    充值: openInCity('UI_通用_充值界面'),
    协战奖励: openInCity('UI_好友_主界面', 2),
    好友送花: openInCity('UI_好友_主界面', 0),
    精灵球集市: openInCity('UI_主城_精灵球集市'),
    精灵扭蛋机: openInCity('UI_扭蛋机_主界面', 0),
    装备扭蛋机: openInCity('UI_扭蛋机_主界面', 1),
    学习机扭蛋机: openInCity('UI_扭蛋机_主界面', 2),
    // The wrapper is needed because a route is called with the source row, which `goToBag` would
    // take for the page.
    放生精灵: () => goToBag(0),
    精灵放生: () => goToBag(0),
    合成: goToCrafting,
    道馆战斗: goToGym,
    道馆任务: goToGym,
    水晶商店: openShop(ShopType.水晶商店),
    友好商店: openShop(ShopType.友好商店),
    放生商店: openShop(ShopType.放生商店),
    爬塔商店: openShop(ShopType.爬塔商店),
    种植园商店: openShop(ShopType.种植商店),
    捕虫商店: openShop(ShopType.捕虫商店),
    联赛商店: openShop(ShopType.联赛商店),
    组队商店: openShop(ShopType.组队商店),
    组队战商店: openShop(ShopType.组队商店),
    道馆商店: openShop(ShopType.道馆商店),
    广告商店: openShop(ShopType.广告商店),
    商店购买: openShop(ShopType.金币兑换),
    金币商店: openShop(ShopType.金币兑换),
    运营活动: showNotImplemented,
    兑换: showNotImplemented,
    MEGA进化: showNotImplemented,
  });
}
