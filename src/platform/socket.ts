import { Listeners } from './listeners.ts';

type SocketEvent = 'open' | 'close' | 'message' | 'error';

/** After `close`, the "close" event is raised within this time, even if the server is gone and never completes the close handshake. */
const LONGEST_CLOSE_MS = 1000;

/** A WebSocket for binary messages. "message" listeners get a `Uint8Array`. */
export class Socket {
  /** The WebSocket class to use. Tools and tests in Node set their own. */
  static WebSocket: typeof WebSocket | undefined = globalThis.WebSocket;
  private ws: WebSocket | null = null;
  private readonly events = new Listeners<SocketEvent>();

  get connected(): boolean {
    return this.ws?.readyState === 1;
  }

  on(type: SocketEvent, owner: unknown, fn: (data?: any) => void): void {
    this.events.on(type, owner, fn);
  }
  off(type: SocketEvent, owner: unknown, fn: (data?: any) => void): void {
    this.events.off(type, owner, fn);
  }
  offAll(owner: unknown): void {
    this.events.offAll(owner);
  }

  /** Opens a new connection and closes the previous one without an event. If the browser rejects the address, "error" and "close" follow. */
  connect(url: string): void {
    this.closeQuietly();
    let ws: WebSocket;
    try {
      ws = new Socket.WebSocket!(url);
    } catch (error) {
      queueMicrotask(() => {
        this.events.raise('error', error);
        this.events.raise('close');
      });
      return;
    }
    this.ws = ws;
    ws.binaryType = 'arraybuffer';
    ws.onopen = () => this.events.raise('open');
    ws.onerror = (e) => this.events.raise('error', e);
    ws.onclose = () => this.ended(ws);
    ws.onmessage = (e) => {
      if (e.data instanceof ArrayBuffer) this.events.raise('message', new Uint8Array(e.data));
    };
  }

  /** Returns false if the socket isn't open. */
  send(bytes: Uint8Array): boolean {
    if (!this.connected) return false;
    this.ws!.send(bytes as BufferSource);
    return true;
  }

  /** Closes the connection; the "close" event follows. */
  close(): void {
    const ws = this.ws;
    if (!ws) return;
    ws.close();
    setTimeout(() => this.ended(ws), LONGEST_CLOSE_MS);
  }

  /** Closes the connection without an event. */
  closeQuietly(): void {
    const ws = this.ws;
    if (!ws) return;
    this.forget(ws);
    ws.close();
  }

  private ended(ws: WebSocket): void {
    if (this.ws !== ws) return;
    this.forget(ws);
    this.events.raise('close');
  }

  private forget(ws: WebSocket): void {
    this.ws = null;
    ws.onopen = ws.onclose = ws.onmessage = null;
    // Closing a socket before it has opened raises an error, which some environments throw if nobody handles it.
    ws.onerror = () => {};
  }
}
