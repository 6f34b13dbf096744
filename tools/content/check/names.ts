import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { PackageData } from '../../../src/platform/ui/files/format.ts';
import { filesBelow, isMainModule, relativePath, ROOT, WORLD_FOLDER } from '../step.ts';
import { imageSize } from '../ui/paint/size.ts';

type Packages = Map<string, PackageData>;

/**
 * The keys must equal the lower-case kinds in `GETTER_CALL_PATTERN`, because `findMissingNames`
 * uses the matched word as a key.
 */
interface UiNames {
  child: Set<string>;
  controller: Set<string>;
  transition: Set<string>;
  page: Set<string>;
}

const MAX_ATLAS_SIZE = 2048;
/**
 * The package part ends at the slash; the item part may hold spaces or be empty, and runs to the
 * closing quote.
 */
const ADDRESS_PATTERN = /ui:\/\/([^'"`/\s]+)\/([^'"`\n]*)/gu;
const GETTER_CALL_PATTERN = /\.get(Child|Controller|Transition)(?:<[^>()]*>)?\('([^']+)'\)/gu;
const PAGE_PATTERN = /\.(?:setSelectedPage\(|selectedPage = )'([^']+)'/gu;
/** Calls that name children, controllers and pages as text, used for components that differ: `setPage(host, 'star', 3)`. */
const HELPER_CALL_PATTERN = /(?<![.\w])(setPage|setChildText|child|getChildList)\((?:(?:[^(),']|\([^()]*\))+), '([^']+)'(?:, '([^']+)'\))?/gu;
/** Parts of components that aren't drawn yet. */
const PLANNED_PARTS = ['lv', 'vt_pet', 'load_type', 'com_star', 'isBattle', 'battlefullui'];

/**
 * Lists names that the code uses as text but that no UI package has, one line each. Typed names are checked by the compiler.
 * Run by itself: `tsx tools/content/check/names.ts`.
 */
function checkNames(packages = readPackages()): string[] {
  const files = filesBelow(join(ROOT, 'src')).filter((f) => f.endsWith('.ts') && !f.endsWith('.test.ts') && !f.includes('/gen/') && !f.includes('/gallery/') && !f.includes('/platform/'));
  // Collected once here and handed on, because the default argument of `findMissingNames` would
  // gather them anew for each file.
  const names = collectNames(packages);
  const found = files.flatMap((f) => findMissingNames(readFileSync(f, 'utf8'), packages, names).map((line) => `${relativePath(ROOT, f)}: ${line}`));
  return [...new Set([...found, ...findLargeAtlases()])];
}

export function findMissingNames(code: string, packages: Packages, names = collectNames(packages)): string[] {
  const asked: [kind: keyof UiNames, name: string][] = [];
  for (const [, kind, name] of code.matchAll(GETTER_CALL_PATTERN)) asked.push([kind!.toLowerCase() as keyof UiNames, name!]);
  for (const [, page] of code.matchAll(PAGE_PATTERN)) asked.push(['page', page!]);
  for (const [, how, name, page] of code.matchAll(HELPER_CALL_PATTERN)) {
    asked.push([how === 'setPage' ? 'controller' : 'child', name!]);
    // The pattern also captures a quoted third argument of `setChildText`, but that is the text to
    // show; only for `setPage` is it a page. A page given as a number isn't captured.
    if (how === 'setPage' && page) asked.push(['page', page]);
  }
  // Names are pooled over all packages, so a name passes if any component has it. Addresses are
  // stricter: they are looked up in the package they name.
  return [...checkAddresses(code, packages), ...asked.filter(([kind, name]) => !names[kind].has(name) && !PLANNED_PARTS.includes(name)).map(([kind, name]) => `no ${kind} ${name}`)];
}

export function readPackages(): Packages {
  const folder = join(WORLD_FOLDER, 'res/uipk');
  // Without the folder there are no packages, so every name and address that is asked for gets
  // reported, except planned parts.
  if (!existsSync(folder)) return new Map();
  // Files with a hyphen in their name are passed over, and so are packages marked `partOf` on the
  // next line.
  const files = readdirSync(folder).filter((f) => /^[^-]+\.txt$/.test(f)).map((f) => JSON.parse(readFileSync(join(folder, f), 'utf8')) as PackageData);
  return new Map(files.filter((p) => !p.partOf).map((p) => [p.name, p]));
}

/** Checks the `ui://` addresses in the code. If one ends in a variable, there must be something that begins the same. */
function checkAddresses(code: string, packages: Packages): string[] {
  return [...code.matchAll(ADDRESS_PATTERN)].flatMap(([, name, item]) => {
    // A package name that is put together at run time can't be looked up, so the address is
    // skipped.
    if (name!.includes('$') || name!.includes('{')) return [];
    const p = packages.get(name!);
    if (!p) return [`no package ${name}`];
    const items = [p.components, p.pictures, p.clips ?? {}, p.fonts ?? {}].flatMap(Object.keys), open = /\$\{|\{/.exec(item!);
    // Of an item with a variable only the beginning is compared: `icon_${id}` fits if some item
    // starts with `icon_`. An empty item fits any package that has at least one item.
    const fits = open || !item ? items.some((i) => i.startsWith(item!.slice(0, open?.index))) : items.includes(item);
    return fits ? [] : [`nothing at ui://${name}/${item}`];
  });
}

/** All names of all packages. */
function collectNames(packages: Packages): UiNames {
  const names: UiNames = { child: new Set(), controller: new Set(), transition: new Set(), page: new Set() };
  for (const data of [...packages.values()].flatMap((p) => Object.values(p.components))) {
    for (const c of data.controllers ?? []) {
      names.controller.add(c.name);
      for (const page of c.pages) names.page.add(page);
    }
    for (const t of Object.keys(data.transitions ?? {})) names.transition.add(t);
    for (const node of data.children) {
      names.child.add(node.name);
      // Rows of a list can carry names too, and code asks for them in the same way as for
      // children.
      for (const row of node.list?.rows ?? []) if (row.name) names.child.add(row.name);
    }
  }
  return names;
}

function findLargeAtlases(): string[] {
  return filesBelow(join(WORLD_FOLDER, 'res/uipk')).filter((f) => f.endsWith('.png')).flatMap((f) => {
    const [w, h] = imageSize(readFileSync(f));
    return w > MAX_ATLAS_SIZE || h > MAX_ATLAS_SIZE ? [`${relativePath(WORLD_FOLDER, f)} is ${w}x${h}; phones show at most ${MAX_ATLAS_SIZE}`] : [];
  });
}

if (isMainModule(import.meta)) {
  const missing = checkNames();
  for (const line of missing) console.error(line);
  process.exitCode = missing.length ? 1 : 0;
}
