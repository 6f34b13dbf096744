/*
 * Two windows in which the player picks a portrait or a frame, sees it in a preview and requests
 * it from the server. Both build their lists once, in `onAwake`, from what the bag holds at that
 * moment. A click on a cell changes only the preview and the state of the button. The change
 * itself goes through `requestChange`, whose `keep` callback writes the new value to the player
 * data.
 */
import { C2S_ChangeExteriorBox, C2S_ChangePlayerIcon, type MessageType, S2C_ChangeExteriorBox, S2C_ChangePlayerIcon } from '@proto';
import { GetSkinTable, type SkinConfig } from '@/config/tables/index.ts';
import { data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ask } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { type BaseWin, UIMgr, Win } from '@/ui/index.ts';

/**
 * Selects the rows of the skin table and is also sent as `ItemType` in the request.
 */
const FRAME_TYPE = 1;
const getPlayerData = () => data().playerData;
const bag = () => data().bagData;

/** Requests a new portrait or frame. The window closes even if the server refuses. */
function requestChange(window: BaseWin, request: object, type: MessageType<{ Code: number }>, keep: () => void): void {
  const close = (result: string) => {
    UIMgr.getInstance().showListTip(result);
    window.closeWin();
  };
  // Success and failure both end in `close`. Only the tip differs.
  ask(window, request, type, () => close(ConfigHelper.getClientTip('更换成功')), { keep, fail: (code) => close(ErrorCode.errMean(code)) });
}

export class 玩家信息_更换头像框 extends Win('玩家信息/玩家信息_更换头像框') {
  override configRes = ['skin'];
  private frames: SkinConfig[] = [];
  private ownedIds = new Set<number>();

  private isLocked({ OpenType, Itemid }: SkinConfig): boolean {
    // Rows with an `OpenType` of 0 are open to everyone, so they needn't be in the bag.
    return OpenType !== 0 && !this.ownedIds.has(Itemid);
  }

  override onAwake(): void {
    super.onAwake();
    const { ui } = this, { Icon, HeadBorderId, Sex } = getPlayerData().info.Player!;
    ui.icon.init(Icon, HeadBorderId, Sex);
    // Must come before the sorting and the filling of the list, since both look ids up in this
    // set.
    this.ownedIds = new Set(bag().getFrames().map((item) => item.id));
    const rows = GetSkinTable().Get_type(FRAME_TYPE) ?? [], isOwned = (row: SkinConfig) => this.ownedIds.has(row.Itemid);
    // Owned frames come first, and both groups keep the order of the table: with rows 1, 2, 3 and
    // only 3 owned, the list is 3, 1, 2. `show` and `changeFrame` use the list's index on this
    // array, so the two must keep the same order.
    this.frames = [...rows.filter(isOwned), ...rows.filter((row) => !isOwned(row))];
    ui.list.fill(this.frames, (cell, row) => cell.init(row.Itemid, this.isLocked(row)));
    ui.list.onClickItem(this, this.show);
    ui.btn_change.onClick(this, this.changeFrame);

    const current = this.frames.findIndex((row) => row.Itemid === HeadBorderId);
    // The current frame may be missing from the table. Then nothing is selected, but clicks still
    // work because their handlers are already set.
    if (current < 0) return ui.ctrl.gray.setPage(true);
    ui.list.addSelection(current, true);
    this.show();
  }
  private show(): void {
    const { ui } = this, row = this.frames[ui.list.selectedIndex];
    if (!row) return;
    ui.desc.text = row.Desc;
    // Grey for the frame in use and for locked ones. A locked frame still appears in the preview
    // below.
    ui.ctrl.gray.setPage(row.Itemid === getPlayerData().info.Player!.HeadBorderId || this.isLocked(row));
    ui.icon.setFrame(row.Itemid);
  }
  private changeFrame(): void {
    const row = this.frames[this.ui.list.selectedIndex];
    if (!row) return;
    requestChange(this, C2S_ChangeExteriorBox.create({ ItemType: FRAME_TYPE, ItemId: row.Itemid }), S2C_ChangeExteriorBox, () => (getPlayerData().frame = row.Itemid));
  }
}

export class 玩家信息_更换头像 extends Win('玩家信息/玩家信息_更换头像') {
  override configRes = ['avatar'];
  /**
   * 0 means that nothing has been picked yet, and `changeIcon` then sends nothing.
   */
  private chosenIcon = 0;

  override onAwake(): void {
    super.onAwake();
    // The player's icon is a string but item ids are numbers, so it is converted for the
    // comparisons below.
    const { ui } = this, { Icon, HeadBorderId, Sex } = getPlayerData().info.Player!, current = Number(Icon);
    ui.icon.init(Icon, HeadBorderId, Sex);
    ui.ctrl.gray.setPage(true);
    // Each entry names a list, its items and the opposite list. A click clears the opposite list,
    // so the two behave like a single choice.
    const lists = [[ui.rlist, bag().getRoleIcon(), ui.plist], [ui.plist, bag().getPetIcon(), ui.rlist]] as const;
    for (const [list, items, other] of lists) {
      list.fill(items, (cell, item) => cell.init02(item.id, HeadBorderId));
      list.onClickItem(this, () => {
        other.clearSelection();
        // An index without an item gives 0, which `choose` ignores.
        this.choose(items[list.selectedIndex]?.id ?? 0);
      });
    }
    // In the review edition, which the app stores' reviewers see, there are no portraits of pets.
    ui.pets.visible = ui.plist.numItems > 0;
    // Looks for the list that holds the current portrait. If neither does, both start without a
    // selection.
    const home = lists.find(([, items]) => items.some((item) => item.id === current));
    if (home) home[0].addSelection(home[1].findIndex((item) => item.id === current), true);
    ui.btn_change.onClick(this, this.changeIcon);
  }
  private choose(id: number): void {
    if (!id) return;
    this.chosenIcon = id;
    this.ui.icon.setIcon(id);
    // Picking the portrait already in use turns the button grey again.
    this.ui.ctrl.gray.setPage(id === Number(getPlayerData().icon));
  }
  private changeIcon(): void {
    const Icon = String(this.chosenIcon);
    if (this.chosenIcon) requestChange(this, C2S_ChangePlayerIcon.create({ Icon }), S2C_ChangePlayerIcon, () => (getPlayerData().icon = Icon));
  }
}
