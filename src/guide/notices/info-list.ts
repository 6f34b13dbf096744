import { GetBtnlimitTable, type BtnlimitConfig } from '@/config/tables/index.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';

export const iconOf = (row: BtnlimitConfig): string => `ui://通用/${row.Openicon || '捕捉_选中'}`;

/** List of features: their icons and names, and a text about them. */
export class Extension_引导_开启信息 extends UIComponent {
  private readonly ui = parts(this, '通用/通用_引导_显示开放信息');

  initOpen(guides: readonly number[]): void {
    this.fill(rowsOf(guides), 'Opendes');
  }
  initByCfg(rows: readonly BtnlimitConfig[]): void {
    this.fill(rows, 'Toopendes');
  }
  init(guides: readonly number[]): void {
    this.fill(rowsOf(guides), 'Toopendes');
  }

  private fill(rows: readonly BtnlimitConfig[], told: 'Opendes' | 'Toopendes'): void {
    const shown = rows.filter(({ Openicon }) => Openicon);
    this.ui.list.fill(shown, (item, row) => {
      item.icon = iconOf(row);
      item.title = row.Openname;
    });
    this.ui.desc.text = shown.map((row) => row[told]).join('');
  }
}
const rowsOf = (guides: readonly number[]) => guides.flatMap((guide) => GetBtnlimitTable().Get_guideid(guide)?.[0] ?? []);
