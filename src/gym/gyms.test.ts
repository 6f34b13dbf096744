import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { GymInfo, GymPlayerInfo, type Init, Pet, S2C_GetMyGymData, S2C_GetSelfCampGym, S2C_Pet, S2C_Player } from '@proto';
import { init as initStrips } from '@/battle/menus/init.ts';
import { data } from '@/data/index.ts';
import { init as initData } from '@/data/init.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { playServer } from '@/net/fixture.ts';
import { parts } from '@/platform/ui/index.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { closeAllUI, getUI, showUI, UIMgr } from '@/ui/index.ts';
import { init as initShared } from '@/ui/init.ts';
import { init } from './halls/init.ts';
import { UI_道馆_宠物 } from './halls/pet.ts';
import { init as initLists } from './lists/init.ts';
import { UI_道馆_我的道馆 } from './lists/windows.ts';
import { init as initTeams } from './teams/init.ts';
import { UI_我的阵容道馆挑战 } from './teams/line-ups.ts';

const ME = 'me', NOW = 1_000_000, GYMS = [1101, 1102];
const shown = vi.fn();

beforeAll(async () => {
  await sampleWorld('comm', 'item', 'battle', 'camp');
  for (const begin of [initData, initShared, initStrips, init, initLists, initTeams]) begin();
});
beforeEach(() => {
  vi.spyOn(GameTimeMgr.prototype, 'secondTime', 'get').mockReturnValue(NOW);
  UIMgr.add({ showRewardItemsPopup: shown, showErrorCode: () => {} });
  data().playerData.info = S2C_Player.create({ Player: { Id: ME, Camp: 11, DefaultLand: 1 } });
  data().gymData.myInfo = S2C_GetMyGymData.create({ PlayerGymList: earned() });
  data().gymData.myCampGyms = S2C_GetSelfCampGym.create({ GymList: GYMS.map((GymGuid) => held({ GymGuid })) });
});
afterEach(() => closeAllUI(true));

const held = (fields: Init<GymInfo>) => GymInfo.create({ GymGuid: 1101, GymType: 1, Level: 1, OccupiedStatus: 2, Camp: 11, PetMaxCount: 3, OccupiedPlayerList: [{ PlayerId: ME, Camp: 11 }], ...fields });
const earned = () => GYMS.map((GymGuid) => GymPlayerInfo.create({ GymGuid, OccupiedTime: 1, HangupReward: [{ ItemId: 13, ItemNum: 5 }] }));

test('all gyms are claimed, one after the other; what is refused can be claimed again, though the list has come anew meanwhile', () => {
  const asked: number[] = [];
  playServer(({ GymGuid }, answer, name) => {
    if (name === 'C2S_GetMyGymData') return;
    asked.push(GymGuid);
    if (asked.length === 1) data().gymData.myInfo!.PlayerGymList = earned();
    answer(asked.length === 2 ? { Code: 3 } : { RewardList: [{ ItemId: 13, ItemNum: 5 }] });
  });
  const { ui } = showUI(UI_道馆_我的道馆);
  ui.getAll.click();
  const waits = () => ui.gyms.children.map((row) => parts(parts(row).earned).getReward.enabled);
  expect([waits(), ui.getAll.enabled]).toEqual([[false, true], true]);
  ui.getAll.click();
  expect([asked, ui.getAll.enabled]).toEqual([[...GYMS, 1102], false]);
});

test('a leader can be challenged beside one of his pets too', () => {
  const sent: number[] = [], PetData = Pet.create({ Guid: 'own', ConfigId: 101001, Rarity: 2, Level: 5, Star: 1 });
  data().bagData.updatePetInfom(S2C_Pet.create({ Status: 1, PetInfo: PetData }));
  playServer(({ IsNpc }, _, name) => name === 'C2S_ChallengeGym' && sent.push(IsNpc));
  showUI(UI_道馆_宠物, GymInfo.create({ GymGuid: 1101, OccupiedStatus: 1, GymPetList: [{ PetData }] })).ui.fight.click();
  const { ui } = getUI(UI_我的阵容道馆挑战)!;
  ui.allup.click();
  ui.fight.click();
  expect(sent).toEqual([1]);
});
