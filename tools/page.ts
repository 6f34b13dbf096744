import { existsSync, readFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import type { Connect, HtmlTagDescriptor, Plugin } from 'vite';
import { fontParts } from '../src/framework/paths/font.ts';
import { addHashToPath, WORLD_FOLDER } from './content/step.ts';

/**
 * Files that are released with the page, because the page shows them before it knows the
 * address of the content. Key: name of the setting that contains the file's name.
 */
const OWN_FILES = { GAME_LOADING_TXT: 'res/uipk/loading.txt', GAME_LOADING_PNG: 'res/uipk/loading_atlas0.png', GAME_FONT: fontParts.start };
const UPDATE_PATH = '/loginsvr/update?platform=android&bundleid=7&channel=juhe';

/** Returns the page's own files by their paths, and their names by setting. */
function readPageFiles(): { files: Map<string, Uint8Array>; names: Record<string, string> } {
  const files = new Map<string, Uint8Array>(), names: Record<string, string> = {};
  for (const [setting, path] of Object.entries(OWN_FILES)) {
    if (!existsSync(join(WORLD_FOLDER, path))) continue;
    const data = readFileSync(join(WORLD_FOLDER, path)), name = addHashToPath(path, data);
    files.set(name, data);
    names[setting] = basename(name);
  }
  return { files, names };
}

/**
 * Requests the address of the content and the list of its files while the program's code is still loading. The program
 * later requests the address again and then gets the response of the preload link. The link is added last: otherwise
 * the script's own `fetch` would use up that response.
 */
const PRELOAD_SCRIPT = `{
  const ask = (url) => fetch(url).then((answer) => answer.json());
  ask(GAME_SERVER_UPDATE_URL).then(async ({ cdn, version }) => {
    if (!cdn.endsWith('/')) cdn += '/';
    const files = await ask(cdn + 'version_' + version + '.json');
    globalThis.GAME_CONTENT = { cdn, files };
  }).catch(() => {});
  document.head.append(Object.assign(document.createElement('link'), { rel: 'preload', as: 'fetch', crossOrigin: 'anonymous', href: GAME_SERVER_UPDATE_URL }));
}
`;

/**
 * Returns the page's settings script. PELLORIN_SERVER is the address of the game's server. Default: port PORT (8080) of the
 * host from which the player has opened the page. LOGIN_SIGN_WORD is the word with which client and server sign logins.
 */
function createSettings(): string {
  const server = process.env.PELLORIN_SERVER;
  const origin = server ? JSON.stringify(server) : `\`\${location.protocol}//\${location.hostname}:${Number(process.env.PORT ?? 8080)}\``;
  const values = { GAME_USE_CDN: true, ...readPageFiles().names, GAME_VERSION_FILE: 'version.json', GAME_SIGN_WORD: process.env.LOGIN_SIGN_WORD ?? 'plain' };
  return `Object.assign(globalThis, ${JSON.stringify(values, null, 2)}, {
  GAME_SERVER_UPDATE_URL: ${origin} + ${JSON.stringify(UPDATE_PATH)},
});
${PRELOAD_SCRIPT}`;
}

const CONTENT_TYPES: Record<string, string> = { js: 'text/javascript', txt: 'text/plain; charset=utf-8', png: 'image/png', woff2: 'font/woff2' };

/** Serves the page's own files. */
export const serveOwnFiles: Connect.NextHandleFunction = (request, response, next) => {
  const path = (request.url ?? '').slice(1).split('?')[0]!;
  const file = path === 'settings.js' ? createSettings() : path.startsWith('res/') ? readPageFiles().files.get(path) : undefined;
  if (!file) return next();
  response.setHeader('Content-Type', CONTENT_TYPES[path.slice(path.lastIndexOf('.') + 1)]!);
  response.end(file);
};

/**
 * Makes the built page run its code only after its opening screen has been painted.
 * Cached code would run at once, and slow phones would show nothing for a second.
 */
function runAfterPaint(html: string): string {
  const tags = /<script type="module" crossorigin src="(.+?)"><\/script>/g;
  // The last script imports the others.
  const src = [...html.matchAll(tags)].at(-1)?.[1];
  if (!src) return html;
  const run = `requestAnimationFrame(() => setTimeout(() => document.body.append(Object.assign(document.createElement('script'), { type: 'module', crossOrigin: '', src: '${src}' }))));`;
  return html.replace(tags, '<link rel="modulepreload" crossorigin href="$1">').replace('</body>', `  <script>${run}</script>\n  </body>`);
}

/** Serves the settings script and the loading package with the page, and puts them beside a built one. */
export function ownFilesPlugin(): Plugin {
  return {
    name: 'own-files',
    configureServer: (server) => void server.middlewares.use(serveOwnFiles),
    generateBundle() {
      this.emitFile({ type: 'asset', fileName: 'settings.js', source: createSettings() });
      for (const [fileName, source] of readPageFiles().files) this.emitFile({ type: 'asset', fileName, source });
    },
    /** Preloads the page's own files before its code runs. The links are in the body, because a font in the head would delay the first picture. */
    transformIndexHtml: {
      order: 'post',
      handler(html, { path }) {
        if (basename(path) !== 'index.html') return html;
        const tags: HtmlTagDescriptor[] = [...readPageFiles().files.keys()].map((href) => ({ tag: 'link', attrs: { rel: 'preload', as: href.endsWith('.woff2') ? 'font' : 'fetch', crossorigin: true, href }, injectTo: 'body-prepend' }));
        const title = join(WORLD_FOLDER, 'res/font/title.woff2');
        if (existsSync(title)) {
          const face = `@font-face { font-family: title; src: url(data:font/woff2;base64,${readFileSync(title).toString('base64')}); }`;
          tags.unshift({ tag: 'style', children: face, injectTo: 'head-prepend' });
        }
        return { html: runAfterPaint(html), tags };
      },
    },
  };
}
