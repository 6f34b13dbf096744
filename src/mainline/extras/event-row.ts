import type { EventData } from '@proto';
import { timeFormat } from '@/config/queries/formats.ts';
import type { MainBattleEventConfig } from '@/config/tables/index.ts';
import { data, MainBattleEventType as Kind } from '@/data/index.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { parts, UIButton } from '@/platform/ui/index.ts';
import { openWindow } from '@/ui/index.ts';
import { OnSendChatEvent } from '../walk/idle-event.ts';
import { getEventTexts, getSecondsLeft } from './event-texts.ts';

/** Row of an event on the road that waits for the player. A tap handles the event at once, or opens its window if there is something to choose. */
export class VT_通用_事件 extends UIButton {
  private readonly ui = parts(this, '通用/通用_列表对象_事件');
  private event: EventData | null = null;
  private row: MainBattleEventConfig | null = null;

  override constructFromXML(): void {
    super.constructFromXML();
    this.ui.bg.icon = UrlConst.BigPic_事件底图;
    this.onDispose(() => (this.event = this.row = null));
  }

  init(event: EventData | null): void {
    if (!event) return;
    const texts = getEventTexts(event);
    this.event = event;
    this.row = texts?.row ?? null;
    this.setClick(texts && (() => this.OnClickSelectWindow()));
    if (!texts) return;
    this.ui.text_title.text = texts.title;
    this.ui.text_desc.text = texts.desc;
    this.ui.eventIcon.icon = texts.icon;
    this.formatTime(false);
  }

  /** Shows the time left and returns whether the event has expired. An expired event is also removed, unless `removes` is false. */
  formatTime(removes = true): boolean {
    const { event } = this, left = event ? getSecondsLeft(event) : 0;
    this.ui.text_time.text = left > 0 ? timeFormat(left) : '';
    if (event && left <= 0 && removes) data().hangupData.removeEvent(event);
    return left <= 0;
  }

  OnClickSelectWindow(): void {
    const { event, row } = this;
    if (!event || !row) return;
    const kind = row.EventType;
    if (kind === Kind.宝箱 || kind === Kind.红包) OnSendChatEvent(event, 0, row);
    else if (kind === Kind.青穗鸭猜拳) openWindow('UI_战斗_事件_猜拳', event);
    else if (kind === Kind.专属限时礼包) openWindow('UI_神秘商店_主界面');
    else openWindow('UI_战斗_事件选择', event);
  }
}
