import { GetNewguideTable } from '@/config/index.ts';
import { data } from '@/data/index.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { loader } from '@/platform/load/loader.ts';
import type { Node3D } from '@/platform/scene3d/index.ts';
import { storage } from '@/platform/storage.ts';
import type { Parts } from '@/platform/ui/index.ts';
import { QoViTool } from '@/ui/figures/index.ts';

const RING_URL = UrlConst.getPrefabEffectUIEffect('UI_guangquan');
const FULL_TEAM_SIZE = 3;
/** Id of the tower's guide. Players who have seen it are long past their first steps. */
const LATE_GUIDE_ID = 1001019;

function shouldHideHint(): boolean {
  const { playerData } = data(), key = `teamGuide_${playerData.id}`;
  if (storage.get(key)) return true;
  const guides = playerData.getVariables(PlayerVariableId.引导id);
  if (playerData.GetBattlePets().length < FULL_TEAM_SIZE && !guides.includes(LATE_GUIDE_ID)) return !guides.includes(GetNewguideTable().Get_isBattle('新手结束')?.[0]?.Guideid ?? 0);
  storage.set(key, 'true');
  return true;
}

/** Ring around the line-up button. It shows from the end of the first guide until the player's team is full. */
export class TeamHint {
  private isShown = false;
  private ring: Node3D | null = null;

  constructor(private readonly ui: () => Parts<'战斗/战斗_主界面'>) {}

  refresh(): void {
    const on = !shouldHideHint();
    this.ui().ctrl.teamGuide.setPage(on ? 1 : 0);
    if (!on) return this.stop();
    if (this.isShown) return;
    this.isShown = true;
    void loader.create3d([RING_URL]).then((ok) => {
      if (ok && this.isShown) this.ring ??= QoViTool.add3dToCom(this.ui().effect, RING_URL, null, null, 'dianji');
    });
  }
  stop(): void {
    this.isShown = false;
    QoViTool.garbageScene(this.ring);
    this.ring = null;
  }
}
