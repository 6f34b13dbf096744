/*
 * Shows who is in the catch room, from the room data that the client holds. The panel writes the
 * count and place on the HUD button and fills a popup list, whose rows fill themselves from the
 * player records. The popup opens from that button, and its "hidden" event makes the button usable
 * again.
 */
import type { CatchRoomPlayerInfo } from '@proto';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { getMapName } from '@/config/queries/catching.ts';
import { CatchRoomType, data } from '@/data/index.ts';
import { type Parts, parts, UIComponent, UIPackage, uiRoot } from '@/platform/ui/index.ts';
import { readPlayer } from '@/ui/heads/player.ts';

const MAX_PLAYERS = 10;
const ROW_HEIGHT = 100;

/** Row of a player in the list of those who are in the room. */
export class VT_人物信息 extends UIComponent {
  private readonly ui = parts(this, '捕捉/捕捉_玩家');

  initByIcatchRoomInfo(record: CatchRoomPlayerInfo): void {
    const { icon, txt_name, lv, vip } = this.ui, player = readPlayer(record);
    icon.init(player.icon, player.frame, 0);
    txt_name.text = player.name;
    lv.title = String(player.level);
    vip.title = String(player.vip);
    vip.visible = player.vip > 0;
  }
}

/** Shows the room's name and the players who catch in it. */
export class RoomInfoPanel {
  /**
   * Created once and reused for each opening, so the panel owns it and has to free it in
   * `dispose`.
   */
  private readonly popup = UIPackage.createObject('捕捉', 'popUp_捕捉_玩家列表') as UIComponent;

  constructor(private readonly ui: () => Parts<'捕捉/捕捉_房间界面'>) {
    const { btn_RoomInfo: button } = ui();
    button.onClick(this, () => {
      if (!button.selected) return;
      this.fill();
      uiRoot.showPopup(this.popup, button);
      // While the popup is open the button takes no taps; the "hidden" handler resets both flags
      // together.
      button.touchable = false;
    });
    this.popup.on('hidden', this, () => {
      button.selected = false;
      button.touchable = true;
    });
  }
  private fill(): void {
    const catchers = data().roomData.roomInfo?.Catcher ?? [];
    parts(this.popup, '捕捉/popUp_捕捉_玩家列表').list_players.fill(catchers, (row, player) => row.initByIcatchRoomInfo(player));
    // Shrinks the popup to its rows, up to its designed height: 3 players need 100 * 3 + 22 = 322.
    this.popup.height = Math.min(this.popup.sourceHeight, ROW_HEIGHT * catchers.length + 22);
  }

  /**
   * Needs `roomInfo` to be set, unlike `fill`, which shows an empty list without it.
   */
  refresh(): void {
    const { btn_RoomInfo, bar_active } = this.ui(), { txt_players, txt_location } = parts(btn_RoomInfo), room = data().roomData.roomInfo!;
    const count = room.Catcher.length;
    txt_players.text = String(count);
    txt_location.text = `${room.RoomType === CatchRoomType.传说捕捉 ? ConfigHelper.getClientTip('传说出没') : (getMapName(room.MapId) ?? '')}#${room.RoomId}`;
    bar_active.max = MAX_PLAYERS;
    // The bar stops at its maximum while the text keeps the real count: 12 players give "12" and a
    // full bar.
    bar_active.value = Math.min(count, MAX_PLAYERS);
    this.fill();
  }
  dispose(): void {
    uiRoot.hidePopup(this.popup);
    this.popup.dispose();
  }
}
