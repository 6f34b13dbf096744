import { md5 } from 'js-md5';

/** The values of an account login, in the order in which the login server wants them. */
export interface AccountLoginQuery {
  account: string;
  channel: number;
  flag: string;
  token: string;
  enc: string;
  union_id: string;
  sub_channel: string;
}

/** Also escapes characters that only some browsers would escape later: the signature must fit the text that arrives at the server. */
const escapeValue = (value: unknown) => encodeURIComponent(String(value)).replace(/[!'()*]/g, (c) => `%${c.charCodeAt(0).toString(16).toUpperCase()}`);

export function toQueryString(values: object): string {
  return Object.entries(values).map(([key, value]) => `${key}=${escapeValue(value)}`).join('&');
}

/** Adds the signature. `secret` is shared with the login server and never sent. */
export function createSignedQuery(values: AccountLoginQuery, secret: string): string {
  const text = toQueryString(values);
  return `${text}&sign=${md5(`${text}&key=${secret}`)}`;
}

/** Random letters and digits, so that no two login queries are the same. */
export const createRandomText = () => Math.random().toString(36).slice(2);
