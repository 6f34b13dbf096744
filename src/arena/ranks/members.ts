import type { TeamUpBattleTeamInfo } from '@proto';
import type { Extension_玩家头像信息方形头像 } from '@/ui/heads/square.ts';
import { openWindow } from '@/ui/navigation/navigate.ts';

const PRESS_SCALE = 0.8;

/** Shows the portraits of a team's players. A tap on any of them opens a list of the whole team's pets. */
export function showMemberPortraits(heads: readonly Extension_玩家头像信息方形头像[], team: TeamUpBattleTeamInfo | null | undefined): void {
  heads.forEach((head, i) => {
    head.RefreshByNetPlayer(team?.PlayerList[i]?.PlayerInfo);
    head.pressScale = PRESS_SCALE;
    head.setClick(() => openWindow('UI_阵容多组预览', team!));
  });
}
