import { messageOf } from '../fault.ts';

interface HttpRequest {
  url: string;
  method?: 'GET' | 'POST';
  body?: string | Uint8Array;
  /** How the response body is read. Default: as text. */
  type?: 'text' | 'json' | 'buffer';
  headers?: Record<string, string>;
  /** Timeout in milliseconds for the whole request, including the response body. */
  timeout?: number;
}

type HttpAnswer<T> = { ok: true; data: T } | { ok: false; error: string };

const TIMEOUT = 10_000;

/** Never rejects: an error status, a broken connection, a timeout and an unreadable response all give `ok: false`. */
export async function request<T = unknown>(r: HttpRequest): Promise<HttpAnswer<T>> {
  const late = new AbortController();
  const timer = setTimeout(() => late.abort(), r.timeout ?? TIMEOUT);
  try {
    // With `no-cache`, a response that the page has preloaded is used once at most.
    // By default, WebKit would use it for every later request too, even after a reload.
    const answer = await fetch(r.url, { method: r.method ?? 'GET', body: r.body as BodyInit, headers: r.headers, signal: late.signal, cache: 'no-cache' });
    if (!answer.ok) return { ok: false, error: `status ${answer.status}` };
    return { ok: true, data: (await readAs(answer, r.type ?? 'text')) as T };
  } catch (error) {
    return { ok: false, error: late.signal.aborted ? 'no answer in time' : messageOf(error) };
  } finally {
    clearTimeout(timer);
  }
}

async function readAs(answer: Response, type: 'text' | 'json' | 'buffer'): Promise<unknown> {
  if (type === 'buffer') return new Uint8Array(await answer.arrayBuffer());
  return type === 'json' ? answer.json() : answer.text();
}
