import { C2S_TriggerEvent, type EventData, FriendBaseInfo, type Pet, Player, S2C_NoticePlayerCompareFight, S2C_TriggerEvent } from '@proto';
import { data } from '@/data/index.ts';
import { BagPet } from '@/data/bag/items.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { NetId } from '@/net/net-regist.ts';
import { systemTimer } from '@/platform/timer.ts';
import { countDown } from '@/ui/countdown.ts';
import { LayerName, openWindow, UIMgr, Win } from '@/ui/index.ts';
import { changeFriend, praisePlayer } from '@/ui/friend-actions.ts';
import { readParam } from '../param.ts';
import { EventWin } from './event-win.ts';

/** Option that the client sends when the player leaves the other player alone. */
const PASS_OPTION = 2;
const COUNTDOWN_SECONDS = 30;
const MAX_SHOWN_PETS = 3;
/** Values of `Status` in a duel's notice that end the meeting. The tips for `accepted` and `refused` are shown by `data().requestData`. */
const FINAL_DUEL_STATUS = { accepted: 1, refused: 2, calledOff: 3 } as const;
/** Owner of the requests that end a meeting. It isn't the window, because a battle may close the window before the answer arrives. */
const requestOwner = {};
const RELATION = { stranger: 0, friend: 1, asked: 2, blocked: 3 } as const;

const parsePlayer = (event: EventData): Player => Player.create(readParam<Partial<Player>>(event.Param, {}));

/**
 * Ends a meeting with the option `PASS_OPTION`. The event is removed even if the server refuses or the connection breaks. `spinner`: false if the
 * meeting ends by itself, because a spinner would block what the player is tapping.
 */
function endMeeting(event: EventData, done: (code: number) => void, spinner = true): void {
  const end = (code: number) => {
    data().hangupData.removeEvent(event);
    done(code);
  };
  ask(requestOwner, C2S_TriggerEvent.create({ InstanceEventId: event.InstanceEventId, OptionIndex: PASS_OPTION }), S2C_TriggerEvent, ({ Code }) => end(Code), { fail: end, lost: () => end(ErrorCode.Sucess), spinner });
}

/** Announces that another player passes by. The player can look at them or walk on. */
export class UI_随机玩家连线 extends Win('通用/通用_随机玩家连线') {
  override layerName = LayerName.PopUp;

  override onAwake(): void {
    super.onAwake();
    // A tap beside the window would leave the event waiting, and the same player would be announced again.
    this.OffClickBlockEvent();
  }
  override onShow(event: EventData): void {
    const { ui } = this, who = parsePlayer(event);
    if (!who.Id) {
      data().hangupData.removeEvent(event);
      return this.closeWin();
    }
    ui.loader_title.icon = UrlConst.BigPic_随机玩家连线;
    ui.playerIcon.RefreshByNetPlayer(who);
    ui.yes.setClick(() => {
      openWindow('UI_战斗_事件_玩家', event);
      this.closeWin();
    });
    ui.btn_pass.setClick(() => {
      systemTimer.clearAll(this);
      endMeeting(event, () => this.closeWin());
    });
    countDown(this, GameTimeMgr.getInstance().secondTime + COUNTDOWN_SECONDS, (left) => {
      if (left) return void (ui.btn_pass.title = `忽略(${left})`);
      endMeeting(event, () => {}, false);
      data().hangupData.removeEvent(event);
      this.closeWin();
    });
  }
}

/** Window of another player who was met on the road: praise them, ask for friendship or a duel, or walk on. */
export class UI_战斗_事件_玩家 extends Win('通用/通用_聊天遇到玩家', EventWin) {
  override layerName = LayerName.Fixed;
  private event!: EventData;
  private metPlayer = Player.create();

  private get data() {
    return data().friendData;
  }

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.btn_dianzan.onClick(this, this.onDianzhan);
    ui.btn_friend.onClick(this, this.onAddFriend);
    ui.btn_fight.onClick(this, this.onFight);
    ui.btn_continue.onClick(this, this.onContinue);
    this.listen(`NetIn:${NetId.S2C_NoticePlayerCompareFight}`, this.onS2C_NoticePlayerCompareFight);
  }

  override onShow(event: EventData): void {
    const { ui } = this, who = (this.metPlayer = parsePlayer(event));
    this.event = event;
    const pets: readonly Pet[] = who.BattlePetList;
    ui.list_pets.fill(pets.slice(0, MAX_SHOWN_PETS), (cell, pet) => cell.init(new BagPet().init(pet), false, false));
    ui.ctrl.unknowNum.setPage(Math.max(0, pets.length - MAX_SHOWN_PETS));
    ui.icon.init(who.Icon, who.HeadBorderId, who.Sex);
    ui.txt_playerName.text = who.Name;
    ui.lv.title = String(who.Level);
    ui.vip.visible = who.VipLevel > 0;
    ui.vip.title = String(who.VipLevel);
    this.follow(this.refresh点赞);
    this.follow(this.initFriendBtn);
    countDown(this, event.EventEndTime, (left) => {
      if (left) ui.btn_continue.title = `继续冒险(${left}s)`;
      else this.endWithoutRequest();
    });
  }

  refresh点赞(): void {
    const { btn_dianzan } = this.ui;
    btn_dianzan.title = String(this.metPlayer.PraiseCount);
    btn_dianzan.enabled = this.data.getFriendPraisePlayerIdIndex(this.metPlayer.Id) < 0;
  }
  private get relation(): number {
    const { data } = this, { Id } = this.metPlayer;
    if (data.getFriendInfoById(Id)) return RELATION.friend;
    if (data.getFriendAppliedExist(Id)) return RELATION.asked;
    return data.getFriendBlackInfoById(Id) ? RELATION.blocked : RELATION.stranger;
  }
  initFriendBtn(): void {
    const { relation } = this, { ctrl, btn_friend } = this.ui;
    ctrl.friendState.setPage(relation);
    btn_friend.enabled = relation === RELATION.stranger || relation === RELATION.blocked;
  }
  private endWithoutRequest(): void {
    data().hangupData.removeEvent(this.event);
    this.closeWin();
  }

  /** Praises the player. */
  onDianzhan(): void {
    const { btn_dianzan } = this.ui, { metPlayer: who } = this;
    praisePlayer(who.Id, ({ RewardList: reward }) => {
      who.PraiseCount++;
      if (reward && !btn_dianzan.isDisposed) UIMgr.getInstance().PlayUIRewardItemFlyStartAtUI(btn_dianzan, [reward]);
    });
  }
  onAddFriend(): void {
    const { Id, Name, Sex, Icon, Level, RealSvrId, HeadBorderId, VipLevel } = this.metPlayer;
    const who = FriendBaseInfo.create({ PlayerId: Id, PlayerName: Name, PlayerSex: Sex, PlayerIcon: Icon, PlayerLevel: Level, RealSvrId, HeadBorderId, VipLevel });
    changeFriend(who, this.relation === RELATION.blocked ? 'Unblock' : 'Apply');
  }
  onFight(): void {
    UIMgr.getInstance().Open切磋请求(this.metPlayer.Id, this.metPlayer.Name);
  }
  /** Closing the window ends the meeting too. Otherwise the player would meet the same person again and again. */
  protected override onCloseTap(): void {
    this.onContinue();
  }
  onContinue(): void {
    endMeeting(this.event, (code) => {
      if (code !== ErrorCode.Sucess) UIMgr.getInstance().showErrorCode(code);
      this.closeWin();
    });
  }
  onS2C_NoticePlayerCompareFight({ PlayerId, Status }: S2C_NoticePlayerCompareFight): void {
    if (PlayerId !== this.metPlayer.Id) return console.log('其他玩家的切磋通知:', PlayerId);
    if (!Object.values<number>(FINAL_DUEL_STATUS).includes(Status)) return;
    if (Status === FINAL_DUEL_STATUS.calledOff) UIMgr.getInstance().showListTip('对方取消切磋');
    endMeeting(this.event, () => {}, false);
    this.endWithoutRequest();
  }
}
