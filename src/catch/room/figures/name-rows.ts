import type { CatchPlayer } from './player.ts';

const ROW_HEIGHT = 28;
const NAME_GAP = 10;
/** Rows that the player's own name takes up, because the bar with the remaining throws is shown above it. */
const OWN_NAME_ROWS = 3;
/** Speed at which names move to their rows, as a factor: high enough that the names don't touch. */
const RISE_SPEED = 14;

type Players = ReadonlyMap<string, CatchPlayer>;

/** Keeps names readable while players pass each other: the name of the player who joined later is raised above the others. */
export function separateNames(players: Players, seconds: number): void {
  for (const player of players.values()) {
    let row = 0;
    while (!player.isPlayerSelf && isTaken(row, player, players)) row++;
    player.nameRow = row;
    player.nameLift += (row * ROW_HEIGHT - player.nameLift) * Math.min(1, RISE_SPEED * seconds);
  }
}

function isTaken(row: number, player: CatchPlayer, players: Players): boolean {
  let cameBefore = true;
  for (const other of players.values()) {
    if (other === player) cameBefore = false;
    else if ((cameBefore || other.isPlayerSelf) && row >= other.nameRow && row < other.nameRow + (other.isPlayerSelf ? OWN_NAME_ROWS : 1) && areNamesTouching(player, other)) return true;
  }
  return false;
}

const areNamesTouching = ({ topUI: one }: CatchPlayer, { topUI: other }: CatchPlayer): boolean =>
  !!one && !!other && Math.abs(one.com_follower.x - other.com_follower.x) < (one.com_follower.width + other.com_follower.width) / 2 + NAME_GAP;
