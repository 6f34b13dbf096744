import { GetBtnlimitTable } from '@/config/tables/index.ts';
import { guide } from '@/data/above.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { bindComponent } from '@/platform/ui/index.ts';
import { limitBtn } from './limit-btn.ts';
import { checkIsMeetLimit } from './limits.ts';

export function init(): void {
  Object.assign(guide, { checkIsMeetLimit });
  for (const { BtnUrl } of GetBtnlimitTable().all()) if (BtnUrl) bindComponent(BtnUrl, limitBtn);
  // Whenever a guide could begin, or a level is passed while the player is elsewhere, a function can have opened.
  for (const change of [GameEventType.CHECK_GUIDE_EXECUTE, GameEventType.HangupLevelChange]) {
    ListenerMgr.inst.on(change, limitBtn, () => ListenerMgr.inst.event(GameEventType.CHECK_LIMITBTN_REFRESH));
  }
}
