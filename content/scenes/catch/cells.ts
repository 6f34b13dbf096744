import type { CatchSceneTiles } from '../../../src/data/catch/tilemap.ts';

/*
 * The meadow's pet region, 35 by 24 cells as seen from above: `#` its border, `:` high grass, where most creatures show up, `.` open ground;
 * `~` water, `T` trees and `o` low things stand in everybody's way.
 */
const rows = `
###################################
#TTTTTTTT:::TT....T:T:::TTTT:TTT:T#
#.....::.TT:::...::::::T:T:::::T::#
#....TT:..:::....:::T:::...T:::::.#
#:......::::....:...:::......::::.#
#:...~~~~:::...::..o:::.o....:::::#
#:..~~~~~~:...::::..::::..o...::..#
#:o:~~~~~~:...:::::::.::::........#
#::::::::::...::o:::::::::o.......#
#.......:::...::::::::::::::......#
#.......:::...::::::::~~~~~~~...o.#
#.:::::::::....:::..:~~~~~~~~~::..#
#.o:::::::::...:::...~~~~~~~~~::..#
#.:::::::::::...:o...~~~~~~~~~:...#
#:...:::::::o....:::..~~~~~~~:..::#
#....:::::::::...::....:::::::..::#
#......o:::::o:...........::::.:::#
#..........::::....o......o:..:.::#
#::::.......o.:.........:.....o.::#
#:::o.........:...::::::o:o.....::#
#::::::.......:...:::o:::::....:::#
#::::::::::......:...:::::::o:::::#
#o:::::::::.........::::::::::::::#
#############...###################
`.trim().split('\n');

/** Where the region's first cell begins, and the strip of the players before it. */
const CORNER = [-6, -26] as const;
const STRIP = [-5, 1, 31] as const;

/** Clients draw creatures so far behind the middle of their cell. What stands there is drawn likewise. */
export const BEHIND = 0.9;
/** The cells of these kinds, as places where things are seen to stand in them. */
export const cellsOf = (kinds: string): { kind: string; x: number; z: number }[] =>
  rows.flatMap((row, z) => [...row].flatMap((kind, x) => (kinds.includes(kind) ? [{ kind, x: CORNER[0] + x + 0.5, z: CORNER[1] + z + 0.5 - BEHIND }] : [])));

const indexes = (kinds: string) => [...rows.join('')].flatMap((kind, i) => (kinds.includes(kind) ? [i] : []));
const [left, front, length] = STRIP;

/** The tile file: border cells carry 1, high grass 2, what stands in the way 3. */
export const meadowTiles: CatchSceneTiles = {
  petRegion: { origin: { x: CORNER[0], y: 0, z: CORNER[1] }, width: rows[0]!.length, height: rows.length, tile1: indexes('#'), tile2: indexes(':'), tile3: indexes('~To'), tile4: [], tile5: [] },
  playerRegion: { origin: { x: left, y: 0, z: front }, width: length, height: 1, tile1: [0, length - 1], tile2: [], tile3: [], tile4: [], tile5: [] },
};
