import { C2S_ChooseExpeditionBuff, S2C_ChooseExpeditionBuff } from '@proto';
import { GetExpeditionDepotTable } from '@/config/index.ts';
import { data } from '@/data/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ask } from '@/net/ask.ts';
import { parts, UIComponent, type UIButton, type UIList } from '@/platform/ui/index.ts';
import { Win } from '@/ui/index.ts';

export const getBuffRow = (id: number) => GetExpeditionDepotTable().Get(id);
export function getBuffIcon(id: number): string {
  const row = getBuffRow(id);
  return row ? `ui://远征/类型${row.Type}` : '';
}

function showSupplies(list: UIList<UIButton>, buffs: readonly number[], onChosen?: () => void): void {
  list.fill(buffs, (row, id) => {
    row.icon = getBuffIcon(id);
    row.title = getBuffRow(id)?.Desc ?? '';
    row.setClick(() => choose(id, onChosen));
  });
}
/** Takes one of the offered supplies. The server then sends the next floor in a separate message. */
function choose(BuffId: number, onChosen?: () => void): void {
  const { expeditionData } = data(), floor = (expeditionData.expeditionInfo?.PassFloor ?? 0) + 1;
  ask(expeditionData, C2S_ChooseExpeditionBuff.create({ BuffId }), S2C_ChooseExpeditionBuff, () => {
    const record = expeditionData.getExpeditionLevelByFloor(floor);
    if (record) record.BuffIdList = [BuffId];
    else console.error('刷新老一层选择了buff的层找不到那一层数据');
    ListenerMgr.inst.event(GameEventType.ExpeditionChange);
    console.log('去下一层了');
    onChosen?.();
  });
}

/** Offers several supplies, which heal or strengthen the pets of the expedition. The player takes one of them. */
export class Extension_远征补给 extends UIComponent {
  init(buffs: readonly number[]): void {
    showSupplies(parts(this, '远征/远征_补给选择').list, buffs);
  }
}

/** Window that offers the supplies of a floor. */
export class UI_远征_补给选择 extends Win('远征/远征_补给窗口') {
  override onShow(buffs: readonly number[]): void {
    showSupplies(this.ui.list, buffs, () => this.view && this.closeWin());
  }
}
