import type { CatchPlayer } from './player.ts';

const ROW = 28;
const GAP = 10;
/** Over the own name stand the throws that are ready. */
const OWN_ROWS = 3;
/** Of the way that is left, in a second: there before the names touch. */
const HASTE = 14;

type Players = ReadonlyMap<string, CatchPlayer>;

/** Names stay readable while players pass each other: whoever came later has his lifted over the others. */
export function partNames(players: Players, seconds: number): void {
  for (const player of players.values()) {
    let row = 0;
    while (!player.isPlayerSelf && isTaken(row, player, players)) row++;
    player.nameRow = row;
    player.nameLift += (row * ROW - player.nameLift) * Math.min(1, HASTE * seconds);
  }
}

function isTaken(row: number, player: CatchPlayer, players: Players): boolean {
  let cameBefore = true;
  for (const other of players.values()) {
    if (other === player) cameBefore = false;
    else if ((cameBefore || other.isPlayerSelf) && row >= other.nameRow && row < other.nameRow + (other.isPlayerSelf ? OWN_ROWS : 1) && touch(player, other)) return true;
  }
  return false;
}

const touch = ({ topUI: one }: CatchPlayer, { topUI: other }: CatchPlayer): boolean =>
  !!one && !!other && Math.abs(one.com_follower.x - other.com_follower.x) < (one.com_follower.width + other.com_follower.width) / 2 + GAP;
