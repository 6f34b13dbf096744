import { C2S_ExchangeSeed, S2C_ExchangeSeed } from '@proto';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { creatRewardItem, getDesc, getSeedInfos } from '@/config/queries/items.ts';
import { markItemSeen } from '@/data/bag/mark-seen.ts';
import { data } from '@/data/index.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { GameEventType } from '@/framework/events.ts';
import { ItemId } from '@/framework/ids.ts';
import { ask } from '@/net/ask.ts';
import { Handler } from '@/platform/handler.ts';
import { showTimeLeft } from '@/ui/countdown.ts';
import { openWindow, UIMgr, Win } from '@/ui/index.ts';
import { setBtnStyle01 } from '@/ui/presenters/costs.ts';

const getTicketCount = () => data().bagData.getItemAmount(ItemId.种子兑换券);

/** The player's seeds. */
export class UI_种植园_仓库 extends Win('种植园/种植园_仓库') {
  override onAwake(): void {
    super.onAwake();
    const { list_seed, btn_exchang, btn_gift, empty } = this.ui;
    CopyrightMgr.getInstance().uiCopyright(empty);
    list_seed.setVirtual();
    list_seed.onClickItem(this, this.showDetails);
    btn_exchang.onClick(this, () => openWindow('UI_种植园_兑换种子', this.selectedSeed?.id));
    btn_gift.onClick(this, () => this.selectedSeed && openWindow('UI_种植园_赠与好友', this.selectedSeed.id));
    this.listen(GameEventType.Bag_item, this.draw);
    this.listen(GameEventType.planteDataUpdate, this.showTicketTime);
  }
  override onShow(): void {
    this.draw();
    this.showTicketTime();
  }
  private showTicketTime(): void {
    const { farmData } = data();
    farmData.getMyDatas(() => this.view && showTimeLeft(this.ui.text_time, farmData.data!.TicketNextUpdateTime));
  }
  private get selectedSeed() {
    return data().bagData.getSeeds()[this.ui.list_seed.selectedIndex];
  }
  private draw(): void {
    const seeds = data().bagData.getSeeds(), { list_seed, ctrl } = this.ui;
    ctrl.ctrl_isEmpty.setPage(!seeds.length);
    list_seed.fill(seeds, (cell, seed) => {
      cell.Init(seed);
      cell.ShowInfo(false);
      cell.showOther(seed === this.selectedSeed, true);
    });
    if (seeds.length && !this.selectedSeed) list_seed.selectedIndex = 0;
    this.showDetails();
  }
  private showDetails(): void {
    const { selectedSeed: seed } = this;
    if (!seed) return;
    this.ui.list_seed.refresh();
    this.ui.label_define.text = getDesc(seed.id) ?? '';
    this.ui.icon.url = getIconUrlById(seed.id);
    if (seed.isNew) markItemSeen(ItemClassify.PROP, seed.guidS);
  }
}

/** Exchanges tickets for seeds. */
export class UI_种植园_兑换种子 extends Win('种植园/种植园_兑换种子') {
  private readonly seeds = getSeedInfos() ?? [];

  override onAwake(): void {
    super.onAwake();
    const { setnum, confirm } = this.ui;
    this.labelListShowAdd(false);
    confirm.onClick(this, this.exchange);
    this.ui.list.setVirtual();
    this.ui.list.onClickItem(this, () => this.ui.list.refresh());
    setnum.onValueChangeCallBack = Handler.create(this, this.showCost, [], false);
    this.listen(GameEventType.Bag_item, () => {
      setnum.max = getTicketCount();
      setnum.refresh();
    });
  }
  override onShow(seed?: number): void {
    const { list, setnum } = this.ui;
    list.fill(this.seeds, (cell, { Id }, i) => {
      cell.initByIdNum(Id, 1);
      cell.ShowInfo(false);
      cell.showOther(i === list.selectedIndex, true);
    });
    list.selectedIndex = Math.max(0, this.seeds.findIndex(({ Id }) => Id === seed));
    list.refresh();
    setnum.init(getTicketCount(), 1, 1);
    this.showCost(setnum.value);
  }
  private showCost(count: number): void {
    setBtnStyle01(this.ui.confirm, count, ItemId.种子兑换券);
    this.ui.ctrl.ctrl_canExchange.setPage(getTicketCount() >= count);
  }
  private exchange(): void {
    const seed = this.seeds[this.ui.list.selectedIndex], count = this.ui.setnum.value;
    if (!seed) return;
    ask(data().farmData, C2S_ExchangeSeed.create({ SeedId: seed.Id, SeedTicketCount: count }), S2C_ExchangeSeed, () => {
      UIMgr.getInstance().showRewardItemsPopup([creatRewardItem(seed.Id, count)]);
      this.closeWin();
    });
  }
}
