import { Element, SourceError } from '../xml.ts';

const ROW_HEIGHT = 48;

/**
 * Compiles `<fact label="战力" name="txt_power">0</fact>`: a label on the left
 * and its value on the right. Elements inside take the place of the value.
 */
function createFactRow(el: Element): Element {
  if (el.tag !== 'fact') throw new SourceError(el.line, `<facts> can only contain <fact>, not <${el.tag}>`);
  const { label, icon, show, h = ROW_HEIGHT, ...own } = el.attrs, make = (tag: string, attrs: Record<string, string>, text = '') => Object.assign(new Element(tag, attrs, el.line), { text });
  for (const read of ['label', 'icon', 'show', 'h', ...Object.keys(own)]) el.take(read);
  const row = make('row', { h: String(h), gap: '8', ...(show && { show }) });
  if (icon) row.children.push(make('icon', { src: icon, w: '36' }));
  if (label) row.children.push(make('text', { color: 'soft', align: 'left' }, label));
  if (el.children.length) row.children.push(make('space', {}), ...el.children);
  else row.children.push(make('text', { grow: 'true', h: '40', align: 'right', valign: 'middle', bold: 'true', fit: 'shrink', ...own }, el.text));
  return row;
}

/** Turns the facts into rows of `columns` side by side, with a line between one row and the next. */
export function arrangeFactRows(el: Element): void {
  const columns = el.takeNumber('columns') ?? 1, facts = el.children.splice(0).map(createFactRow);
  for (let i = 0; i < facts.length; i += columns) {
    if (i) el.children.push(new Element('divider', { h: '3', alpha: '0.45' }, el.line));
    const row = new Element('row', { gap: '32' }, el.line);
    for (const fact of facts.slice(i, i + columns)) row.children.push(Object.assign(fact, { attrs: { ...fact.attrs, grow: 'true' } }));
    for (let left = row.children.length; left < columns; left++) row.children.push(new Element('space', {}, el.line));
    el.children.push(columns > 1 ? row : facts[i]!);
  }
}
