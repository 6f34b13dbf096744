import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vite';
import { licencesPlugin } from './tools/licences.ts';
import { ownFilesPlugin } from './tools/page.ts';

const at = (path: string) => fileURLToPath(new URL(path, import.meta.url));

/**
 * Browsers that know this comment compile all functions of a file while it loads, and not each
 * when it is first called. So the game's code is compiled while the player reads the login page.
 */
const AHEAD = '//# allFunctionsCalledOnLoad';

export default defineConfig({
  base: './',
  plugins: [ownFilesPlugin(), licencesPlugin()],
  resolve: { alias: [{ find: '@proto', replacement: at('./proto/index.ts') }, { find: '@', replacement: at('./src') }] },
  // Listed here, because Vite would reload the page for each of them that it discovers during the first visit.
  optimizeDeps: { include: ['pixi.js', ...['unsafe-eval', 'events', 'filters', 'graphics', 'mesh', 'sprite-nine-slice', 'sprite-tiling'].map((m) => `pixi.js/${m}`), 'three', 'fflate', 'crc-32', 'js-md5', '@bufbuild/protobuf/wire'] },
  // All code of the login page is in one file, because each further request costs time on slow phones.
  build: {
    // Vite's polyfill for browsers without module preloads would load each script a second time.
    modulePreload: { polyfill: false },
    target: ['chrome91', 'firefox90', 'safari15'], chunkSizeWarningLimit: 4000,
    rolldownOptions: {
      output: { postBanner: ({ name }) => (name === 'game' || name === 'scene3d' ? AHEAD : ''), codeSplitting: { groups: [{ name: 'boot', test: /src\/startup\/main\.ts$/ }] } },
    },
  },
});
