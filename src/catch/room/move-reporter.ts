import type { Vector3 } from 'three';
import { NetMgr } from '@/net/net-mgr.ts';
import { C2S_PlayerMoveInCatchRoom, Vertex3 } from '@proto';

const SEND_INTERVAL_SECONDS = 1;

/** Sends the cells that the player has reached to the server, at most once a second. */
export class MoveReporter {
  private unsentTrack: Vertex3[] = [];
  private secondsSinceSend = 0;

  /** Notes a cell that was reached. The message carries positions in tenths of a unit. */
  addReachedCell = ({ x, z }: Vector3): void => {
    this.unsentTrack.push(Vertex3.create({ X: Math.floor(10 * x), Z: Math.floor(10 * z) }));
  };
  update(seconds: number): void {
    this.secondsSinceSend += seconds;
    // The tolerance is for rounding errors in the sum of the steps.
    if (this.secondsSinceSend < SEND_INTERVAL_SECONDS - 1e-6) return;
    this.secondsSinceSend = 0;
    if (!this.unsentTrack.length || !NetMgr.getInstance().isConnect()) return;
    NetMgr.getInstance().Send(C2S_PlayerMoveInCatchRoom.create({ Track: this.unsentTrack }));
    this.unsentTrack = [];
  }
}
