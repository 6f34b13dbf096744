import { isNode } from './load/loader-node.ts';
import { stage } from './stage/stage.ts';

/** The native app around the page. It provides this object as `globalThis.pellorinShell`; in a browser there is none. */
export interface NativeShell {
  call(method: string, ...args: unknown[]): unknown;
}

/** Tries `new URL`, because browsers before 2023 have no `URL.canParse`. */
export function isWebAddress(address: string): boolean {
  try {
    return /^https?:\/\//i.test(address) && !!new URL(address);
  } catch {
    return false;
  }
}

/** Abilities of the device and the page. Which host the game runs in, and how its accounts work, is known to higher layers only. */
export const host = {
  get userAgent(): string {
    return globalThis.navigator?.userAgent ?? '';
  },
  get isMobile(): boolean {
    return /android|iphone|ipad|mobile/i.test(host.userAgent);
  },
  /** Returns the global object of this name, such as the API object of a mini-game host. */
  global<T>(name: string): T | null {
    return ((globalThis as Record<string, unknown>)[name] as T | undefined) ?? null;
  },
  get shell(): NativeShell | null {
    return host.global<NativeShell>('pellorinShell');
  },

  /** Query parameter of the page's address: '' if it has no value, null if it is absent. The key's case doesn't matter. */
  queryParam(key: string): string | null {
    for (const [k, v] of new URLSearchParams(globalThis.location?.search ?? '')) if (k.toLowerCase() === key.toLowerCase()) return v;
    return null;
  },

  /** Copies a text to the clipboard and returns whether that worked. */
  async copy(text: string): Promise<boolean> {
    try {
      await navigator.clipboard.writeText(text);
      return true;
    } catch {
      // `navigator.clipboard` only exists on secure pages (HTTPS). All others can still copy a selection.
      return !isNode && copySelection(text);
    }
  },

  /** Opens a web address in a new tab that cannot reach back into the game. Other kinds of address are refused. */
  openLink(url: string): boolean {
    if (!isWebAddress(url)) return false;
    window.open(url, '_blank', 'noopener,noreferrer');
    return true;
  },

  /** Height in stage pixels that the device's notch takes from the top. */
  notch(): number {
    if (isNode) return 0;
    if (!notchElement) {
      notchElement = document.createElement('div');
      notchElement.style.cssText = 'position:fixed;top:0;visibility:hidden;height:env(safe-area-inset-top,0px)';
      document.body.append(notchElement);
    }
    return notchElement.offsetHeight / stage.scale;
  },

  /** Browsers release the wake lock when the page is hidden, so it is requested again whenever the page comes back. */
  keepScreenOn(on: boolean): void {
    staysOn = on;
    stage.off('focus', host, requestWakeLock);
    releaseWakeLock();
    if (!on) return;
    stage.on('focus', host, requestWakeLock);
    requestWakeLock();
  },
};

/** Whether the game wants the screen to stay on. The browser may grant a wake lock after that has changed. */
let staysOn = false;
let wakeLock: WakeLockSentinel | null = null;
/** Invisible element as high as the notch. It is kept because windows read its height when they open, and adding it each time would cost a page layout. */
let notchElement: HTMLElement | null = null;

function releaseWakeLock(): void {
  void wakeLock?.release().catch(() => {});
  wakeLock = null;
}
function requestWakeLock(): void {
  globalThis.navigator?.wakeLock?.request('screen').then(
    (lock) => {
      releaseWakeLock();
      wakeLock = lock;
      if (!staysOn) releaseWakeLock();
    },
    () => {}, // low battery or no permission: the screen then follows the device's own setting
  );
}

function copySelection(text: string): boolean {
  const field = document.createElement('textarea');
  field.value = text;
  field.style.cssText = 'position:fixed;opacity:0';
  document.body.append(field);
  field.select();
  try {
    return document.execCommand('copy');
  } catch {
    return false;
  } finally {
    field.remove();
  }
}
