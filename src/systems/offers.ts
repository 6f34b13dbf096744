import { getWindow, UIMgr } from '@/ui/index.ts';
import { data } from '@/data/index.ts';
import { current } from '@/framework/host/bridge.ts';
import { SceneId, SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { MessageSystem } from './message-system.ts';

/** Updates the market only in scenes where it can be open. In the others its offers stay as they are until `getBallsData` fetches them again. */
export const S2C_SyncChangeBall = new MessageSystem({
  S2C_SyncChangeBall(message) {
    const scene = SceneMgr.getInstance().CurrentScene;
    if (scene === SceneId.home || scene === SceneId.catch) data().marketData.updateItem(message);
  },
});

export const S2C_MarketSystem = new MessageSystem({
  S2C_SyncNewExchangeRecord: (message) => data().marketData.updateRecord(message),
});

export const S2C_LotteryInfoSystem = new MessageSystem({
  S2C_LotteryInfo: ({ Infos }) => data().lotteryData.initData(Infos),
  S2C_Lottery(message) {
    const machine = getWindow('UI_扭蛋机_主界面') as { onS2c_Lottery?(message: object): void } | null;
    if (machine) machine.onS2c_Lottery?.(message);
    else if (message.Code === ErrorCode.Sucess) UIMgr.getInstance().showRewardItemsPopup(message.ItemList);
  },
});

export const S2C_PushGiftSystem = new MessageSystem({
  S2C_PushGiftList: ({ GiftList }) => data().pushGiftData.initData(GiftList),
  S2C_PushGiftSend({ PushId, RewardList }) {
    data().pushGiftData.removeData(PushId);
    UIMgr.getInstance().showRewardItemsPopup(RewardList);
  },
  S2C_PushGiftInfo: (offer) => data().pushGiftData.addData(offer),
});

/** `sdkPayInfo` expects the amount in hundredths. Its last argument is the kind of payment, of which there is only one. */
export const S2C_BuyWareSuccessSystem = new MessageSystem({
  S2C_BuyWareSuccess({ ItemList, Monetary, PayStatus, OrderId, WaresId }) {
    UIMgr.getInstance().showRewardItemsPopup(ItemList);
    current.bridge.sdkPayInfo(100 * Monetary, PayStatus === 1, OrderId, 1);
    current.bridge.sdkSendEvent('pay', WaresId);
  },
});
