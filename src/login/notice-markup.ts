import { isWebAddress } from '@/platform/host.ts';
import { escapeMarkup } from '@/platform/ui/index.ts';

const TAG_PATTERN = /<(\/?)(\w+)((?:[^>"']|"[^"]*"|'[^']*')*)>/g;
const COLOR_PATTERN = /^(#[0-9a-f]{3,8}|[a-z]+)$/i;
/** Tags that only change how letters look. */
const STYLE_TAGS = new Set(['b', 'i', 'u']);

const getAttribute = (text: string, name: string) => new RegExp(`\\b${name}\\s*=\\s*["']?([^"'\\s>]+)`, 'i').exec(text)?.[1] ?? '';
const HTML_ENTITIES: Record<string, string> = { '&nbsp;': '\u00a0', '&lt;': '<', '&gt;': '>', '&quot;': '"', '&amp;': '&' };
const convertText = (text: string) => escapeMarkup(text.replace(/&(nbsp|lt|gt|quot|amp);/g, (entity) => HTML_ENTITIES[entity]!));

/**
 * Turns a notice's simple HTML into the markup of text fields. Only what is known here gets through: line breaks, bold, italic,
 * underlined, colour and size of letters, and links. Other tags vanish, their text stays.
 */
export function toNoticeMarkup(html: string): string {
  // In these texts "<p>" has no effect, while "<p/>", "</p>" and a written "\n" end a line.
  const text = html.replace(/<p>/gi, '').replace(/<p\/>|<\/p>|\\n/gi, '<br>').replace(/<(script|style)\b[\s\S]*?(<\/\1>|$)/gi, '');
  const open: { tag: string; end: string }[] = [];
  let made = '';
  let at = 0;
  for (const m of text.matchAll(TAG_PATTERN)) {
    made += convertText(text.slice(at, m.index));
    at = m.index + m[0].length;
    const tag = m[2]!.toLowerCase();
    if (tag === 'br') made += '\n';
    else if (!m[1]) {
      const [begin, end] = convertTag(tag, m[3]!);
      open.push({ tag, end });
      made += begin;
    } else {
      const from = open.findLastIndex((o) => o.tag === tag);
      if (from >= 0) made += open.splice(from).reverse().map((o) => o.end).join('');
    }
  }
  return made + convertText(text.slice(at)) + open.reverse().map((o) => o.end).join('');
}

function convertTag(tag: string, attributes: string): [begin: string, end: string] {
  if (STYLE_TAGS.has(tag)) return [`[${tag}]`, `[/${tag}]`];
  if (tag === 'a') {
    const address = getAttribute(attributes, 'href');
    // An address without a scheme, such as the number of a chat group, is only copied when the player taps the link.
    return isWebAddress(address) || /^[^:]+$/.test(address) ? [`[url=${escapeMarkup(address)}]`, '[/url]'] : ['', ''];
  }
  if (tag !== 'font' && tag !== 'span') return ['', ''];
  const color = getAttribute(attributes, 'color'), size = Math.min(48, Number.parseInt(getAttribute(attributes, 'size'), 10) || 0);
  const parts = [COLOR_PATTERN.test(color) && ['color', color], size >= 12 && ['size', size]].filter((p) => !!p);
  return [parts.map(([name, value]) => `[${name}=${value}]`).join(''), parts.reverse().map(([name]) => `[/${name}]`).join('')];
}
