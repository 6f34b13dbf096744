import { C2S_ItemNewClear, S2C_ItemNewClear } from '@proto';
import { GameDataMgr } from '@/data/index.ts';
import { ask } from '@/net/ask.ts';

/** An entry counts as seen also when its window has gone before the answer comes. */
const owner = {};
const QUIETLY = { spinner: false, fail: () => {} };

/** The player has looked at an entry of the bag: it is no longer new. */
export function markSeen(kind: number, guid = ''): void {
  ask(owner, C2S_ItemNewClear.create({ BagType: kind, Guid: guid }), S2C_ItemNewClear, ({ Guid }) => GameDataMgr.getInstance().bagData.getItemByGuid(Guid, kind)?.setNew(0), QUIETLY);
}
