import { UiConst } from '@/config/UiConst.ts';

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
  /** The camp and its land in one number, or the camp alone, with the land in `DefaultLand`. */
  Camp?: number;
  DefaultLand?: number;
  MaxFight?: number;
  /** `IsOnline` and `Friendly` exist for friends only. */
  IsOnline?: number;
  Friendly?: number;
}

export function readPlayer(r: PlayerRecord) {
  return {
    id: (r.Id && r.Id !== '0' ? r.Id : r.PlayerId) ?? '',
    server: r.RealSvrId ?? r.ServerId ?? 0,
    icon: r.Icon ?? r.PlayerIcon,
    frame: r.HeadBorderId ?? r.PlayerHeadBorderId,
    sex: r.Sex ?? r.PlayerSex ?? 0,
    name: r.Name || r.PlayerName || '',
    level: r.Level ?? r.PlayerLevel ?? 0,
    vip: r.VipLevel ?? r.PlayerVip ?? 0,
    camp: UiConst.getFullCampId(r.Camp ?? 0, r.DefaultLand),
  };
}
export type HeadInfo = ReturnType<typeof readPlayer>;
