import { getErrorMessage } from '../error-reporting.ts';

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

type HttpResult<T> = { ok: true; data: T } | { ok: false; error: string };

const DEFAULT_TIMEOUT_MS = 10_000;

/** Never rejects: an error status, a broken connection, a timeout and an unreadable response all give `ok: false`. */
export async function request<T = unknown>(r: HttpRequest): Promise<HttpResult<T>> {
  const late = new AbortController();
  const timer = setTimeout(() => late.abort(), r.timeout ?? DEFAULT_TIMEOUT_MS);
  try {
    // With `no-cache`, a response that the page has preloaded is used once at most.
    // By default, WebKit would use it for every later request too, even after a reload.
    const answer = await fetch(r.url, { method: r.method ?? 'GET', body: r.body as BodyInit, headers: r.headers, signal: late.signal, cache: 'no-cache' });
    if (!answer.ok) return { ok: false, error: `status ${answer.status}` };
    return { ok: true, data: (await readBody(answer, r.type ?? 'text')) as T };
  } catch (error) {
    return { ok: false, error: late.signal.aborted ? 'no answer in time' : getErrorMessage(error) };
  } finally {
    clearTimeout(timer);
  }
}

async function readBody(answer: Response, type: 'text' | 'json' | 'buffer'): Promise<unknown> {
  if (type === 'buffer') return new Uint8Array(await answer.arrayBuffer());
  return type === 'json' ? answer.json() : answer.text();
}
