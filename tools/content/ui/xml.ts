/*
 * Parses XML into a tree of elements that remember their source line, and offers typed access to
 * their attributes. The typed readers go through `take`, which records the name, so that after
 * reading, the leftover attributes can be listed. Parse errors and bad values both surface as
 * `SourceError`.
 */
import { SaxesParser } from 'saxes';

/** One XML element. Attributes must be read with `take`: those that nobody reads are reported as misspelt. */
export class Element {
  readonly children: Element[] = [];
  text = '';
  private readonly read = new Set<string>();

  constructor(readonly tag: string, readonly attrs: Record<string, string>, readonly line: number) {}

  take(name: string): string | undefined {
    this.read.add(name);
    return this.attrs[name];
  }
  /**
   * Doesn't mark the attribute as read, so a later `take` is still needed.
   */
  has(name: string): boolean {
    return this.attrs[name] !== undefined;
  }
  /** Attributes of the form `property.controller`. */
  takePageValues(): { property: string; controller: string; value: string }[] {
    return Object.entries(this.attrs).filter(([key]) => key.includes('.')).map(([key, value]) => {
      this.read.add(key);
      // Splits at the first dot: `x.tab.a` is property `x` of controller `tab.a`.
      const dot = key.indexOf('.');
      return { property: key.slice(0, dot), controller: key.slice(dot + 1), value };
    });
  }
  takeNumber(name: string): number | undefined {
    const text = this.take(name);
    if (text === undefined) return undefined;
    const value = Number(text);
    // Also rejects `Infinity`, which `Number` accepts.
    if (!Number.isFinite(value)) throw new SourceError(this.line, `${name}="${text}" is not a number`);
    return value;
  }
  takeFlag(name: string): boolean | undefined {
    const text = this.take(name);
    if (text === undefined || text === 'true' || text === 'false') return text === undefined ? undefined : text === 'true';
    throw new SourceError(this.line, `${name}="${text}" must be true or false`);
  }
  takeSize(name: string): [number, number] | undefined {
    const text = this.take(name);
    if (text === undefined) return undefined;
    const found = /^(\d+)(?:x(\d+))?$/.exec(text);
    if (!found) throw new SourceError(this.line, `${name}="${text}" must look like 300x80`);
    // `300x80` gives [300, 80], and a single `80` gives the square [80, 80].
    return [Number(found[1]), Number(found[2] ?? found[1])];
  }
  takeChoice<T extends string>(name: string, choices: readonly T[]): T | undefined {
    const text = this.take(name) as T | undefined;
    if (text !== undefined && !choices.includes(text)) throw new SourceError(this.line, `${name}="${text}" must be one of ${choices.join(', ')}`);
    return text;
  }
  getUnreadAttributes(): string[] {
    return Object.keys(this.attrs).filter((a) => !this.read.has(a));
  }
  /**
   * Yields a parent before its children, in document order.
   */
  *all(): Generator<Element> {
    yield this;
    for (const c of this.children) yield* c.all();
  }
}

export class SourceError extends Error {
  constructor(readonly line: number, reason: string) {
    super(reason);
  }
}

export function parseXml(source: string): Element {
  const parser = new SaxesParser({ position: true });
  const open: Element[] = [];
  let root: Element | undefined;
  parser.on('error', (e) => {
    // Throwing stops at the first error. The position at the start of the message is cut off,
    // because the line is carried separately.
    throw new SourceError(parser.line, e.message.replace(/^\d+:\d+: /, ''));
  });
  parser.on('opentag', (tag) => {
    const element = new Element(tag.name, tag.attributes as Record<string, string>, parser.line);
    // `open` holds the path from the root to the current element, so its last entry is the parent.
    // It is empty only outside the root.
    open.at(-1)?.children.push(element);
    root ??= element;
    open.push(element);
  });
  parser.on('text', (text) => {
    const element = open.at(-1);
    // Text around child elements arrives in pieces, which are joined here.
    if (element) element.text += text;
  });
  parser.on('closetag', () => {
    const element = open.pop()!;
    // The order matters: real line breaks lose the indentation around them and the ends are
    // trimmed, and only then do written `\n` become line breaks. So a written one at the end
    // survives.
    element.text = element.text.replace(/\s*\n\s*/g, '\n').trim().replaceAll('\\n', '\n');
  });
  // `close` reports unclosed tags and a missing root as errors, so `root` is set afterwards.
  parser.write(source).close();
  return root!;
}
