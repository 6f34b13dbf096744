/** Values that `localStorage` couldn't take because it is full, forbidden or missing. They last until the page closes. */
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
      // Storage is forbidden, so it holds nothing to remove.
    }
  },
};
