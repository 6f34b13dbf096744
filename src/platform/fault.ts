/** What happens to a fault that the program can go on after: thrown in tests and development, logged once in release. */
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

/** What leak checks call an owner of callbacks. Released code has short class names: there the event or function tells more. */
export const ownerName = (owner: unknown): string => (owner as object | null)?.constructor?.name ?? String(owner);

export function messageOf(error: unknown): string {
  return error instanceof Error ? error.message : String(error);
}

/** Runs one callback of many: a failing one is reported and never stops the others. */
export function guarded(where: string, fn: (...args: any[]) => unknown, owner: unknown, args: readonly unknown[]): void {
  try {
    fn.apply(owner, args as unknown[]);
  } catch (error) {
    reportLater(where, error);
  }
}

/** In strict mode the error surfaces outside the running loop, so that the loop still ends properly. */
function reportLater(where: string, error: unknown): void {
  const text = `${where}: ${messageOf(error)}`;
  if (!faults.strict) return fault(text, error);
  queueMicrotask(() => {
    throw error;
  });
}
