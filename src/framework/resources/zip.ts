import { unzipSync } from 'fflate';

/** An opened archive; entries are unpacked when they are read. Opening throws when the bytes are no archive. */
export class ZipArchive {
  readonly entryNames: string[] = [];

  constructor(private readonly bytes: Uint8Array) {
    unzipSync(bytes, {
      filter: (file) => {
        if (!file.name.endsWith('/')) this.entryNames.push(file.name);
        return false;
      },
    });
  }

  /** Returns null for a missing entry, and throws for a broken one. */
  read(name: string): Uint8Array | null {
    return unzipSync(this.bytes, { filter: (file) => file.name === name })[name] ?? null;
  }
  text(name: string): string | null {
    const bytes = this.read(name);
    return bytes && new TextDecoder().decode(bytes);
  }
  json(name: string): unknown {
    const text = this.text(name);
    return text === null ? null : JSON.parse(text);
  }
}
