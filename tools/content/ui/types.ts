/*
 * Generates TypeScript source from the built packages: one table of package files, and for each
 * package a declaration file with a view type per component. The type of a child refers to other
 * views by address, so components can nest without their types being written out in place. A list
 * with named rows gets a view of its own, stored under the component's address plus the list's
 * name.
 */
import { join } from 'node:path';
import type { ComponentData, NodeData } from '@/platform/ui/files/format.ts';
import { ROOT, type Output } from '../step.ts';
import type { PackageBuild } from './package.ts';

const classByNodeType: Record<NodeData['type'], string> = {
  component: 'UIComponent', image: 'UIImage', text: 'UIText', rich: 'UIRichText', input: 'UIInput', loader: 'UILoader',
  graph: 'UIGraph', list: 'UIList', clip: 'UIMovieClip', group: 'UIGroup',
};
const classByKind = { component: 'UIComponent', button: 'UIButton', label: 'UILabel', progress: 'UIProgressBar', slider: 'UISlider', combo: 'UIComboBox' };

/** Writes the names of all components and their children as types, one file per package. They are merged into `UiViews`. */
export function writeTypes(out: Output, builds: PackageBuild[]): void {
  const kindOf = (node: NodeData, inside: string): string => {
    if (node.type === 'component') return getComponentType(node.src!);
    if (node.type !== 'list' || !node.list!.item) return classByNodeType[node.type];
    const list = `UIList<${getComponentType(node.list!.item)}>`;
    // This key must equal the one that `listView` writes. For list `rows` in `shop/Main`, both are
    // `shop/Main.rows`.
    return getNamedRows(node).length ? `Of<${quote(`${inside}.${node.name}`)}, ${list}>` : list;
  };
  /** Type of a list whose rows have names. The rows can be reached like the children of a component. */
  const listView = (node: NodeData, inside: string): string => {
    // A row without its own item uses the list's default item.
    const rows = getNamedRows(node).map((row) => `${quote(row.name!)}: ${getComponentType(row.item ?? node.list!.item)}`);
    return `    ${quote(`${inside}.${node.name}`)}: { ${rows.join('; ')}; ctrl: {}; trans: {} };`;
  };
  const getComponentType = (address: string) => {
    // Drops the five-character prefix. The first part is the package and the rest the component,
    // which may contain slashes: `shop/a/b` is component `a/b` of `shop`. An address that isn't
    // found among the builds becomes a plain `UIComponent`.
    const [name, ...item] = address.slice(5).split('/');
    const data = builds.find((b) => b.name === name)?.components.get(item.join('/'));
    return data ? `Of<${quote(`${name}/${item.join('/')}`)}, ${classByKind[data.kind ?? 'component']}>` : 'UIComponent';
  };
  out.writeFile(join(ROOT, 'src/gen/packages.ts'), `/** The file of each package. */\nexport const packageFiles: Record<string, string> = { ${builds.map((b) => `${b.name}: '${b.file}'`).join(', ')} };\n`);
  for (const b of builds) {
    // Sorting keeps the output independent of the order in which components were added.
    const views = [...b.components].sort(([x], [y]) => (x < y ? -1 : 1)).flatMap(([name, data]) => {
      const address = `${b.name}/${name}`;
      // Must select the same lists for which `kindOf` refers to a separate view, or that reference
      // would have no entry.
      const lists = data.children.filter((c) => c.name && c.list?.item && getNamedRows(c).length);
      return [`    ${quote(address)}: ${createViewType(data, (node) => kindOf(node, address))};`, ...lists.map((node) => listView(node, address))];
    });
    // The set is needed because `UIComponent` occurs in both tables, and importing a name twice is
    // an error.
    const used = [...new Set([...Object.values(classByNodeType), ...Object.values(classByKind)])].sort().join(', ');
    out.writeFile(join(ROOT, `src/gen/ui/${b.file}.d.ts`), `import type { Controller, Transition, ${used} } from '@/platform/ui/index.ts';
import type { Of } from '@/platform/ui/files/views.ts';

declare module '@/platform/ui/files/views.ts' {
  interface UiViews {
${views.join('\n')}
  }
}
`);
  }
}

/**
 * Escapes backslashes and quotes, so that a name can't end the literal early.
 */
const quote = (s: string) => `'${s.replace(/[\\']/g, '\\$&')}'`;

const getNamedRows = (node: NodeData) => (node.list?.rows ?? []).filter((row) => row.name);

function createViewType(data: ComponentData, kindOf: (node: NodeData) => string): string {
  // Children whose names start with `_` get no field. If names repeat, the type of the last child
  // counts.
  const names = new Map(data.children.filter((c) => c.name && !c.name.startsWith('_')).map((c) => [c.name, kindOf(c)]));
  const fields = [...names].map(([name, type]) => `${quote(name)}: ${type}`);
  // Pages `a` and `b` give `Controller<'a' | 'b'>`. Without pages the union is empty, so `string`
  // takes its place.
  const controllers = (data.controllers ?? []).map((c) => `${quote(c.name)}: Controller<${c.pages.map(quote).join(' | ') || 'string'}>`);
  const transitions = Object.keys(data.transitions ?? {}).map((t) => `${quote(t)}: Transition`);
  return `{ ${[...fields, `ctrl: { ${controllers.join('; ')} }`, `trans: { ${transitions.join('; ')} }`].join('; ')} }`;
}
