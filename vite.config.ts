import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vite';
import { licences } from './tools/licences.ts';
import { ownFiles } from './tools/page.ts';

const at = (path: string) => fileURLToPath(new URL(path, import.meta.url));

/** Browsers that know this remark compile all of a file while it comes, and not each function when it is first called: so does the game's code while the player reads the login page. */
const AHEAD = '//# allFunctionsCalledOnLoad';

export default defineConfig({
  base: './',
  plugins: [ownFiles(), licences()],
  resolve: { alias: [{ find: '@proto', replacement: at('./proto/index.ts') }, { find: '@', replacement: at('./src') }] },
  // Named, so that the first visit doesn't load the page again for each one found.
  optimizeDeps: { include: ['pixi.js', ...['unsafe-eval', 'events', 'filters', 'graphics', 'mesh', 'sprite-nine-slice', 'sprite-tiling'].map((m) => `pixi.js/${m}`), 'three', 'fflate', 'crc-32', 'js-md5', '@bufbuild/protobuf/wire'] },
  // One file for all that the login page runs: each further one costs slow phones a question.
  build: {
    // Its stand-in for browsers without module preloads asks for each script a second time.
    modulePreload: { polyfill: false },
    target: ['chrome91', 'firefox90', 'safari15'], chunkSizeWarningLimit: 4000,
    rolldownOptions: {
      output: { postBanner: ({ name }) => (name === 'game' || name === 'scene3d' ? AHEAD : ''), codeSplitting: { groups: [{ name: 'boot', test: /src\/startup\/main\.ts$/ }] } },
    },
  },
});
