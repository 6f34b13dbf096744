import { type BattleInitTeam, C2S_ChallengeGym, C2S_OccupiedGym, C2S_TrainGym, GymInfo, type MessageType, S2C_ChallengeGym, S2C_OccupiedGym, S2C_TrainGym } from '@proto';
import { BattleType, data } from '@/data/index.ts';
import { ask } from '@/net/ask.ts';
import { closeWindow, UIMgr } from '@/ui/index.ts';
import { startFight } from '@/ui/navigation/fight.ts';
import { UI_我的阵容道馆挑战, UI_我的阵容道馆训练, LineUpPurpose } from './line-ups.ts';

/** Returns the player's pets, except those that defend a gym. */
const getFreePets = () => data().bagData.petsData.filter((pet) => !data().gymData.checkIsMyGymPetByPetId(pet.guidS));

/** Requests a fight from the server. `onStart` is called when the fight begins. Keeps a copy of the gym, so that the result can show what has changed. */
function startGymFight<A extends { Code: number; TeamList: BattleInitTeam[] }>(type: BattleType, gym: GymInfo, request: object, answer: MessageType<A>, onStart?: () => void): void {
  const { gymData } = data(), latest = gymData.getGymInfoExistById(gym.GymGuid);
  // The gym may have changed while the player chose the team. For a fight against its leader, the list holds another state than `gym`.
  gymData.preFightGymInfoClone = GymInfo.create(latest?.OccupiedStatus === gym.OccupiedStatus ? latest : gym);
  startFight<A>(type, {
    request, answer, onGranted: onStart,
    askOptions: {
      fail: (code) => {
        // Stops auto-fight, which would otherwise repeat the refused request every few seconds.
        gymData.autoGymId = 0;
        UIMgr.getInstance().showErrorCode(code);
      },
    },
  });
}

/** Lets the player choose a team, then starts the fight against the defenders of a gym or against its leader. */
export function challengeGym(gym: GymInfo, onStart?: () => void): void {
  UI_我的阵容道馆挑战.Show(gym, null, getFreePets(), (PetList) => {
    const { GymGuid } = gym, { gymData } = data(), IsNpc = gymData.isLeaderThere(GymGuid) ? 1 : 0, IsGuide = GymGuid === gymData.currentGuideGymId;
    startGymFight(BattleType.道馆挑战, gym, C2S_ChallengeGym.create({ GymGuid, PetList, IsNpc, IsGuide }), S2C_ChallengeGym, () => {
      onStart?.();
      // After the fight the leader may be gone.
      if (IsNpc) closeWindow('UI_阵营_NPC');
    });
  });
}
export function trainAtGym(gym: GymInfo, onStart?: () => void): void {
  UI_我的阵容道馆训练.Show(gym.GymGuid, LineUpPurpose.train, null, getFreePets(), (PetGuid) => startGymFight(BattleType.道馆训练, gym, C2S_TrainGym.create({ GymGuid: gym.GymGuid, PetGuid }), S2C_TrainGym, onStart));
}
/** Lets the player choose a pet that takes over the gym or joins its defenders. The gym's new state comes in a separate message. */
export function occupyGym(gym: GymInfo, done?: (taken: boolean) => void): void {
  UI_我的阵容道馆训练.Show(gym.GymGuid, LineUpPurpose.occupy, null, getFreePets(), (PetGuid) => {
    if (gym.GymGuid === data().gymData.currentGuideGymId) {
      console.log('引导中的道馆，占领直接完成.');
      return done?.(true);
    }
    ask(data().gymData, C2S_OccupiedGym.create({ GymGuid: gym.GymGuid, PetGuid }), S2C_OccupiedGym, () => done?.(true), {
      fail: (code) => {
        UIMgr.getInstance().showErrorCode(code);
        done?.(false);
      },
    });
  });
}
