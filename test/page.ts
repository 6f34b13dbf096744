import { build } from 'vite';

/** Builds the page once for all scenarios. */
export async function setup(): Promise<void> {
  await build({ logLevel: 'warn', build: { outDir: 'build/site', emptyOutDir: true } });
}
