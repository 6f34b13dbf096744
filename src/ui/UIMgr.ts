/**
 * Operations that any window may call: tips, dialogs, rewards, and functions that lead to other features.
 * Each module adds its own operations with `UIMgr.add(parts)` and declares them with
 * `declare module '@/ui/UIMgr.ts' { interface Facade extends Parts {} }`.
 */
// oxlint-disable-next-line no-empty-interface
export interface Facade {}

const facade = {} as Facade;

export const UIMgr = {
  getInstance: () => facade,
  add(part: Partial<Facade>): void {
    Object.assign(facade, part);
  },
};
