import { C2S_JoinTeamUpBattleTeam, S2C_JoinTeamUpBattleTeam } from '@proto';
import { ChatInviteType, data, TeamUpRole, TeamUpState } from '@/data/index.ts';
import { ask } from '@/net/ask.ts';
import { featureHooks } from '@/ui/higher-layers.ts';
import { UIMgr } from '@/ui/index.ts';

const CONTEST_MAP_ID = 1;
const owner = {};

const joinHandlers: Record<string, (id: string) => void> = {
  [ChatInviteType.组队战](TeamId) {
    ask(owner, C2S_JoinTeamUpBattleTeam.create({ TeamId }), S2C_JoinTeamUpBattleTeam, ({ TeamInfo }) => {
      data().pvpData.updateTeam({ TeamInfo, State: TeamUpState.InTeam, PlayerStatus: TeamUpRole.member });
      UIMgr.getInstance().Open竞技场(2);
    });
  },
  [ChatInviteType.捕虫大赛]: (id) => featureHooks.enterWaitingRoom(CONTEST_MAP_ID, Number(id), () => data().requestData.delAllRequest()),
};

/** Joins the team or room of an invitation. `link` has the form "type_id": a `ChatInviteType`, and the id of the team or room. */
export function acceptInvitation(link: string): void {
  const [kind, id, ...more] = link.split('_');
  if (kind && id && !more.length) joinHandlers[Number(kind)]?.(id);
}
