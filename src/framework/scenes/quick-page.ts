import { type Callback, runCallback } from '@/platform/handler.ts';

const SLOTS = ['homeScene', 'exitBattle', 'battleScene', 'catchScene', 'bagScene', 'catchRoom'] as const;
type Slot = (typeof SLOTS)[number];

/** Actions that run once, when a scene is next entered: usually to open the window that the player asked for. */
export class QuickPage {
  private static instance: QuickPage | null = null;
  private slots = new Map<Slot, Callback>();

  static get inst(): QuickPage {
    return (this.instance ??= new QuickPage());
  }

  private set(slot: Slot, handler: Callback): void {
    if (handler) this.slots.set(slot, handler);
    else this.slots.delete(slot);
  }
  private call(slot: Slot): boolean {
    const handler = this.slots.get(slot) ?? null;
    this.slots.delete(slot);
    runCallback(handler);
    return !!handler;
  }

  setHomeSceneFirstHandler = (h: Callback) => this.set('homeScene', h);
  callHomeSceneFirstHandler = () => this.call('homeScene');
  setExitBattleFirstHandler = (h: Callback) => this.set('exitBattle', h);
  callExitBattleFirstHandler = () => this.call('exitBattle');
  setBattleSceneFirstHandler = (h: Callback) => this.set('battleScene', h);
  callBattleSceneFirstHandler = () => this.call('battleScene');
  setCatchSceneFirstHandler = (h: Callback) => this.set('catchScene', h);
  callCatchSceneHandler = () => this.call('catchScene');
  setBagSceneHandler = (h: Callback) => this.set('bagScene', h);
  callBagSceneHandler = () => this.call('bagScene');
  setCatchRoomHandler = (h: Callback) => this.set('catchRoom', h);
  callCatchRoomHandler = () => this.call('catchRoom');

  dispose(): void {
    this.set('homeScene', null);
    this.set('exitBattle', null);
  }

  /** Called on the return to the login, so that no action of one account runs for the next. */
  clearAll(): void {
    this.slots.clear();
  }
}
