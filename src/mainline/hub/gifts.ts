/*
 * Fills three gift buttons from the activity, level and exam data. `request` asks for the two
 * activity gifts, and `refresh` redraws the buttons from what `data()` holds by then, so it can be
 * called again after each change. The buttons for online time and passed levels share one column,
 * in which the lower moves up when the upper is hidden. The countdown runs on a timer that belongs
 * to the `GiftButtons` object, and `stop` clears it.
 */
import type { BackActCommItem } from '@proto';
import { clientFormat, timeFormatMinSec } from '@/config/queries/formats.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { isShiny } from '@/config/queries/items.ts';
import { getTaskInfo } from '@/config/queries/modes/modes.ts';
import { getMainLevel } from '@/config/queries/mainline.ts';
import { ActBackType, data, TaskStatus } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { clearTimers } from '@/platform/timer.ts';
import { type Parts, parts } from '@/platform/ui/index.ts';
import { countDown } from '@/ui/countdown.ts';
import { getExams } from '../exams.ts';

const READY_COLOR = '#9dff7a';
const tip = (key: string) => ConfigHelper.getClientTip(key);
type Ui = Parts<'战斗/战斗_主界面'>;
type GiftButton = Ui['btn_online'] | Ui['btn_pass'] | Ui['btn_cert'];

function showButtonText(button: GiftButton, text: string, isReady = false): void {
  const { title } = parts(button);
  title.text = text;
  title.color = isReady ? READY_COLOR : '#ffffff';
}
/**
 * Without an item, the button keeps the icon it has.
 */
function showItem(button: GiftButton, item: number | undefined): void {
  if (item) button.icon = getIconUrlById(item);
}

/** Buttons for gifts at the window's edges: for time online, for passed levels, and for the trainer's certificate. */
export class GiftButtons {
  /** Distance in pixels from one button to the next below it. */
  private readonly buttonDistance: number;
  /** The gift for time online whose countdown is shown. */
  private timedGift: BackActCommItem | null = null;

  constructor(private readonly ui: () => Ui) {
    // Must be measured before the first refresh, because `showOnlineGift` moves `btn_pass`.
    this.buttonDistance = ui().btn_pass.y - ui().btn_online.y;
  }
  private get activity() {
    return data().activity;
  }

  /** Requests the gifts that `refresh` shows. */
  request(): void {
    this.activity.getActDetailByType(ActBackType.Act_Back_Type_OnlineAward, null, true, false);
    this.activity.getActDetailByType(ActBackType.Act_Back_Type_通关奖励, null, false, false);
  }
  refresh(): void {
    this.showOnlineGift();
    this.showLevelGift();
    this.refershCertInfo();
  }

  /** Shows the next gift. The button is hidden when all gifts have been claimed. */
  private showOnlineGift(): void {
    const { activity } = this, { btn_online, btn_pass } = this.ui(), type = ActBackType.Act_Back_Type_OnlineAward, detail = activity.getDetail(type);
    // A gift whose `Progress` is at least 60 times its `Condition` comes first: with a `Condition`
    // of 5, that means from 300 up. If there is none, the activity data picks the next one.
    const next = detail && (detail.Items.find(({ Progress, Condition }) => Progress > 0 && Progress >= 60 * Condition) ?? activity.findNextOnlineReward(detail));
    btn_online.visible = !!next && !!activity.getActStateByType(type) && activity.checkActIsActiveState(type);
    // With buttons laid out at 100 and 180, the distance is 80: `btn_pass` stands at 180, or at
    // 100 while the online gift is hidden.
    btn_pass.y = btn_online.y + (btn_online.visible ? this.buttonDistance : 0);
    // For the same gift object the countdown must go on. Starting it again would add the full
    // `Progress` to the present time and push the end back at each refresh.
    if (!next || next === this.timedGift) return;
    // `Progress` is the time left when the server sent the gift.
    this.timedGift = next;
    showItem(btn_online, next.Items[0]?.ItemId);
    // Counts towards a fixed server time: at second 1000 with a `Progress` of 90, it ends at 1090.
    // When 0 is left, the text changes to the ready one in the ready colour.
    countDown(this, GameTimeMgr.getInstance().secondTime + next.Progress, (left) => showButtonText(btn_online, left ? timeFormatMinSec(left) : tip('可领取'), !left));
  }

  private showLevelGift(): void {
    const detail = this.activity.getDetail(ActBackType.Act_Back_Type_通关奖励);
    if (!detail || CopyrightMgr.getInstance().isCopyright) return;
    const { btn_pass } = this.ui(), { hangupData } = data(), frontier = hangupData.realCurBattleMaxLevelId, rows = detail.Items.toSorted((a, b) => a.Condition - b.Condition);
    const isReached = (row: BackActCommItem) => hangupData.hasPassed(row.Condition);
    // The first level gift in order that is either not reached or not claimed. When all are
    // claimed, the last one stays on the button as a picture, with the text that there is no
    // reward.
    const next = rows.find((row) => !isReached(row) || !row.Isget), shown = next ?? rows.at(-1);
    const item = shown?.Items[0];
    if (item) {
      showItem(btn_pass, item.ItemId);
      parts(btn_pass).num.text = String(item.ItemNum);
      parts(btn_pass).ctrl.shiny.setPage(isShiny(item.ItemId) ? 1 : 0);
    }
    btn_pass.visible = true;
    if (!next) return showButtonText(btn_pass, tip('暂无奖励'), true);
    // The furthest level may have no config row. Then the distance is counted from the highest
    // level the team can idle on.
    const here = getMainLevel(frontier) ?? getMainLevel(hangupData.getMaxHangupLevelId());
    const levelsLeft = (getMainLevel(next.Condition)?.Id ?? 0) - (here?.Id ?? 0);
    // The difference of the `Id` values is the number of levels left: 25 - 22 gives 3. A gift that
    // isn't reached shows at least 1, even if the difference is 0 or negative.
    showButtonText(btn_pass, isReached(next) ? tip('可领取') : clientFormat('再通_关', Math.max(1, levelsLeft)), isReached(next));
  }

  private refershCertInfo(): void {
    const { btn_cert } = this.ui();
    btn_cert.visible = !CopyrightMgr.getInstance().isCopyright;
    const { exams, certificate } = getExams();
    if (!btn_cert.visible || !certificate) return;
    const currentExams = exams.filter((task) => getTaskInfo(task.Id)!.Sub_type === certificate);
    // The mark at position i stands for the task at position i, and is set only once the task's
    // reward has been claimed. Marks beyond the last task keep their page.
    parts(btn_cert).list.children.forEach((mark, i) => currentExams[i] && parts(mark).ctrl.clear.setPage(currentExams[i].Status === TaskStatus.完成已领奖 ? 1 : 0));
    btn_cert.icon = UrlConst.BigPic_训练师证数字.replace('{0}', String(certificate));
    const isReady = exams.some((task) => task.Status === TaskStatus.完成未领奖);
    showButtonText(btn_cert, tip(isReady ? '可领取' : '训练师证'), isReady);
  }

  stop(): void {
    clearTimers(this);
  }
}
