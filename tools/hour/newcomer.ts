import { GetTaskTable } from '../../src/config/index.ts';
import type { Game } from '../../test/play.ts';
import type { Hand } from './hand.ts';
import {
  BUSY, CLOSERS, DONE, GIFTS, LEVELS, LEVELS_ONE, MORE_CANDY, NO_WINDOW, ORDERED, QUICK_FIGHTS, RAISE, READY, type Seen, type Spot, USES,
} from './sight.ts';

const SECOND = 1000, MINUTE = 60 * SECOND;
/** Time spent catching before the newcomer goes back to the road. */
const VISIT = MINUTE;

const nameOf = ({ task: [id] }: Seen) => GetTaskTable().Get(id)?.Name ?? '';
const isDone = ({ task: [, state] }: Seen) => state === DONE;

/** A scripted player who follows only the guide, its pointing hands, the notices and the task box. */
export class Newcomer {
  private readonly game: Game;
  /** Windows that have been open before. */
  private readonly seen = new Set<string>();
  /** Whether the pets have to be raised, after a defeat. */
  private raises = false;
  private quickFights = 1;
  private catchesTill = 0;
  /** Counters of gifts (`taken`) and events (`looked`), which take turns: some only offer something and never disappear. */
  private taken = 0;
  private looked = 0;
  /** `place`: where a guide has pointed last. `tries`: how often something was pressed without any progress of the task. */
  private place: Spot | null = null;
  private tries = 0;
  private reached = '';
  /** `asked` and `askedAt`: the task for which the task box was last pressed, and when. */
  private asked = '';
  private askedAt = 0;

  constructor(private readonly hand: Hand) {
    this.game = hand.game;
  }

  /** Does the next thing that a newcomer would do. */
  async step(seen: Seen): Promise<void> {
    const top = seen.windows.filter((name) => !NO_WINDOW.test(name)).at(-1) ?? '';
    if (String(seen.task) !== this.reached) [this.reached, this.tries] = [String(seen.task), 0];
    if (this.hand.tellsTaps && top && !this.seen.has(top)) {
      this.seen.add(top);
      await this.hand.picture(top);
    }
    if (await this.isLed(seen, top)) return;
    if (seen.scene === 'CatchRoomScene') return this.catchSome(isDone(seen) || this.hand.now > (this.catchesTill ||= this.hand.now + VISIT));
    this.catchesTill = 0;
    if (!(await this.isInWindow(seen, top)) && !(await this.isCalled(seen))) await this.goOn(seen);
  }
  /** Waits while something loads or plays, and does what the guide says. Returns false if there is neither. */
  private async isLed({ blocked, fights, choice, hole, words, windows }: Seen, top: string): Promise<boolean> {
    if (top === 'UI_战斗_玩法') await this.hand.watch();
    else if (blocked) {
      if (fights) this.hand.acted = this.hand.now;
    } else if (BUSY.test(top)) return true;
    else if (choice) await this.hand.press('a creature', choice);
    else if (hole) {
      [this.place, this.tries] = [hole, 0];
      await this.hand.press('what the guide points at', hole, words?.length);
    } else if (!windows.includes('UI_通用_引导遮罩')) return false;
    else if (words) await this.hand.press(words, this.hand.middle, words.length);
    return true;
  }
  /** Takes the gifts of the open window, does what the task has led there for, and leaves it. Returns false if no window is open. */
  private async isInWindow(seen: Seen, top: string): Promise<boolean> {
    const lost = await this.game.ask('find', RAISE);
    if (lost) {
      this.hand.tell('      lost a fight');
      this.raises = true;
      await this.hand.press(RAISE, lost);
      return true;
    }
    if (this.raises && (await this.raise(top))) return true;
    const gift = !top || top === 'UI_通用_滚动获得物品' ? null : await this.giftIn(top);
    if (gift) await this.hand.press('a gift', gift);
    else if (top && !isDone(seen) && this.tries < 6 && (await this.use(top, nameOf(seen)))) return true;
    else if (top === 'UI_背包_精灵进化特效' && !(await this.game.ask('find', `${top}/text_go`))) this.hand.acted = this.hand.now;
    else if (top) await this.leave(top);
    return !!top;
  }
  private async use(top: string, task: string): Promise<boolean> {
    const buttons = top === 'UI_背包_精灵' && !task.startsWith(LEVELS_ONE) ? [] : (USES[top] ?? []);
    for (const button of ORDERED.has(top) ? buttons.slice(this.tries % 2) : buttons) {
      const at = await this.game.ask('find', `${top}/${button}`);
      if (!at) continue;
      this.tries++;
      await this.hand.press(`${top}/${button}`, at);
      return true;
    }
    return false;
  }
  /** Presses an event, what a hand points at, or the reward of a finished task. Returns false if there is none. */
  private async isCalled(seen: Seen): Promise<boolean> {
    // The open strip of chat and events has to be folded, because it covers what is below it.
    const events = isDone(seen) ? [] : (await this.game.ask('taps')).filter(({ name }) => name.endsWith('/list_item/')), fold = await this.game.ask('find', 'com_chat/btn_fold');
    // Events take turns, because some only offer something and never disappear.
    const event = events[this.looked++ % (events.length + 1)];
    if (event) await this.hand.press('an event', event);
    else if (fold) await this.hand.press('the open strip', fold);
    else if (seen.hand) await this.hand.press('a hand', seen.hand);
    else if (seen.finish) {
      this.place = null;
      await this.hand.press(`finished: ${nameOf(seen)}`, seen.finish);
    } else return false;
    return true;
  }
  private async goOn(seen: Seen): Promise<void> {
    const { scene } = seen;
    if (this.place && !isDone(seen) && this.tries < 3 && scene !== 'BattleScene') {
      this.tries++;
      return this.hand.press('once more', this.place);
    }
    if (scene !== 'BattleScene') return this.leave('');
    for (const button of GIFTS) {
      const at = (await this.game.ask('text', `${button}/title`)) === READY && (await this.game.ask('find', button));
      if (at) return this.hand.press(`${READY}: ${button}`, at);
    }
    const question = `${seen.task} ${!!seen.boss}`;
    if (seen.go && (question !== this.asked || this.hand.now - this.askedAt > 2 * MINUTE)) {
      [this.asked, this.askedAt] = [question, this.hand.now];
      return this.hand.press(`the task: ${nameOf(seen)}, ${seen.task[2]} so far`, seen.go);
    }
    // The task takes time. Meanwhile the golden button above the road leads on.
    if (seen.boss) return this.hand.press('the golden button', seen.boss);
    return this.hand.watch();
  }
  /** Returns where the window has a gift to take. */
  private async giftIn(top: string): Promise<Spot | null> {
    if (!(await this.game.ask('find', `${top}/ready`))) return this.game.ask('find', '领取');
    const gifts = (await this.game.ask('taps')).filter(({ name }) => name.endsWith(`${top}/list/`));
    return gifts[this.taken++ % gifts.length] ?? null;
  }
  /** After a defeat: takes the next step to stronger pets, which depends on the open window. Returns false if there is none. */
  private async raise(top: string): Promise<boolean> {
    const { hand } = this;
    if (top === 'UI_通用_获取途径') return this.getCandy();
    if (top === 'UI_战斗_快速战斗') await this.fightQuickly(top);
    else if (top === 'UI_背包_精灵') return this.raiseOne(top);
    else if (top === 'UI_背包_主界面') return this.chooseWeakest();
    else if (top === 'UI_背包_精灵升星') await hand.press('another star', (await this.game.ask('find', `${top}/btn_starUp`)) ?? hand.middle);
    else if (!top) await hand.press('the bag', (await this.game.ask('find', 'btn_tobag')) ?? hand.middle);
    else return false;
    return true;
  }
  private async getCandy(): Promise<boolean> {
    const way = this.quickFights < QUICK_FIGHTS && (await this.game.ask('find', MORE_CANDY));
    this.raises = !!way;
    if (!way) return false;
    // Counted even if it fails, because quick fights may still be locked.
    this.quickFights++;
    // The link is at the end of the row.
    await this.hand.press(MORE_CANDY, { x: this.hand.screen.width * 0.8, y: way.y });
    return true;
  }
  private async fightQuickly(top: string): Promise<void> {
    await this.hand.press('a quick fight', (await this.game.ask('find', 'btn_fight')) ?? this.hand.middle);
    await this.game.page.waitForTimeout(SECOND);
    await this.leave((await this.game.ask('windows')).filter((name) => !NO_WINDOW.test(name)).at(-1) ?? '');
    await this.leave(top);
  }
  private async raiseOne(top: string): Promise<boolean> {
    for (const button of LEVELS) {
      const at = await this.game.ask('find', `${top}/${button}`);
      if (!at) continue;
      await this.hand.press(button, at);
      await this.game.page.waitForTimeout(SECOND);
      if (!/精灵升星|获取途径/.test(String((await this.game.ask('windows')).at(-1)))) await this.leave(top);
      return true;
    }
    return false;
  }
  private async chooseWeakest(): Promise<boolean> {
    const index = await this.game.page.evaluate<number>('probe.state().bagData.getWeakestPetIndex()');
    const row = (await this.game.ask('taps')).filter(({ name }) => name.endsWith('list_pets/list_pets/'))[index];
    if (row) await this.hand.press('the weakest', row);
    return !!row;
  }
  private async catchSome(isEnough: boolean): Promise<void> {
    for (const button of ['太好了', '去捉吧', 'UI_捕捉_超越来袭玩法介绍/frame/closeButton', ...(isEnough ? ['btn_leave'] : [])]) {
      const at = await this.game.ask('find', button);
      if (!at) continue;
      this.place = null;
      return this.hand.press(button, at);
    }
    const at = await this.game.ask('wild');
    if (at) await this.hand.press('a wild one', at);
  }
  async leave(window: string): Promise<void> {
    for (const button of window ? CLOSERS : []) {
      const at = await this.game.ask('find', `${window}/${button}`);
      if (at) {
        if (button === 'btn_return') this.place = null;
        return this.hand.press(`${window}/${button}`, at);
      }
    }
    // Windows without a button close by a tap anywhere.
    const road = this.hand.last.startsWith('the road') ? null : await this.game.ask('find', 'btn_tofight');
    await this.hand.press(`${road ? 'the road' : 'the middle'}, from ${window}`, road ?? this.hand.middle);
  }
}
