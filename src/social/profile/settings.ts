/*
 * The settings window and the window for gift codes. The first reads the stored settings once,
 * when it is built, and from then on passes changes to `config`. The second sends a code from its
 * button or from the field's submit and shows the items in the response.
 */
import { C2S_GiftGet, S2C_GiftGet } from '@proto';
import { GameRuntimeConfig } from '@/data/runtime-config.ts';
import { current } from '@/framework/host/bridge.ts';
import { ask } from '@/net/ask.ts';
import { parts } from '@/platform/ui/index.ts';
import { openWindow, UIMgr, Win } from '@/ui/index.ts';

/** Frame rates, in the order of the button's pages. If the player hasn't chosen one, the last is shown. */
const FRAME_RATES = ['slow', 'mouse', 'fast'];
const config = GameRuntimeConfig.inst;

export class 玩家信息_设置 extends Win('玩家信息/玩家信息_设置') {
  override onAwake(): void {
    super.onAwake();
    const { btn_music, btn_sound, btn_frame, btn_duihuan, btn_quit } = this.ui, { state } = parts(btn_frame).ctrl;
    btn_music.selected = config.musicState;
    btn_sound.selected = config.soundState;
    btn_music.onClick(this, () => config.setMusicEnabled(btn_music.selected));
    btn_sound.onClick(this, () => config.setSoundEnabled(btn_sound.selected));
    const rate = FRAME_RATES.indexOf(config.frameRate);
    // An unknown rate gives -1 and so selects index 2, 'fast'. This happens before `onChange` is
    // attached, so merely showing the default doesn't store it.
    state.setSelectedIndex(rate < 0 ? FRAME_RATES.length - 1 : rate);
    state.onChange(this, () => {
      config.frameRate = FRAME_RATES[state.selectedIndex]!;
      config.switchFrameRate(config.frameRate);
    });
    btn_duihuan.onClick(this, () => openWindow('玩家信息_兑换码'));
    // The logout is in the popup's callback, so the click on the button only asks.
    btn_quit.onClick(this, () => UIMgr.getInstance().showPopupTipWindow2Btn('切换账号', '确定退出登录?', null, () => current.bridge.logout()));
  }
}

export class 玩家信息_兑换码 extends Win('玩家信息/玩家信息_兑换码') {
  override onAwake(): void {
    super.onAwake();
    this.ui.btn_confirm.onClick(this, this.redeem);
    this.ui.input.on('submit', this, this.redeem);
  }
  private redeem(): void {
    // Blanks inside a pasted code are dropped as well: "AB 12" is sent as "AB12".
    const GiftCode = this.ui.input.text.replace(/\s/g, '');
    if (!GiftCode) return;
    ask(this, C2S_GiftGet.create({ GiftCode }), S2C_GiftGet, ({ ItemList }) => {
      // Empties the field for the next code.
      this.ui.input.text = '';
      UIMgr.getInstance().showRewardItemsPopup(ItemList);
    });
  }
}
