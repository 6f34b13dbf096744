import { C2S_ItemNewClear, S2C_ItemNewClear } from '@proto';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ask } from '@/net/ask.ts';
import { gameData } from '../root.ts';

/** An entry counts as seen also when its window has gone before the answer comes. */
const owner = {};
const QUIETLY = { spinner: false, fail: () => {} };

/** The player has looked at an entry of the bag: it is no longer new. */
export function markSeen(kind: number, guid = ''): void {
  ask(owner, C2S_ItemNewClear.create({ BagType: kind, Guid: guid }), S2C_ItemNewClear, ({ Guid }) => {
    const entry = gameData().bagData.getItemByGuid(Guid, kind);
    if (!entry?.isNew) return;
    entry.setNew(0);
    ListenerMgr.inst.event(GameEventType.Bag_item, entry.id);
  }, QUIETLY);
}
