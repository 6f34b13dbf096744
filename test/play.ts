import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type Browser, devices, type Page } from 'playwright-core';
import { createSeededRandom } from '../server/dice.ts';
import { type RunningServer, type ServerOptions, startServer } from '../server/start.ts';
import { openBrowser } from '../tools/browser.ts';
import { ROOT } from '../tools/content/step.ts';
import { serveSite } from '../tools/site.ts';
import type { probe } from '../src/startup/probe.ts';
import { makeOdd, UNKNOWN_ID } from './odd-server.ts';
import { SimulatedThumb } from './thumb.ts';

export type Probe = Omit<typeof probe, 'ui' | 'showComponent'>;

/**
 * Whether nobody watches. Pixels are drawn in software here, so tests and
 * benchmarks then draw a quarter of them, and only a few frames per second.
 */
const isUnattended = !!(process.env.VITEST || process.env.BLIND) && !process.env.PICTURES;
// Most players have phones, where the game places some windows differently.
const PAGE_OPTIONS = { viewport: { width: 640, height: 1136 }, deviceScaleFactor: isUnattended ? 0.5 : 1, userAgent: devices['Pixel 7'].userAgent };
const PHONE_OPTIONS = { ...PAGE_OPTIONS, viewport: { width: 360, height: 640 }, hasTouch: true, isMobile: true };

const NOTICE_BUTTON = 'notice/frame/closeButton';

/** Habits of other servers that the sample server has in this run, for example `ODD=late,twice`. See `odd-server.ts`. */
if (process.env.ODD) makeOdd(process.env.ODD.split(','), Number(process.env.SEED ?? 1));

/** Browser that the test files of one process share, because starting one takes seconds. It ends with the process. */
let sharedBrowser: Promise<Browser> | undefined;
async function getBrowser(): Promise<Browser> {
  if (!process.env.VITEST) return openBrowser();
  if (!(await sharedBrowser)?.isConnected()) sharedBrowser = openBrowser();
  return sharedBrowser!;
}

/**
 * A clock that can run faster than the real one. It starts at 8 in the morning,
 * so that tests don't reach midnight just because they run late in the day.
 */
class Clock {
  private realStartTime = Date.now();
  private times = 1;
  constructor(private startTime = new Date().setHours(8, 0, 0, 0)) {}
  readonly now = (): number => this.startTime + (Date.now() - this.realStartTime) * this.times;

  speed(times: number): void {
    [this.startTime, this.realStartTime, this.times] = [this.now(), Date.now(), times];
  }
}

/** A scripted player who plays on a real page, with a world server of its own. */
export class Game {
  /** Whether the daily pop-up opens in the city, as it does for players. Otherwise it is suppressed. */
  hasDailyPopup = false;
  /** Errors that the page has reported. Scenarios that expect none check this list at their end. */
  readonly errors: string[] = [];
  private readonly pages = [this.page];

  private constructor(
    readonly page: Page,
    public server: RunningServer,
    private readonly browser: Browser,
    private readonly site: Awaited<ReturnType<typeof serveSite>>,
    private readonly folder: string,
    private readonly clock: Clock,
    private readonly thumb: SimulatedThumb | null = null,
  ) {
    // The client rightly reports ids that its tables don't have.
    const report = (error: string) => error.includes(String(UNKNOWN_ID)) || this.errors.push(error);
    page.on('pageerror', (e) => report(String(e)));
    page.on('console', (m) => (m.type() === 'error' || m.text().includes('Deprecat')) && report(`${m.text()} ${m.location().url}`));
  }

  /**
   * Starts a world server and opens a browser page. `from`: time at which the world's clock starts, for a saved
   * world. `phone`: plays a small phone by touch instead of the mouse. `at`: address of another server to play on.
   */
  static async start({ from, phone, at, ...options }: Partial<ServerOptions> & { from?: number; phone?: boolean; at?: string | undefined } = {}): Promise<Game> {
    const folder = mkdtempSync(join(tmpdir(), 'pellorin-'));
    const clock = new Clock(from), server = await startServer({ folder, clock: clock.now, random: createSeededRandom(), ...options });
    process.env.PELLORIN_SERVER = at ?? `http://${server.address}`;
    const site = await serveSite(process.env.PELLORIN_SITE ?? join(ROOT, 'dist/page'));
    const browser = await getBrowser();
    const page = await browser.newPage(phone ? PHONE_OPTIONS : PAGE_OPTIONS);
    return new Game(page, server, browser, site, folder, clock, phone ? new SimulatedThumb(page) : null);
  }

  /** Opens a second page for another player in the same world. */
  async addPlayer(): Promise<Game> {
    const page = await this.browser.newPage(PAGE_OPTIONS);
    this.pages.push(page);
    return new Game(page, this.server, this.browser, this.site, this.folder, this.clock);
  }

  /** Opens the page, or reloads it. */
  async open(): Promise<void> {
    await this.page.goto(`http://127.0.0.1:${this.site.port}/?probe${isUnattended ? '=blind' : ''}`);
    await this.page.waitForFunction(() => 'probe' in globalThis, undefined, { timeout: 120_000 });
  }
  /** Stops the world server. `startServer` starts it again at the same address. */
  async stopServer(): Promise<void> {
    await this.server.stop();
  }
  async startServer(): Promise<void> {
    this.server = await startServer({ folder: this.folder, port: this.server.port, clock: this.clock.now, random: createSeededRandom() });
  }

  probe<K extends keyof Probe>(functionName: K, ...args: Parameters<Probe[K]>): Promise<Awaited<ReturnType<Probe[K]>>> {
    const answer = this.page.evaluate(([q, a]) => (globalThis as unknown as { probe: Record<string, (...args: unknown[]) => unknown> }).probe[q]!(...a), [functionName, args] as const);
    return answer as Promise<Awaited<ReturnType<Probe[K]>>>;
  }

  /** Describes the situation for error messages: the scene, the windows from bottom to top, the last refused requests and the page's errors. */
  private async describeSituation(): Promise<string> {
    return [`; the scene is ${await this.probe('scene')}, its windows from bottom to top:`, ...(await this.probe('textsByWindow')), ...this.server.world.recentRefusals, ...this.errors].join('\n  ');
  }

  /** Waits until something with this name, path or text is visible, and returns its position. */
  async waitFor(what: string, timeout = 40_000): Promise<{ x: number; y: number }> {
    const until = Date.now() + timeout;
    for (;;) {
      const at = await this.probe('find', what);
      if (at) return at;
      if (Date.now() > until) throw new Error(`"${what}" isn't on the screen${await this.describeSituation()}`);
      await this.page.waitForTimeout(50);
    }
  }
  /** Waits until nothing with this name, path or text is visible. */
  async waitUntilGone(what: string): Promise<void> {
    await this.page.waitForFunction(`!probe.find(${JSON.stringify(what)})`).catch(async () => {
      throw new Error(`"${what}" is still on the screen${await this.describeSituation()}`);
    });
  }
  /** Returns all texts on the screen, joined by "|". */
  async getAllTexts(): Promise<string> {
    return (await this.probe('texts')).join('|');
  }
  /** Taps something once it is visible. */
  async tap(what: string): Promise<void> {
    // If it disappears before the tap, wait for it again.
    do await this.waitFor(what);
    while (!(await this.tapIfVisible(what)));
  }
  /** Taps something that is visible. Waits until no spinner or loading window lies over it: players couldn't tap it, or even see it. Returns false if it has disappeared in the meantime. */
  private async tapIfVisible(what: string): Promise<boolean> {
    await this.page.waitForFunction(`!probe.isCovered(${JSON.stringify(what)})`, undefined, { timeout: 10_000 }).catch(() => {});
    const at = await this.probe('findStill', what);
    this.errors.push(...(await this.probe('redraw')));
    if (!at) return false;
    const { width, height } = this.page.viewportSize()!;
    if (at.x < 0 || at.y < 0 || at.x > width || at.y > height) throw new Error(`"${what}" is outside the screen, where players can't tap it: move the view or scroll first`);
    await this.tapAt(at);
    return true;
  }
  async tapAt(at: { x: number; y: number }): Promise<void> {
    await (this.thumb ? this.thumb.tap(at) : this.page.mouse.click(at.x, at.y));
  }
  /** Waits until no response or file is pending and no window is opening. */
  async waitForIdle(): Promise<void> {
    // Requests without a spinner are pending too.
    await this.page.waitForFunction("probe.isIdle() && !probe.registrations().some((one) => one.startsWith('Ask:'))");
  }
  /** Taps `what` until `to` is visible or returns true, because windows that are opening or closing may cover the button. */
  async tapUntil(what: string, to: string | (() => unknown)): Promise<void> {
    await this.waitFor(what);
    for (const until = Date.now() + 60_000; ; ) {
      await this.tapIfVisible(what);
      for (const soon = Date.now() + 4000; Date.now() < soon; await this.page.waitForTimeout(50)) {
        if (typeof to === 'string' ? await this.probe('find', to) : await to()) return;
      }
      if (Date.now() > until) throw new Error(`"${what}" doesn't lead to ${to}${await this.describeSituation()}`);
    }
  }

  /** Presses the button until it is gone, because some windows ignore taps at first. */
  async dismiss(button: string, timeout?: number): Promise<void> {
    await this.waitFor(button, timeout);
    for (const until = Date.now() + 30_000; ; await this.page.waitForTimeout(200)) {
      const at = await this.probe('find', button);
      if (!at) return;
      if (Date.now() > until) throw new Error(`"${button}" stays on the screen however often it is tapped${await this.describeSituation()}`);
      await this.tapAt(at);
    }
  }

  /** Skips the open battle and closes its result. */
  async skipFight(): Promise<void> {
    await this.tap('UI_战斗_玩法/btn_break');
    await this.dismiss('UI_战斗_结算/confirm');
  }

  async typeText(field: string, text: string): Promise<void> {
    await this.tap(field);
    await this.page.keyboard.press('Control+A');
    await (this.thumb ? this.thumb.typeText(text) : this.page.keyboard.type(text));
  }
  /** Waits until one of these scenes is entered and the loading window is gone, including the hole that grows in it at the end (`empty`). */
  async waitForScene(...scenes: string[]): Promise<void> {
    const there = `${JSON.stringify(scenes)}.includes(probe.scene()) && !probe.windows().includes('UI_切换场景加载') && !probe.find('empty')`;
    await this.page.waitForFunction(there, undefined, { timeout: 60_000 }).catch(async () => {
      throw new Error(`The game hasn't entered ${scenes.join(' or ')}${await this.describeSituation()}`);
    });
  }
  /** Waits for the scene in which every player begins: the road of their level. */
  waitForRoad(): Promise<void> {
    return this.waitForScene('BattleScene');
  }
  /** On the login page: waits until everything that the city needs is preloaded. */
  async waitForPreload(): Promise<void> {
    // The city's scene is loaded last.
    await this.page.waitForFunction("probe.isLoaded('scene/MeshScene_zhucheng/Conventional/zhucheng.ls')");
  }
  /** Goes to another scene with the menu bar. */
  async goTo(tab: string, scene: string): Promise<void> {
    await this.tapUntil(tab, () => this.page.evaluate(`probe.scene() === '${scene}' || probe.find('UI_切换场景加载')`));
    await this.waitForScene(scene);
  }
  /** Logs in, creates a character if the account has none, and goes from the road to the city or to another tab. */
  async enter(account: string, name: string, [tab, scene] = ['btn_tomaincity', 'HomeScene']): Promise<void> {
    await this.waitForScene('LoginScene');
    // The title is hidden while a notice is shown. Other servers may have no notice.
    await this.page.waitForFunction(`probe.find('${NOTICE_BUTTON}') || probe.find('logo')`, undefined, { timeout: 40_000 });
    if (await this.probe('find', NOTICE_BUTTON)) await this.tap(NOTICE_BUTTON);
    await this.typeText('txt_input', account);
    await this.tap('btn_loginaccount');
    await this.waitFor('btn_entergame');
    const isNew = !(await this.probe('find', 'txt_enterPlayerName'));
    await this.tap('btn_entergame');
    if (isNew) {
      if (!this.server.world.state.review) await this.tap('jumptext');
      await this.typeText('input_playername', name);
      await this.tap('btn_createplayer');
    }
    await this.waitForRoad();
    if (process.env.HURRY) await this.speedUp(Number(process.env.HURRY));
    // Suppresses the pop-up that greets newcomers in the city.
    if (!this.hasDailyPopup) await this.page.evaluate('void (probe.ui.actPop.list_name = [])');
    if (scene !== 'BattleScene') await this.goTo(tab, scene);
  }
  /** Runs the world and this page this many times faster, to shorten waits. */
  async speedUp(times: number): Promise<void> {
    this.clock.speed(times);
    await this.probe('setGameSpeed', times);
  }
  /** Runs an operator's command of the server for this player. */
  runCommand(name: string, command: string, ...args: (string | number)[]): void {
    const { world } = this.server;
    world.run(command, [...world.online.values()].find((c) => c.player.Name === name)!, args);
  }
  /** Saves a screenshot if the environment variable PICTURES names a folder. */
  async picture(name: string): Promise<void> {
    if (process.env.PICTURES) await this.page.screenshot({ path: join(process.env.PICTURES, `${name}.png`) });
  }

  async close(): Promise<void> {
    if (await sharedBrowser) for (const page of this.pages) await page.close();
    else await this.browser.close();
    this.site.server.close();
    await this.server.stop();
    rmSync(this.folder, { recursive: true, force: true });
  }
}
