import { data } from '@/data/index.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { featureHooks } from '../higher-layers.ts';

/** Shows the pets of one land and which of them the player has. A button leads to that land's catch room. */
export class Extension_某地精灵 extends UIComponent {
  private readonly ui = parts(this, '通用/通用_某地图会出现的精灵');

  refresh(map: number): void {
    const { catchSceneData } = data(), pets = catchSceneData.getMapInfoByMapId(map), { list, text_num, e_btn_goCatch } = this.ui;
    list.fill(pets, (cell, { info, ballId }) => {
      cell.initByIdNum(info.Monsterid, 0);
      parts(cell).ctrl.isGet.setPage(ballId === -1 ? 0 : 1);
    });
    text_num.setVars({ v: pets.filter(({ ballId }) => ballId !== -1).length, max: pets.length });
    e_btn_goCatch.setClick(() => {
      catchSceneData.chooseMapId = map;
      featureHooks.enterCatchRoom(map);
    });
  }
}
