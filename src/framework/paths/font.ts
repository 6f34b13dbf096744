/** The game's font in parts, in the order in which they are needed. The file name up to the first dot is the font family. */
export const fontParts = {
  /** Characters of start-up and login. */
  start: 'res/font/fzcys.start.woff2',
  /** All other characters in the game's own texts. */
  game: 'res/font/fzcys.game.woff2',
  /** All other characters that players may type. */
  written: 'res/font/fzcys.written.woff2',
};

/** Font of the window titles, in the style of the title page. Characters that it lacks come from the game's font. */
export const TITLE_FONT_URL = 'res/font/lettering.woff2';
