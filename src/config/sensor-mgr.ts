import { getSensorWords } from './queries/texts.ts';

/** Filter for forbidden words. The list of words is read only once. */
export class SensorMgr {
  private static instance: SensorMgr | null = null;
  private readonly bannedWords = getSensorWords();

  static getInstance(): SensorMgr {
    return (this.instance ??= new SensorMgr());
  }

  /** Whether a text contains no forbidden word. Words inside longer words count as well; upper and lower case must match. */
  IsValid(text: string): boolean {
    return !this.bannedWords.some((word) => text.includes(word));
  }
}
