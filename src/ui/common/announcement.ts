import type { S2C_SyncChatInfo } from '@proto';
import { getItemInfo } from '@/config/queries/items.ts';
import { getMapName } from '@/config/queries/catching.ts';
import { GetGashaponName } from '@/config/queries/shop.ts';
import { getSystemMsg } from '@/config/queries/texts.ts';
import { escapeMarkup } from '@/platform/ui/index.ts';

/** Message templates from this id on belong to the chat, not to the marquee. */
const FIRST_CHAT_TEMPLATE = 1000;

/** Returns an item's name. `operation`: words put before the name of a shiny pet. */
function formatItemName(id: string, operation: readonly string[] = []): string {
  const row = getItemInfo(Number(id));
  return row ? (row.True_item > 0 ? operation.join(',') : '') + row.Name : '';
}

/**
 * Key: template id; value: function that replaces the ids among a message's values with names.
 * In templates without an entry, the second of two values is an item id.
 */
const VALUE_FORMATTERS: Partial<Record<number, (values: string[], operation: readonly string[]) => void>> = {
  6(values, operation) {
    values[1] = getMapName(Number(values[1])) ?? '';
    values[2] = formatItemName(values[2] ?? '', operation);
  },
  8(values) {
    values[1] = GetGashaponName(Number(values[1])) ?? '';
    // Pets from a gacha machine are announced without the word for shiny ones.
    values[2] = formatItemName(values[2] ?? '');
  },
  /** Joins any number of item ids into one value: the template has a single placeholder for them. */
  11(values) {
    const isItem = (value: string) => !!getItemInfo(Number(value));
    const first = values.findIndex(isItem);
    if (first >= 0) values.push(values.splice(first).map((id) => formatItemName(id)).join(','));
  },
};
for (const id of [1, 5, 7]) VALUE_FORMATTERS[id] = (values, operation) => (values[1] = operation[Number(values[1])] ?? '');

/** Returns the text for the marquee, or null if the message belongs to the chat. */
export function formatAnnouncement({ MessageConfigId, Text }: Pick<S2C_SyncChatInfo, 'MessageConfigId' | 'Text'>): string | null {
  const row = getSystemMsg(MessageConfigId);
  if (!row) return Text;
  if (MessageConfigId >= FIRST_CHAT_TEMPLATE) return null;
  const values = Text.split('|');
  const formatValues = VALUE_FORMATTERS[MessageConfigId];
  if (formatValues) formatValues(values, row.Operation);
  else if (values.length === 2) values[1] = formatItemName(values[1]!, row.Operation);
  return row.Message.split('%s').map((piece, i) => piece + escapeMarkup(values[i] ?? '')).join('');
}
