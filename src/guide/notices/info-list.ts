import { GetBtnlimitTable, type BtnlimitConfig } from '@/config/tables/index.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';

export const getIconUrl = (row: BtnlimitConfig): string => `ui://通用/${row.Openicon || '捕捉_选中'}`;

/** List of features: their icons and names, and a text about them. */
export class Extension_引导_开启信息 extends UIComponent {
  private readonly ui = parts(this, '通用/通用_引导_显示开放信息');

  /** Shows features that have just opened. */
  initOpen(guides: readonly number[]): void {
    this.fill(getLimitRows(guides), 'Opendes');
  }
  /** Shows features that will open later. */
  initByCfg(rows: readonly BtnlimitConfig[]): void {
    this.fill(rows, 'Toopendes');
  }
  init(guides: readonly number[]): void {
    this.fill(getLimitRows(guides), 'Toopendes');
  }

  private fill(rows: readonly BtnlimitConfig[], column: 'Opendes' | 'Toopendes'): void {
    const shown = rows.filter(({ Openicon }) => Openicon);
    this.ui.list.fill(shown, (item, row) => {
      item.icon = getIconUrl(row);
      item.title = row.Openname;
    });
    this.ui.desc.text = shown.map((row) => row[column]).join('');
  }
}
const getLimitRows = (guides: readonly number[]) => guides.flatMap((guide) => GetBtnlimitTable().Get_guideid(guide)?.[0] ?? []);
