/*
 * Tests which bridge is chosen for a page and how the bridges behave against mocked hosts.
 * `inHost` stubs the browser globals and then builds a fresh bridge, while `shell` and `miniHost`
 * supply the native side. The mocks keep the callbacks they are given, so each test plays the
 * host's part by calling them. Time is faked throughout, and the stubs are removed after each
 * test.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { current, type HostObject } from '@/framework/host/bridge.ts';
import { startSettings } from '@/framework/host/settings.ts';
import { storage } from '@/platform/storage.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import { SdkPlatform } from './channels.ts';
import { SDKCallback } from './sdk-callback.ts';
import { SDKMgr } from './sdk-mgr.ts';

interface Page {
  agent?: string;
  search?: string;
  globals?: Record<string, unknown>;
}

/** Simulates the page of a host and returns the bridge that is created for it. */
function inHost({ agent = 'desktop', search = '', globals = {} }: Page) {
  // The globals have to be in place before the bridge is requested, because the host is recognized
  // from them.
  vi.stubGlobal('navigator', { userAgent: agent });
  vi.stubGlobal('location', { search });
  for (const [name, value] of Object.entries(globals)) vi.stubGlobal(name, value);
  // `getInstance` keeps returning the same bridge. Without this, a second `inHost` in one test
  // would still get the bridge of the first page.
  SDKMgr.ClearInstance();
  return (current.bridge = SDKMgr.getInstance());
}

/**
 * Answers by method name and gives undefined for names it doesn't know. Entries in `more` are
 * added to the standard answers or replace them.
 */
const shell = (channel: string, more: Record<string, unknown> = {}) => ({
  os: 'android',
  call: vi.fn((method: string) => ({ GetAppData: JSON.stringify({ url: 'http://shell/update?channel=7', channel }), GetChannelId: '12', ...more })[method]),
});

/** Mock of the mini-game host. A sub-package is loaded when the test calls its `success`. */
function miniHost() {
  // Holds the options of each load request by package name. No task object is returned, so these
  // loads never report progress.
  const packages: Record<string, { success(): void; fail(): void }> = {};
  const ad = { onClose: vi.fn(), show: vi.fn(async () => {}), load: vi.fn(async () => {}) };
  const wx = {
    env: { USER_DATA_PATH: '/user' },
    getSystemInfoSync: () => ({ platform: 'iPhone OS', safeArea: { top: 21 } }),
    loadSubpackage: (p: { name: string; success(): void; fail(): void }) => void (packages[p.name] = p),
    showLoading: vi.fn(), hideLoading: vi.fn(), showModal: vi.fn(), exitMiniProgram: vi.fn(), triggerGC: vi.fn(),
    createRewardedVideoAd: vi.fn(),
    qxSDK: { createRewardedVideoAd: () => ad, sendLoadingLog: vi.fn(), sendEvent: vi.fn() },
  };
  return { wx, ad, packages };
}

// Installed before a bridge starts, so that timeouts of 30 seconds or three minutes can be skipped
// through at once.
beforeEach(() => vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

describe('finding the host', () => {
  // The rows also fix which sign wins: a `webwx` parameter beats a shell, and `tt` beats `wx`.
  // Upper and lower case don't matter in the parameter or the agent. A shell with the channel
  // 'white', or one whose call throws, counts as no host.
  it.each<[string, Page]>([
    ['None', {}],
    ['WebWX', { search: '?WEBWX=gzh' }],
    ['WebWX', { search: '?webwx', globals: { pellorinShell: shell('7') } }],
    ['BD', { agent: 'SwanGame', globals: { wx: {} } }],
    ['App', { globals: { pellorinShell: shell('7') } }],
    ['None', { globals: { pellorinShell: shell('white') } }],
    ['None', { globals: { pellorinShell: { os: 'ios', call: () => { throw new Error('no such service'); } } } }],
    ['WX', { agent: 'MiniGame', globals: { wx: {} } }],
    ['TT', { agent: 'minigame', globals: { wx: {}, tt: {} } }],
    ['VIVO', { agent: 'vvgame' }],
  ])('the page is recognized as host %s', (name, page) => {
    inHost(page);
    expect(SDKMgr.PlatformType).toBe(SdkPlatform[name as keyof typeof SdkPlatform]);
    expect(SDKMgr.getInstance()).toBe(SDKMgr.getInstance());
  });

  // Apart from the shell, these pages offer empty host objects or none, so `init` has to finish
  // without the host's functions.
  it.each<Page>([{}, { agent: 'swangame' }, { agent: 'minigame', globals: { qq: {} } }, { agent: 'vvgame' }, { search: '?webwx=xcx' }, { globals: { pellorinShell: shell('7') } }, { agent: 'minigame' }])('the bridge finishes its initialization on the page %j', (page) => {
    const done = vi.fn();
    inHost(page).init(done);
    expect(done).toHaveBeenCalledOnce();
  });
});

describe('mini-game host', () => {
  // Leaves both sub-packages pending, so that the test decides how each load ends.
  const start = () => {
    const host = miniHost(), done = vi.fn();
    const bridge = inHost({ agent: 'minigame', globals: { wx: host.wx } });
    bridge.init(done);
    return { ...host, done, bridge };
  };

  it('is ready once both sub-packages have loaded', () => {
    const { packages, done, bridge } = start();
    packages.font!.success();
    expect(done).not.toHaveBeenCalled();
    packages.protobuf!.success();
    expect(done).toHaveBeenCalledOnce();
    // The system name 'iPhone OS' is reported as 'ios', and a safe area that starts at 21 gives a
    // height of 33.
    expect([bridge.getPlatform(), bridge.getStatusBarHeight()]).toEqual(['ios', 33]);
  });
  it('offers to exit the game if a sub-package fails to load or takes too long', () => {
    for (const stuck of [false, true]) {
      const { packages, done, wx } = start();
      // Goes past the limit of 30 seconds. The timers of both packages run out, yet only one
      // dialog may appear.
      if (stuck) vi.advanceTimersByTime(31_000);
      else packages.font!.fail();
      expect(done).not.toHaveBeenCalled();
      expect(wx.showModal).toHaveBeenCalledOnce();
      // Plays the player's confirmation, which is what leads to the exit.
      wx.showModal.mock.calls[0]![0].success({ confirm: true });
      expect(wx.exitMiniProgram).toHaveBeenCalledOnce();
    }
  });
  it('shows one ad despite repeated taps, and reports once whether it was watched to its end', async () => {
    const { bridge, ad } = start(), watched = vi.fn(), tip = vi.fn();
    UIMgr.add({ showListTip: tip });
    // The second tap comes while the first ad is still open and must not show another.
    for (let taps = 0; taps < 2; taps++) bridge.ShowVideoAd(watched);
    expect(ad.show).toHaveBeenCalledOnce();
    ad.onClose.mock.calls[0]![0]({ isEnded: true });
    // From here on the host has no ad to show, so the next request must end with false and a tip
    // to the player.
    ad.show.mockRejectedValue(new Error('no ad'));
    bridge.ShowVideoAd(watched);
    // The rejected `show` is handled asynchronously, so the second result isn't there yet when
    // `ShowVideoAd` returns.
    await vi.waitFor(() => expect(watched.mock.calls).toEqual([[true], [false]]));
    expect([ad.load.mock.calls.length, tip.mock.calls.length]).toEqual([1, 1]);
  });
  it("removes the invisible button that asks for the player's profile even if the player refuses", () => {
    const { bridge, wx } = start(), fail = vi.fn(), button = { onTap: vi.fn(), show: vi.fn(), destroy: vi.fn() };
    // The empty `authSetting` means that no permission was given before, which is the case that
    // needs the button.
    Object.assign(wx, { getSetting: (call: HostObject) => call.success({ authSetting: {} }), createUserInfoButton: () => button });
    bridge.getUserInfo('3', () => {}, fail);
    // A tap whose answer carries no profile stands for a refusal.
    button.onTap.mock.calls[0]![0]({});
    expect([button.destroy.mock.calls.length, fail.mock.calls.length]).toEqual([1, 1]);
  });
  it('collects garbage only after a memory warning, and at most every three minutes', () => {
    const { bridge, wx } = start();
    // Returns the total number of collections so far, not just those of this call.
    const collect = (warnings: number) => {
      bridge.gcNum += warnings;
      bridge.triggerGC();
      return wx.triggerGC.mock.calls.length;
    };
    // No warning gives 0 collections and the first warning gives 1. The second warning comes
    // within the three minutes, so the total stays 1.
    expect([collect(0), collect(1), collect(1)]).toEqual([0, 1, 1]);
    vi.advanceTimersByTime(180_000);
    // The warning that came too early was kept: once the time is over it leads to a collection
    // without a new one.
    expect(collect(0)).toBe(2);
  });
});

describe('app shell', () => {
  it('takes the update address from the shell, and logs in through it', () => {
    const native = shell('7'), bridge = inHost({ globals: { pellorinShell: native } });
    // Checked before `init`, because creating the bridge is enough to set the address.
    expect(startSettings.GAME_SERVER_UPDATE_URL).toBe('http://shell/update?channel=7');
    bridge.init(() => {});
    const ok = vi.fn(), fail = vi.fn();
    bridge.login(400, 30, ok, fail);
    expect(native.call).toHaveBeenCalledWith('Login');
    // The uid '0' and the unreadable text each count as a failed login, and only the third answer
    // reaches `ok`.
    for (const answer of ['{"uid":"0"}', 'no json', '{"uid":"5","token":"t"}']) SDKCallback.LoginCallback(answer);
    expect([fail.mock.calls.length, ok.mock.calls]).toEqual([2, [[{ uid: '5', token: 't' }]]]);
    expect(bridge.getChannelId()).toBe('12');
  });
  it('has no services on iOS, and nothing breaks', () => {
    const bridge = inHost({ globals: { pellorinShell: { ...shell('7'), os: 'ios' } } });
    // The mocked shell would answer '12' for the channel, so the empty string shows that it isn't
    // asked on iOS.
    expect([bridge.getPlatform(), bridge.getChannelId(), bridge.getStatusBarHeight()]).toEqual(['ios', '', 0]);
    bridge.exitApp();
    bridge.reStartApp();
  });
});

it('logs the public-account page in with its code, and never without one', () => {
  const ok = vi.fn(), fail = vi.fn();
  inHost({ search: '?webwx=gzh&code=c+1%2F&openid=o1' }).login(3, 30, ok, fail);
  // '%2F' is decoded to a slash, but the plus sign must stay a plus and not turn into a space.
  expect([current.bridge.loginSDKToken, storage.get('login_code'), ok.mock.calls.length]).toEqual(['c+1/', 'c+1/', 1]);
  // The earlier login put its code in storage, yet an address without a code must still fail.
  inHost({ search: '?webwx=gzh&openid=o1' }).login(3, 30, ok, fail);
  expect(fail).toHaveBeenCalledOnce();
});
