import { windows } from '@/framework/higher-layers.ts';
import { current } from '@/framework/host/bridge.ts';
import { loadPackage } from '@/framework/resources/packages.ts';
import { fontParts } from '@/framework/paths/font.ts';
import { startSettings } from '@/framework/host/settings.ts';
import { type LoadItem, loader } from '@/platform/load/loader.ts';
import { uiConfig } from '@/platform/ui/index.ts';
import { isFontSplit } from './font-parts.ts';

const DESCRIPTION_URL = 'res/uipk/loading.txt';
const ATLAS_URL = 'res/uipk/loading_atlas0.png';
const FONT_FAMILY = 'fzcys';

/** Adds the files of the built-in package to the manifest. The page's settings name them, so they can be loaded before the real manifest. */
export function registerLoadingFiles(): void {
  const { GAME_LOADING_TXT, GAME_LOADING_PNG, GAME_FONT } = startSettings;
  if (GAME_LOADING_TXT) loader.manifest[DESCRIPTION_URL] = `res/uipk/${GAME_LOADING_TXT}`;
  if (GAME_LOADING_PNG) loader.manifest[ATLAS_URL] = `res/uipk/${GAME_LOADING_PNG}`;
  if (GAME_FONT) loader.manifest[fontParts.start] = `res/font/${GAME_FONT}`;
}

/** Loads the built-in package and, unless `skipFont` is set, the game's font. Then shows the loading window. */
export async function LoadLoadingScene(skipFont = false): Promise<boolean> {
  const items: LoadItem[] = [{ url: ATLAS_URL, type: 'image' }, { url: DESCRIPTION_URL, type: 'buffer' }];
  let font = skipFont ? '' : FONT_FAMILY;
  if (font && current.bridge.isMiniGame) {
    const path = `subpack/font/${FONT_FAMILY}.ttf`;
    const family = current.bridge.loadFont(path);
    if (family) font = family;
    else console.error(`微信小游戏加载字体失败:${path}`);
  } else if (font && isFontSplit()) items.push({ url: fontParts.start, type: 'font' });
  const ok = await loader.load(items);
  if (font) uiConfig.defaultFont = font;
  // Without its font the game is still readable; without the package nothing can be shown.
  if (!loader.has(DESCRIPTION_URL) || !(await loadPackage('loading'))) {
    console.error('加载过场资源失败');
    return false;
  }
  if (!ok) console.error('加载字体失败');
  windows.showLoading();
  return true;
}
