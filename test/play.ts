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

/** Software draws each pixel here: tests and benchmarks that nobody looks at take a quarter of them, and a few frames a second. */
const isBlind = !!(process.env.VITEST || process.env.BLIND) && !process.env.PICTURES;
const PAGE = { viewport: { width: 640, height: 1136 }, deviceScaleFactor: isBlind ? 0.5 : 1 };
const PHONE = { ...PAGE, viewport: { width: 360, height: 640 }, hasTouch: true, isMobile: true };

const NOTICE = 'notice/frame/closeButton';

/** Test files of one process share a browser, which ends with it: starting one takes seconds. */
let shared: Promise<Browser> | undefined;
async function takeBrowser(): Promise<Browser> {
  if (!process.env.VITEST) return openBrowser();
  if (!(await shared)?.isConnected()) shared = openBrowser();
  return shared!;
}

/** A clock that can run quicker than the real one. It begins in the morning, or whoever plays late would meet midnight by chance. */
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
  /** The day's pop-up comes in the city, as for every player. */
  isGreeted = false;
  /** What the page has complained about; scenarios that expect none can check it at the end. */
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

  /** A saved world can go on at the time when it was saved. A small phone is played by thumb, other pages by mouse. `at` is the address of another server. */
  static async start({ from, phone, at, ...options }: Partial<ServerOptions> & { from?: number; phone?: boolean; at?: string | undefined } = {}): Promise<Game> {
    const folder = mkdtempSync(join(tmpdir(), 'pellorin-'));
    const clock = new Clock(from), server = await startServer({ folder, clock: clock.now, random: dice(), ...options });
    process.env.PELLORIN_SERVER = at ?? `http://${server.address}`;
    const site = await serveSite(process.env.PELLORIN_SITE ?? join(ROOT, 'dist/page'));
    const browser = await takeBrowser();
    const page = await browser.newPage(phone ? PHONE : PAGE);
    return new Game(page, server, browser, site, folder, clock, phone ? new Thumb(page) : null);
  }

  /** Another player before another page, in the same world. */
  async another(): Promise<Game> {
    const page = await this.browser.newPage(PAGE);
    this.pages.push(page);
    return new Game(page, this.server, this.browser, this.site, this.folder, this.clock);
  }

  /** Opens the page, or opens it anew. */
  async open(query = ''): Promise<void> {
    await this.page.goto(`http://127.0.0.1:${this.site.port}/?probe${isBlind ? '=blind' : ''}&${query}`);
    await this.page.waitForFunction(() => 'probe' in globalThis, undefined, { timeout: 120_000 });
  }
  /** The world server goes away and comes back under the same address. */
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

  /** What explains most failures: where the player is, what lies over what, which requests were refused last, and what the page complained about. */
  private async situation(): Promise<string> {
    return [`; in ${await this.ask('scene')}, from the bottom to the top:`, ...(await this.ask('written')), ...this.server.world.refused, ...this.errors].join('\n  ');
  }

  /** Waits until something with this name, path or text is to be seen; answers where. */
  async sees(what: string, timeout = 40_000): Promise<{ x: number; y: number }> {
    const until = Date.now() + timeout;
    for (;;) {
      const at = await this.ask('find', what);
      if (at) return at;
      if (Date.now() > until) throw new Error(`"${what}" isn't on the screen${await this.situation()}`);
      await this.page.waitForTimeout(50);
    }
  }
  /** While an answer is awaited, nothing takes taps; a player waits for it too. */
  async tap(what: string): Promise<void> {
    await this.page.waitForFunction("!probe.windows().includes('UI_等待菊花')", undefined, { timeout: 10_000 }).catch(() => {});
    await this.sees(what);
    const at = await this.ask('findStill', what);
    // It was just leaving.
    if (!at) return this.tap(what);
    const { width, height } = this.page.viewportSize()!;
    if (at.x < 0 || at.y < 0 || at.x > width || at.y > height) throw new Error(`"${what}" lies beyond the screen's edge, where no finger gets: move the view or scroll first`);
    await this.press(at);
  }
  async press(at: { x: number; y: number }): Promise<void> {
    await (this.thumb ? this.thumb.press(at) : this.page.mouse.click(at.x, at.y));
  }
  /** Waits until no answer and no file is awaited, and no window is just coming. */
  async rests(): Promise<void> {
    await this.page.waitForFunction('probe.rests()');
  }
  /** Taps until that is to be seen, or true: what is just coming or going may cover the button. */
  async leads(what: string, to: string | (() => unknown)): Promise<void> {
    for (const until = Date.now() + 30_000; ; ) {
      await this.tap(what);
      for (const soon = Date.now() + 4000; Date.now() < soon; await this.page.waitForTimeout(50)) {
        if (typeof to === 'string' ? await this.ask('find', to) : await to()) return;
      }
      if (Date.now() > until) throw new Error(`"${what}" doesn't lead to ${to}${await this.situation()}`);
    }
  }

  /** Presses it until it is gone: some windows can't be waved away at once. */
  async dismiss(button: string, timeout?: number): Promise<void> {
    await this.sees(button, timeout);
    for (let at; (at = await this.ask('find', button)); await this.page.waitForTimeout(200)) await this.press(at);
  }

  async write(field: string, text: string): Promise<void> {
    await this.tap(field);
    await this.page.keyboard.press('Control+A');
    await (this.thumb ? this.thumb.write(text) : this.page.keyboard.type(text));
  }
  /** In that scene, and nothing covers it: the loading window is gone, its opening hole ("empty") too. */
  async isIn(...scenes: string[]): Promise<void> {
    const there = `${JSON.stringify(scenes)}.includes(probe.scene()) && !probe.windows().includes('UI_切换场景加载') && !probe.find('empty')`;
    await this.page.waitForFunction(there, undefined, { timeout: 60_000 }).catch(async () => {
      throw new Error(`Not in ${scenes.join(' or ')}${await this.situation()}`);
    });
  }
  /** Where every player begins: on the road of his level. */
  begins(): Promise<void> {
    return this.isIn('BattleScene');
  }
  /** On the login page, with everything that loads there ahead of the city. */
  async hasCityAhead(): Promise<void> {
    // Its scene comes last.
    await this.page.waitForFunction("probe.loaded('scene/MeshScene_zhucheng/Conventional/zhucheng.ls')");
  }
  /** By the menu bar to another scene. */
  async goTo(tab: string, scene: string): Promise<void> {
    await this.leads(tab, () => this.page.evaluate(`probe.scene() === '${scene}' || probe.find('UI_切换场景加载')`));
    await this.isIn(scene);
  }
  /** From the login page by way of the idle scene into the city or to another tab; the first time a new character is made. */
  async enter(account: string, name: string, [tab, scene] = ['btn_tomaincity', 'HomeScene']): Promise<void> {
    await this.isIn('LoginScene');
    // The title comes when no notice stands before it: other servers may have none.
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
    // The city greets newcomers with a window of its own.
    if (!this.isGreeted) await this.page.evaluate('void (probe.ui.actPop.list_name = [])');
    if (scene !== 'BattleScene') await this.goTo(tab, scene);
  }
  /** From now on the world and this page live so many times quicker: for what has to be waited for. */
  async hurry(times: number): Promise<void> {
    this.clock.speed(times);
    await this.ask('hurry', times);
  }
  /** A command of the server's operator about that player. */
  order(name: string, command: string, ...args: (string | number)[]): void {
    const { world } = this.server;
    world.command([...world.online.values()].find((c) => c.player.Name === name)!, command, ...args);
  }
  /** With PICTURES=folder the run leaves pictures of what it has seen. */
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
