import { surfaces } from '../../../../content/ui/skin.ts';
import type { Scope } from '../node.ts';
import type { Element } from '../xml.ts';

/**
 * Lets the surface of a button change with its state: lower while pressed, highlighted
 * when selected, gray when disabled. Pages that the source sets itself are kept.
 */
export function addButtonStates(el: Element, scope: Scope, surface: string): void {
  const { data } = scope, pages = data.kind === 'button' ? data.controllers?.find((c) => c.name === 'button')?.pages : undefined;
  if (!pages || !surfaces[surface]) return;
  const own = el.attrs['src.button'] ?? '', set = own ? [own] : [];
  const add = (page: string, look: string | undefined) => {
    if (look && pages.includes(page) && !own.includes(`${page}:`)) set.push(`${page}:${look}`);
  };
  const plain = (data.button?.mode ?? 'plain') === 'plain', sunk = `${surface}_down`;
  add('down', plain ? surfaces[sunk] && sunk : surface.startsWith('panel_') && el.tag === 'look' ? 'panel_chosen' : undefined);
  if (surface.startsWith('btn_') && !surface.startsWith('btn_round')) add('disabled', 'btn_gray');
  if (set.length) el.attrs['src.button'] = set.join(';');
}
