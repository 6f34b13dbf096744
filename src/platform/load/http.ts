import { messageOf } from '../fault.ts';

interface HttpRequest {
  url: string;
  method?: 'GET' | 'POST';
  body?: string | Uint8Array;
  /** What the answer is read as; text when absent. */
  type?: 'text' | 'json' | 'buffer';
  headers?: Record<string, string>;
  /** Milliseconds for the whole exchange, the answer's body included. */
  timeout?: number;
}

type HttpAnswer<T> = { ok: true; data: T } | { ok: false; error: string };

const TIMEOUT = 10_000;

/** Exactly one answer, and never a rejection: an error status, a broken line, a late or unreadable answer all come as `ok: false`. */
export async function request<T = unknown>(r: HttpRequest): Promise<HttpAnswer<T>> {
  const late = new AbortController();
  const timer = setTimeout(() => late.abort(), r.timeout ?? TIMEOUT);
  try {
    // What the page sent for ahead of its code may be taken once. WebKit would give it to every later question too, even after a reload.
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
