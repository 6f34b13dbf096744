import { CatchRoomPlayerInfo, type Item, Vertex3 } from '@proto';
import { PLAYER_LINE_Z } from '@/data/catch/tilemap.ts';
import { CatchPlayerStatus } from '@/data/enums.ts';
import type { Character } from '../character/character.ts';
import type { Link } from '../link.ts';

/** How long a seat is kept for a player who has lost the connection. */
export const SEAT_TIMEOUT_MS = 60_000;

/** Returns a player's data as others in a room see it. */
export function toRoomPlayer({ player }: Character): CatchRoomPlayerInfo {
  const { Id: PlayerId, Name: PlayerName, Level: PlayerLevel, Icon: PlayerIcon, HeadBorderId, VipLevel, Sex: PlayerSex, RealSvrId, MapImage } = player;
  return CatchRoomPlayerInfo.create({ PlayerId, PlayerName, PlayerLevel, PlayerIcon, HeadBorderId, VipLevel, PlayerSex, RealSvrId, MapImage });
}

/** A ball in the air, until the client reports what it has hit. */
export interface ThrownBall {
  ball: number;
  at: number;
  target: { x: number; z: number };
}

/** A character's seat in a room. Bots have no `link`. */
export class Seat {
  /** In a contest: the character's points, and the balls that are left. */
  score = 0;
  balls: Item[] = [];
  thrownBalls: ThrownBall[] = [];
  /** x position to which a bot is walking. */
  targetX: number | null = null;
  /** Whether the player has left a room that keeps their seat. */
  isAway = false;
  private disconnectedAt = 0;

  constructor(readonly who: Character, readonly status: number, public link: Link | null, public x: number) {}

  get isCatching(): boolean {
    return this.status === CatchPlayerStatus.捕捉;
  }
  get isPlayer(): boolean {
    return this.who.isPlayer;
  }
  /** Sends a message if the player's page shows the room. Room messages are useless later, so they aren't kept for a reconnect. */
  send(message: object): void {
    if (this.isPresent) this.link!.send(message);
  }
  get isPresent(): boolean {
    return !this.isAway && !!this.link && this.link === this.who.link;
  }
  /** Notes since when the player is cut off, and returns whether that is too long, so that the seat can be given away. */
  checkTimeout(now: number): boolean {
    if (!this.isPlayer || this.isPresent) this.disconnectedAt = 0;
    else this.disconnectedAt ||= now;
    return !!this.disconnectedAt && now - this.disconnectedAt > SEAT_TIMEOUT_MS;
  }
  /** Server time in seconds until which the seat is kept for an absent player. */
  getReservationEnd(now: number): number {
    return Math.floor(((this.disconnectedAt || now) + SEAT_TIMEOUT_MS) / 1000);
  }

  get info(): CatchRoomPlayerInfo {
    const Track = Vertex3.create({ X: Math.floor(10 * this.x), Z: 10 * PLAYER_LINE_Z });
    return { ...toRoomPlayer(this.who), Track, PlayerStatus: this.status, GiveBall: this.balls, CatchScore: this.score };
  }
}
