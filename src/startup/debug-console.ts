import { host } from '@/platform/host.ts';
import { stage } from '@/platform/stage/stage.ts';

const MAX_LINES = 300;

/** A log on the screen, switched with three fingers or the back-quote key. The server enables it; `?debug=true` in the address shows it at the start. */
export const debugConsole = {
  installed: false,
  box: null as HTMLElement | null,

  install(): void {
    if (debugConsole.installed) return;
    debugConsole.installed = true;
    captureLog();
    if (host.isMobile) {
      stage.multiTouch = true;
      // Only the finger that makes it three switches the console. A fourth one would switch it back.
      addEventListener('touchstart', (e) => e.touches.length >= 3 && e.touches.length - e.changedTouches.length < 3 && debugConsole.toggle(), { passive: true });
    } else addEventListener('keydown', (e) => e.key === '`' && debugConsole.toggle());
  },

  toggle(): void {
    if (debugConsole.box) {
      debugConsole.box.remove();
      debugConsole.box = null;
      return;
    }
    captureLog();
    debugConsole.box = document.createElement('pre');
    debugConsole.box.id = 'log';
    document.body.append(debugConsole.box);
    show();
  },

  /** Sets whether uncaught errors are also shown as an alert. */
  alerts(on: boolean): void {
    removeEventListener('error', alertError);
    if (on) addEventListener('error', alertError);
  },
};

const lines: string[] = [];

let isCapturing = false;

function captureLog(): void {
  if (isCapturing) return;
  isCapturing = true;
  for (const level of ['log', 'warn', 'error'] as const) {
    const write = console[level].bind(console);
    console[level] = (...values: unknown[]) => {
      write(...values);
      lines.push(`${level === 'log' ? '' : `[${level}] `}${values.map(String).join(' ')}`);
      if (lines.length > MAX_LINES) lines.shift();
      show();
    };
  }
}

function show(): void {
  const { box } = debugConsole;
  if (!box) return;
  box.textContent = lines.join('\n');
  box.scrollTop = box.scrollHeight;
}

function alertError(e: ErrorEvent): void {
  alert(`${e.message}\n${e.filename}:${e.lineno}`);
}
