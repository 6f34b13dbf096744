import type { UIComponent } from '@/platform/ui/index.ts';
import { child, setChildText } from '../presenters/children.ts';
import { UIMgr } from '../UIMgr.ts';
import type { Extension_头像和头像框 } from './frame.ts';
import { type HeadInfo, type PlayerRecord, readPlayer } from './player.ts';

interface Head extends UIComponent {
  showPlayerDetail(playerId: string, serverId: number): void;
}

/** Fills the parts that all player portraits have. A portrait without a player is hidden. With `hasCard`, a tap opens the player's card. */
export function fillHead(head: Head, record: PlayerRecord | null | undefined, hasCard: boolean): HeadInfo | null {
  head.offClick(head, head.showPlayerDetail);
  head.visible = !!record;
  if (!record) return null;
  const player = readPlayer(record);
  (child(head, 'icon') as Extension_头像和头像框 | null)?.init(player.icon, player.frame, player.sex);
  setChildText(head, 'lv', player.level);
  setChildText(head, 'vip', player.vip);
  const vip = child(head, 'vip');
  if (vip) vip.visible = player.vip > 0;
  if (hasCard) head.onClick(head, head.showPlayerDetail, [player.id, player.server]);
  return player;
}

/** Opens a player's card, unless the portrait's controller `clickType` says that it is only a picture. */
export function openPlayerCard(head: UIComponent, playerId: string, serverId: number): void {
  if (head.getController('clickType')?.selectedIndex !== 0) UIMgr.getInstance().OpenOtherPlayerInfoWindow(playerId, serverId);
}
