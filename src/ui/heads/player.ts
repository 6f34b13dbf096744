import { UiConst } from '@/config/UiConst.ts';
import { data } from '@/data/index.ts';

/** A player in any message. Messages use different names for the same fields, so each has only some of these. */
export interface PlayerRecord {
  Id?: string;
  PlayerId?: string;
  RealSvrId?: number;
  ServerId?: number;
  Icon?: string;
  PlayerIcon?: string;
  HeadBorderId?: number;
  PlayerHeadBorderId?: number;
  Sex?: number;
  PlayerSex?: number;
  Name?: string;
  PlayerName?: string;
  Level?: number;
  PlayerLevel?: number;
  VipLevel?: number;
  PlayerVip?: number;
  PlayerVipLevel?: number;
  /** The camp and its land in one number, or the camp alone, with the land in `DefaultLand`. */
  Camp?: number;
  DefaultLand?: number;
  MaxFight?: number;
  /** `IsOnline` and `Friendly` exist for friends only. */
  IsOnline?: number;
  Friendly?: number;
}

export function readPlayer(r: PlayerRecord) {
  const id = (r.Id && r.Id !== '0' ? r.Id : r.PlayerId) ?? '', me = data().playerData.info.Player;
  // Rankings and other messages may be some minutes old, and the player's own chat lines contain only the text.
  const now: PlayerRecord = id && id === me?.Id ? me : r;
  return {
    id,
    server: r.RealSvrId ?? r.ServerId ?? 0,
    icon: now.Icon ?? now.PlayerIcon,
    frame: now.HeadBorderId ?? now.PlayerHeadBorderId,
    sex: now.Sex ?? now.PlayerSex ?? 0,
    name: now.Name || now.PlayerName || '',
    level: now.Level ?? now.PlayerLevel ?? 0,
    vip: now.VipLevel ?? now.PlayerVip ?? now.PlayerVipLevel ?? 0,
    camp: UiConst.getFullCampId(r.Camp ?? 0, r.DefaultLand),
  };
}
export type HeadInfo = ReturnType<typeof readPlayer>;
