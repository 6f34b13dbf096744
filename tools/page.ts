import { existsSync, readFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import type { Connect, HtmlTagDescriptor, Plugin } from 'vite';
import { fontParts } from '../src/framework/paths/font.ts';
import { withHash, WORLD } from './content/step.ts';

/** What the page brings itself, to be shown before it has asked the server where the content is; by the setting that names each. */
const OWN = { GAME_LOADING_TXT: 'res/uipk/loading.txt', GAME_LOADING_PNG: 'res/uipk/loading_atlas0.png', GAME_FONT: fontParts.start };
const UPDATE = '/loginsvr/update?platform=android&bundleid=7&channel=juhe';

/** The page's own files by the path under which it asks for them, and the names that its settings tell it. */
function pageFiles(): { files: Map<string, Uint8Array>; names: Record<string, string> } {
  const files = new Map<string, Uint8Array>(), names: Record<string, string> = {};
  for (const [setting, path] of Object.entries(OWN)) {
    if (!existsSync(join(WORLD, path))) continue;
    const data = readFileSync(join(WORLD, path)), name = withHash(path, data);
    files.set(name, data);
    names[setting] = basename(name);
  }
  return { files, names };
}

/**
 * Asks while the code is still on its way: the question that the program will ask itself, and which files there are now.
 * The fetch must go out before the link, or it would take what the link brings.
 */
const AHEAD = `{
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
 * PELLORIN_SERVER names the game's server; without it, it is PORT (8080) of the machine that serves the page,
 * by the name under which the player reaches that.
 * LOGIN_SIGN_WORD is the word that both sign logins with.
 */
function settings(): string {
  const server = process.env.PELLORIN_SERVER;
  const origin = server ? JSON.stringify(server) : `\`\${location.protocol}//\${location.hostname}:${Number(process.env.PORT ?? 8080)}\``;
  const values = { GAME_USE_CDN: true, ...pageFiles().names, GAME_VERSION_FILE: 'version.json', GAME_SIGN_WORD: process.env.LOGIN_SIGN_WORD ?? 'plain' };
  return `Object.assign(globalThis, ${JSON.stringify(values, null, 2)}, {
  GAME_SERVER_UPDATE_URL: ${origin} + ${JSON.stringify(UPDATE)},
});
${AHEAD}`;
}

const TYPES: Record<string, string> = { js: 'text/javascript', txt: 'text/plain; charset=utf-8', png: 'image/png', woff2: 'font/woff2' };

/** Answers for the page's own files. */
export const serveOwnFiles: Connect.NextHandleFunction = (request, response, next) => {
  const path = (request.url ?? '').slice(1).split('?')[0]!;
  const file = path === 'settings.js' ? settings() : path.startsWith('res/') ? pageFiles().files.get(path) : undefined;
  if (!file) return next();
  response.setHeader('Content-Type', TYPES[path.slice(path.lastIndexOf('.') + 1)]!);
  response.end(file);
};

/**
 * The built page runs its code once the opening has been painted. From the cache it is there at once, and takes slow phones
 * a second in which nothing would be seen.
 */
function runAfterPaint(html: string): string {
  const tags = /<script type="module" crossorigin src="(.+?)"><\/script>/g;
  // It brings those before it along.
  const src = [...html.matchAll(tags)].at(-1)?.[1];
  if (!src) return html;
  const run = `requestAnimationFrame(() => setTimeout(() => document.body.append(Object.assign(document.createElement('script'), { type: 'module', crossOrigin: '', src: '${src}' }))));`;
  return html.replace(tags, '<link rel="modulepreload" crossorigin href="$1">').replace('</body>', `  <script>${run}</script>\n  </body>`);
}

/** Serves the settings script and the loading package with the page, and puts them beside a built one. */
export function ownFiles(): Plugin {
  return {
    name: 'own-files',
    configureServer: (server) => void server.middlewares.use(serveOwnFiles),
    generateBundle() {
      this.emitFile({ type: 'asset', fileName: 'settings.js', source: settings() });
      for (const [fileName, source] of pageFiles().files) this.emitFile({ type: 'asset', fileName, source });
    },
    /** The game's page asks for them before its code has run. In its head the font would hold back the first picture. */
    transformIndexHtml: {
      order: 'post',
      handler(html, { path }) {
        if (basename(path) !== 'index.html') return html;
        const tags: HtmlTagDescriptor[] = [...pageFiles().files.keys()].map((href) => ({ tag: 'link', attrs: { rel: 'preload', as: href.endsWith('.woff2') ? 'font' : 'fetch', crossorigin: true, href }, injectTo: 'body-prepend' }));
        const title = join(WORLD, 'res/font/title.woff2');
        if (existsSync(title)) {
          const face = `@font-face { font-family: title; src: url(data:font/woff2;base64,${readFileSync(title).toString('base64')}); }`;
          tags.unshift({ tag: 'style', children: face, injectTo: 'head-prepend' });
        }
        return { html: runAfterPaint(html), tags };
      },
    },
  };
}
