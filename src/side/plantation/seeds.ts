/*
 * Two windows around the seeds in the bag: one shows them and leads to giving them away or
 * exchanging tickets, the other does that exchange. The first hands the chosen seed's id to
 * openWindow, and the second takes it in onShow as the seed to preselect. Amounts are read anew
 * from the bag data whenever they are needed, and the first window stores its choice as an id that
 * it looks up in the current list.
 */
import { C2S_ExchangeSeed, S2C_ExchangeSeed } from '@proto';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { creatRewardItem, getDesc, getSeedInfos } from '@/config/queries/items.ts';
import { markItemSeen } from '@/data/bag/mark-seen.ts';
import { type BaseItem, data } from '@/data/index.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { ItemId } from '@/framework/ids.ts';
import { ask } from '@/net/ask.ts';
import { Handler } from '@/platform/handler.ts';
import { showTimeLeft } from '@/ui/countdown.ts';
import { openWindow, UIMgr, Win } from '@/ui/index.ts';
import { setBtnStyle01 } from '@/ui/presenters/costs.ts';

const getTicketCount = () => data().bagData.getItemAmount(ItemId.种子兑换券);

/** The player's seeds. */
export class UI_种植园_仓库 extends Win('种植园/种植园_仓库') {
  /**
   * Id of the chosen seed, 0 if there was none to choose. It may name a seed that is no longer in
   * the bag, so read the choice through chosenSeed.
   */
  private chosenId = 0;

  override onAwake(): void {
    super.onAwake();
    const { list_seed, btn_exchang, btn_gift, empty } = this.ui;
    CopyrightMgr.getInstance().uiCopyright(empty);
    list_seed.setVirtual();
    list_seed.onClickItem(this, () => this.choose(data().bagData.getSeeds()[list_seed.selectedIndex]));
    btn_exchang.onClick(this, () => openWindow('UI_种植园_兑换种子', this.chosenSeed?.id));
    btn_gift.onClick(this, () => this.chosenSeed && openWindow('UI_种植园_赠与好友', this.chosenSeed.id));
  }
  override onShow(): void {
    data().farmData.getMyDatas();
    // If the old choice is gone, this stores the id of the first seed instead. It also marks a new
    // seed as seen although the player hasn't tapped it.
    this.choose(this.chosenSeed);
    this.follow(this.draw);
  }
  private get chosenSeed(): BaseItem | undefined {
    const seeds = data().bagData.getSeeds();
    return seeds.find(({ id }) => id === this.chosenId) ?? seeds[0];
  }
  private choose(seed: BaseItem | undefined): void {
    this.chosenId = seed?.id ?? 0;
    if (seed?.isNew) markItemSeen(ItemClassify.PROP, seed.guidS);
    this.draw();
  }
  private draw(): void {
    const seeds = data().bagData.getSeeds(), { chosenSeed: chosen } = this, { list_seed, label_define, icon, text_time, ctrl } = this.ui;
    ctrl.ctrl_isEmpty.setPage(!seeds.length);
    list_seed.fill(seeds, (cell, seed) => {
      cell.Init(seed);
      cell.ShowInfo(false);
      cell.showOther(seed === chosen, true);
    });
    showTimeLeft(text_time, data().farmData.data?.TicketNextUpdateTime ?? 0);
    if (!chosen) return;
    label_define.text = getDesc(chosen.id) ?? '';
    icon.url = getIconUrlById(chosen.id);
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
  }
  override onShow(seed?: number): void {
    const { list, setnum } = this.ui;
    list.fill(this.seeds, (cell, { Id }, i) => {
      cell.initByIdNum(Id, 1);
      cell.ShowInfo(false);
      cell.showOther(i === list.selectedIndex, true);
    });
    // A seed that isn't given or isn't in the list makes findIndex return -1, which becomes 0, the
    // first seed. The cells were filled before this index was set, so refresh has to draw the
    // highlight again.
    list.selectedIndex = Math.max(0, this.seeds.findIndex(({ Id }) => Id === seed));
    list.refresh();
    setnum.init(getTicketCount(), 1, 1);
    this.follow(this.showTickets);
  }
  private showTickets(): void {
    this.ui.setnum.setMax(getTicketCount());
  }
  /**
   * One ticket buys one seed: count is both the price checked here and the amount of the reward
   * shown by exchange. With 3 tickets, a count of 3 passes and 4 doesn't.
   */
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
