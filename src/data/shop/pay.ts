import { C2S_RequestBuyWare, C2S_RequestWaresList, S2C_ResponseBuyWare, S2C_ResponseWaresList, type WaresInfo } from '@proto';
import { RechargeType } from '@/config/enums.ts';
import { getRechargeInfo } from '@/config/queries/wares.ts';
import { ChannelType } from '@/framework/host/channels.ts';
import { current, type PaymentHandler, PlatformOS } from '@/framework/host/bridge.ts';
import { getCreatePlayerChannel } from '@/framework/host/switches.ts';
import { ask } from '@/net/ask.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { storage } from '@/platform/storage.ts';

const PlatformType = { IOS: 1, Android: 2 } as const;
/** Channels on which the app shell handles the payment. */
const SHELL_CHANNELS: number[] = [ChannelType.Channel_Quick_juhe, ChannelType.Channel_Quick_Guanfang];
const PaymentRoute = { PAYMENT: 1, SERVICE: 2 } as const;

const getRechargeRow = ({ WaresId }: WaresInfo) => getRechargeInfo(WaresId);

/**
 * Handles every purchase for real money: the game server opens an order, then the host takes the payment. What the player has bought
 * arrives in messages of the server; `paid` only reports that the purchase went through. If the player pays outside of the game, that takes a
 * while, and the window may have been closed and opened again: `paid` has to update the one that is open then.
 */
export class PayMgr {
  private static instance: PayMgr | null = null;
  /** Goods for real money as the server last listed them, in the order of the table. Null until its answer has come. */
  waresInfo: WaresInfo[] | null = null;

  static getInstance(): PayMgr {
    return (this.instance ??= new PayMgr());
  }
  private constructor() {
    if (getCreatePlayerChannel() === ChannelType.Channel_Type_RQ_WB) current.bridge.sdkPayStatistics = NetMgr.getInstance();
  }

  getPlatformType(): number {
    const { bridge } = current;
    return bridge.isMiniGame && bridge.getPlatform() === PlatformOS.IOS ? PlatformType.IOS : PlatformType.Android;
  }

  getWaresList(done?: () => void): void {
    this.waresInfo = null;
    ask(this, C2S_RequestWaresList.create({ PlatformType: this.getPlatformType() }), S2C_ResponseWaresList, ({ List }) => {
      this.waresInfo = List.toSorted((a, b) => (getRechargeRow(a)?.Id ?? Infinity) - (getRechargeRow(b)?.Id ?? Infinity) || 0);
      done?.();
    });
  }
  /** What the recharge window sells. */
  getRechargeItemList(): WaresInfo[] | undefined {
    return this.waresInfo?.filter((ware) => getRechargeRow(ware)?.Recharge_type === RechargeType.充值商品);
  }

  purchase(WaresId: string, paid?: PaymentHandler): void {
    this.orderAndPay({ WaresId }, paid);
  }
  /** Buys an offer that the server has made to this player. */
  purchase2(WaresId: string, PushGiftId: number, PushParam: string): void {
    this.orderAndPay({ WaresId, PushGiftId, PushParam });
  }
  /** Buys a pack whose content the player has chosen. `SelectPkgIdx`: indexes of the chosen items. */
  purchase3(WaresId: string, SelectPkgIdx: number[], paid?: PaymentHandler): void {
    this.orderAndPay({ WaresId, SelectPkgIdx }, paid);
  }

  /** Orders goods from the server, then lets the host take the payment. If the server refuses the order, nothing is paid. */
  private orderAndPay(what: Partial<C2S_RequestBuyWare>, paid: PaymentHandler = () => {}): void {
    const { bridge } = current;
    const request = C2S_RequestBuyWare.create({ ...what, PlatformType: this.getPlatformType(), PlayerIp: storage.get('player_ip'), SubChannel: bridge.getChannelId() });
    ask(this, request, S2C_ResponseBuyWare, (reply) => {
      if (SHELL_CHANNELS.includes(getCreatePlayerChannel())) bridge.appPay(request, paid, reply);
      else if (reply.IsOpenWXPay === PaymentRoute.PAYMENT) bridge.requestMidasPayment(request, paid, reply);
      else if (reply.IsOpenWXPay === PaymentRoute.SERVICE) bridge.openCustomerServiceConversation(request, paid, reply);
      else paid(reply);
    });
  }
}
