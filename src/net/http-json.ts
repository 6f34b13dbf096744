import type { Handler } from '@/platform/handler.ts';
import { request } from '@/platform/load/http.ts';
import { stripQuery, stringify } from './log.ts';
import { NetProto } from './net-proto.ts';

/** The handler gets the parsed answer, or null after any failure. */
export async function SendHttpGet(url: string, handler: Handler): Promise<void> {
  if (NetProto.DEBUG_NET) console.log(`请求http:${stripQuery(url)}`);
  const answer = await request({ url, type: 'json' });
  if (!answer.ok) console.error(`[net] the request to ${stripQuery(url)} failed: ${answer.error}`);
  handler.runWith(answer.ok ? answer.data : null);
}

/** Sends an object as JSON. `headers`: name, value, name, value… The handler gets the answer as compact JSON text, or null. */
export async function SendHttPost(url: string, body: object, headers: readonly string[], handler: Handler | null): Promise<void> {
  if (NetProto.DEBUG_NET) console.log(`请求post http:${stripQuery(url)}`);
  const pairs = headers.flatMap((name, i) => (i % 2 === 0 ? [[name, headers[i + 1]!]] : []));
  const answer = await request({ url, method: 'POST', body: JSON.stringify(body), type: 'json', headers: Object.fromEntries(pairs) });
  if (!answer.ok) console.error(`[net] the request to ${stripQuery(url)} failed: ${answer.error}`);
  const data = answer.ok ? answer.data : null;
  if (data !== null) console.log(`send post back = ${stringify(data)}`);
  handler?.runWith(data === null ? null : JSON.stringify(data));
}
