import { packageFiles } from '@/gen/packages.ts';
import { type Parts, parts, type UiViews } from '@/platform/ui/index.ts';
import type { BaseUI, WindowType } from './base-ui.ts';
import { BaseWin } from './base-win.ts';

/** The base of a window over one component: `class UI_改名 extends Win(address)`; its children are `this.ui`. */
export function Win<A extends keyof UiViews>(address: A): WindowType<BaseWin & { readonly ui: Parts<A> }>;
export function Win<A extends keyof UiViews, B extends BaseUI>(address: A, Base: WindowType<B>): WindowType<B & { readonly ui: Parts<A> }>;
export function Win(address: keyof UiViews, Base: WindowType = BaseWin): WindowType {
  const [packageName, componentName] = address.split('/') as [string, string];
  return class extends Base {
    /** Until it is registered. */
    static override readonly key: string = address;
    override packageName = packageName;
    override componentName = componentName;
    override resName = packageFiles[packageName]!;
    get ui() {
      return parts(this.view, address);
    }
  };
}
