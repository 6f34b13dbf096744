/**
 * What features do for each other by name. The one that owns an operation adds it in its `init.ts`
 * and declares it: `declare module '@/ui/UIMgr.ts' { interface Facade { open图鉴(petId: number): void } }`
 */
export interface Facade {
  /** A tip that scrolls up and fades. */
  showListTip(text: string): void;
  open物品详情(itemId: number): void;
  open兑换物品界面(queueName: string, itemId: number): void;
}

const facade = {} as Facade;

export const UIMgr = {
  getInstance: () => facade,
  add(part: Partial<Facade>): void {
    Object.assign(facade, part);
  },
};
