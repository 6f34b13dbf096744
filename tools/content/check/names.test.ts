import { expect, it } from 'vitest';
import { checkNames, readPackages } from './names.ts';

it('the packages hold every component, child, page and picture that the code asks for', () => {
  expect(checkNames()).toEqual([]);
});

it('a lost child and a lost component are named', () => {
  const packages = structuredClone(readPackages()), { components } = packages.get('过场')!;
  components['弹窗']!.children = components['弹窗']!.children.filter((c) => c.name !== 'tip');
  delete components['等待菊花'];
  expect(checkNames(packages)).toEqual([
    'src/ui/loading/spinner.ts: UI_等待菊花: no component 过场/等待菊花',
    'src/ui/loading/system-dialog.ts: UI_系统弹框: no child tip in 过场/弹窗',
  ]);
});
