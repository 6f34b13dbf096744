import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Connect, Plugin } from 'vite';
import { withHash, WORLD } from './content/step.ts';

/** What the page brings itself, to be shown before it has asked the server where the content is. */
const OWN = ['res/uipk/loading.txt', 'res/uipk/loading_atlas0.png'];
const FONT = 'res/font/fzcys.ttf';
const UPDATE = '/loginsvr/update?platform=android&bundleid=7&channel=juhe';

/** The page's own files by the path under which it asks for them. */
function pageFiles(): Map<string, () => string | Uint8Array> {
  const files = new Map<string, () => string | Uint8Array>();
  const names = OWN.map((path) => {
    if (!existsSync(join(WORLD, path))) return '';
    const data = readFileSync(join(WORLD, path));
    const name = withHash(path, data);
    files.set(name, () => data);
    return name.slice(name.lastIndexOf('/') + 1);
  });
  // Further atlases are only known once the description is read, and go by their plain names.
  for (let i = 1; existsSync(join(WORLD, `res/uipk/loading_atlas${i}.png`)); i++) {
    const path = `res/uipk/loading_atlas${i}.png`;
    files.set(path, () => readFileSync(join(WORLD, path)));
  }
  if (existsSync(join(WORLD, FONT))) files.set(FONT, () => readFileSync(join(WORLD, FONT)));
  files.set('settings.js', () => settings(names[0]!, names[1]!));
  return files;
}

/**
 * PELLORIN_SERVER names the game's server; without it, it is PORT (8080) of the machine that serves the page,
 * by the name under which the player reaches that.
 * LOGIN_SIGN_WORD is the word that both sign logins with.
 */
function settings(txt: string, png: string): string {
  const server = process.env.PELLORIN_SERVER;
  const origin = server ? JSON.stringify(server) : `\`\${location.protocol}//\${location.hostname}:${Number(process.env.PORT ?? 8080)}\``;
  return `Object.assign(globalThis, {
  GAME_USE_CDN: true,
  GAME_SERVER_UPDATE_URL: ${origin} + ${JSON.stringify(UPDATE)},
  GAME_LOADING_TXT: ${JSON.stringify(txt)},
  GAME_LOADING_PNG: ${JSON.stringify(png)},
  GAME_VERSION_FILE: 'version.json',
  GAME_SIGN_WORD: ${JSON.stringify(process.env.LOGIN_SIGN_WORD ?? 'plain')},
});
`;
}

const TYPES: Record<string, string> = { js: 'text/javascript', txt: 'text/plain; charset=utf-8', png: 'image/png', ttf: 'font/ttf' };

/** Answers for the page's own files. */
export const serveOwnFiles: Connect.NextHandleFunction = (request, response, next) => {
  const path = (request.url ?? '').slice(1).split('?')[0]!;
  const file = path === 'settings.js' || path.startsWith('res/') ? pageFiles().get(path) : undefined;
  if (!file) return next();
  response.setHeader('Content-Type', TYPES[path.slice(path.lastIndexOf('.') + 1)]!);
  response.end(file());
};

/** Serves the settings script and the loading package with the page, and puts them beside a built one. */
export function ownFiles(): Plugin {
  return {
    name: 'own-files',
    configureServer: (server) => void server.middlewares.use(serveOwnFiles),
    generateBundle() {
      for (const [fileName, source] of pageFiles()) this.emitFile({ type: 'asset', fileName, source: source() });
    },
  };
}
