import { data, GameDataMgr, GmCommandType, loginNote } from '@/data/index.ts';
import { UIMgr } from '@/ui/index.ts';
import { startup, windows } from '@/framework/higher-layers.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { CopyrightMgr, type ServerUpdate } from '@/framework/host/copyright.ts';
import { current } from '@/framework/host/bridge.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { Handler } from '@/platform/handler.ts';
import { storage } from '@/platform/storage.ts';
import { sendGmCommand } from './gm-system.ts';
import { MessageSystem } from './message-system.ts';

/** Handles the message that ends every login and every reconnect. */
export const S2C_LoadPlayerDoneSystem = new MessageSystem({
  S2C_LoadPlayerDone({ Code }) {
    windows.showWait(false);
    if (Code !== ErrorCode.Sucess) {
      loginNote.showShowPreError = ErrorCode.errMean(Code);
      return startup.backToLoginScene(true);
    }
    const { playerData, hangupData } = data();
    if (!playerData.id || !hangupData.info) console.error(`[login] ${playerData.id ? 'S2C_MainBattleData' : 'S2C_Player'} must come before S2C_LoadPlayerDone`);
    NetMgr.getInstance().StartHeartBeat();
    GameTimeMgr.getInstance().initGameTime();
    if (CopyrightMgr.getInstance().isCopyright) giveReviewerItems();
    current.bridge.sdkSendEvent('gameStep', 'role_loginGame');
  },
});

/** Gives players of the review edition a pet and balls to start with. */
function giveReviewerItems(): void {
  if (data().bagData.getItemAmount(ItemId.焰尾蜥) > 0) return;
  sendGmCommand(GmCommandType.物品, ItemId.焰尾蜥, 1);
  sendGmCommand(GmCommandType.物品, ItemId.精灵球, 50);
}

/** Offers a restart after an update. Only installed apps need it, because they go on running the old program. */
export const S2C_AppVersionChange = new MessageSystem({
  S2C_AppVersionChange() {
    const { isApp, isTest } = current.bridge;
    if (isApp && !isTest) void NetMgr.getInstance().SendHttpGet(GameDataMgr.svrUpdateUrl, Handler.create(null, offerRestart));
  },
});

function offerRestart(answer: ServerUpdate | null): void {
  if (!answer || answer.version === storage.get('appVersion')) return;
  const dialog = UIMgr.getInstance().showPopupTipWindow1Btn('新版本更新', '有新的更新 需要重启app', () => {
    storage.set('appVersion', answer.version);
    location.reload();
  });
  // A scene that is still loading closes all other windows when it is entered.
  dialog.mDontDestroyAtCloseAll = true;
}
