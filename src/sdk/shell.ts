import { host, type NativeShell } from '@/platform/host.ts';

/** The native app around the page. `call` reaches the publisher's services by method name. */
interface AppShell extends NativeShell {
  readonly os: string;
  /** Calls back when the device's back button is pressed. */
  onBack?(pressed: () => void): void;
  exit?(): void;
}

export const getAppShell = () => host.shell as AppShell | null;

/** Calls a service of the shell. Returns undefined if the shell doesn't have it, or if it fails. */
export function callShell(method: string, ...args: unknown[]): unknown {
  try {
    return getAppShell()?.call(method, ...args);
  } catch (error) {
    console.error(`the app shell's service ${method} failed`, error);
    return undefined;
  }
}

/** Parses a JSON object that comes from outside. Returns null if the text doesn't contain one. */
export function readJson<T extends object>(text: unknown): T | null {
  if (typeof text !== 'string') return null;
  try {
    const value: unknown = JSON.parse(text);
    return value && typeof value === 'object' ? (value as T) : null;
  } catch {
    return null;
  }
}
