import { existsSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vite';
import { ownFiles } from './tools/page.ts';

const at = (path: string) => fileURLToPath(new URL(path, import.meta.url));

export default defineConfig({
  base: './',
  plugins: [ownFiles()],
  resolve: { alias: [{ find: '@proto', replacement: at('./proto/index.ts') }, { find: '@', replacement: at('./src') }] },
  build: { target: 'es2022', chunkSizeWarningLimit: 4000, rolldownOptions: { input: ['index.html', 'viewer.html', 'gallery.html'].map(at).filter(existsSync) } },
});
