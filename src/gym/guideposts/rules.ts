import { getExplain } from '@/config/queries/texts.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { Win } from '@/ui/index.ts';

const LINE_BREAK = /\r\n|\r|\n/g;

/** The rules of the war over the gyms, with one picture per page. */
export class UI_道馆_规则说明 extends Win('道馆/道馆_规则说明') {
  override onAwake(): void {
    super.onAwake();
    this.ui.ctrl.page.onChange(this, this.showPage);
    this.showPage();
  }
  /** The name of a page is also the key of its text. */
  private showPage(): void {
    const { page } = this.ui.ctrl, rows = getExplain(page.selectedPage);
    this.ui.image.url = UrlConst.getCampRuleImage(page.selectedIndex);
    if (rows?.length) this.ui.tip.title = rows.map(({ Text }) => Text.replace(LINE_BREAK, '<br>')).join('<br>');
  }
}
