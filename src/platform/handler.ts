/** A function, or a `Handler` that also knows its owner. */
export type Callback<Values extends unknown[] = []> = ((...values: Values) => unknown) | Handler | null;

export function runCallback<Values extends unknown[]>(callback: Callback<Values>, ...values: Values): void {
  if (typeof callback === 'function') callback(...values);
  else callback?.runWith(...values);
}

/** A callback with its owner and its first arguments. With `once` it runs at most once. */
export class Handler {
  private hasRun = false;

  constructor(
    readonly owner: unknown,
    readonly method: ((...args: any[]) => unknown) | null,
    readonly args: readonly unknown[] = [],
    readonly once = true,
  ) {}

  static create(owner: unknown, method: ((...args: any[]) => unknown) | null, args: readonly unknown[] = [], once = true): Handler {
    return new Handler(owner, method, args, once);
  }

  run(): unknown {
    return this.runWith();
  }

  runWith(...more: unknown[]): unknown {
    if (!this.method || (this.once && this.hasRun)) return undefined;
    this.hasRun = true;
    return this.method.apply(this.owner, [...this.args, ...more]);
  }
}
