import type { Vector3 } from 'three';
import { NetMgr } from '@/net/net-mgr.ts';
import { C2S_PlayerMoveInCatchRoom, Vertex3 } from '@proto';

const PAUSE = 1;

/** Sends the cells that the player has reached to the server, at most once a second. */
export class OwnMoves {
  private track: Vertex3[] = [];
  private since = 0;

  /** Notes a cell that was reached. The server counts positions in tenths of a unit. */
  arrived = ({ x, z }: Vector3): void => {
    this.track.push(Vertex3.create({ X: Math.floor(10 * x), Z: Math.floor(10 * z) }));
  };
  update(seconds: number): void {
    this.since += seconds;
    // The tolerance is for rounding errors in the sum of the steps.
    if (this.since < PAUSE - 1e-6) return;
    this.since = 0;
    if (!this.track.length || !NetMgr.getInstance().isConnect()) return;
    NetMgr.getInstance().Send(C2S_PlayerMoveInCatchRoom.create({ Track: this.track }));
    this.track = [];
  }
}
