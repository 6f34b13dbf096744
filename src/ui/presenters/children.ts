import { UIComponent, UILabel, type UIList, type UIObject, UIText } from '@/platform/ui/index.ts';

/* Presenters and cells fill components that differ in their parts. These functions skip parts that a component lacks. */

export function child(host: UIObject | null, name: string): UIObject | null {
  return host instanceof UIComponent ? host.getChild(name) : null;
}
export const getChildList = (host: UIObject | null, name: string) => child(host, name) as UIList | null;

export function setChildText(host: UIObject | null, name: string, text: string | number): void {
  const part = child(host, name);
  if (part) part.text = String(text);
}

/** Turns a controller to a page, by its number or its name, without raising its change event. */
export function setPage(host: UIObject | null, controller: string, page: number | string | boolean): void {
  const found = host instanceof UIComponent ? host.getController(controller) : null;
  if (typeof page === 'number') found?.setSelectedIndex(page);
  else found?.setSelectedPage(String(page));
}

/** Fills the named placeholders of a text, or of a label's title. */
export function setVars(text: UIObject | null, values: Record<string, string | number>): void {
  if (!(text instanceof UIText || text instanceof UILabel)) return;
  for (const [name, value] of Object.entries(values)) text.setVar(name, value);
  text.flushVars();
}
