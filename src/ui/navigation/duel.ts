import { C2S_CancelCompareFight, C2S_ReqCompareFight, S2C_CancelCompareFight, type S2C_NoticePlayerCompareFight, S2C_ReqCompareFight } from '@proto';
import { data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType, ListenerMgr, ListenerType } from '@/framework/events.ts';
import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { ask } from '@/net/ask.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { NetId } from '@/net/net-regist.ts';
import { systemTimer } from '@/platform/timer.ts';
import { escapeMarkup } from '@/platform/ui/index.ts';
import { closeUIInstance } from '../functions.ts';
import { UIMgr } from '../UIMgr.ts';

const ANSWER_TIMEOUT_SECONDS = 20;
const owner = {};

/** Asks another player for a friendly duel and waits for the answer. */
export function Open切磋请求(playerId: string, playerName: string): void {
  const { battleData, requestData } = data();
  if (!battleData.checkIsCanAcceptPVPFight()) return UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('当前不能进入其他类型战斗'));
  requestData.pvpCurrentPlayerId = null;
  ListenerMgr.inst.event(GameEventType.HangupCancelEnterBattle);
  ask(owner, C2S_ReqCompareFight.create({ PlayerId: playerId }), S2C_ReqCompareFight, () => {
    // Entering the scene would close the dialog, and then nothing would end the wait.
    if (SceneMgr.getInstance().isLoading) return cancel();
    data().requestData.pvpCurrentPlayerId = playerId;
    waitForAnswer(playerId, playerName);
  });
}

function cancel(): void {
  // Cleared at once, so that the player can challenge somebody else even if this message fails.
  data().requestData.pvpCurrentPlayerId = null;
  ask(owner, C2S_CancelCompareFight.create(), S2C_CancelCompareFight);
}

function waitForAnswer(playerId: string, playerName: string): void {
  const text = ConfigHelper.getClientTip('切磋等待').replace(/\{player=\}|player=/, () => escapeMarkup(playerName));
  const dialog = UIMgr.getInstance().showPopupTipWindow1Btn(ConfigHelper.getClientTip('切磋一下'), text, cancel, undefined, false);
  const button = dialog.btn_confirm;
  button.getController('color')?.setSelectedPage('红');
  button.visible = false;

  let left = ANSWER_TIMEOUT_SECONDS;
  systemTimer.loop(1000, dialog, () => {
    button.visible = true;
    button.title = ConfigHelper.getClientTip('取消等待');
    button.setVars({ time: --left });
    if (left <= 0) dialog.btnYes();
  });
  NetMgr.getInstance().Listen(NetId.S2C_NoticePlayerCompareFight, dialog, (notice: S2C_NoticePlayerCompareFight) => {
    if (notice.PlayerId === playerId) closeUIInstance(dialog);
  });
  // A change of scene closes the dialog, and then nothing else would end the wait.
  ListenerMgr.inst.on(ListenerType.SceneChange, dialog, () => dialog.btnYes());
}
