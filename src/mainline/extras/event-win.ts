import { GameEventType } from '@/framework/events.ts';
import { BaseWin } from '@/ui/index.ts';

/** Window of an event on the road. It closes when a battle is shown, because battles need the whole screen. */
export class EventWin extends BaseWin {
  override onAwake(): void {
    super.onAwake();
    this.listen(GameEventType.BattleStarted, (started?: number) => started === 1 && this.closeWin());
  }
}
