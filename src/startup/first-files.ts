import { startSettings } from '@/framework/host/settings.ts';
import { isDaytime } from '@/login/daytime.ts';

/** Paths of the files that the login page needs, in the order in which it needs them. */
const FILE_PATTERNS = [/^res\/plf\/tables_login\./, /^res\/uipk\/(comm_)?login/, /^res\/bigpic\/bg_login/, /^res\/bigpic\/(bg_title\.|font\/)/];

/**
 * Preloads the login page's files just before the first frame is built, which takes a second on phones. If it began earlier, it would delay
 * the download of the code. A wrong guess only loads a few pictures too many.
 */
export function preloadFirstFiles(): void {
  const { GAME_CONTENT: content } = startSettings;
  if (!content) return;
  const otherSky = isDaytime(new Date().getHours()) ? 'bg_login2' : 'bg_login.';
  for (const kind of FILE_PATTERNS) {
    for (const [path, file] of Object.entries(content.files)) {
      if (!kind.test(path) || path.includes(otherSky)) continue;
      document.head.append(Object.assign(document.createElement('link'), { rel: 'preload', as: 'fetch', crossOrigin: 'anonymous', href: content.cdn + file }));
    }
  }
}
