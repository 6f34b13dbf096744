import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join, relative } from 'node:path';
import type { ComponentData, PackageData } from '../../../src/platform/ui/format.ts';
import { filesBelow, ROOT, WORLD } from '../step.ts';
import { imageSize } from '../ui/paint/size.ts';

type Packages = Map<string, PackageData>;

interface Names {
  child: Set<string>;
  controller: Set<string>;
  transition: Set<string>;
  page: Set<string>;
}

const LARGEST = 2048;
const ADDRESS = /ui:\/\/([^'"`/\s]+)\/([^'"`\n]*)/gu;
const ASKED = /\.get(Child|Controller|Transition)(?:<[^>()]*>)?\('([^']+)'\)(!?)/gu;
const PAGE = /\.(?:setSelectedPage\(|selectedPage = )'([^']+)'/gu;
const BOUND = /['"](?:ui:\/\/)?([^'"/\s]+\/[^'"]+)['"]\s*[,:]\s*([\p{L}_][\p{L}\w]*)\s*[,)\]]/gu;

/** What the code asks of the packages and they lack, one line each. Run by itself: `tsx tools/content/check/names.ts`. */
export function checkNames(packages: Packages = readPackages()): string[] {
  const files = filesBelow(join(ROOT, 'src')).filter((f) => f.endsWith('.ts') && !f.endsWith('.test.ts') && !f.includes('/gen/') && !f.includes('/gallery/') && !f.includes('/platform/'));
  const sources = files.map((f) => [relative(ROOT, f), readFileSync(f, 'utf8')] as const);
  const everything = collect([...packages.values()].flatMap((p) => Object.values(p.components)), packages);
  const bound = new Map<string, string[]>();
  for (const [, code] of sources) for (const [, address, type] of code.matchAll(BOUND)) bound.set(type!, [...(bound.get(type!) ?? []), address!]);
  const found = sources.flatMap(([file, code]) => [
    ...addresses(code, packages),
    ...code.split(/^(?=(?:export )?(?:abstract )?class )/m).flatMap((part) => classNames(part, bound, packages, everything)),
  ].map((line) => `${file}: ${line}`));
  return [...new Set([...found, ...largeAtlases()])];
}

export function readPackages(): Packages {
  const folder = join(WORLD, 'res/uipk');
  if (!existsSync(folder)) return new Map();
  const files = readdirSync(folder).filter((f) => /^[^-]+\.txt$/.test(f)).map((f) => JSON.parse(readFileSync(join(folder, f), 'utf8')) as PackageData);
  return new Map(files.map((p) => [p.name, p]));
}

/** Addresses written out in code. One that ends in a value needs something that begins like it. */
function addresses(code: string, packages: Packages): string[] {
  return [...code.matchAll(ADDRESS)].flatMap(([, name, item]) => {
    if (name!.includes('$') || name!.includes('{')) return [];
    const p = packages.get(name!);
    if (!p) return [`no package ${name}`];
    const items = [p.components, p.pictures, p.clips ?? {}, p.fonts ?? {}].flatMap(Object.keys), open = /\$\{|\{/.exec(item!);
    const fits = open || !item ? items.some((i) => i.startsWith(item!.slice(0, open?.index))) : items.includes(item!);
    return fits ? [] : [`nothing at ui://${name}/${item}`];
  });
}

/** A name with `!` must be in the class's own component; others may be absent there, but must exist somewhere. */
function classNames(code: string, bound: Map<string, string[]>, packages: Packages, everything: Names): string[] {
  const type = /^(?:export )?(?:abstract )?class ([\p{L}\w]+)/u.exec(code)?.[1] ?? '';
  const window = [/packageName = '([^']+)'/u.exec(code)?.[1], /componentName = '([^']+)'/u.exec(code)?.[1]];
  const over = /extends Win\('([^']+)'/u.exec(code)?.[1];
  const own = over ? [over] : window[0] && window[1] ? [window.join('/')] : (bound.get(type) ?? []);
  const lines: string[] = [];
  const components = own.flatMap((address) => {
    const slash = address.indexOf('/'), data = packages.get(address.slice(0, slash))?.components[address.slice(slash + 1)];
    if (!data) lines.push(`${type}: no component ${address}`);
    return data ?? [];
  });
  const names = components.length ? collect(components, packages) : everything;
  for (const [, kind, name, sure] of code.matchAll(ASKED)) {
    const key = kind!.toLowerCase() as keyof Names;
    if (!(sure ? names : everything)[key].has(name!)) lines.push(`${type}: no ${key} ${name}${names === everything || !sure ? '' : ` in ${own.join(', ')}`}`);
  }
  for (const [, page] of code.matchAll(PAGE)) if (!everything.page.has(page!)) lines.push(`${type}: no page ${page}`);
  return lines;
}

/** All names inside some components, those of the components that they hold included. */
function collect(components: ComponentData[], packages: Packages): Names {
  const names: Names = { child: new Set(), controller: new Set(), transition: new Set(), page: new Set() };
  const seen = new Set<ComponentData>();
  const visit = (data: ComponentData | undefined): void => {
    if (!data || seen.has(data)) return;
    seen.add(data);
    for (const c of data.controllers ?? []) {
      names.controller.add(c.name);
      for (const page of c.pages) names.page.add(page);
    }
    for (const t of Object.keys(data.transitions ?? {})) names.transition.add(t);
    for (const node of data.children) {
      names.child.add(node.name);
      for (const row of node.list?.rows ?? []) if (row.name) names.child.add(row.name);
      for (const address of [node.src, node.list?.item]) {
        const [, name, item] = /^ui:\/\/([^/]+)\/(.+)$/.exec(address ?? '') ?? [];
        if (name) visit(packages.get(name)?.components[item!]);
      }
    }
  };
  components.forEach(visit);
  return names;
}

function largeAtlases(): string[] {
  return filesBelow(join(WORLD, 'res/uipk')).filter((f) => f.endsWith('.png')).flatMap((f) => {
    const [w, h] = imageSize(readFileSync(f));
    return w > LARGEST || h > LARGEST ? [`${relative(WORLD, f)} is ${w}x${h}; phones show at most ${LARGEST}`] : [];
  });
}

if (process.argv[1] === import.meta.filename) {
  const missing = checkNames();
  for (const line of missing) console.error(line);
  process.exitCode = missing.length ? 1 : 0;
}
