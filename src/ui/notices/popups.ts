import type { LayerName } from '@/framework/constants.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { _showWait, showUI, showUIWithNewInstance } from '../functions.ts';
import { UI_弹框 } from './dialog.ts';
import { UI_滚动提示 } from './tips.ts';

type DialogCallback = (() => void) | null;

/** Tips and dialogs, available from the login page on. */
export const popups = {
  /** A tip that scrolls up and fades. */
  showListTip(text: string): void {
    showUI(UI_滚动提示).addContent(text);
  },
  showErrorCode(code: number): void {
    popups.showListTip(ErrorCode.errMean(Number(code)));
  },
  showListTipRewardItem(itemId: number, count: number): void {
    showUI(UI_滚动提示).addRewardItem(itemId, count);
  },

  /** Shows a dialog with two buttons. If the player closes it by its cross or a tap beside it, neither callback runs. */
  showPopupTipWindow2Btn(title: string, text: string, onCancel: DialogCallback, onYes: DialogCallback): UI_弹框 {
    const dialog = showUIWithNewInstance(UI_弹框);
    dialog.refreshBtn(2);
    dialog.concelcallback = onCancel;
    dialog.yescallback = onYes;
    dialog.refreshText(title, text);
    return dialog;
  },
  /** Shows a dialog with one button. If `closable` is false, only that button closes it. */
  showPopupTipWindow1Btn(title: string, text: string, onYes: DialogCallback = null, layer?: LayerName, closable = true): UI_弹框 {
    const dialog = showUIWithNewInstance(UI_弹框, layer);
    dialog.refreshBtn(1);
    dialog.yescallback = onYes;
    dialog.refreshText(title, text);
    if (!closable) dialog.HideCloseButton(true);
    return dialog;
  },

  showWait: () => _showWait(true),
  closeWait: () => _showWait(false),
};
