import { bindComponent, type UIComponent, type UiViews } from '@/platform/ui/index.ts';

type Classes = { [K in keyof UiViews]?: new () => UIComponent };

/** Sets the classes of components: every window and list then creates them with these. Example: `{ '通用/通用_红点': Extension_通用_红点 }`. */
export function bindComponents(classes: Classes): void {
  for (const [address, type] of Object.entries(classes)) bindComponent(`ui://${address}`, type);
}
