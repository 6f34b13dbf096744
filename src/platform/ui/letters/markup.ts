/** How a piece of text looks. */
export interface Style {
  color: string;
  size: number;
  font: string;
  bold: boolean;
  italic: boolean;
  underline: boolean;
  /** Address of the link that the text belongs to; empty for plain text. */
  link: string;
}

export interface Run {
  /** Text without line breaks, a line break, or (with `image`) nothing. */
  text: string;
  style: Style;
  /** A picture in the line: its address, and its size or 0 where the markup gives none. */
  image?: { src: string; width: number; height: number };
}

/** SPECIAL_CHARACTERS: characters with a meaning in markup or variables. FIRST_PRIVATE_CODE: first of the private-use characters that replace them in escaped text. */
const SPECIAL_CHARACTERS = '[]{}<>&=\\';
const FIRST_PRIVATE_CODE = 0xf8a0;

/** Escapes a player's text, so that markup and variables in it have no effect and it looks as typed. */
export function escapeMarkup(text: string): string {
  return text.replace(/[[\]{}<>&=\\]/g, (c) => String.fromCharCode(FIRST_PRIVATE_CODE + SPECIAL_CHARACTERS.indexOf(c)));
}
function unescapeMarkup(text: string): string {
  return text.replace(/[\uf8a0-\uf8a8]/g, (c) => SPECIAL_CHARACTERS[c.charCodeAt(0) - FIRST_PRIVATE_CODE]!);
}

/** Replaces each `{name=default}` by its value or default, in one pass: braces inside a value stay as they are. */
export function fillTemplate(text: string, values: Record<string, unknown> | ReadonlyMap<string, unknown>): string {
  const get = (name: string) => (values instanceof Map ? values.get(name) : Object.hasOwn(values, name) ? (values as Record<string, unknown>)[name] : undefined);
  return text.replace(/\{([^{}=]+)(?:=([^{}]*))?\}/g, (_, name: string, otherwise = '') => String(get(name) ?? otherwise));
}

const ENTITIES: Record<string, string> = { nbsp: '\u00a0', lt: '<', gt: '>', amp: '&', quot: '"' };
const TAG_PATTERN = /\[(\/?)(color|size|b|i|u|url|img|font)(?:=([^\]]*))?\]|<(\/?)(br|b|i|u|a|font|img|span|p|div)\b([^>]*)>|&(nbsp|lt|gt|amp|quot);|\r?\n/gi;

/** Splits plain text at its line breaks. */
export function splitPlainText(text: string, style: Style): Run[] {
  const lines = unescapeMarkup(text).split(/\r?\n/);
  return lines.flatMap((line, i) => (i ? [{ text: '\n', style }, { text: line, style }] : [{ text: line, style }]));
}

/** Reads `[color=#rrggbb] [size=n] [b] [i] [u] [url=address] [img]address[/img]` and a few similar HTML tags. Unknown tags are shown as text. */
export function parseMarkup(text: string, base: Style): Run[] {
  const runs: Run[] = [];
  const stack: { tag: string; style: Style }[] = [];
  let style = base;
  let at = 0;
  const put = (t: string) => {
    if (t) runs.push({ text: unescapeMarkup(t), style });
  };
  TAG_PATTERN.lastIndex = 0;
  for (let m = TAG_PATTERN.exec(text); m; m = TAG_PATTERN.exec(text)) {
    put(text.slice(at, m.index));
    at = TAG_PATTERN.lastIndex;
    const tag = (m[2] ?? m[5] ?? '').toLowerCase();
    const closes = !!(m[1] || m[4]);
    if (m[7]) put(ENTITIES[m[7].toLowerCase()]!);
    else if (!tag || tag === 'br') runs.push({ text: '\n', style });
    else if (tag === 'img' && !closes) at = readImage(text, at, m, style, runs);
    else if (closes) {
      const open = stack.findLastIndex((s) => s.tag === tag);
      if (open >= 0) style = stack.splice(open)[0]!.style;
    } else {
      stack.push({ tag, style });
      style = applyTag(style, tag, m[3] ?? '', m[6] ?? '');
    }
    TAG_PATTERN.lastIndex = at;
  }
  put(text.slice(at));
  return runs;
}

function getAttribute(attributes: string, name: string): string {
  return new RegExp(`\\b${name}\\s*=\\s*(?:"([^"]*)"|'([^']*)'|([^\\s"'>]+))`, 'i').exec(attributes)?.slice(1).find(Boolean) ?? '';
}

function applyTag(style: Style, tag: string, value: string, attributes: string): Style {
  switch (tag) {
    case 'color': return { ...style, color: value };
    case 'size': return { ...style, size: Number(value) || style.size };
    case 'b': return { ...style, bold: true };
    case 'i': return { ...style, italic: true };
    case 'u': return { ...style, underline: true };
    case 'url':
    case 'a': return { ...style, underline: true, link: unescapeMarkup(value || getAttribute(attributes, 'href')) || ' ' };
    case 'font': return { ...style, color: getAttribute(attributes, 'color') || style.color, size: Number(getAttribute(attributes, 'size')) || style.size };
    default: return style;
  }
}

/** Reads `[img]address[/img]`, `[img=WxH]…` or `<img src width height>`. Returns the position after it. */
function readImage(text: string, at: number, m: RegExpExecArray, style: Style, runs: Run[]): number {
  if (m[5]) {
    const [src, w, h] = ['src', 'width', 'height'].map((n) => getAttribute(m[6]!, n));
    runs.push({ text: '', style, image: { src: src!, width: Number(w) || 0, height: Number(h) || 0 } });
    return at;
  }
  const end = text.indexOf('[/img]', at);
  const [w, h] = (m[3] ?? '').split('x').map(Number);
  runs.push({ text: '', style, image: { src: text.slice(at, end < 0 ? undefined : end), width: w || 0, height: h || w || 0 } });
  return end < 0 ? text.length : end + 6;
}
