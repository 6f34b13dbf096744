import { playerState, type PetMode } from '@/config/above.ts';
import { clockNeeds, onLogout, player } from '@/framework/above.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { BagMgr } from './bag/bag-mgr.ts';
import { data } from './game-data-mgr.ts';
import { isUnlocked } from './arena/pvp-data.ts';

/** Seconds for which `requestPetsIn` waits for its answers before it asks again. */
const ON_ITS_WAY = 5;

/** Gives lower modules, which can't import this one, access to the player's state. */
export function init(): void {
  Object.assign(player, { vip: () => data().playerData.vip, getVariable: (id: number) => data().playerData.getVariable(id) } satisfies typeof player);
  Object.assign(playerState, {
    itemAmount: (item: number) => data().bagData.getItemAmount(item),
    itemInfo: (item: number) => data().bagData.getItemInfo(item) ?? { id: item, count: 0, rarity: 0 },
    selectedPet: () => BagMgr.getInstance().PetSelected,
    petsIn,
    requestPetsIn,
  } satisfies typeof playerState);
  clockNeeds.started = () => data().helpPetData.getFriendHelpData();
  onLogout.push(() => data().disponse(), () => BagMgr.reset());
}

function petsIn(mode: PetMode): readonly string[] | null {
  const { playerData, searchData, pvpData: { pvpLeagueInfo, pvpLegionTeamInfo, pvpTeamInfo } } = data();
  switch (mode) {
    case 'battle': return playerData.teamGuids;
    case 'league': return pvpLeagueInfo?.DefendPetList ?? null;
    case 'legion': return pvpLegionTeamInfo?.DefendTeamList.flatMap((team) => team.PetIdList) ?? (isUnlocked('page2') ? null : []);
    case 'teamUp': return pvpTeamInfo?.PetIdList ?? (isUnlocked('page3') ? null : []);
    case 'treasure': return searchData.taskArr?.flatMap((task) => task.PetList) ?? null;
  }
}

let asked = 0;
function requestPetsIn(): void {
  const { secondTime } = GameTimeMgr.getInstance();
  if (Math.abs(secondTime - asked) < ON_ITS_WAY) return;
  asked = secondTime;
  const root = data();
  const known = () => ListenerMgr.inst.event(GameEventType.PetsInModes_update);
  root.pvpData.getPvpLeagueData(known, false);
  root.pvpData.getPvpLegionTeamData(known, false);
  root.pvpData.getPvpTeamUpData(known, false);
  root.searchData.getSearchData(known, false);
}
