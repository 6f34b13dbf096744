import type { CatchRoomPetInfo } from '@proto';
import type { SkillPeriod } from '@/data/catch/catch-room-data.ts';
import { CatchPetState } from '@/data/enums.ts';

/** Time for which a pet stands at the start of each track before it walks, and at the end of the track afterwards. */
export const STANDING_MS = 3000;

/** Where a pet is on its tracks: between point `j` of track `i` and the next one. Times in milliseconds. */
export interface TrackPosition {
  i: number;
  j: number;
  /** Time since the pet left point `j`. */
  progress: number;
  /** Time since the pet began to appear or to vanish. */
  wait: number;
  state: CatchPetState;
}

/**
 * A pet's path through the room, as the server has planned it. The pet's position depends only on the server's clock and on the freezes,
 * so all players see the pet at the same position.
 */
export class Timeline {
  /** Server time at which the pet begins to appear. */
  readonly startTime: number;
  readonly stepMs: number;
  readonly length: number;

  constructor(readonly info: CatchRoomPetInfo) {
    this.startTime = info.StartMoveTime - STANDING_MS;
    this.stepMs = Math.max(1, info.MoveInterval);
    this.length = info.TrackList.reduce((sum, { Track }) => sum + this.getTrackDuration(Track.length), 0);
  }

  /** Sets `place` to where the pet is `time` milliseconds after `startTime`. Returns false if the pet is gone by then. */
  locate(time: number, place: TrackPosition): boolean {
    const { TrackList } = this.info;
    for (let i = 0, end = 0; i < TrackList.length; i++) {
      const points = TrackList[i]!.Track.length;
      end += this.getTrackDuration(points);
      if (!points || time > end) continue;
      place.i = i;
      const vanishTime = end - STANDING_MS;
      const walked = time - (vanishTime - (points - 1) * this.stepMs);
      if (walked <= 0) return set(place, CatchPetState.star, 0, 0, walked + STANDING_MS);
      if (time >= vanishTime) return set(place, CatchPetState.end, points - 1, 0, time - vanishTime);
      return set(place, CatchPetState.walk, Math.floor(walked / this.stepMs), walked % this.stepMs, 0);
    }
    return false;
  }

  /** Server time from which a freeze stops the pet. A freeze that began before the pet appeared stops it only if the skill is used again; if it isn't, returns Infinity. */
  getFreezeStart({ starT, repeats }: SkillPeriod): number {
    return starT >= this.startTime ? starT : (repeats?.find((time) => time >= this.startTime) ?? Infinity);
  }
  /** Milliseconds for which freezes have stopped the pet until now. */
  getFrozenMs(freezes: readonly SkillPeriod[], now: number): number {
    let sum = 0;
    for (const freeze of freezes) sum += Math.max(0, Math.min(freeze.endT, now) - this.getFreezeStart(freeze));
    return sum;
  }

  private getTrackDuration(points: number): number {
    return points ? 2 * STANDING_MS + (points - 1) * this.stepMs : 0;
  }
}

function set(place: TrackPosition, state: CatchPetState, j: number, progress: number, wait: number): true {
  place.state = state;
  place.j = j;
  place.progress = progress;
  place.wait = wait;
  return true;
}
