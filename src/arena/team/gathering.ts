/*
 * Windows through which a team comes together: creating one, accepting an invitation and inviting
 * others. The windows for creating and for recruiting both listen to the same team event but close
 * on opposite conditions, the first once the player is in a team, the second once that is no
 * longer so. Creating goes through the shared team requests, while invitations are sent from here
 * and then noted in `pvpData`, from which the recruiting window draws its friends and its button.
 */
import { C2S_InviteJoinTeamUpBattleTeam, type FriendBaseInfo, S2C_InviteJoinTeamUpBattleTeam, type S2C_NotifyInviteJoinTeamUpBattleTeam } from '@proto';
import { getTeamUpConfig } from '@/config/queries/modes/modes.ts';
import { data, TeamUpState } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType } from '@/framework/events.ts';
import { ask } from '@/net/ask.ts';
import { parts } from '@/platform/ui/index.ts';
import { countDown } from '@/ui/countdown.ts';
import { showUI, Win } from '@/ui/index.ts';
import { createNpcTeam, createTeam } from './requests.ts';

/**
 * Takes the first value of a setting, or 0 if there is none. With 0 for `broadcastTimesPerDay` the
 * button that invites everybody stays disabled.
 */
const getTeamUpSetting = (key: string): number => getTeamUpConfig(key)?.[0] ?? 0;

export class UI_军团_创建队伍 extends Win('军团对战/军团_创建队伍') {
  override onAwake(): void {
    super.onAwake();
    const { create, createai, inputName, inputPower } = this.ui;
    // Text that doesn't begin with a number gives NaN, which `||` turns into 0, and negative
    // numbers are raised to 0: "1200" gives 1200, while "" and "-5" both give 0.
    create.onClick(this, () => createTeam(inputName.text, Math.max(0, Number.parseInt(inputPower.text, 10) || 0)));
    createai.onClick(this, createNpcTeam);
    // Closes the window as soon as the player has a team.
    this.listen(GameEventType.PVP_UpdateTeamUpData, () => data().pvpData.pvpTeamInfo?.State === TeamUpState.InTeam && this.closeWin());
  }
}

export const InviteListType = { 组队战: 0 } as const;
type AcceptCallback = (invitation: S2C_NotifyInviteJoinTeamUpBattleTeam) => void;

/** Teams that have invited the player. */
export class UI_通用_邀请列表 extends Win('通用/通用_邀请列表') {
  static Show(accept: AcceptCallback, type: number, invitations: readonly S2C_NotifyInviteJoinTeamUpBattleTeam[] | null): void {
    showUI(UI_通用_邀请列表, accept, type, invitations);
  }
  override onAwake(): void {
    super.onAwake();
    this.ui.players.setVirtual();
  }
  override onShow(accept: AcceptCallback, _type: number, invitations: readonly S2C_NotifyInviteJoinTeamUpBattleTeam[] | null): void {
    this.ui.players.fill(invitations ?? [], (row, invitation) => {
      const { playerIcon, confirm } = parts(row);
      playerIcon.RefreshByNetPlayer(invitation.InvitePlayer);
      // What happens on a click is up to the caller of `Show`; the window itself neither sends a
      // request nor closes.
      confirm.setClick(() => accept(invitation));
    });
  }
}

/** Finds members for the player's team: invites single friends, or everybody through the chat. */
export class UI_军团_招募 extends Win('军团对战/军团_招募') {
  override onAwake(): void {
    super.onAwake();
    this.ui.players.setVirtual();
    this.ui.world.onClick(this, this.sendWorldInvitation);
    // In any other state the match has started or the team no longer exists.
    this.listen(GameEventType.PVP_UpdateTeamUpData, () => data().pvpData.pvpTeamInfo?.State !== TeamUpState.InTeam && this.closeWin());
  }
  override onShow(): void {
    this.follow(this.draw);
    data().friendData.getFriendIsCatchData();
  }
  private draw(): void {
    this.showFriends();
    this.refreshWorldSendState();
  }
  private showFriends(): void {
    const invited = data().pvpData.pvpTeamInvitedFriends ?? [];
    this.ui.players.fill(data().friendData.sortedFriends, (row, friend, i) => {
      row.setBgColor(i);
      // Friends are matched by `PlayerId`; the second argument is false for those who have been
      // invited already.
      row.init(friend, !invited.some(({ PlayerId }) => PlayerId === friend.PlayerId));
      row.add.setClick(() => this.invite(friend));
    });
  }
  private invite(friend: FriendBaseInfo): void {
    const request = C2S_InviteJoinTeamUpBattleTeam.create({ PlayerId: friend.PlayerId });
    // Notes the friend in `pvpData`, where `showFriends` looks up who has been invited.
    ask(this, request, S2C_InviteJoinTeamUpBattleTeam, undefined, { keep: () => data().pvpData.addPvpTeamInvitedFriend(friend) });
  }

  private sendWorldInvitation(): void {
    // The request has no `PlayerId` here, which sets an invitation to everybody apart from one to
    // a single friend.
    ask(this, C2S_InviteJoinTeamUpBattleTeam.create(), S2C_InviteJoinTeamUpBattleTeam, undefined, { keep() {
      const { pvpTeamInfo: info } = data().pvpData;
      // Counts the use and stores its time locally, since `refreshWorldSendState` derives the uses
      // left and the waiting time from these two fields.
      if (info) Object.assign(info, { WorldInviteTimes: info.WorldInviteTimes + 1, LastWorldInviteTime: GameTimeMgr.getInstance().secondTime });
    } });
  }
  /** Updates the button that invites everybody. It can be used only some times a day, and not again for a while after each use. */
  private refreshWorldSendState(): void {
    const { world, worldTip } = this.ui, { WorldInviteTimes = 0, LastWorldInviteTime = 0 } = data().pvpData.pvpTeamInfo ?? {}, title = ConfigHelper.getClientTip('世界招募');
    // With 5 uses a day and 2 made, 3 are left. The lower limit keeps the count from going below 0
    // if the setting is smaller than the uses made.
    const count = Math.max(0, getTeamUpSetting('broadcastTimesPerDay') - WorldInviteTimes);
    worldTip.setVars({ count });
    // The second argument is the moment when the wait ends, in seconds: a use at 1000 with an
    // interval of 60 gives 1060. The callback gets the seconds that remain.
    countDown(this, LastWorldInviteTime + getTeamUpSetting('broadcastInterval'), (wait) => {
      world.enabled = count > 0 && !wait;
      // The seconds are added to the title only while uses are left. After the last one the button
      // stays disabled with its plain title, as waiting wouldn't help.
      world.title = count > 0 && wait ? `${title}(${wait}s)` : title;
    });
  }
}
