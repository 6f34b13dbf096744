/*
 * Registers the red point for the catch reward: its condition holds while the chosen map's reward
 * state is 1.
 */
import { data } from '@/data/index.ts';
import { RedPointConst, registerRedPoints } from '@/ui/index.ts';

export function registerCatchRedPoints(): void {
  registerRedPoints({
    [RedPointConst.CATCH_REWARD]() {
      const { playerData, catchSceneData } = data();
      return playerData.getCollectPetRewardState(catchSceneData.chooseMapId ?? 0) === 1;
    },
  });
}
