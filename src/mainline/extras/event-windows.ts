/*
 * Lets the player respond to events met on the road: by choosing an option, feeding a wild pet or
 * playing a hand game. The choice window turns the event's table row into buttons, each of which
 * sends its option or opens the feeding window. Choosing and feeding send their answer through
 * `OnSendChatEvent`, whereas the hand game asks the server itself, because it must show the result
 * and the rewards in its own window.
 */
import { C2S_TriggerEvent, type EventData, RewardItem, S2C_TriggerEvent } from '@proto';
import { timeFormat } from '@/config/queries/formats.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { getItemNameById } from '@/config/queries/items.ts';
import type { MainBattleEventConfig } from '@/config/tables/index.ts';
import { data, MainBattleEventType as Kind } from '@/data/index.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { ask } from '@/net/ask.ts';
import { systemTimer } from '@/platform/timer.ts';
import { parts } from '@/platform/ui/index.ts';
import { countDown } from '@/ui/countdown.ts';
import { openWindow, UIMgr, Win } from '@/ui/index.ts';
import { OnSendChatEvent } from '../walk/idle-event.ts';
import { readParam } from '../param.ts';
import { getEventTexts } from './event-texts.ts';
import { EventWin } from './event-win.ts';

const FOOD_SUB_CLASS = 6;

interface Choice {
  /**
   * Index that the server receives. It comes from the table and can differ from the button's
   * position on screen.
   */
  option: number;
  text: string;
  /** Id of the item that the button shows as its icon. */
  item?: number;
  isGrey?: boolean;
  /** Called on a tap, instead of sending the option to the server. */
  go?: () => void;
}

/** Returns the buttons that an event of this kind offers. */
export function getChoices(event: EventData, row: MainBattleEventConfig): Choice[] {
  // The position of a text in `ChooseDesc` is its option number.
  const texts = row.ChooseDesc.map((text, option): Choice => ({ option, text }));
  // Two buttons, the second one grey: a third text in the table is ignored for these kinds.
  const refusable = texts.slice(0, 2).map((choice) => ({ ...choice, isGrey: choice.option === 1 }));
  switch (row.EventType) {
    case Kind.Npc:
    case Kind.遭遇劲敌:
      return refusable;
    case Kind.野生精灵喂食:
      // Option 0 only opens the feeding window, which sends the answer later. Option 1 is sent
      // directly.
      return refusable.map((choice) => (choice.option ? choice : { ...choice, go: () => openWindow('UI_战斗_事件_喂食', event) }));
    case Kind.多选一个物品:
      // Each parameter is an [item, count] pair. Empty ones are left out without renumbering: with
      // `Param1` [1, 30], `Param2` [] and `Param3` [2, 5] the options are 0 and 2.
      return [row.Param1, row.Param2, row.Param3].flatMap(([item, count], option) => (item ? [{ option, item, text: `${getItemNameById(item) ?? ''}x${count}` }] : []));
    case Kind.回答问题:
      return texts;
    case Kind.劫匪:
      return texts.slice(0, 3);
    default:
      return [];
  }
}

/** The player chooses how to react to an event on the road. */
export class UI_战斗_事件选择 extends Win('战斗/战斗_事件选择', EventWin) {
  override onShow(event: EventData): void {
    const { ui } = this, texts = getEventTexts(event);
    if (!texts) return this.closeWin();
    ui.text_title.text = texts.title;
    ui.text_desc.text = texts.desc;
    ui.eventIcon.icon = texts.icon;
    ui.btns.fill(getChoices(event, texts.row), (row, choice, i) => {
      const { ctrl, btn, btn2 } = parts(row), button = choice.item ? btn2 : btn;
      ctrl.style.setPage(choice.item ? 'icon' : 'title');
      button.title = choice.text;
      if (choice.item) btn2.icon = getIconUrlById(choice.item);
      // Among item buttons the first is blue and the others grey. Text buttons follow `isGrey`.
      parts(button).ctrl.color.setPage(choice.isGrey || (choice.item && i) ? 'grey' : 'blue');
      button.setClick(choice.go ?? (() => OnSendChatEvent(event, choice.option, texts.row)));
    });
    countDown(this, event.EventEndTime, (left) => {
      ui.text_time.text = timeFormat(left);
      if (!left) this.closeWin();
    }, () => data().hangupData.removeEvent(event));
  }
}

/** The player feeds a wild pet: shows what the pet wants, and the food in the bag. */
export class UI_战斗_事件_喂食 extends Win('战斗/战斗_事件_喂食', EventWin) {
  override onShow(event: EventData): void {
    const { ui } = this, texts = getEventTexts(event);
    if (!texts) return this.closeWin();
    const { row } = texts;
    const food = data().bagData.getSameTypeItems(ItemClassify.OTHER, FOOD_SUB_CLASS);
    ui.list_item.fill(food, (cell, { id, count }) => cell.initByIdNum(id, count));
    // For this kind of event `Param2` lists the item ids and `Param3` the amounts at the same
    // positions, unlike the pairs in `getChoices`. A missing amount counts as 0.
    ui.list_cost.fill(row.Param2, (cell, ItemId, i) => cell.Init(RewardItem.create({ ItemId, ItemNum: row.Param3[i] ?? 0 })));
    // Feeding is option 0. The response may come after the window has closed, hence the check of
    // the view.
    ui.btn_ok.setClick(() => OnSendChatEvent(event, 0, row, () => this.view && this.closeWin()));
  }
}

/**
 * The order matters: each hand beats the next one, and the last beats the first. `isWinningHand`
 * relies on it, for example scissors (1) lose to (1 + 2) % 3 = 0, rock. The numbers are also the
 * controller pages in `showHand`.
 */
export const HANDS = { rock: 0, scissors: 1, paper: 2 } as const;
/** Whether the player's hand beats the duck's. Equal hands lose. */
export const isWinningHand = (own: number, other: number): boolean => own === (other + 2) % 3;

/** Rock, paper, scissors against a duck. */
export class UI_战斗_事件_猜拳 extends Win('战斗/战斗_事件_猜拳', EventWin) {
  override dependencies = ['kivaicon'];
  private event: EventData | null = null;
  private shuffleCount = 0;

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.ctrl.type.setPage('青穗鸭');
    for (const [button, hand] of [[ui.btn_shitou, HANDS.rock], [ui.btn_jiandao, HANDS.scissors], [ui.btn_bu, HANDS.paper]] as const) button.onClick(this, this.play, [hand]);
    ui.btn_confirm.onClick(this, this.confirm);
    // Runs every 100 ms until `show` clears it.
    systemTimer.loop(100, this, this.shuffle);
  }
  override onShow(event: EventData): void {
    this.event = event;
  }

  /** Shows the duck's hands in quick succession until the player has chosen. */
  private shuffle(): void {
    this.shuffleCount++;
    this.showHand(this.shuffleCount % 3);
  }
  private showHand(hand: number): void {
    parts(this.ui.btn_target).ctrl.icon.setPage(hand);
  }

  /**
   * The request belongs to `hangupData` rather than to this window, so the response is handled
   * even if a battle has closed the window meanwhile.
   */
  private play(hand: number): void {
    const event = this.event!, { hangupData } = data();
    ask(hangupData, C2S_TriggerEvent.create({ InstanceEventId: event.InstanceEventId, OptionIndex: 0, Param: String(hand) }), S2C_TriggerEvent, ({ Param }) => {
      // Comes before the check of the view, because an answered event is over whether or not its
      // window is still there.
      hangupData.removeEvent(event);
      // The JSON may leave out fields; `create` fills them with defaults.
      const rewards = readParam<Partial<RewardItem>[]>(Param, []).map((item) => RewardItem.create(item));
      // `event.Param` holds the duck's hand, from which the window works out who won. Without a
      // window the rewards appear in the general popup.
      if (this.view) this.show(isWinningHand(hand, Number(event.Param)), rewards);
      else UIMgr.getInstance().showRewardItemsPopup(rewards);
    });
  }
  private show(hasWon: boolean, rewards: readonly RewardItem[]): void {
    // Must stop first, or the next tick would replace the duck's real hand.
    systemTimer.clear(this, this.shuffle);
    this.showHand(Number(this.event!.Param));
    this.ui.ctrl.state.setPage(hasWon ? 'win' : 'lose');
    this.ui.list_rewards.fill(rewards, (cell, item) => cell.Init(item));
  }
  /** Called by the guide when it plays this game: the player wins, and nothing is sent to the server. */
  onGuideChooseJiandao(rewards: readonly RewardItem[]): void {
    this.show(true, rewards);
  }
  private confirm(): void {
    const { hangupData } = data(), { event } = this;
    UIMgr.getInstance().PlayUIRewardListItemFly(this.ui.list_rewards);
    // After a normal game the response has already removed the event. It is still listed if the
    // guide played, since `onGuideChooseJiandao` sends nothing.
    if (event && hangupData.events.includes(event)) hangupData.removeEvent(event);
    this.closeWin();
  }
}
