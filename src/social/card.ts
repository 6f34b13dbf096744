/*
 * Shows another player's profile and team, and offers actions such as befriending, blocking,
 * challenging and chatting. `onShow` stores the card first, because the rest reads the player from
 * it, and then fills in the fixed parts. Praise and relation depend on the friend data and are
 * handed to `follow` as separate steps. The buttons are wired once in `onAwake` and look up the
 * player when they are tapped.
 */
import { FriendBaseInfo, FriendInfo, type Pet, S2C_CheckPlayerInfo } from '@proto';
import { CP } from '@/config/queries/formats.ts';
import { getPetGifId } from '@/config/queries/pets/pets.ts';
import { GetPetAwakeLevelTable } from '@/config/tables/index.ts';
import { data } from '@/data/index.ts';
import { BagPet } from '@/data/bag/items.ts';
import { LayerName } from '@/framework/constants.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { parts } from '@/platform/ui/index.ts';
import { clearFigure, setPetGif2Loader } from '@/ui/figures/index.ts';
import { closeWindow, UIMgr, Win } from '@/ui/index.ts';
import { changeFriend, praisePlayer } from '@/ui/friend-actions.ts';
import { showFigure } from '@/ui/figures/show-figure.ts';

/** Number of pets in the front row of a team, which are drawn larger. */
const FRONT_ROW_SIZE = 3;
/**
 * `place` counts from 0, so places 0 to 2 are drawn at 1.25 and places 3 to 5 at 1.
 */
const getPetScale = (place: number) => (place < FRONT_ROW_SIZE ? 1.25 : 1);


/** The card of another player: profile, team, and buttons to befriend, block, challenge or write to them. */
export class UI_好友_查看他人信息 extends Win('好友/好友_查看他人信息') {
  override layerName = LayerName.Fixed;
  override configRes = ['item', 'pet'];
  private card = S2C_CheckPlayerInfo.create();

  /**
   * Valid only after `onShow`, which makes sure that `BaseInfo` is set. Read it anew each time,
   * because `showRelation` may replace it.
   */
  private get player(): FriendBaseInfo {
    return this.card.BaseInfo!;
  }

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.btn_zan.onClick(this, this.praise);
    ui.btn_add.onClick(this, () => changeFriend(this.player, 'Apply'));
    ui.btn_black.onClick(this, () => this.blockOrDelete('Block', '拉黑'));
    ui.btn_unblack.onClick(this, () => changeFriend(this.player, 'Unblock'));
    ui.btn_del.onClick(this, () => this.blockOrDelete('Delete', '删除好友'));
    for (const button of [ui.btn_fight, ui.btn_fight2]) button.onClick(this, () => UIMgr.getInstance().Open切磋请求(this.player.PlayerId, this.player.PlayerName));
    ui.btn_chat.onClick(this, this.chat);
  }

  /** Blocks or deletes a player. Asks for confirmation if they are a friend, because adding a friend again needs the friend's consent. */
  private blockOrDelete(change: 'Block' | 'Delete', title: string): void {
    const apply = () => changeFriend(this.player, change);
    // Asks the friend list and not the card, so the answer fits the moment of the tap. Without a
    // friendship to lose, the change is made at once.
    if (!data().friendData.getFriendInfoById(this.player.PlayerId)) return apply();
    UIMgr.getInstance().showPopupTipWindow2Btn(title, '你们就不再是好友了，再加要等对方同意。', null, apply);
  }

  override onShow(card: S2C_CheckPlayerInfo): void {
    // Fills gaps in the card that was passed in, not in a copy. The fields below can then be read
    // without checks.
    card.BaseInfo ??= FriendBaseInfo.create();
    card.Info ??= FriendInfo.create();
    this.card = card;
    // `player` is a getter on `this.card`, so it must be read after the new card is stored.
    const { ui, player } = this, { Info: info } = card;
    ui.txt_id.setVars({ server: player.ShowSvrId, id: player.PlayerShowId });
    showFigure(ui.avatar, info.PlayerMapImage);

    ui.zhandouli.showPower(info.MaxFight);
    ui.tujian.showDex(info.PetMapComplete);
    ui.daoguan.showCamp(player.Camp);
    ui.zhanlingdaoguan.showGyms(info.CampOccupyCount);
    ui.pk.showRank(info.SeasonLeagueRank);
    ui.catch.showRank(info.CatchPetPkRank);
    this.showTeam(info.PetList);
    this.follow(this.showPraise);
    this.follow(this.showRelation);
  }

  private showTeam(team: readonly Pet[]): void {
    const { bg, n1, n2, n3, n4, n5, n6 } = parts(this.ui.team);
    bg.icon = UrlConst.BigPic_精灵队伍;
    // Goes through the six places and not through the team, so that places without a pet are
    // emptied too. With four pets, the last two are cleared.
    [n1, n2, n3, n4, n5, n6].forEach((place, i) => {
      const { ctrl, loader_pet, txt_name, txt_lv, txt_power } = parts(place), pet = team[i];
      ctrl.empty.setPage(pet ? 1 : 0);
      if (!pet) return clearFigure(loader_pet);
      // Wraps the plain pet data, because the name, the figure and the power are worked out by
      // `BagPet`.
      const owned = new BagPet().init(pet);
      setPetGif2Loader(loader_pet, getPetGifId(owned), getPetScale(i));
      txt_name.text = owned.name;
      txt_lv.setVars({ lv: pet.Level });
      // The colour of the awakening level is also the name of the page. Levels without a table
      // entry or colour get the white page.
      ctrl.awakeColor.setPage(ctrl.awakeColor.indexOf(GetPetAwakeLevelTable().Get(pet.AwakeLevel)?.Color ?? 'white'));
      ctrl.shiny.setPage(pet.Shiny ? 1 : 0);
      txt_power.text = CP(owned.getBattle);
    });
  }

  private showPraise(): void {
    const { btn_zan } = this.ui;
    btn_zan.title = String(this.card.Info!.PraiseCount);
    // A negative index means that this player isn't among those already praised, so the button
    // still works.
    btn_zan.enabled = data().friendData.getFriendPraisePlayerIdIndex(this.player.PlayerId) < 0;
  }
  private praise(): void {
    // The card is kept in a local variable, because the window may show another card or be closed
    // by the time the answer arrives. The count then still goes to the card that was praised.
    const { btn_zan } = this.ui, { card } = this;
    praisePlayer(this.player.PlayerId, ({ RewardList: reward }) => {
      // The card stays in the cache for a while, so the new praise has to be added to it.
      if (card.Info) card.Info.PraiseCount++;
      if (reward) UIMgr.getInstance().PlayUIRewardItemFlyStartAtUI(btn_zan, [reward]);
    });
  }

  private showRelation(): void {
    const { friendData } = data(), { PlayerId: id } = this.player, { ctrl, head } = this.ui;
    const friend = friendData.getFriendInfoById(id);
    // The card may come from the cache. For friends, the friend list has newer data.
    if (friend) this.card.BaseInfo = friend;
    // Comes after the replacement above, so that the head shows the newer data.
    head.RefreshByFriendInfo(this.player);
    ctrl.friend.setPage(!!friend);
    // An application that is still listed doesn't count once the player is a friend.
    ctrl.applied.setPage(!friend && !!friendData.getFriendAppliedExist(id));
    ctrl.black.setPage(!!friendData.getFriendBlackInfoById(id));
  }

  private chat(): void {
    // Must run before the window closes, because `onDestroy` puts an empty card in place and the
    // player would be gone.
    UIMgr.getInstance().chatWith(this.player);
    closeWindow('UI_好友_主界面');
    this.closeWin();
  }

  override onDestroy(): void {
    super.onDestroy();
    this.card = S2C_CheckPlayerInfo.create();
  }
}
