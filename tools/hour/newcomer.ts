import { GetTaskTable } from '../../src/config/index.ts';
import type { Game } from '../../test/play.ts';
import type { Driver } from './driver.ts';
import {
  BUSY_WINDOWS, CLOSE_BUTTONS, TASK_DONE_STATUS, GIFT_BUTTONS, LEVEL_UP_BUTTONS, SINGLE_PET_TASK, QUICK_FIGHT_LINK, IGNORED_WINDOWS, IN_TURN_WINDOWS, MAX_QUICK_FIGHTS, RAISE_PETS_BUTTON, READY_TITLE, type ScreenState, type ScreenPoint, BUTTONS_BY_WINDOW,
} from './screen-state.ts';

const SECOND_MS = 1000, MINUTE_MS = 60 * SECOND_MS;
/** Time spent catching before the newcomer goes back to the road. */
const CATCH_VISIT_MS = MINUTE_MS;
/** Time between two taps on the road's chest, whose candy makes the pets strong enough for the next boss. */
const CHEST_INTERVAL_MS = 5 * MINUTE_MS;

const getTaskName = ({ task: [id] }: ScreenState) => GetTaskTable().Get(id)?.Name ?? '';
const isTaskDone = ({ task: [, state] }: ScreenState) => state === TASK_DONE_STATUS;

/** A scripted player who follows only the guide, its pointing hands, the notices and the task box. */
export class Newcomer {
  private readonly game: Game;
  /** Windows that have been open before. */
  private readonly seenWindows = new Set<string>();
  /** Whether the pets have to be raised, after a defeat. */
  private needsRaising = false;
  /** Starts at 1, because the guide has the player use the first quick fight. */
  private quickFightCount = 1;
  private catchEndTime = 0;
  private lastChestTime = 0;
  /** `giftTurn` and `eventTurn` count up, so that each time another gift or event is pressed: some never disappear. */
  private giftTurn = 0;
  private eventTurn = 0;
  /** `guidedSpot`: where a guide has pointed last. `failedTries`: how often something was pressed without any progress of the task. */
  private guidedSpot: ScreenPoint | null = null;
  private failedTries = 0;
  private lastTaskState = '';
  /** `lastPressedTask` and `lastTaskPressTime`: the task for which the task box was last pressed, and when. */
  private lastPressedTask = '';
  private lastTaskPressTime = 0;

  constructor(private readonly driver: Driver) {
    this.game = driver.game;
  }

  /** Does the next thing that a newcomer would do. */
  async step(seen: ScreenState): Promise<void> {
    const top = seen.windows.filter((name) => !IGNORED_WINDOWS.test(name)).at(-1) ?? '';
    if (String(seen.task) !== this.lastTaskState) [this.lastTaskState, this.failedTries] = [String(seen.task), 0];
    if (this.driver.reportsTaps && top && !this.seenWindows.has(top)) {
      this.seenWindows.add(top);
      await this.driver.picture(top);
    }
    if (await this.followGuide(seen, top)) return;
    if (seen.scene === 'CatchRoomScene') return this.catchPets(isTaskDone(seen) || this.driver.now > (this.catchEndTime ||= this.driver.now + CATCH_VISIT_MS));
    this.catchEndTime = 0;
    if (!(await this.handleWindow(seen, top)) && !(await this.pressHint(seen))) await this.continueRoad(seen);
  }
  /** Waits while something loads or plays, and does what the guide says. Returns false if there is neither. */
  private async followGuide({ blocked, fights, choice, hole, words, windows }: ScreenState, top: string): Promise<boolean> {
    if (top === 'UI_战斗_玩法') await this.driver.fastForward();
    else if (blocked) {
      if (fights) this.driver.lastActionTime = this.driver.now;
    } else if (BUSY_WINDOWS.test(top)) return true;
    else if (choice) await this.driver.press('a creature', choice);
    else if (hole) {
      [this.guidedSpot, this.failedTries] = [hole, 0];
      await this.driver.press('what the guide points at', hole, words?.length);
    } else if (!windows.includes('UI_通用_引导遮罩')) return false;
    else if (words) await this.driver.press(words, this.driver.middle, words.length);
    return true;
  }
  /** Takes the gifts of the open window, does there what the current task demands, and closes it. Returns false if no window is open. */
  private async handleWindow(seen: ScreenState, top: string): Promise<boolean> {
    const lost = await this.game.probe('find', RAISE_PETS_BUTTON);
    if (lost) {
      this.driver.report('      lost a fight');
      this.needsRaising = true;
      await this.driver.press(RAISE_PETS_BUTTON, lost);
      return true;
    }
    if (this.needsRaising && (await this.raisePets(top))) return true;
    const gift = !top || top === 'UI_通用_滚动获得物品' ? null : await this.findGift(top);
    if (gift) await this.driver.press('a gift', gift);
    else if (top && !isTaskDone(seen) && this.failedTries < 6 && (await this.useWindow(top, getTaskName(seen)))) return true;
    else if (top === 'UI_背包_精灵进化特效' && !(await this.game.probe('find', `${top}/text_go`))) this.driver.lastActionTime = this.driver.now;
    else if (top) await this.leave(top);
    return !!top;
  }
  private async useWindow(top: string, task: string): Promise<boolean> {
    const buttons = top === 'UI_背包_精灵' && !task.startsWith(SINGLE_PET_TASK) ? [] : (BUTTONS_BY_WINDOW[top] ?? []);
    for (const button of IN_TURN_WINDOWS.has(top) ? buttons.slice(this.failedTries % 2) : buttons) {
      const at = await this.game.probe('find', `${top}/${button}`);
      if (!at) continue;
      this.failedTries++;
      await this.driver.press(`${top}/${button}`, at);
      return true;
    }
    return false;
  }
  /** Presses an event, what a hand points at, or the reward of a finished task. Returns false if there is none. */
  private async pressHint(seen: ScreenState): Promise<boolean> {
    // The open strip of chat and events has to be folded, because it covers what is below it.
    const events = isTaskDone(seen) ? [] : (await this.game.probe('taps')).filter(({ name }) => name.endsWith('/list_item/')), fold = await this.game.probe('find', 'com_chat/btn_fold');
    // Events take turns, because some only offer something and never disappear.
    const event = events[this.eventTurn++ % (events.length + 1)];
    if (event) await this.driver.press('an event', event);
    else if (fold) await this.driver.press('the open strip', fold);
    else if (seen.hand) await this.driver.press('a hand', seen.hand);
    else if (seen.finish) {
      this.guidedSpot = null;
      await this.driver.press(`finished: ${getTaskName(seen)}`, seen.finish);
    } else return false;
    return true;
  }
  private async continueRoad(seen: ScreenState): Promise<void> {
    const { scene } = seen;
    if (this.guidedSpot && !isTaskDone(seen) && this.failedTries < 3 && scene !== 'BattleScene') {
      this.failedTries++;
      return this.driver.press('once more', this.guidedSpot);
    }
    if (scene !== 'BattleScene') return this.leave('');
    for (const button of GIFT_BUTTONS) {
      const at = (await this.game.probe('text', `${button}/title`)) === READY_TITLE && (await this.game.probe('find', button));
      if (at) return this.driver.press(`${READY_TITLE}: ${button}`, at);
    }
    const chest = this.driver.now - this.lastChestTime > CHEST_INTERVAL_MS && (await this.game.probe('find', 'btn_treasureBox'));
    if (chest) {
      this.lastChestTime = this.driver.now;
      return this.driver.press('the chest', chest);
    }
    const question = `${seen.task} ${!!seen.boss}`;
    if (seen.go && (question !== this.lastPressedTask || this.driver.now - this.lastTaskPressTime > 2 * MINUTE_MS)) {
      [this.lastPressedTask, this.lastTaskPressTime] = [question, this.driver.now];
      return this.driver.press(`the task: ${getTaskName(seen)}, ${seen.task[2]} so far`, seen.go);
    }
    // The task takes time. Meanwhile the golden button above the road leads on.
    if (seen.boss) return this.driver.press('the golden button', seen.boss);
    return this.driver.fastForward();
  }
  /** Returns where the window has a gift to take. */
  private async findGift(top: string): Promise<ScreenPoint | null> {
    if (!(await this.game.probe('find', `${top}/ready`))) return this.game.probe('find', '领取');
    const gifts = (await this.game.probe('taps')).filter(({ name }) => name.endsWith(`${top}/list/`));
    return gifts[this.giftTurn++ % gifts.length] ?? null;
  }
  /** After a defeat: takes the next step to stronger pets, which depends on the open window. Returns false if there is none. */
  private async raisePets(top: string): Promise<boolean> {
    const { driver } = this;
    if (top === 'UI_通用_获取途径') return this.getCandy();
    if (top === 'UI_战斗_快速战斗') await this.startQuickFight(top);
    else if (top === 'UI_背包_精灵') return this.raisePet(top);
    else if (top === 'UI_背包_主界面') return this.chooseWeakest();
    else if (top === 'UI_背包_精灵升星') await driver.press('another star', (await this.game.probe('find', `${top}/btn_starUp`)) ?? driver.middle);
    else if (!top) await driver.press('the bag', (await this.game.probe('find', 'btn_tobag')) ?? driver.middle);
    else return false;
    return true;
  }
  private async getCandy(): Promise<boolean> {
    const way = this.quickFightCount < MAX_QUICK_FIGHTS && (await this.game.probe('find', QUICK_FIGHT_LINK));
    this.needsRaising = !!way;
    if (!way) return false;
    // The link is at the end of the row.
    await this.driver.press(QUICK_FIGHT_LINK, { x: this.driver.screen.width * 0.8, y: way.y });
    await this.game.page.waitForTimeout(SECOND_MS);
    // Quick fights may still be locked.
    this.needsRaising = (await this.game.probe('windows')).includes('UI_战斗_快速战斗');
    return true;
  }
  private async startQuickFight(top: string): Promise<void> {
    this.quickFightCount++;
    await this.driver.press('a quick fight', (await this.game.probe('find', 'btn_fight')) ?? this.driver.middle);
    await this.game.page.waitForTimeout(SECOND_MS);
    await this.leave((await this.game.probe('windows')).filter((name) => !IGNORED_WINDOWS.test(name)).at(-1) ?? '');
    await this.leave(top);
  }
  private async raisePet(top: string): Promise<boolean> {
    for (const button of LEVEL_UP_BUTTONS) {
      const at = await this.game.probe('find', `${top}/${button}`);
      if (!at) continue;
      await this.driver.press(button, at);
      await this.game.page.waitForTimeout(SECOND_MS);
      if (!/精灵升星|获取途径/.test(String((await this.game.probe('windows')).at(-1)))) await this.leave(top);
      return true;
    }
    // `btn_go` leads to an awakening, so the weakest pet of the team is at its limit. Right after a new star, the window shows no button at all for a moment.
    this.needsRaising = !(await this.game.probe('find', `${top}/com_level/btn_go`));
    return false;
  }
  private async chooseWeakest(): Promise<boolean> {
    const index = await this.game.page.evaluate<number>('probe.state().bagData.getWeakestPetIndex()');
    const row = (await this.game.probe('taps')).filter(({ name }) => name.endsWith('list_pets/list_pets/'))[index];
    if (row) await this.driver.press('the weakest', row);
    return !!row;
  }
  private async catchPets(isEnough: boolean): Promise<void> {
    for (const button of ['太好了', '去捉吧', 'UI_捕捉_超越来袭玩法介绍/frame/closeButton', ...(isEnough ? ['btn_leave'] : [])]) {
      const at = await this.game.probe('find', button);
      if (!at) continue;
      this.guidedSpot = null;
      return this.driver.press(button, at);
    }
    const at = await this.game.probe('nearestPet');
    if (at) await this.driver.press('a wild one', at);
  }
  async leave(window: string): Promise<void> {
    for (const button of window ? CLOSE_BUTTONS : []) {
      const at = await this.game.probe('find', `${window}/${button}`);
      if (at) {
        if (button === 'btn_return') this.guidedSpot = null;
        return this.driver.press(`${window}/${button}`, at);
      }
    }
    // Windows without a button close by a tap anywhere.
    const road = this.driver.lastAction.startsWith('the road') ? null : await this.game.probe('find', 'btn_tofight');
    await this.driver.press(`${road ? 'the road' : 'the middle'}, from ${window}`, road ?? this.driver.middle);
  }
}
