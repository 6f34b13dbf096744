import { getSensorWords } from './queries/texts.ts';

/** The word filter. Its list is read once. */
export class SensorMgr {
  private static instance: SensorMgr | null = null;
  private readonly words = getSensorWords();

  static getInstance(): SensorMgr {
    return (this.instance ??= new SensorMgr());
  }

  /** Letter by letter: a word inside a longer one counts, another case doesn't. */
  IsValid(text: string): boolean {
    return !this.words.some((word) => text.includes(word));
  }
}
