import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Browser, Page } from 'playwright-core';
import { dice } from '../server/dice.ts';
import { type RunningServer, type ServerOptions, startServer } from '../server/start.ts';
import { openBrowser } from '../tools/browser.ts';
import { ROOT } from '../tools/content/step.ts';
import { serveSite } from '../tools/site.ts';
import type { probe } from '../src/startup/probe.ts';
import { Thumb } from './thumb.ts';

export type Probe = Omit<typeof probe, 'ui' | 'put'>;

/**
 * Whether nobody watches. Pixels are drawn in software here, so tests and
 * benchmarks then draw a quarter of them, and only a few frames per second.
 */
const isBlind = !!(process.env.VITEST || process.env.BLIND) && !process.env.PICTURES;
const PAGE = { viewport: { width: 640, height: 1136 }, deviceScaleFactor: isBlind ? 0.5 : 1 };
const PHONE = { ...PAGE, viewport: { width: 360, height: 640 }, hasTouch: true, isMobile: true };

const NOTICE = 'notice/frame/closeButton';

/** Browser that the test files of one process share, because starting one takes seconds. It ends with the process. */
let shared: Promise<Browser> | undefined;
async function takeBrowser(): Promise<Browser> {
  if (!process.env.VITEST) return openBrowser();
  if (!(await shared)?.isConnected()) shared = openBrowser();
  return shared!;
}

/**
 * A clock that can run faster than the real one. It starts at 8 in the morning,
 * so that tests don't reach midnight just because they run late in the day.
 */
class Clock {
  private at = Date.now();
  private times = 1;
  constructor(private from = new Date().setHours(8, 0, 0, 0)) {}
  readonly now = (): number => this.from + (Date.now() - this.at) * this.times;

  speed(times: number): void {
    [this.from, this.at, this.times] = [this.now(), Date.now(), times];
  }
}

/** A player in front of a real page, with a world server of its own. */
export class Game {
  /** Whether the daily pop-up opens in the city, as it does for players. Otherwise it is suppressed. */
  isGreeted = false;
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
    private readonly thumb: Thumb | null = null,
  ) {
    page.on('pageerror', (e) => this.errors.push(String(e)));
    page.on('console', (m) => (m.type() === 'error' || m.text().includes('Deprecat')) && this.errors.push(`${m.text()} ${m.location().url}`));
  }

  /**
   * Starts a world server and opens a browser page. `from`: time at which the world's clock starts, for a saved
   * world. `phone`: plays a small phone by touch instead of the mouse. `at`: address of another server to play on.
   */
  static async start({ from, phone, at, ...options }: Partial<ServerOptions> & { from?: number; phone?: boolean; at?: string | undefined } = {}): Promise<Game> {
    const folder = mkdtempSync(join(tmpdir(), 'pellorin-'));
    const clock = new Clock(from), server = await startServer({ folder, clock: clock.now, random: dice(), ...options });
    process.env.PELLORIN_SERVER = at ?? `http://${server.address}`;
    const site = await serveSite(process.env.PELLORIN_SITE ?? join(ROOT, 'dist/page'));
    const browser = await takeBrowser();
    const page = await browser.newPage(phone ? PHONE : PAGE);
    return new Game(page, server, browser, site, folder, clock, phone ? new Thumb(page) : null);
  }

  /** Opens a second page for another player in the same world. */
  async another(): Promise<Game> {
    const page = await this.browser.newPage(PAGE);
    this.pages.push(page);
    return new Game(page, this.server, this.browser, this.site, this.folder, this.clock);
  }

  /** Opens the page, or reloads it. */
  async open(query = ''): Promise<void> {
    await this.page.goto(`http://127.0.0.1:${this.site.port}/?probe${isBlind ? '=blind' : ''}&${query}`);
    await this.page.waitForFunction(() => 'probe' in globalThis, undefined, { timeout: 120_000 });
  }
  /** Stops the world server. `startServer` starts it again at the same address. */
  async stopServer(): Promise<void> {
    await this.server.stop();
  }
  async startServer(): Promise<void> {
    this.server = await startServer({ folder: this.folder, port: this.server.port, clock: this.clock.now, random: dice() });
  }

  ask<K extends keyof Probe>(question: K, ...args: Parameters<Probe[K]>): Promise<Awaited<ReturnType<Probe[K]>>> {
    const answer = this.page.evaluate(([q, a]) => (globalThis as unknown as { probe: Record<string, (...args: unknown[]) => unknown> }).probe[q]!(...a), [question, args] as const);
    return answer as Promise<Awaited<ReturnType<Probe[K]>>>;
  }

  /** Describes the situation for error messages: the scene, the windows from bottom to top, the last refused requests and the page's errors. */
  private async situation(): Promise<string> {
    return [`; in ${await this.ask('scene')}, from the bottom to the top:`, ...(await this.ask('written')), ...this.server.world.refused, ...this.errors].join('\n  ');
  }

  /** Waits until something with this name, path or text is visible, and returns its position. */
  async sees(what: string, timeout = 40_000): Promise<{ x: number; y: number }> {
    const until = Date.now() + timeout;
    for (;;) {
      const at = await this.ask('find', what);
      if (at) return at;
      if (Date.now() > until) throw new Error(`"${what}" isn't on the screen${await this.situation()}`);
      await this.page.waitForTimeout(50);
    }
  }
  /** Taps something once it is visible. Waits for the spinner first, because it blocks all taps while the game waits for a response. */
  async tap(what: string): Promise<void> {
    await this.page.waitForFunction("!probe.windows().includes('UI_等待菊花')", undefined, { timeout: 10_000 }).catch(() => {});
    await this.sees(what);
    const at = await this.ask('findStill', what);
    // It has disappeared in the meantime.
    if (!at) return this.tap(what);
    const { width, height } = this.page.viewportSize()!;
    if (at.x < 0 || at.y < 0 || at.x > width || at.y > height) throw new Error(`"${what}" lies beyond the screen's edge, where no finger gets: move the view or scroll first`);
    await this.press(at);
  }
  async press(at: { x: number; y: number }): Promise<void> {
    await (this.thumb ? this.thumb.press(at) : this.page.mouse.click(at.x, at.y));
  }
  /** Waits until no response or file is pending and no window is opening. */
  async rests(): Promise<void> {
    await this.page.waitForFunction('probe.rests()');
  }
  /** Taps `what` until `to` is visible or returns true, because windows that are opening or closing may cover the button. */
  async leads(what: string, to: string | (() => unknown)): Promise<void> {
    for (const until = Date.now() + 30_000; ; ) {
      await this.tap(what);
      for (const soon = Date.now() + 4000; Date.now() < soon; await this.page.waitForTimeout(50)) {
        if (typeof to === 'string' ? await this.ask('find', to) : await to()) return;
      }
      if (Date.now() > until) throw new Error(`"${what}" doesn't lead to ${to}${await this.situation()}`);
    }
  }

  /** Presses the button until it is gone, because some windows ignore taps at first. */
  async dismiss(button: string, timeout?: number): Promise<void> {
    await this.sees(button, timeout);
    for (let at; (at = await this.ask('find', button)); await this.page.waitForTimeout(200)) await this.press(at);
  }

  async write(field: string, text: string): Promise<void> {
    await this.tap(field);
    await this.page.keyboard.press('Control+A');
    await (this.thumb ? this.thumb.write(text) : this.page.keyboard.type(text));
  }
  /** Waits until one of these scenes is entered and the loading window is gone, including the hole that grows in it at the end (`empty`). */
  async isIn(...scenes: string[]): Promise<void> {
    const there = `${JSON.stringify(scenes)}.includes(probe.scene()) && !probe.windows().includes('UI_切换场景加载') && !probe.find('empty')`;
    await this.page.waitForFunction(there, undefined, { timeout: 60_000 }).catch(async () => {
      throw new Error(`Not in ${scenes.join(' or ')}${await this.situation()}`);
    });
  }
  /** Waits for the scene in which every player begins: the road of their level. */
  begins(): Promise<void> {
    return this.isIn('BattleScene');
  }
  /** On the login page: waits until everything that the city needs is preloaded. */
  async hasCityAhead(): Promise<void> {
    // The city's scene is loaded last.
    await this.page.waitForFunction("probe.loaded('scene/MeshScene_zhucheng/Conventional/zhucheng.ls')");
  }
  /** Goes to another scene with the menu bar. */
  async goTo(tab: string, scene: string): Promise<void> {
    await this.leads(tab, () => this.page.evaluate(`probe.scene() === '${scene}' || probe.find('UI_切换场景加载')`));
    await this.isIn(scene);
  }
  /** Logs in, creates a character if the account has none, and goes from the road to the city or to another tab. */
  async enter(account: string, name: string, [tab, scene] = ['btn_tomaincity', 'HomeScene']): Promise<void> {
    await this.isIn('LoginScene');
    // The title is hidden while a notice is shown. Other servers may have no notice.
    await this.page.waitForFunction(`probe.find('${NOTICE}') || probe.find('logo')`, undefined, { timeout: 40_000 });
    if (await this.ask('find', NOTICE)) await this.tap(NOTICE);
    await this.write('txt_input', account);
    await this.tap('btn_loginaccount');
    await this.sees('btn_entergame');
    const isNew = !(await this.ask('find', 'txt_enterPlayerName'));
    await this.tap('btn_entergame');
    if (isNew) {
      if (!this.server.world.state.review) await this.tap('jumptext');
      await this.write('input_playername', name);
      await this.tap('btn_createplayer');
    }
    await this.begins();
    if (process.env.HURRY) await this.hurry(Number(process.env.HURRY));
    // Suppresses the pop-up that greets newcomers in the city.
    if (!this.isGreeted) await this.page.evaluate('void (probe.ui.actPop.list_name = [])');
    if (scene !== 'BattleScene') await this.goTo(tab, scene);
  }
  /** Runs the world and this page this many times faster, to shorten waits. */
  async hurry(times: number): Promise<void> {
    this.clock.speed(times);
    await this.ask('hurry', times);
  }
  /** Runs an operator's command of the server for this player. */
  order(name: string, command: string, ...args: (string | number)[]): void {
    const { world } = this.server;
    world.command([...world.online.values()].find((c) => c.player.Name === name)!, command, ...args);
  }
  /** Saves a screenshot if the environment variable PICTURES names a folder. */
  async picture(name: string): Promise<void> {
    if (process.env.PICTURES) await this.page.screenshot({ path: join(process.env.PICTURES, `${name}.png`) });
  }

  async close(): Promise<void> {
    if (await shared) for (const page of this.pages) await page.close();
    else await this.browser.close();
    this.site.server.close();
    await this.server.stop();
    rmSync(this.folder, { recursive: true, force: true });
  }
}
