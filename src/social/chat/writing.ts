import { C2S_Chat, S2C_Chat, S2C_SyncChatInfo } from '@proto';
import { SensorMgr } from '@/config/sensor-mgr.ts';
import { ChatChannel, data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ask } from '@/net/ask.ts';
import type { Parts } from '@/platform/ui/index.ts';
import { UIMgr } from '@/ui/index.ts';

const PAUSE_SECONDS = 6;
export const JOIN_CAMP = '加入阵营后，就能和同伴聊天';
/** Whether the channel is the camp's and the player has no camp, so that nobody would read the message. */
export const isAlone = (channel: number): boolean => channel === ChatChannel.camp && !data().playerData.info.Player?.Camp;
/** Owner of the requests, so that a message that was accepted is stored even if the window has closed meanwhile. */
const asker = {};

/** The chat's input field, and the waiting time after each message. */
export class Writing {
  /** Seconds until the next line may be sent, whichever window it is written in. */
  private static _ChatSendCoolTime = 0;

  constructor(private readonly ui: Parts<'通用/通用_聊天系统部件'>, private readonly channel: () => number) {
    ui.btn_send.onClick(this, this.send);
    ui.txt_input.on('submit', this, () => ui.btn_send.touchable && this.send());
    this.showPause();
  }

  countDown(): void {
    if (Writing._ChatSendCoolTime > 0) Writing._ChatSendCoolTime--;
    this.showPause();
  }
  private showPause(): void {
    const { btn_send } = this.ui, left = Writing._ChatSendCoolTime;
    btn_send.enabled = !left;
    btn_send.title = left ? `${left}s` : '发送';
  }

  private send(): void {
    const { txt_input } = this.ui, written = txt_input.text, Text = written.replace(/\s/g, ''), Channel = this.channel();
    if (!Text) return;
    if (isAlone(Channel)) return UIMgr.getInstance().showListTip(JOIN_CAMP);
    if (!SensorMgr.getInstance().IsValid(Text)) return UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('非法字符'));
    const pause = () => {
      Writing._ChatSendCoolTime = PAUSE_SECONDS;
      if (!txt_input.isDisposed) this.showPause();
    };
    ask(asker, C2S_Chat.create({ Channel, Text }), S2C_Chat, () => {
      pause();
      const { chatData, playerData } = data();
      chatData.pushChat(S2C_SyncChatInfo.create({ Channel, PlayerId: playerData.id, Text }), true);
      if (!txt_input.isDisposed && txt_input.text === written) txt_input.text = '';
    }, { fail: () => {
      pause();
      UIMgr.getInstance().showListTip('说得太快啦');
    } });
  }
}
