import type { CatchSceneTiles } from '../../../src/data/catch/tilemap.ts';

/*
 * Map of the area in which creatures live, 35 by 24 cells seen from above: `#` border, `:` high grass, where most creatures appear,
 * `.` open ground. Creatures can't walk over `~` water, `T` trees and `o` low things.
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

/** `CORNER`: x and z of the map's first cell. `STRIP`: the strip on which the players walk, as x, z and length. */
const CORNER = [-6, -26] as const;
const STRIP = [-5, 1, 31] as const;

/** The client draws creatures this far behind the middle of their cell. Things in a cell are moved by the same distance. */
export const CREATURE_OFFSET_Z = 0.9;
/** Returns the cells of these kinds, each with the position at which a thing must stand to appear in the cell. */
export const cellsOf = (kinds: string): { kind: string; x: number; z: number }[] =>
  rows.flatMap((row, z) => [...row].flatMap((kind, x) => (kinds.includes(kind) ? [{ kind, x: CORNER[0] + x + 0.5, z: CORNER[1] + z + 0.5 - CREATURE_OFFSET_Z }] : [])));

const indexes = (kinds: string) => [...rows.join('')].flatMap((kind, i) => (kinds.includes(kind) ? [i] : []));
const [left, front, length] = STRIP;

/** Contents of the tile file. `tile1`: border, `tile2`: high grass, `tile3`: obstacles. */
export const meadowTiles: CatchSceneTiles = {
  petRegion: { origin: { x: CORNER[0], y: 0, z: CORNER[1] }, width: rows[0]!.length, height: rows.length, tile1: indexes('#'), tile2: indexes(':'), tile3: indexes('~To'), tile4: [], tile5: [] },
  playerRegion: { origin: { x: left, y: 0, z: front }, width: length, height: 1, tile1: [0, length - 1], tile2: [], tile3: [], tile4: [], tile5: [] },
};
