import { startSettings } from '@/framework/host/settings.ts';
import { isDay } from '@/login/day.ts';

/** In the order in which the login page wants them. */
const FIRST = [/^res\/plf\/tables_login\./, /^res\/uipk\/(comm_)?login/, /^res\/bigpic\/bg_login/, /^res\/bigpic\/(bg_title\.|font\/)/];

/**
 * Sends for the login page's files before the first frame is made, which takes phones a second. Not earlier: they would hold up the code.
 * A wrong guess costs a few pictures.
 */
export function sendForFirstFiles(): void {
  const { GAME_CONTENT: content } = startSettings;
  if (!content) return;
  const otherSky = isDay(new Date().getHours()) ? 'bg_login2' : 'bg_login.';
  for (const kind of FIRST) {
    for (const [path, file] of Object.entries(content.files)) {
      if (!kind.test(path) || path.includes(otherSky)) continue;
      document.head.append(Object.assign(document.createElement('link'), { rel: 'preload', as: 'fetch', crossOrigin: 'anonymous', href: content.cdn + file }));
    }
  }
}
