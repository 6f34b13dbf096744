import { Handler } from '@/platform/handler.ts';

/** Names of fields that are masked in the log, because their values would give access to an account. */
const SECRET_FIELDS = /token|open_?id|union_?id|account|verifycode|^tel$|sign/i;

/** JSON text for the log. Functions and handlers are left out, secrets are masked. An object is written only once, so that cycles end. */
export function stringify(value: unknown): string {
  const met = new Set<unknown>();
  const text = JSON.stringify(value, (key, member) => {
    if (typeof member === 'function' || key === 'callback' || member instanceof Handler) return undefined;
    if (typeof member === 'object' && member !== null) {
      if (met.has(member)) return undefined;
      met.add(member);
      return member;
    }
    return SECRET_FIELDS.test(key) && member ? '***' : member;
  });
  return text ?? '';
}

/** An address without its query, where login requests carry the account. */
export function stripQuery(url: string): string {
  return url.replace(/\?.*$/s, '?…');
}
