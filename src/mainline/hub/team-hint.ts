import { GetNewguideTable } from '@/config/index.ts';
import { data } from '@/data/index.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { loader } from '@/platform/load/loader.ts';
import type { Node3D } from '@/platform/scene3d/index.ts';
import { storage } from '@/platform/storage.ts';
import type { Parts } from '@/platform/ui/index.ts';
import { QoViTool } from '@/ui/figures/index.ts';

const RING = UrlConst.getPrefabEffectUIEffect('UI_guangquan');
const FULL_TEAM = 3;
/** The guide of the tower, long after the first steps. */
const LATE_GUIDE = 1001019;

function isDone(): boolean {
  const { playerData } = data(), key = `teamGuide_${playerData.id}`;
  if (storage.get(key)) return true;
  const guides = playerData.getVariables(PlayerVariableId.引导id);
  if (playerData.GetBattlePets().length < FULL_TEAM && !guides.includes(LATE_GUIDE)) return !guides.includes(GetNewguideTable().Get_isBattle('新手结束')?.[0]?.Guideid ?? 0);
  storage.set(key, 'true');
  return true;
}

/** A ring around the line-up's button, until the player has found out that more than one pet can come along. */
export class TeamHint {
  private ring: Node3D | null = null;
  private shown = 0;

  constructor(private readonly ui: () => Parts<'战斗/战斗_主界面'>) {}

  refresh(): void {
    const on = !isDone();
    this.ui().ctrl.teamGuide.turn(on ? 1 : 0);
    if (!on) return this.stop();
    const turn = ++this.shown;
    void loader.create3d([RING]).then((ok) => {
      if (ok && turn === this.shown) this.ring ??= QoViTool.add3dToCom(this.ui().effect, RING, null, null, 'dianji');
    });
  }
  stop(): void {
    this.shown++;
    QoViTool.garbageScene(this.ring);
    this.ring = null;
  }
}
