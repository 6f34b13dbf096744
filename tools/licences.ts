import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Plugin } from 'vite';
import { ROOT } from './content/step.ts';

/** Packages of icons and fonts. The page contains drawings made from them, although its code doesn't import them. */
const DRAWING_PACKAGES = ['@iconify-json/noto', '@iconify-json/fluent-emoji-flat', '@iconify-json/game-icons', '@expo-google-fonts/noto-sans-sc', '@expo-google-fonts/zcool-kuaile'];

const readJson = (path: string) => (existsSync(path) ? JSON.parse(readFileSync(path, 'utf8')) : {});

/** Returns the name, the licence and the licence texts of a package. Icon sets only have the address of their licence. */
function licenceOf(name: string): string {
  const folder = join(ROOT, 'node_modules', name);
  const { version, license } = readJson(join(folder, 'package.json'));
  const { author, license: { url = '' } = {} } = readJson(join(folder, 'info.json'));
  const texts = readdirSync(folder).filter((file) => /^(licen[cs]e|notice|copying)/i.test(file)).sort().map((file) => readFileSync(join(folder, file), 'utf8').trim());
  return [`${name} ${version}: ${license}`, ...(author ? [`by ${author.name}`, url] : []), '', ...texts].join('\n');
}

const packageOf = (module: string) => /.*node_modules\/((?:@[^/]+\/)?[^/]+)/.exec(module.replaceAll('\\', '/'))?.[1] ?? [];

/** Writes `licences.txt` beside the built page: the file `NOTICE`, then the licence of everything that the page contains. */
export function licencesPlugin(): Plugin {
  return {
    name: 'licences',
    apply: 'build',
    generateBundle(_, bundle) {
      const modules = Object.values(bundle).flatMap((file) => (file.type === 'chunk' ? file.moduleIds : []));
      const names = [...new Set([...modules.flatMap(packageOf), ...DRAWING_PACKAGES])].sort();
      this.emitFile({ type: 'asset', fileName: 'licences.txt', source: [readFileSync(join(ROOT, 'NOTICE'), 'utf8'), ...names.map(licenceOf)].join(`\n\n${'-'.repeat(80)}\n`) });
    },
  };
}
