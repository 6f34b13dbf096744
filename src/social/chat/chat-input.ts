import { C2S_Chat, S2C_Chat, S2C_SyncChatInfo } from '@proto';
import { SensorMgr } from '@/config/sensor-mgr.ts';
import { ChatChannel, data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ask } from '@/net/ask.ts';
import type { Parts } from '@/platform/ui/index.ts';
import { UIMgr } from '@/ui/index.ts';

const CHAT_COOLDOWN_SECONDS = 6;
export const JOIN_CAMP_HINT = '加入阵营后，就能和同伴聊天';
/** Whether the channel is the camp's and the player has no camp, so that nobody would read the message. */
export const needsCamp = (channel: number): boolean => channel === ChatChannel.camp && (data().playerData.info.Player?.Camp ?? 0) <= 0;

/** The chat's input field, and the waiting time after each message. */
export class ChatInput {
  /** Seconds until the next message may be sent. All chat panels share it. */
  private static _ChatSendCoolTime = 0;

  constructor(private readonly ui: Parts<'通用/通用_聊天系统部件'>, private readonly channel: () => number) {
    ui.btn_send.onClick(this, this.send);
    ui.txt_input.on('submit', this, () => ui.btn_send.touchable && this.send());
    this.showCooldown();
  }

  countDown(): void {
    if (ChatInput._ChatSendCoolTime > 0) ChatInput._ChatSendCoolTime--;
    this.showCooldown();
  }
  showCooldown(): void {
    const { btn_send } = this.ui, left = ChatInput._ChatSendCoolTime;
    btn_send.enabled = !left;
    btn_send.title = left ? `${left}s` : '发送';
  }

  private send(): void {
    const { txt_input } = this.ui, written = txt_input.text, Text = written.replace(/\s/g, ''), Channel = this.channel();
    if (!Text) return;
    if (needsCamp(Channel)) return UIMgr.getInstance().showListTip(JOIN_CAMP_HINT);
    if (!SensorMgr.getInstance().IsValid(Text)) return UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('非法字符'));
    ask(this, C2S_Chat.create({ Channel, Text }), S2C_Chat, () => {
      this.showCooldown();
      if (txt_input.text === written) txt_input.text = '';
    }, {
      keep() {
        ChatInput._ChatSendCoolTime = CHAT_COOLDOWN_SECONDS;
        data().chatData.pushChat(S2C_SyncChatInfo.create({ Channel, PlayerId: data().playerData.id, Text }), true);
      },
      fail: () => {
        ChatInput._ChatSendCoolTime = CHAT_COOLDOWN_SECONDS;
        this.showCooldown();
        UIMgr.getInstance().showListTip('说得太快啦');
      },
    });
  }
}
