import { getDesc, getName } from '@/config/queries/items.ts';
import { parts, UILabel } from '@/platform/ui/index.ts';

const FEATURE_PREFIX = 'Function_';
const ITEM_ID_PATTERN = /^(?:get_)?(\d+)$/;

/** Describes an item, or a feature that will be unlocked. `title` is the item's id, or "Function_" and the feature's description. */
export class Extension_toolTip extends UILabel {
  private readonly ui = parts(this, '通用/通用_默认ToolTips');

  override get title(): string {
    return super.title;
  }
  override set title(title: string) {
    super.title = title;
    if (this.ui.name) this.showDescription(title);
  }

  private showDescription(title: string): void {
    const { name, desc, btn_icon, ctrl } = this.ui;
    const isFeature = title.startsWith(FEATURE_PREFIX);
    ctrl.style.setSelectedIndex(isFeature ? 1 : 0);
    if (isFeature) {
      name.text = '功能开放';
      desc.text = title.slice(FEATURE_PREFIX.length);
      return;
    }
    const id = Number(ITEM_ID_PATTERN.exec(title)?.[1] ?? 0);
    name.text = getName(id) ?? '';
    desc.text = getDesc(id) ?? '';
    btn_icon.initByIdNum(id, 0);
  }
}
