import { type BattleInitTeam, C2S_ChallengeGym, C2S_OccupiedGym, C2S_TrainGym, GymInfo, type MessageType, S2C_ChallengeGym, S2C_OccupiedGym, S2C_TrainGym } from '@proto';
import { BattleType, data } from '@/data/index.ts';
import { ask } from '@/net/ask.ts';
import { UIMgr } from '@/ui/index.ts';
import { startFight } from '@/ui/roads/fight.ts';
import { UI_我的阵容道馆挑战, UI_我的阵容道馆训练, Purpose } from './line-ups.ts';

/** Who defends a gym stays there. */
const free = () => data().bagData.petsData.filter((pet) => !data().gymData.checkIsMyGymPetByPetId(pet.guidS));

/** The result compares the gym with what it was. `granted` runs when the fight begins. */
function fight<A extends { Code: number; TeamList: BattleInitTeam[] }>(type: BattleType, gym: GymInfo, request: object, answer: MessageType<A>, granted?: () => void): void {
  const { gymData } = data();
  gymData.preFightGymInfoClone = GymInfo.create(gym);
  startFight<A>(type, {
    request, answer, before: granted,
    otherwise: {
      fail: (code) => {
        // What was refused once would be refused every few seconds.
        gymData.autoGymId = 0;
        UIMgr.getInstance().showErrorCode(code);
      },
    },
  });
}

/** Asks for a team and leads it against those who defend a gym, or against its leader. */
export function challenge(gym: GymInfo, isLeader = false, granted?: () => void): void {
  UI_我的阵容道馆挑战.Show(gym, null, free(), (PetList) => {
    const { GymGuid } = gym, IsGuide = GymGuid === data().gymData.currentGuideGymId;
    fight(BattleType.道馆挑战, gym, C2S_ChallengeGym.create({ GymGuid, PetList, IsNpc: isLeader ? 1 : 0, IsGuide }), S2C_ChallengeGym, granted);
  });
}
export function train(gym: GymInfo, granted?: () => void): void {
  UI_我的阵容道馆训练.Show(gym.GymGuid, Purpose.train, null, free(), (PetGuid) => fight(BattleType.道馆训练, gym, C2S_TrainGym.create({ GymGuid: gym.GymGuid, PetGuid }), S2C_TrainGym, granted));
}
/** One pet moves in; the gym's news show what has come of it. */
export function occupy(gym: GymInfo, done?: (taken: boolean) => void): void {
  UI_我的阵容道馆训练.Show(gym.GymGuid, Purpose.occupy, null, free(), (PetGuid) => {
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
