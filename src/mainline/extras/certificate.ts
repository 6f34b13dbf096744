/*
 * Shows the trainer's certificates with their exams, gifts and income bonuses, and celebrates a
 * new one. Two sources meet in the main window: task data gives the exams and the current level,
 * while the activity response gives one gift row per certificate. Selecting a level combines both.
 * After a claim the window runs `onShow` again, which loads fresh rows and may claim the next
 * finished gift by itself.
 */
import { type BackActCommItem, C2S_TaskReward, S2C_TaskReward, type Task } from '@proto';
import { TaskType } from '@/config/enums.ts';
import { clientFormat } from '@/config/queries/formats.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { getItemInfo, getItemNameById } from '@/config/queries/items.ts';
import { GetTaskTable, type TaskConfig } from '@/config/tables/index.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { ActBackType, TaskStatus } from '@/data/index.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask } from '@/net/ask.ts';
import { parts, UIButton } from '@/platform/ui/index.ts';
import { WindowEffects } from '@/ui/figures/window-effects.ts';
import { requestActivity, claimGift } from '@/ui/activities.ts';
import { openWindow, UIMgr, Win } from '@/ui/index.ts';
import { getExams } from '../exams.ts';

const ACTIVITY_TYPE = ActBackType.Act_Back_Type_训练师证;
const PET_ITEM_TYPE = 1;
/**
 * Signs for levels 10 to 15 in this order: level 12 reads index 2, '铂'. Higher levels have no
 * sign, so callers must expect undefined.
 */
const HIGH_LEVEL_SIGNS = ['十', '黄', '铂', '钻', '星', '王'];

/** Character that stands for a certificate's level: a digit up to 9, then one of `HIGH_LEVEL_SIGNS`. */
export const getCertificateSign = (level: number): string | undefined => (level < 10 ? String(level) : HIGH_LEVEL_SIGNS[level - 10]);

/** Returns the permanent income bonuses of a certificate, one per line. */
export function getIncomeBonusText({ Param1, Param2 }: Pick<BackActCommItem, 'Param1' | 'Param2'>): string {
  // Item ids stand at even positions, each followed by its percentage: '1|5|2|8' means 5% for item
  // 1 and 8% for item 2.
  const pairs = Param2 ? Param2.split('|').map(Number) : [];
  // Reads at most two pairs and skips an id without a percentage, as in '1|5|2'.
  const lines = [0, 2].filter((at) => pairs.length > at + 1).map((at) => {
    const [item, percent] = [pairs[at]!, pairs[at + 1]!];
    // With two pairs, one of zero percent gives no line. A lone pair is kept even at zero.
    return percent > 0 || pairs.length === 2 ? clientFormat('挂机产量提升', getItemNameById(item) ?? '', percent) : '';
  });
  if (Param1 > 0) lines.push(clientFormat('挂机掉落产量提升', Param1));
  // Drops the empty strings of skipped pairs, which would otherwise leave blank lines.
  return lines.filter(Boolean).join('\n');
}

export class VT_战斗_星级特权 extends UIButton {
  private readonly ui = parts(this, '战斗/listitem_星级特权');

  /**
   * `state` is used directly as the controller page; `showPrivileges` passes the gift's
   * `Progress`.
   */
  init(star: number, text: string, state: number): void {
    this.ui.txt_star.setVars({ s: star });
    this.title = text;
    this.ui.ctrl.state.setPage(state);
  }
}

/** The trainer's certificates. Each has its exams and brings a gift and more idle income. */
export class UI_战斗_训练师证_主界面 extends Win('战斗/战斗_训练师证_主界面') {
  override configRes = ['task'];
  private exams: Task[] = [];
  /**
   * 0 while the player has no exams. All certificates are then greyed and `show` selects none.
   */
  private currentLevel = 0;
  /**
   * Indexed by level minus one, so the server's order must match the levels.
   */
  private rows: BackActCommItem[] = [];
  private selectedLevel = 0;

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.loader_bg.icon = UrlConst.BigPic_训练师证底;
    ui.loader_bg2.icon = UrlConst.BigPic_训练师证底2;
    ui.loader_bg3.icon = UrlConst.BigPic_训练师证底3;
    ui.loader_title.icon = UrlConst.BigPic_训练师证文字;
    ui.loader_title2.icon = UrlConst.BigPic_初级考核文字;
    parts(ui.com_reward).loader_bg.icon = UrlConst.BigPic_训练师证标题;
    ui.loader_star.icon = UrlConst.BigPic_训练师证星星;
  }

  /**
   * Also serves as a reload after each successful claim. `refreshExams` comes before the request
   * because `show` needs `currentLevel`.
   */
  override onShow(): void {
    this.follow(this.refreshExams);
    requestActivity(this, ACTIVITY_TYPE, ({ Items }) => this.show(Items));
  }

  private show(rows: BackActCommItem[]): void {
    // The number of certificates is the `Sub_type` of the last exam in the table, so the table has
    // to end with the highest level.
    const { list_cert } = this.ui, levels = GetTaskTable().Get_type(TaskType.训练师)?.at(-1)?.Sub_type ?? 0;
    this.rows = rows;
    this.showPrivileges();
    list_cert.fill(Array.from({ length: levels }, (_, i) => i + 1), (button, level) => {
      // The first pet among the gift's items becomes the picture. Without one the icon is emptied.
      const pet = this.rows[level - 1]?.Items.find(({ ItemId }) => getItemInfo(ItemId)?.Type === PET_ITEM_TYPE);
      button.icon = UrlConst.BigPic_训练师证数字.replace('{0}', String(level));
      parts(button).pet.icon = pet ? getIconUrlById(pet.ItemId) : '';
      button.grayed = level > this.currentLevel;
      button.setClick(() => this.select(level));
    });
    // Level 0 or a level beyond the table has no button to select, and no gift is claimed
    // automatically either.
    if (!this.currentLevel || this.currentLevel > levels) return;
    list_cert.selectedIndex = this.currentLevel - 1;
    list_cert.scrollToView(this.currentLevel - 1);
    this.select(this.currentLevel);
    this.claimReadyGift();
  }
  private showPrivileges(): void {
    const { list_desc } = parts(this.ui.com_reward);
    list_desc.fill(this.rows, (row, gift) => row.init(gift.Condition, getIncomeBonusText(gift), gift.Progress));
    if (!this.rows.length || !this.currentLevel) return;
    // The response may hold fewer rows than the current level: level 5 with 3 rows selects index
    // 2.
    const at = Math.min(this.currentLevel, this.rows.length) - 1;
    list_desc.scrollToView(at);
    list_desc.selectedIndex = at;
  }

  /** `Idx` of the gifts that this window has tried to claim by itself because their certificate is finished. It tries each gift only once. */
  private readonly autoClaimedGifts = new Set<number>();
  /**
   * Takes one gift at a time. A successful claim reloads the rows through `onShow`, which leads
   * back here for the next one.
   */
  private claimReadyGift(): void {
    const row = this.rows.find(({ Idx, Isget, Progress }) => !Isget && Progress === 1 && !this.autoClaimedGifts.has(Idx));
    if (!row) return;
    // Noted before the request, so that a refused claim isn't repeated at every reload. The player
    // can still claim the gift with a tap.
    this.autoClaimedGifts.add(row.Idx);
    // `Idx` starts at 0 and levels at 1, so gift 0 celebrates level 1. The empty handler keeps a
    // failure of this automatic attempt silent, while a tap passes no handler and shows the
    // reason.
    this.claim(row, row.Idx + 1, () => {});
  }
  private claim({ Idx }: BackActCommItem, earned: number, fail?: (code: number) => void): void {
    claimGift(this, ACTIVITY_TYPE, Idx, (items) => {
      UIMgr.getInstance().showRewardItemsPopup(items, () => openWindow('UI_特效_获得证书', earned));
      // Reloads at once, without waiting until the reward popup is closed.
      this.onShow();
    }, fail && { fail });
  }

  private select(level: number): void {
    this.selectedLevel = level;
    const { ui } = this, rows = (GetTaskTable().Get_type(TaskType.训练师) ?? []).filter((row) => row.Sub_type === level);
    // A level without exams leaves the previous details on screen.
    if (!rows.length) return;
    this.showExams(rows);
    // There are three background pictures, which alternate from one certificate to the next.
    [ui.loader_bg, ui.loader_bg2, ui.loader_bg3].forEach((paper, i, all) => (paper.visible = i === (level - 1) % all.length));
    const { txt_star, list_reward } = parts(ui.com_reward), gift = this.rows[level - 1];
    const star = getCertificateSign(level);
    if (star) txt_star.text = star;
    ui.loader_cert.icon = UrlConst.BigPic_训练师证数字大.replace('{0}', String(level));
    list_reward.fill(gift?.Items ?? [], (cell, item) => {
      // A gift can be claimed if it isn't taken and its progress is 1. `gift!` holds in this
      // callback because without a gift the list has no cells.
      const waits = !gift!.Isget && gift!.Progress === 1;
      cell.Init(item);
      cell.showCanGet(waits);
      cell.ShowInfo(!gift!.Isget && !gift!.Progress);
      parts(cell).ctrl.isGet.setPage(gift!.Isget);
      // Passing null instead of a handler leaves nothing to claim on a tap.
      cell.setClick(waits ? () => this.claim(gift!, level) : null);
    });
  }
  private showExams(rows: readonly TaskConfig[]): void {
    this.ui.list_task.fill(rows, (row, exam) => {
      const { ctrl, item, progress, btn_get, btn_go } = parts(row), isAhead = exam.Sub_type > this.currentLevel;
      ctrl.lock.setPage(isAhead);
      ctrl.counts.setPage(isAhead || exam.Completeid !== TaskConditionType.地图章节);
      const task = this.exams.find(({ Id }) => Id === exam.Id);
      row.title = exam.Target;
      // Locked exams and those missing from the player's tasks show only their title and pages;
      // reward, progress and buttons aren't set.
      if (isAhead || !task) return;
      // Shifts the status so that an unfinished task gets page 0.
      ctrl.state.setPage(task.Status - TaskStatus.未完成);
      item.initByIdNum(exam.Finishreward[0]!, exam.Finishrewnum[0] ?? 0);
      // Progress is capped at the goal: 12 of 10 reads 10 of 10.
      progress.setVars({ cur: Math.min(task.Param[0] ?? 0, exam.Completepar[0] ?? 0), max: exam.Completepar[0] ?? 0 });
      btn_get.setClick(() => this.claimExam(exam));
      btn_go.setClick(() => {
        // The window stays open if the automatic task couldn't start.
        if (UIMgr.getInstance().StartAutoTask(exam.Id)) this.closeWin();
      });
    });
  }
  private refreshExams(): void {
    ({ exams: this.exams, certificate: this.currentLevel } = getExams());
    // The exams of the next certificate may arrive after its level has been shown as locked.
    this.ui.list_cert.refresh();
    // Redraws the details because exam states may have changed. Before the first selection the
    // level is 0 and there is nothing to redraw.
    if (this.selectedLevel) this.select(this.selectedLevel);
  }
  private claimExam({ Id }: TaskConfig): void {
    ask(this, C2S_TaskReward.create({ Id }), S2C_TaskReward, ({ AwardList }) => {
      // The popup may outlive this window, so the reload runs only while the view exists.
      UIMgr.getInstance().showRewardItemsPopup(AwardList, () => this.view && this.onShow());
    });
  }
}

/** Celebrates a new certificate. A tap closes the window. */
export class UI_特效_获得证书 extends Win('战斗/特效_获得证书') {
  override defaultSize = false;
  private effects: WindowEffects | null = null;

  override onAwake(): void {
    const { moveClip } = this.ui;
    this.fitScreen();
    moveClip.setPlaySettings(0, -1, 1, -1);
    moveClip.playing = true;
    this.view!.onClick(this, this.closeWin);
  }
  override onShow(level: number): void {
    const { loader_cert, party, title, effect } = this.ui;
    loader_cert.icon = UrlConst.BigPic_训练师证数字大.replace('{0}', String(level));
    this.effects = new WindowEffects(effect);
    void this.effects.play('UI_xunlianshi_tx');
    party.play({ title, rarity: 4 });
  }
  override onDestroy(): void {
    // The window can be destroyed before `onShow` has created the effects.
    this.effects?.clear();
  }
}
