import { Listeners } from './listeners.ts';

type SocketEvent = 'open' | 'close' | 'message' | 'error';

/** After `close`, the "close" event is raised within this time, even if the server is gone and never completes the close handshake. */
const MAX_CLOSE_MS = 1000;

/** A WebSocket for binary messages. "message" listeners get a `Uint8Array`. */
export class Socket {
  /** The WebSocket class to use. Tools and tests in Node set their own. */
  static WebSocket: typeof WebSocket | undefined = globalThis.WebSocket;
  private ws: WebSocket | null = null;
  private readonly events = new Listeners<SocketEvent>();

  get isConnected(): boolean {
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
        this.events.emit('error', error);
        this.events.emit('close');
      });
      return;
    }
    this.ws = ws;
    ws.binaryType = 'arraybuffer';
    ws.onopen = () => this.events.emit('open');
    ws.onerror = (e) => this.events.emit('error', e);
    ws.onclose = () => this.handleClose(ws);
    ws.onmessage = (e) => {
      if (e.data instanceof ArrayBuffer) this.events.emit('message', new Uint8Array(e.data));
    };
  }

  /** Returns false if the socket isn't open. */
  send(bytes: Uint8Array): boolean {
    if (!this.isConnected) return false;
    this.ws!.send(bytes as BufferSource);
    return true;
  }

  /** Closes the connection; the "close" event follows. */
  close(): void {
    const ws = this.ws;
    if (!ws) return;
    ws.close();
    setTimeout(() => this.handleClose(ws), MAX_CLOSE_MS);
  }

  /** Closes the connection without an event. */
  closeQuietly(): void {
    const ws = this.ws;
    if (!ws) return;
    this.detach(ws);
    ws.close();
  }

  private handleClose(ws: WebSocket): void {
    if (this.ws !== ws) return;
    this.detach(ws);
    this.events.emit('close');
  }

  private detach(ws: WebSocket): void {
    this.ws = null;
    ws.onopen = ws.onclose = ws.onmessage = null;
    // Closing a socket before it has opened raises an error, which some environments throw if nobody handles it.
    ws.onerror = () => {};
  }
}
