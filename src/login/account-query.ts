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

/** Also escapes what some browsers escape on the way: the signature is made over the text that arrives. */
const escaped = (value: unknown) => encodeURIComponent(String(value)).replace(/[!'()*]/g, (c) => `%${c.charCodeAt(0).toString(16).toUpperCase()}`);

export function queryText(values: object): string {
  return Object.entries(values).map(([key, value]) => `${key}=${escaped(value)}`).join('&');
}

/** The signing word is shared with the login server and never sent. */
export function signedQuery(values: AccountLoginQuery, word: string): string {
  const text = queryText(values);
  return `${text}&sign=${md5(`${text}&key=${word}`)}`;
}

/** Letters and digits that make every login's text another one. */
export const randomText = () => Math.random().toString(36).slice(2);
