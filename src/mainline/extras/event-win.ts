import { GameEventType } from '@/framework/events.ts';
import { BaseWin } from '@/ui/index.ts';

/** Ends when a battle begins: its scene needs the screen. */
export class EventWin extends BaseWin {
  override onAwake(): void {
    super.onAwake();
    this.listen(GameEventType.BattleStarted, (started?: number) => started === 1 && this.closeWin());
  }
}
