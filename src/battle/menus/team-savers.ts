/*
 * Decides for each kind of team how an edited line-up is stored. Some kinds are sent to the server
 * and call `done` after its answer, some change client data and call it at once, and the rest hand
 * the guids back to the caller. The editor stays open until `done` is called.
 */
import {
  C2S_SetMainBattleTeam, C2S_SetPVPLeagueDefendTeam, C2S_SetTeamUpBattleTeam, Pet, S2C_SetMainBattleTeam, S2C_SetPVPLeagueDefendTeam, S2C_SetTeamUpBattleTeam,
} from '@proto';
import { data, FormationType } from '@/data/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ask } from '@/net/ask.ts';
import { UIMgr } from '@/ui/UIMgr.ts';

/** Saves a team, then calls `done`. For some kinds of teams, the window's caller saves the team itself: `done` then gets the pets' guids. */
type TeamSaver = (guids: string[], done: (guids?: string[]) => void) => void;

/**
 * Replaces the whole list with pets that carry only a guid. The player's info must already be
 * loaded.
 */
function setBattlePets(guids: readonly string[]): void {
  data().playerData.info.Player!.BattlePetList = guids.map((Guid) => Pet.create({ Guid }));
}
const passToCaller: TeamSaver = (guids, done) => done(guids);

/**
 * The mapped type demands an entry for each `FormationType`, so a new kind doesn't compile without
 * a saver.
 */
export const teamSavers: { [K in FormationType]: TeamSaver } = {
  [FormationType.玩家挂机](guids, done) {
    const { helpPetData } = data();
    const saved = () => {
      // The list is replaced before the event, so that listeners read the new team.
      setBattlePets(guids);
      ListenerMgr.inst.event(GameEventType.BattleTeamChanged);
      done();
    };
    // `done` isn't called here, so the editor stays open after an error.
    const fail = (code: number) => {
      UIMgr.getInstance().showErrorCode(code);
      helpPetData.resetFriendHelpData();
    };
    ask(helpPetData, C2S_SetMainBattleTeam.create({ BattleTeam: guids, HelpPetPlayerId: helpPetData.helpPet?.PlayerId }), S2C_SetMainBattleTeam, saved, { fail });
  },
  /** Saved on the client only: the request that starts the fight contains the team. */
  [FormationType.爬塔](guids, done) {
    setBattlePets(guids);
    done();
  },
  [FormationType.远征](guids, done) {
    data().expeditionData.changeExpeditionUpTeam(guids);
    done();
  },
  [FormationType.PVP竞技场防守](guids, done) {
    ask(data().pvpData, C2S_SetPVPLeagueDefendTeam.create({ DefendPetList: guids }), S2C_SetPVPLeagueDefendTeam, ({ DefendPetList }) => {
      const { pvpLeagueInfo } = data().pvpData;
      // Takes the list from the answer instead of the one sent. Without loaded league info there
      // is nothing to update, but `done` still runs.
      if (pvpLeagueInfo) pvpLeagueInfo.DefendPetList = DefendPetList;
      done();
    });
  },
  [FormationType.组队战阵容](guids, done) {
    ask(data().pvpData, C2S_SetTeamUpBattleTeam.create({ BattlePetList: guids }), S2C_SetTeamUpBattleTeam, ({ BattlePetList }) => {
      const { pvpTeamInfo } = data().pvpData;
      if (pvpTeamInfo) pvpTeamInfo.PetIdList = BattlePetList;
      done();
    });
  },
  [FormationType.PVP竞技场攻击]: passToCaller,
  [FormationType.军团防守阵容]: passToCaller,
  [FormationType.军团攻击阵容]: passToCaller,
};
