import { ListenerMgr, GameEventType } from '@/framework/events.ts';
import { current } from '@/framework/host/bridge.ts';
import { fontParts, TITLE_FONT_URL } from '@/framework/paths/font.ts';
import { host } from '@/platform/host.ts';
import { loader } from '@/platform/load/loader.ts';

/** Whether the font is loaded in parts. Mini-game hosts and the app shell have the whole font. */
export const isFontSplit = () => !current.bridge.isMiniGame && !host.shell;

/** Loads the rest of the font: the letters of the game's own texts now, those that only players write when the player enters the city. */
export function loadOtherFontParts(): void {
  if (!isFontSplit()) return;
  const load = (url: string) => void loader.load([{ url, type: 'font', priority: 2 }]);
  load(fontParts.game);
  load(TITLE_FONT_URL);
  ListenerMgr.inst.once(GameEventType.ToHomeScene, loadOtherFontParts, () => load(fontParts.written));
}
