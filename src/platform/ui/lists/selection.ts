import type { ListData } from '../files/format.ts';

export type SelectMode = NonNullable<ListData['select']>;

/** Selected rows of a list, by item index. */
export class Selection {
  mode: SelectMode = 'single';
  readonly chosen = new Set<number>();

  get sorted(): number[] {
    return [...this.chosen].sort((a, b) => a - b);
  }
  get first(): number {
    return this.chosen.size ? Math.min(...this.chosen) : -1;
  }
  tap(index: number): void {
    if (this.mode === 'none') return;
    if (this.mode === 'single') {
      this.chosen.clear();
      this.chosen.add(index);
    } else if (!this.chosen.delete(index)) this.chosen.add(index);
  }
  add(index: number): void {
    if (this.mode === 'single') this.chosen.clear();
    this.chosen.add(index);
  }
  /** Keeps the same rows selected after one was inserted at `index` (`by` 1) or removed there (`by` -1). */
  shift(index: number, by: 1 | -1): void {
    if (!this.chosen.size) return;
    const moved = [...this.chosen].filter((i) => by > 0 || i !== index).map((i) => (i >= index ? i + by : i));
    this.chosen.clear();
    for (const i of moved) this.chosen.add(i);
  }
}
