import { GameDataMgr } from '@/data/index.ts';
import { RedPointConst, registerRedPoints } from '@/ui/index.ts';

export function registerCatchDots(): void {
  registerRedPoints({
    [RedPointConst.CATCH_REWARD]() {
      const { playerData, catchSceneData } = GameDataMgr.getInstance();
      return playerData.getCollectPetRewardState(catchSceneData.chooseMapId ?? 0) === 1;
    },
  });
}
