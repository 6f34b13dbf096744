import { CatchRoomPlayerInfo, type Item, Vertex3 } from '@proto';
import { STRIP_Z } from '@/data/catch/tilemap.ts';
import { CatchPlayerStatus } from '@/data/enums.ts';
import type { Character } from '../character/character.ts';
import type { Link } from '../link.ts';

/** So long a seat waits for a player whose line was cut. */
const KEPT_MS = 60_000;

/** A player as rooms tell of him. */
export function roomPlayer({ player }: Character): CatchRoomPlayerInfo {
  const { Id: PlayerId, Name: PlayerName, Level: PlayerLevel, Icon: PlayerIcon, HeadBorderId, VipLevel, Sex: PlayerSex, RealSvrId, MapImage } = player;
  return CatchRoomPlayerInfo.create({ PlayerId, PlayerName, PlayerLevel, PlayerIcon, HeadBorderId, VipLevel, PlayerSex, RealSvrId, MapImage });
}

/** A ball in the air, until it reports what it hit. */
export interface Thrown {
  ball: number;
  at: number;
  target: { x: number; z: number };
}

/** Somebody in a room: a player by his link, or a neighbour who has none. */
export class Seat {
  /** Contest points, and balls that the contest has given. */
  score = 0;
  balls: Item[] = [];
  thrown: Thrown[] = [];
  /** To where a neighbour walks. */
  goal: number | null = null;
  /** Walked out of a room that keeps its seats. */
  isAway = false;
  private cut = 0;

  constructor(readonly who: Character, readonly status: number, public link: Link | null, public x: number) {}

  get catches(): boolean {
    return this.status === CatchPlayerStatus.捕捉;
  }
  get isPlayer(): boolean {
    return this.who.isPlayer;
  }
  /** Reaches the page that shows the room; nothing of it is worth anything later. */
  send(message: object): void {
    if (this.here) this.link!.send(message);
  }
  get here(): boolean {
    return !this.isAway && !!this.link && this.link === this.who.link;
  }
  /** Whether the seat can be given away: its player has been cut off for too long. */
  isLost(now: number): boolean {
    if (!this.isPlayer || this.here) this.cut = 0;
    else this.cut ||= now;
    return !!this.cut && now - this.cut > KEPT_MS;
  }
  /** Second until which the seat waits for a player who isn't here. */
  keptUntil(now: number): number {
    return Math.floor(((this.cut || now) + KEPT_MS) / 1000);
  }

  get info(): CatchRoomPlayerInfo {
    const Track = Vertex3.create({ X: Math.floor(10 * this.x), Z: 10 * STRIP_Z });
    return { ...roomPlayer(this.who), Track, PlayerStatus: this.status, GiveBall: this.balls, CatchScore: this.score };
  }
}
