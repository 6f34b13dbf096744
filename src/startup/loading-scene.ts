import { windows } from '@/framework/above.ts';
import { current } from '@/framework/host/bridge.ts';
import { loadPackage } from '@/framework/resources/packages.ts';
import { fontParts } from '@/framework/paths/font.ts';
import { startSettings } from '@/framework/host/settings.ts';
import { type LoadItem, loader } from '@/platform/load/loader.ts';
import { uiConfig } from '@/platform/ui/index.ts';
import { fontComesInParts } from './letters.ts';

const description = 'res/uipk/loading.txt';
const atlas = 'res/uipk/loading_atlas0.png';
const FONT = 'fzcys';

/** Adds the files of the built-in package to the manifest. The page's settings name them, so they can be loaded before the real manifest. */
export function nameLoadingFiles(): void {
  const { GAME_LOADING_TXT, GAME_LOADING_PNG, GAME_FONT } = startSettings;
  if (GAME_LOADING_TXT) loader.manifest[description] = `res/uipk/${GAME_LOADING_TXT}`;
  if (GAME_LOADING_PNG) loader.manifest[atlas] = `res/uipk/${GAME_LOADING_PNG}`;
  if (GAME_FONT) loader.manifest[fontParts.start] = `res/font/${GAME_FONT}`;
}

/** Loads the built-in package and, unless `skipFont` is set, the game's font. Then shows the loading window. */
export async function LoadLoadingScene(skipFont = false): Promise<boolean> {
  const items: LoadItem[] = [{ url: atlas, type: 'image' }, { url: description, type: 'buffer' }];
  let font = skipFont ? '' : FONT;
  if (font && current.bridge.isMiniGame) {
    const path = `subpack/font/${FONT}.ttf`;
    const family = current.bridge.loadFont(path);
    if (family) font = family;
    else console.error(`微信小游戏加载字体失败:${path}`);
  } else if (font && fontComesInParts()) items.push({ url: fontParts.start, type: 'font' });
  const ok = await loader.load(items);
  if (font) uiConfig.defaultFont = font;
  // Without its font the game is still readable; without the package nothing can be shown.
  if (!loader.has(description) || !(await loadPackage('loading'))) {
    console.error('加载过场资源失败');
    return false;
  }
  if (!ok) console.error('加载字体失败');
  windows.showLoading();
  return true;
}
