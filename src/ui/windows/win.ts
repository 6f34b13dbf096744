import { packageFiles } from '@/gen/packages.ts';
import { type Parts, parts, type UiViews } from '@/platform/ui/index.ts';
import type { BaseUI, WindowType } from './base-ui.ts';
import { BaseWin } from './base-win.ts';

/** Key: name of a loader; value: URL of the picture that it shows. */
type Pictures<A> = { readonly [child in keyof Parts<A>]?: string };

/** The base of a window over one component: `class UI_改名 extends Win(address)`; its children are `this.ui`. */
export function Win<A extends keyof UiViews>(address: A): WindowType<BaseWin & { readonly ui: Parts<A> }>;
export function Win<A extends keyof UiViews, B extends BaseUI>(address: A, Base: WindowType<B>, pictures?: Pictures<A>): WindowType<B & { readonly ui: Parts<A> }>;
export function Win(address: keyof UiViews, Base: WindowType = BaseWin, pictures: object = {}): WindowType {
  const [packageName, componentName] = address.split('/') as [string, string];
  return class extends Base {
    /** Used until `registerWindows` sets the window's name. */
    static override readonly key: string = address;
    override packageName = packageName;
    override componentName = componentName;
    override resName = packageFiles[packageName]!;
    override pictures = pictures as Readonly<Record<string, string>>;
    get ui() {
      return parts(this.view, address);
    }
  };
}
