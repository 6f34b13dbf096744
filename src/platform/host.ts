import { inNode } from './load/loader-node.ts';
import { stage } from './stage/stage.ts';

/** The app shell around the page, when there is one: it puts this object on the page as `pellorinShell`. */
export interface NativeShell {
  call(method: string, ...args: unknown[]): unknown;
}

/** Browsers before 2023 have no `URL.canParse`. */
export function isWebAddress(address: string): boolean {
  try {
    return /^https?:\/\//i.test(address) && !!new URL(address);
  } catch {
    return false;
  }
}

/** What the device and the page around the game can do. Which host it is and how its accounts work is decided above. */
export const host = {
  get userAgent(): string {
    return globalThis.navigator?.userAgent ?? '';
  },
  get isMobile(): boolean {
    return /android|iphone|ipad|mobile/i.test(host.userAgent);
  },
  /** An object that the host puts on the page under this name, such as a mini-game host's. */
  global<T>(name: string): T | null {
    return ((globalThis as Record<string, unknown>)[name] as T | undefined) ?? null;
  },
  get shell(): NativeShell | null {
    return host.global<NativeShell>('pellorinShell');
  },

  /** A value of the page's address, '' when it has no value, null when it is absent. Keys compare without case. */
  query(key: string): string | null {
    for (const [k, v] of new URLSearchParams(globalThis.location?.search ?? '')) if (k.toLowerCase() === key.toLowerCase()) return v;
    return null;
  },

  /** Whether the text really is on the clipboard. */
  async copy(text: string): Promise<boolean> {
    try {
      await navigator.clipboard.writeText(text);
      return true;
    } catch {
      // Pages without a secure address have no such clipboard, but may copy a selection.
      return !inNode && copySelection(text);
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
    if (inNode) return 0;
    if (!band) {
      band = document.createElement('div');
      band.style.cssText = 'position:fixed;top:0;visibility:hidden;height:env(safe-area-inset-top,0px)';
      document.body.append(band);
    }
    return band.offsetHeight / stage.scale;
  },

  /** Browsers drop the wish whenever the page is hidden, so it is repeated when the page is back. */
  keepScreenOn(on: boolean): void {
    stage.off('focus', host, askForScreen);
    void held?.release().catch(() => {});
    held = null;
    if (!on) return;
    stage.on('focus', host, askForScreen);
    askForScreen();
  },
};

let held: WakeLockSentinel | null = null;
/** As high as the notch. It stays: the browser would lay the page out anew for each reading, which windows make as they open. */
let band: HTMLElement | null = null;

function askForScreen(): void {
  globalThis.navigator?.wakeLock?.request('screen').then(
    (lock) => (held = lock),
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
