/*
 * Follows each path in the guide table through the UI packages and fails if a step leads nowhere.
 * `isReachable` splits a path at its slashes, finds the window with `findComponent` and then goes
 * down child by child. The tables must be loaded first, which `beforeAll` does.
 */
import { join } from 'node:path';
import { beforeAll, expect, test } from 'vitest';
import { GetNewguideTable } from '@/config/index.ts';
import { readTablesFrom } from '@/config/read-tables.ts';
import type { ComponentData, NodeData, PackageData } from '@/platform/ui/files/format.ts';
import { WORLD_FOLDER } from '../step.ts';
import { readPackages } from './names.ts';

/** Components that belong to no window. Key: their name in the guides. */
const SHARED_COMPONENT_NAMES: Record<string, string> = { 公用底部菜单栏: '通用_底部菜单栏', 公用聊天: '通用_聊天系统部件' };

beforeAll(() => readTablesFrom(join(WORLD_FOLDER, 'res/config_data')));

test("every component that the newcomer's guides point at exists", () => {
  const packages = [...readPackages().values()];
  const paths = GetNewguideTable().all().flatMap(({ Ui, Uipass }) => [Ui, ...Uipass]).filter((path) => path);
  // Without this, an empty guide table would pass, since there would be no path to fail.
  expect(paths.length).toBeGreaterThan(20);
  expect([...new Set(paths)].filter((path) => !isReachable(packages, path))).toEqual([]);
});

interface FoundComponent {
  pack: PackageData;
  component: ComponentData;
}
function findComponent(packages: readonly PackageData[], address: string, home?: PackageData): FoundComponent | undefined {
  // An address with a slash names its package; a bare one is sought in `home`, or in all packages
  // if there is no `home`.
  const [name, item] = address.includes('/') ? address.replace('ui://', '').split('/') : [home?.name, address];
  for (const pack of packages) {
    const component = (!name || pack.name === name) && pack.components[item];
    if (component) return { pack, component };
  }
  return undefined;
}
function isReachable(packages: readonly PackageData[], path: string): boolean {
  const [window = '', ...rest] = path.split('/');
  let at = findComponent(packages, SHARED_COMPONENT_NAMES[window] ?? window), node: NodeData | undefined;
  for (const segment of rest) {
    if (!at) return false;
    const [name, key] = segment.split('*');
    // A segment with `*` stands for a row of the list that the segment before it named, so `node`
    // stays and the list's item is opened.
    const item: string | undefined = key === undefined ? undefined : node?.list?.item;
    if (key === undefined) node = at.component.children.find((child) => child.name === name);
    if (!node) return false;
    // A child with neither item nor `src` opens no component, so the next segment is sought beside
    // it.
    const next = item ?? node.src;
    at = next ? findComponent(packages, next, at.pack) : at;
  }
  return !!at;
}
