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
const escaped = (value: unknown) => encodeURIComponent(String(value)).replace(/[!'()*]/g, (c) => `%${c.charCodeAt(0).toString(16).toUpperCase()}`);

export function queryText(values: object): string {
  return Object.entries(values).map(([key, value]) => `${key}=${escaped(value)}`).join('&');
}

/** Adds the signature. `word` is shared with the login server and never sent. */
export function signedQuery(values: AccountLoginQuery, word: string): string {
  const text = queryText(values);
  return `${text}&sign=${md5(`${text}&key=${word}`)}`;
}

/** Random letters and digits, so that no two login queries are the same. */
export const randomText = () => Math.random().toString(36).slice(2);
