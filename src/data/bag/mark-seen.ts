import { C2S_ItemNewClear, S2C_ItemNewClear } from '@proto';
import { ItemClassify } from '@/framework/constants.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ask, silentOptions } from '@/net/ask.ts';
import { gameData } from '../root.ts';

/** Owner of the requests. The window isn't the owner, because the answer must be handled even if the window has closed by then. */
const owner = {};

/** Tells the server that the player has looked at an entry of the bag, then removes the entry's mark as new. */
export function markItemSeen(kind: number, guid = ''): void {
  ask(owner, C2S_ItemNewClear.create({ BagType: kind, Guid: guid }), S2C_ItemNewClear, ({ Guid }) => {
    const entry = gameData().bagData.getItemByGuid(Guid, kind);
    if (!entry?.isNew) return;
    entry.setNew(0);
    // Cells of pieces and equipment also show a red dot while they can be merged or upgraded. Redrawing the cell
    // that the player has just looked at would bring its dot back.
    if (kind !== ItemClassify.PIECES && kind !== ItemClassify.EQUIPMENT) ListenerMgr.inst.event(GameEventType.Bag_item, entry.id);
  }, silentOptions);
}
