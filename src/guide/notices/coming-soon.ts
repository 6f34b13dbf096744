/*
 * A button advertises the next feature to unlock, and a tap on it opens a window about that
 * feature and those with the same first limit value. The button chooses its feature again on
 * GuideEnd; the window receives just the guide's id.
 */
import { GetBtnlimitTable, GetGuidetypeTable } from '@/config/tables/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { UIButton } from '@/platform/ui/index.ts';
import { closeUIInstance, showUI, Win } from '@/ui/index.ts';
import { GuideKind } from '../kinds.ts';
import { FunctionOpenMgr } from '../scheduler.ts';
import { getIconUrl } from './info-list.ts';

/** Explains how to unlock a feature, and shows which other features open with it. */
export class UI_通用_即将开启界面 extends Win('通用/通用_引导_即将开启界面') {
  override mDontDestroyAtCloseAll = true;

  override onAwake(): void {
    super.onAwake();
    this.ui.ok.onClick(this, () => closeUIInstance(this));
  }
  override onShow(guide: number): void {
    if (guide) this.ui.com.initByCfg(FunctionOpenMgr.getInstance().getSameLimitFuncInfo(guide));
  }
}

/** Button that shows which feature opens next. */
export class Extension_即将开启 extends UIButton {
  guideId = 0;

  override constructFromXML(): void {
    super.constructFromXML();
    this.onClick(this, () => void showUI(UI_通用_即将开启界面, this.guideId));
    ListenerMgr.inst.on(GameEventType.GuideEnd, this, this.refresh);
    this.onDispose(() => ListenerMgr.inst.offAllCaller(this));
    this.refresh();
  }
  refresh(): void {
    // Before the scheduler's init the button stays as it is. That init ends by sending GuideEnd,
    // which leads here again.
    if (!FunctionOpenMgr.isInit) return;
    // While no guide is completed, row 1 takes precedence over the sorted rows if it has a guide.
    const { completedGuides: completed } = FunctionOpenMgr.getInstance(), first = completed.length ? null : GetBtnlimitTable().Get(1);
    // The filter makes a new array, so the sort below doesn't reorder the table. Of first limit
    // values 12, 5 and 8, the row with 5 wins; a missing value counts as 0.
    const upcoming = GetBtnlimitTable().all().filter(({ Guideid, Openicon }) =>
      Guideid > 0 && Openicon.length > 1 && !completed.includes(Guideid) && GetGuidetypeTable().Get_guideid(Guideid)?.[0]?.Type === GuideKind.强制);
    // The rows needn't be in the order in which the features open.
    const row = first?.Guideid ? first : upcoming.sort((a, b) => (a.OpenlimitValue[0] ?? 0) - (b.OpenlimitValue[0] ?? 0))[0];
    this.visible = !!row;
    if (!row) return;
    this.guideId = row.Guideid;
    this.title = row.Openname;
    this.icon = getIconUrl(row);
  }
}
