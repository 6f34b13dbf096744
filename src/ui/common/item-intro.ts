/*
 * Combines an item cell with the item's texts and a button to its sources. `init` also sets the
 * count, while `initById` leaves the count text untouched.
 */
import { getDesc, getName } from '@/config/queries/items.ts';
import { GetDirectTable } from '@/config/tables/index.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { UIMgr } from '../UIMgr.ts';

/** Shows an item's name and description, with a button that lists the ways to get the item. */
export class VT_通用_道具及描述 extends UIComponent {
  private get ui() {
    return parts(this, '通用/通用_vt_道具及描述');
  }

  init({ id, count }: { id: number; count: number }): void {
    this.ui.text_num.setVars({ count });
    this.initById(id);
  }
  initById(itemId: number): void {
    const { item_prop, text_name, text_desc, way } = this.ui;
    item_prop.initByIdNum(itemId, 0);
    // Must follow `initByIdNum`, which turns the details on.
    item_prop.ShowInfo(false);
    item_prop.tooltipText = '';
    text_name.text = getName(itemId) ?? '';
    text_desc.text = getDesc(itemId) ?? '';
    way.setClick(() => UIMgr.getInstance().open获取途径(itemId));
    // Hidden in the review edition, and for items whose list of sources is missing or empty.
    way.visible = !CopyrightMgr.getInstance().isCopyright && !!GetDirectTable().Get(itemId)?.Change_ui.length;
  }
}
