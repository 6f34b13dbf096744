/** The game's font in parts, in the order in which players need them. The files' name up to the first dot is the family. */
export const fontParts = {
  /** Letters of start and login. */
  start: 'res/font/fzcys.start.woff2',
  /** What else the game says by itself. */
  game: 'res/font/fzcys.game.woff2',
  /** What else players write. */
  written: 'res/font/fzcys.written.woff2',
};

/** Letters of the windows' titles, drawn as on the title page; others fall back to the game's font. */
export const LETTERING = 'res/font/lettering.woff2';
