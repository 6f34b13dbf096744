import { playerState, type PetMode } from '@/config/higher-layers.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { clockHooks, logoutCallbacks, player } from '@/framework/higher-layers.ts';
import { BagMgr } from './bag/bag-mgr.ts';
import { data } from './game-data-mgr.ts';
import { isFeatureUnlocked } from './arena/pvp-data.ts';

/** Seconds for which `requestPetsInModes` waits for its answers before it asks again. */
const REQUEST_COOLDOWN_SECONDS = 5;

/** Gives lower modules, which can't import this one, access to the player's state. */
export function init(): void {
  Object.assign(player, { vip: () => data().playerData.vip, getVariable: (id: number) => data().playerData.getVariable(id) } satisfies typeof player);
  Object.assign(playerState, {
    itemAmount: (item: number) => data().bagData.getItemAmount(item),
    itemInfo: (item: number) => data().bagData.getItemInfo(item) ?? { id: item, count: 0, rarity: 0 },
    selectedPet: () => BagMgr.getInstance().PetSelected,
    petsIn: getPetGuidsInMode,
    requestPetsIn: requestPetsInModes,
  } satisfies typeof playerState);
  clockHooks.onStarted = () => data().helpPetData.getFriendHelpData();
  logoutCallbacks.push(() => data().disponse(), () => BagMgr.reset());
}

/** Pets of a mode that the server has sent nothing about: none while the mode is locked, otherwise unknown. */
const getGuidsWithoutData = (button: string): [] | null => (isFeatureUnlocked(button) ? null : []);

function getPetGuidsInMode(mode: PetMode): readonly string[] | null {
  const { playerData, searchData, pvpData: { pvpLeagueInfo, pvpLegionTeamInfo, pvpTeamInfo } } = data();
  switch (mode) {
    case 'battle': return playerData.teamGuids;
    case 'league': return pvpLeagueInfo?.DefendPetList ?? getGuidsWithoutData('btn_pvp');
    case 'legion': return pvpLegionTeamInfo?.DefendTeamList.flatMap((team) => team.PetIdList) ?? getGuidsWithoutData('page2');
    case 'teamUp': return pvpTeamInfo?.PetIdList ?? getGuidsWithoutData('page3');
    case 'treasure': return searchData.taskArr?.flatMap((task) => task.PetList) ?? getGuidsWithoutData('btn_search');
  }
}

let lastRequestSecond = 0;
function requestPetsInModes(): void {
  const { secondTime } = GameTimeMgr.getInstance();
  if (Math.abs(secondTime - lastRequestSecond) < REQUEST_COOLDOWN_SECONDS) return;
  lastRequestSecond = secondTime;
  const root = data();
  const notify = () => ListenerMgr.inst.event(GameEventType.PetsInModes_update);
  root.pvpData.getPvpLeagueData(notify, false);
  root.pvpData.getPvpLegionTeamData(notify, false);
  root.pvpData.getPvpTeamUpData(notify, false);
  root.searchData.getSearchData(notify, false);
}
