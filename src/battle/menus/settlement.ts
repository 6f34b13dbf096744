/*
 * Shows the result of a battle and leads the player on from it. `onShow` stores the arguments,
 * draws the blocks that fit, and starts the victory or defeat presentation and the countdown.
 * `draw` can run again while the window is open, since server data may arrive late. Button clicks
 * and the end of the countdown all lead to `confirm`, which runs the caller's callback and closes
 * the window.
 */
import type { BattleRoundRecord, GymInfo, PkgInfo, RewardItem } from '@proto';
import { clientFormat } from '@/config/queries/formats.ts';
import { guide } from '@/data/higher-layers.ts';
import { ActBackType, BattleType, data } from '@/data/index.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { LayerName } from '@/framework/constants.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { QuickPage } from '@/framework/scenes/quick-page.ts';
import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { callSafely } from '@/platform/error-reporting.ts';
import { Handler } from '@/platform/handler.ts';
import { clearTimers, gameTimer } from '@/platform/timer.ts';
import { type Controller, parts, type UIButton, type UIObject } from '@/platform/ui/index.ts';
import { BaseUI, closeUIInstance, getWindow, showUI, UIMgr, Win } from '@/ui/index.ts';
import { enter, goTo, openAsyncUi, openWindow } from '@/ui/navigation/navigate.ts';
import { type GymResult, getGymResult, getLevelProgress } from './gym-result.ts';
import { hasNextFight, type SeasonResult, getSeasonResult } from './season-result.ts';

const COUNTDOWN_SECONDS = 5;
const BLOCK_GAP = 16;
const GYM_LEVEL_UP = 1;
/** Battle types whose result has its own page in the window. */
const RESULT_PAGES = { [BattleType.竞技场]: '竞技场', [BattleType.军团]: '军团', [BattleType.组队战]: '组队战', [BattleType.道馆挑战]: '道馆挑战', [BattleType.道馆训练]: '道馆训练' } as const;
const RESULT_PICTURES = [UrlConst.BigPic_战斗胜利, UrlConst.BigPic_战斗失败];

/** Opens the bag at the first pet of the team that can be raised now. */
function openPetInBag(): void {
  // The handler is stored before the scene change, so it is in place when the bag opens. If no pet
  // can be raised, the bag opens without a selection.
  const [pet] = data().bagData.getUpgradablePets();
  if (pet) QuickPage.inst.setBagSceneHandler(() => getWindow('UI_背包_主界面')?.page_精灵.openPet(pet.guidS));
  goTo('BagScene');
}

/** Result of a battle: victory or defeat, rewards, and buttons that lead on. It confirms itself after some seconds. */
export class UI_战斗_结算 extends Win('战斗/战斗_结算', BaseUI) {
  override layerName = LayerName.Fixed;
  battleType: BattleType = BattleType.PVE;
  items: readonly RewardItem[] = [];
  /**
   * Taken out of the field before it is called, so it runs at most once for each opening.
   */
  callback: (() => void) | null = null;
  countDown = COUNTDOWN_SECONDS;
  private won = false;
  /**
   * Activity package from the battle record; null unless it is of the type that the offer block
   * shows.
   */
  private offer: PkgInfo | null = null;

  static Show(type: BattleType, won: boolean, rewards: readonly RewardItem[], record: BattleRoundRecord | null, callback: () => void): void {
    showUI(UI_战斗_结算, type, won, rewards, record, callback);
  }
  get btn_confirm(): UIButton {
    return this.ui.confirm;
  }
  get ctrl_win(): Controller {
    return this.ui.ctrl.win;
  }

  override onAwake(): void {
    const { confirm, up_peiyang, up_catch, up_levelup, btn_act } = this.ui;
    confirm.onClick(this, this.confirm);
    for (const [button, go] of [[up_peiyang, openPetInBag], [up_catch, enter('CatchScene')], [up_levelup, enter('BattleScene')]] as const) {
      // The target isn't opened directly: it is stored as the first thing to do on leaving the
      // battle, and then the window confirms.
      button.onClick(this, () => this.confirmAndRun(go));
      CopyrightMgr.getInstance().uiCopyright(button);
    }
    btn_act.onClick(this, () => this.confirmAndRun(() => openAsyncUi('HomeScene', 'UI_活动中心_主界面', null, ActBackType.Act_Back_Type_一元购)));
  }

  override onShow(type: BattleType, won: boolean, rewards: readonly RewardItem[], record: BattleRoundRecord | null, callback: () => void): void {
    const { ctrl, list_item, confirm } = this.ui, offer = record?.ActivityPkg?.ActivityType === ActBackType.Act_Back_Type_一元购 ? record.ActivityPkg : null;
    // All state is set before `follow`, because `draw` reads it. This also restarts the countdown.
    Object.assign(this, { battleType: type, won, items: rewards, offer, callback, countDown: COUNTDOWN_SECONDS });
    list_item.fill(rewards, (cell, reward) => cell.Init(reward));
    ctrl.noReward.setPage(won && !rewards.length);
    ctrl.win.setPage(won);
    // Battle types without an entry in `RESULT_PAGES` use the default page.
    ctrl.type.setPage(RESULT_PAGES[type as keyof typeof RESULT_PAGES] ?? '默认');
    if (!won && type === BattleType.主线BOSS战斗) data().battleData.StopAutoFight();
    // Draws the blocks, and draws them again when data arrives later. `draw` must therefore give
    // the same result however often it runs.
    this.follow(this.draw);
    this.playResult(won);
    confirm.title = ConfigHelper.getClientTip('确定');
    // During a guide no timer starts, so the window waits for a click. The plain button title is
    // set before this return because `showSeconds` is skipped too.
    if (guide.isGuiding()) return;
    this.showSeconds();
    gameTimer.loop(1000, this, this.tick);
  }

  /** How a victory has changed the gym; null after other battles. */
  private get gym(): GymResult | null {
    // Computed anew on each read from the current gym data, so code that needs a stable value has
    // to keep it in a variable.
    const { won, battleType: type } = this;
    return won && (type === BattleType.道馆挑战 || type === BattleType.道馆训练) ? getGymResult() : null;
  }
  /** Shows the blocks that fit the state. The server may send the new score, rank or prestige, and the next fight of a series, only after the last round. */
  private draw(): void {
    // The season is left out while another fight follows, so its block appears with the last fight
    // of a series only.
    const { ui: { ctrl }, won, items, gym, offer, battleType: type } = this, following = hasNextFight(type), season = won && !following ? getSeasonResult(type) : null;
    for (const next of [ctrl.hasNextFight, ctrl.hideFaildGuide]) next.setPage(following);
    if (season) this.showSeason(season);
    if (gym) this.showGym(gym);
    if (offer) this.showOffer(offer);
    if (!won) this.showAdvice();
    this.arrangeBlocks({
      season: !!season && type !== BattleType.组队战,
      teamUp: !!season && type === BattleType.组队战,
      gymFight: !!gym,
      following,
      // In a series, only the last fight gives rewards.
      prizes: (won && !following) || items.length > 0,
      advice: !won && !following,
      offer: !!offer,
    });
  }

  /** Arranges the given blocks below each other, and centres them on the screen together with title and button. */
  private arrangeBlocks(blocks: Record<'season' | 'teamUp' | 'gymFight' | 'following' | 'prizes' | 'advice' | 'offer', boolean>): void {
    const { ui } = this, shown: UIObject[] = [];
    // The key order of the object passed by `draw` is the order from top to bottom. Hidden blocks
    // take no space.
    for (const [name, on] of Object.entries(blocks) as [keyof typeof blocks, boolean][]) {
      ui[name].visible = on;
      if (on) shown.push(ui[name]);
    }
    shown.push(ui.confirm);
    const titles = [ui.title_win, ui.title_lose], head = ui.title_win.height;
    // With a title of 100, blocks of 200 and 200 and a button of 60, this gives 100 + 216 + 216 +
    // 76 = 608. In a view of 1280 the title starts at (1280 - 608) / 2 - 30 = 306, the blocks at
    // 422 and 638, and the button at 854.
    const height = shown.reduce((sum, block) => sum + BLOCK_GAP + block.height, head);
    // Tall content starts at 40 at the least, so the title stays below the top edge while the
    // lower end may move further down.
    let y = Math.max(40, (this.view!.height - height) / 2 - 30);
    // A distance from the current position, not from the original one: repeated drawing with the
    // same blocks gives 0, so nothing drifts. The title pictures, `party` and `end` move together
    // and keep their offsets.
    const down = y - ui.title_win.y;
    for (const part of [...titles, ui.party, ui.end]) part.y += down;
    y += head + BLOCK_GAP;
    for (const block of shown) {
      block.y = y;
      y += block.height + BLOCK_GAP;
    }
  }

  /** Advice after a defeat: to raise pets if any of the team can be raised now, otherwise to go on with the adventure. Marks the button for it. */
  private showAdvice(): void {
    const { txt_advice, up_peiyang, up_levelup } = this.ui, count = data().bagData.getUpgradablePets().length;
    txt_advice.text = count ? `队伍里有 ${count} 只精灵还能变强，培养好再来挑战！` : '继续冒险，攒够糖果再来挑战！';
    parts(up_peiyang).ctrl.helps.setPage(count > 0);
    parts(up_levelup).ctrl.helps.setPage(!count);
  }

  private playResult(won: boolean): void {
    const { title_win, title_lose, party, end, list_item, trans } = this.ui;
    AudioMgr.inst.stopBgm();
    title_lose.url = UrlConst.BigPic_战斗失败;
    if (!won) return;
    AudioMgr.inst.playSound(UrlConst.Audio_战斗胜利);
    // Kept transparent while `end` plays. Its handler then sets the victory picture and starts the
    // animations of the title and the reward cells.
    list_item.alpha = party.alpha = 0;
    end.setPlaySettings(0, -1, 1, -1, Handler.create(this, () => {
      end.visible = false;
      title_win.url = UrlConst.BigPic_战斗胜利;
      trans.win.play();
      party.play({ title: title_win, cells: list_item.children });
    }));
  }

  private showSeason({ score, rank, scoreWon, placesWon }: SeasonResult): void {
    const { ui } = this;
    ui.playerIcon.RefreshByNetPlayer(data().playerData.info.Player);
    // Both copies of the texts are filled, so the values are right whichever of the two season
    // blocks `draw` makes visible.
    for (const text of [ui.score, ui.score2]) text.setVars({ current: score, point: scoreWon });
    for (const text of [ui.ranknum, ui.ranknum2]) text.setVars({ current: rank, rank: placesWon });
  }

  private showGym({ row, before, after, prestige }: GymResult): void {
    const { gymIcon, gymName, gymScore, gymLevel, gymExp, gymLevel1, gymExp1 } = this.ui;
    // Gym types count from 1 and controller pages from 0, so type 3 uses page 2.
    parts(gymIcon).ctrl.type.setPage(row.Type - 1);
    gymName.text = row.GymName;
    gymScore.setVars({ exp: prestige });
    // Without progress data the gym counts as being at the highest level: the bar is full at 100
    // of 100 and the picture for it is loaded.
    const show = (gym: GymInfo, level: typeof gymLevel, exp: typeof gymExp) => {
      const { ctrl, progress, loader } = parts(exp), at = getLevelProgress(gym, row.Type);
      level.setVars({ level: gym.Level });
      ctrl.max.setPage(!at);
      if (!at) loader.url = UrlConst.BigPic_最高等级;
      progress.max = at?.max ?? 100;
      progress.value = at?.value ?? 100;
    };
    show(after, gymLevel, gymExp);
    show(before, gymLevel1, gymExp1);
  }

  private showOffer({ IsBuy, HadNum, Num }: PkgInfo): void {
    // Once bought, the button disappears and the text uses `Num`; before that it uses `HadNum`.
    const { btn_act, txt_yiyuan, ctrl } = this.ui, isBought = IsBuy === 1;
    ctrl.hasYiYuanGou.setPage(1);
    btn_act.visible = !isBought;
    txt_yiyuan.text = isBought ? clientFormat('1元购水晶', Num) : clientFormat('累计水晶', HadNum);
  }

  private showSeconds(): void {
    this.ui.confirm.title = `${ConfigHelper.getClientTip('确定')} (${this.countDown})`;
  }
  private tick(): void {
    // Checked before counting down. From 5, the first tick shows 5 and leaves 4, the fifth shows 1
    // and leaves 0, and the sixth confirms.
    if (this.countDown <= 0) return this.confirm();
    this.showSeconds();
    this.countDown--;
  }

  /** Confirms, then calls `go` instead of returning to where the battle began. During a guide `go` is ignored: the guide leads the player. */
  private confirmAndRun(go: () => void): void {
    // Stored before `confirm`, so it is already in place when the callback runs.
    if (!guide.isGuiding()) QuickPage.inst.setExitBattleFirstHandler(Handler.create(null, go));
    this.confirm();
  }

  private confirm(): void {
    // Both are read first: the field is cleared below, and the callback could change the data from
    // which `gym` is computed.
    const { callback, gym } = this;
    // Stops `tick`, which would otherwise confirm again.
    clearTimers(this);
    if (this.items.length) UIMgr.getInstance().PlayUIRewardListItemFly(this.ui.list_item);
    this.callback = null;
    if (callback) callSafely('settlement', callback, null, []);
    closeUIInstance(this);
    // The large pictures are released only after the window that shows them has been closed.
    for (const picture of RESULT_PICTURES) ResMgr.getInstance().clearBigTexture(picture);
    // A guide decides itself where the player goes, so a stored target is dropped. Otherwise a gym
    // that rose from level 2 to 3 opens the level-up window with 3 as the new and 2 as the old
    // level.
    if (guide.isGuiding()) QuickPage.inst.setExitBattleFirstHandler(null);
    else if (gym && gym.before.Level < gym.after.Level) openWindow('UI_通用_升级奖励', GYM_LEVEL_UP, gym.after.Level, gym.before.Level);
  }

  override onDestroy(): void {
    // If the window is destroyed without being confirmed, the callback is dropped, not called.
    this.callback = null;
    if (this.battleType === BattleType.主线BOSS战斗) ListenerMgr.inst.event(GameEventType.CHECK_GUIDE_EXECUTE);
  }
}
