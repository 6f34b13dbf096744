import { BattleInitTeam, C2S_TriggerEvent, type EventData, type Init, RewardItem, S2C_TriggerEvent } from '@proto';
import type { MainBattleEventConfig } from '@/config/index.ts';
import { getItemNameById } from '@/config/queries/items.ts';
import { BattleType, data, idlePlay, MainBattleEventResult as Result } from '@/data/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ask } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { systemTimer } from '@/platform/timer.ts';
import { closeWindow, UIMgr } from '@/ui/index.ts';
import { goTo } from '@/ui/navigation/navigate.ts';
import { readParam } from '../param.ts';

/** Whether the event stays open after an error: the request couldn't be sent, or the player can't pay yet. */
const staysOpen = (code: number) => code === ErrorCode.Err_NetWork_UnknowMsg || ErrorCode.isNotEnough(code);
const owner = {};

/** Sends the player's choice for an event on the road and shows the result. `onAnswer` is called after any answer, also after an error. */
export function OnSendChatEvent(event: EventData, OptionIndex: number, row: MainBattleEventConfig, onAnswer?: () => void): void {
  if (row.Result[OptionIndex] === Result.战斗) ListenerMgr.inst.event(GameEventType.HangupCancelEnterBattle);
  const close = () => {
    closeWindow('UI_战斗_事件选择');
    onAnswer?.();
  };
  const { hangupData } = data(), { InstanceEventId } = event;
  ask(owner, C2S_TriggerEvent.create({ InstanceEventId, OptionIndex }), S2C_TriggerEvent, ({ Param }) => {
    close();
    showEventResult(row, OptionIndex, Param);
    hangupData.removeEvent(event);
  }, { fail: (code) => {
    close();
    UIMgr.getInstance().showErrorCode(code);
    if (!staysOpen(code)) hangupData.removeEvent(event);
  } });
}

function showEventResult(row: MainBattleEventConfig, option: number, param: string): void {
  const result = row.Result[option], text = row.ResultDesc[option] ?? '', tip = (line: string) => line && UIMgr.getInstance().showListTip(line);
  if (result === Result.获得物品 || result === Result.喂食获得宠物) {
    const items = readParam<Partial<RewardItem>[]>(param, []).map((item) => RewardItem.create(item));
    if (items.length) UIMgr.getInstance().showRewardItemsPopup(items);
    tip(items.length ? text.replace('{0}', getItemNameById(items[0]!.ItemId) ?? '') : text);
  } else if (result === Result.战斗) {
    tip(text);
    fight(readParam<Init<BattleInitTeam>[]>(param, []).map((team) => BattleInitTeam.create(team)));
  } else if (result !== Result.跳转指定界面) {
    tip(text);
    console.log('事件结果不需要处理:', result);
  }
}

function fight(teams: BattleInitTeam[]): void {
  if (!teams.length) return;
  if (!data().battleData.Init(BattleType.主线随机事件, teams)) return void UIMgr.getInstance().showListTip('初始化战斗失败');
  // On a slow connection, the next trainer has come up before the answer, and their fight would replace this one.
  ListenerMgr.inst.event(GameEventType.HangupCancelEnterBattle);
  if (idlePlay.isHere()) systemTimer.callLater(owner, idlePlay.enterBattle);
  else goTo('BattleScene');
}
