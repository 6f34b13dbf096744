/**
 * What any window asks of the whole interface: tips, dialogs, rewards, and the roads to other features.
 * Each operation stands where it belongs and joins here:
 * `UIMgr.add(parts)` with `declare module '@/ui/UIMgr.ts' { interface Facade extends Parts {} }`.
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
