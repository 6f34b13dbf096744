/** Text by key, kept on the device. A full, forbidden or absent store never breaks play: the value then lives as long as the page. */
const memory = new Map<string, string>();

export const storage = {
  get(key: string): string {
    if (memory.has(key)) return memory.get(key)!;
    try {
      return globalThis.localStorage?.getItem(key) ?? '';
    } catch {
      return '';
    }
  },
  set(key: string, value: string): void {
    try {
      if (!globalThis.localStorage) throw new Error('no store');
      globalThis.localStorage.setItem(key, value);
      memory.delete(key);
    } catch {
      memory.set(key, value);
    }
  },
  remove(key: string): void {
    memory.delete(key);
    try {
      globalThis.localStorage?.removeItem(key);
    } catch {
      // forbidden store: nothing was kept there
    }
  },
};
