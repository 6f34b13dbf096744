/** Values that `localStorage` couldn't take because it is full, forbidden or missing. They last until the page closes. */
const unsavedValues = new Map<string, string>();

export const storage = {
  get(key: string): string {
    if (unsavedValues.has(key)) return unsavedValues.get(key)!;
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
      unsavedValues.delete(key);
    } catch {
      unsavedValues.set(key, value);
    }
  },
  remove(key: string): void {
    unsavedValues.delete(key);
    try {
      globalThis.localStorage?.removeItem(key);
    } catch {
      // Storage is forbidden, so it holds nothing to remove.
    }
  },
};
