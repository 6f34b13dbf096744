import type { ListData } from '../files/format.ts';

export type SelectMode = NonNullable<ListData['select']>;

/** Selected rows of a list, by item index. */
export class Selection {
  mode: SelectMode = 'single';
  readonly indices = new Set<number>();

  get sortedIndices(): number[] {
    return [...this.indices].sort((a, b) => a - b);
  }
  get first(): number {
    return this.indices.size ? Math.min(...this.indices) : -1;
  }
  tap(index: number): void {
    if (this.mode === 'none') return;
    if (this.mode === 'single') {
      this.indices.clear();
      this.indices.add(index);
    } else if (!this.indices.delete(index)) this.indices.add(index);
  }
  add(index: number): void {
    if (this.mode === 'single') this.indices.clear();
    this.indices.add(index);
  }
  /** Keeps the same rows selected after one was inserted at `index` (`by` 1) or removed there (`by` -1). */
  shift(index: number, by: 1 | -1): void {
    if (!this.indices.size) return;
    const moved = [...this.indices].filter((i) => by > 0 || i !== index).map((i) => (i >= index ? i + by : i));
    this.indices.clear();
    for (const i of moved) this.indices.add(i);
  }
}
