/** How recoverable errors are reported: thrown in strict mode (tests and benchmarks), otherwise logged once. */
export const faults = { strict: false, log: (text: string, error?: unknown) => console.error(text, error ?? '') };

const seen = new Set<string>();

export function fault(text: string, error?: unknown): void {
  if (faults.strict) throw error instanceof Error ? error : new Error(text);
  logOnce(text, error);
}

export function logOnce(text: string, error?: unknown): void {
  if (seen.has(text)) return;
  if (seen.size > 1000) seen.clear();
  seen.add(text);
  faults.log(text, error);
}

/** Class name of a callback's owner, for leak checks. Production builds shorten class names, so rely on the event's or function's name there. */
export const ownerName = (owner: unknown): string => (owner as object | null)?.constructor?.name ?? String(owner);

export function messageOf(error: unknown): string {
  return error instanceof Error ? error.message : String(error);
}

/** Runs a callback and reports its error, so that one failing callback never stops the others. */
export function guarded(where: string, fn: (...args: any[]) => unknown, owner: unknown, args: readonly unknown[]): void {
  try {
    fn.apply(owner, args as unknown[]);
  } catch (error) {
    reportLater(where, error);
  }
}

/** In strict mode the error is thrown in a microtask, so that the loop that runs the callbacks still finishes. */
function reportLater(where: string, error: unknown): void {
  const text = `${where}: ${messageOf(error)}`;
  if (!faults.strict) return fault(text, error);
  queueMicrotask(() => {
    throw error;
  });
}
