/** Parses JSON that a message contains as text. Returns `empty` if the text is empty or invalid. */
export function readParam<T extends object>(text: string, empty: T): T {
  if (!text) return empty;
  try {
    const read: unknown = JSON.parse(text);
    const isRecord = (one: unknown) => !!one && typeof one === 'object';
    if (isRecord(read) && Array.isArray(read) === Array.isArray(empty) && (!Array.isArray(read) || read.every(isRecord))) return read as T;
  } catch {}
  console.error('事件参数解析不了:', text);
  return empty;
}
