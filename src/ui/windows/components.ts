import { bindComponent, type UIComponent, type UiViews } from '@/platform/ui/index.ts';

type Classes = { [K in keyof UiViews]?: new () => UIComponent };

/** From now on these components come with their behaviour, wherever a window or list uses them: `{ '通用/通用_红点': Extension_通用_红点 }`. */
export function bindComponents(classes: Classes): void {
  for (const [address, type] of Object.entries(classes)) bindComponent(`ui://${address}`, type);
}
