/*
 * Fills hook objects of lower modules with closures over the player's state, each of which calls
 * `data()` when it is used, not when `init` runs. Pet lists per mode are read from the answers
 * that have arrived so far. A separate, throttled request asks for the modes other than battle and
 * hands over a callback that raises `PetsInModes_update`.
 */
import { type MessageType, S2C_GetLegion, S2C_GetPVPLeague, S2C_GetTeamUpBattle, S2C_GetTreasureHunt } from '@proto';
import { playerState, type PetMode } from '@/config/higher-layers.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { clockHooks, logoutCallbacks, player } from '@/framework/higher-layers.ts';
import { isAwaited } from '@/net/ask.ts';
import { BagMgr } from './bag/bag-mgr.ts';
import { data } from './game-data-mgr.ts';
import { isFeatureUnlocked } from './arena/pvp-data.ts';

/** Seconds for which `requestPetsInModes` waits for its answers before it asks again. */
const REQUEST_COOLDOWN_SECONDS = 5;

/** Gives lower modules, which can't import this one, access to the player's state. */
export function init(): void {
  // Assigns into the existing object, so modules that have already imported it see the functions.
  Object.assign(player, { vip: () => data().playerData.vip, getVariable: (id: number) => data().playerData.getVariable(id) } satisfies typeof player);
  Object.assign(playerState, {
    itemAmount: (item: number) => data().bagData.getItemAmount(item),
    itemInfo: (item: number) => data().bagData.getItemInfo(item) ?? { id: item, count: 0, rarity: 0 },
    selectedPet: () => BagMgr.getInstance().PetSelected,
    petsIn: getPetGuidsInMode,
    requestPetsIn: requestPetsInModes,
  } satisfies typeof playerState);
  clockHooks.onStarted = () => data().helpPetData.getFriendHelpData();
  // Clearing the request time lets the next player's first request through, even within the
  // cooldown of the previous one.
  logoutCallbacks.push(() => data().disponse(), () => BagMgr.reset(), () => void (lastRequestSecond = 0));
}

/** Pets of a mode without data: unknown while an unlocked mode's answer is pending, otherwise none. The server may refuse the data, for example between two seasons. */
const getGuidsWithoutData = (button: string, answer: MessageType<any>): [] | null => (isFeatureUnlocked(button) && isAwaited(answer) ? null : []);

/**
 * Null means not known yet, an empty array means no pets. A loaded but empty list is returned as
 * it is, because `??` falls back only when the data is absent.
 */
function getPetGuidsInMode(mode: PetMode): readonly string[] | null {
  const { playerData, searchData, pvpData: { pvpLeagueInfo, pvpLegionTeamInfo, pvpTeamInfo } } = data();
  switch (mode) {
    case 'battle': return playerData.teamGuids;
    case 'league': return pvpLeagueInfo?.DefendPetList ?? getGuidsWithoutData('btn_pvp', S2C_GetPVPLeague);
    case 'legion': return pvpLegionTeamInfo?.DefendTeamList.flatMap((team) => team.PetIdList) ?? getGuidsWithoutData('page2', S2C_GetLegion);
    case 'teamUp': return pvpTeamInfo?.PetIdList ?? getGuidsWithoutData('page3', S2C_GetTeamUpBattle);
    case 'treasure': return searchData.taskArr?.flatMap((task) => task.PetList) ?? getGuidsWithoutData('btn_search', S2C_GetTreasureHunt);
  }
}

let lastRequestSecond = 0;
function requestPetsInModes(): void {
  const { secondTime } = GameTimeMgr.getInstance();
  // After a request at second 1000, a call at 1004 is dropped and one at 1005 passes. `Math.abs`
  // also lets calls through after the clock was set back, say to 900; a plain difference of -100
  // would block them.
  if (Math.abs(secondTime - lastRequestSecond) < REQUEST_COOLDOWN_SECONDS) return;
  lastRequestSecond = secondTime;
  const root = data();
  const notify = () => ListenerMgr.inst.event(GameEventType.PetsInModes_update);
  root.pvpData.getPvpLeagueData(notify, false);
  root.pvpData.getPvpLegionTeamData(notify, false);
  root.pvpData.getPvpTeamUpData(notify, false);
  root.searchData.getSearchData(notify, false);
}
