/** How recoverable errors are reported: thrown in strict mode (tests and benchmarks), otherwise logged once. */
export const errorReporting = { strict: false, log: (text: string, error?: unknown) => console.error(text, error ?? '') };

const loggedTexts = new Set<string>();

export function throwOrLog(text: string, error?: unknown): void {
  if (errorReporting.strict) throw error instanceof Error ? error : new Error(text);
  logOnce(text, error);
}

export function logOnce(text: string, error?: unknown): void {
  if (loggedTexts.has(text)) return;
  if (loggedTexts.size > 1000) loggedTexts.clear();
  loggedTexts.add(text);
  errorReporting.log(text, error);
}

/** Class name of a callback's owner, for leak checks. Production builds shorten class names, so rely on the event's or function's name there. */
export const getOwnerName = (owner: unknown): string => (owner as object | null)?.constructor?.name ?? String(owner);

export function getErrorMessage(error: unknown): string {
  return error instanceof Error ? error.message : String(error);
}

/** Runs a callback and reports its error, so that one failing callback never stops the others. */
export function callSafely(where: string, fn: (...args: any[]) => unknown, owner: unknown, args: readonly unknown[]): void {
  try {
    fn.apply(owner, args as unknown[]);
  } catch (error) {
    reportLater(where, error);
  }
}

/** In strict mode the error is thrown in a microtask, so that the loop that runs the callbacks still finishes. */
function reportLater(where: string, error: unknown): void {
  const text = `${where}: ${getErrorMessage(error)}`;
  if (!errorReporting.strict) return throwOrLog(text, error);
  queueMicrotask(() => {
    throw error;
  });
}
