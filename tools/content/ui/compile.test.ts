/*
 * Tests the compiler of component sources from XML text to finished nodes. `compile` builds a new
 * world for each source, so neither problems nor generated names carry over from one case to the
 * next. The cases cover layout, the pins that hold nodes to edges and siblings, the parts that a
 * window adds by itself, and the messages for wrong sources.
 */
import { describe, expect, it } from 'vitest';
import { PackageBuild, World } from './package.ts';
import { parseXml } from './xml.ts';

/** Compiles one component of a small package. Returns it together with the problems and with `child`, which finds a child by name. */
function compile(source: string) {
  const world = new World();
  const build = new PackageBuild(world, '通用', 'comm', false);
  world.packages.set('通用', build);
  world.externalPackages.add('道具装备');
  build.sources.set('x', { file: 'x.xml', el: parseXml(source) });
  // A wrong source doesn't throw here: the error cases below find its message in `world.problems`.
  // `data` may then be missing, hence the `?.` in `child`.
  const data = build.component('x');
  const child = (name: string) => data?.children.find((c) => c.name === name);
  return { world, build, data, child, problems: world.problems.map((p) => `${p.file}: ${p.reason}`) };
}
/**
 * Passes undefined through, so a child that is missing fails the comparison under its name instead
 * of throwing.
 */
const boxOf = (node: { xy: [number, number]; size: [number, number] } | undefined) => node && [...node.xy, ...node.size];

describe('a component source', () => {
  // Places are x, y, width, height. In the first case b starts at 10 + 40 + 5 = 55 and is centred
  // at (200 - 80) / 2 = 60. In the second, b gets 300 - 40 - 60 = 200. In the fourth, a lies at
  // 200 - 5 - 30 = 165 and 200 - 6 - 30 = 164.
  it.each([
    ['places children one below the other', '<component size="200x300" pad="10" gap="5"><rect name="a" h="40"/><rect name="b" h="50" w="80"/></component>', { a: [10, 10, 180, 40], b: [60, 55, 80, 50] }],
    ['gives the free space to the child that grows', '<component size="200x300"><rect name="a" h="40"/><rect name="b" grow="true"/><rect name="c" h="60"/></component>', { a: [0, 0, 200, 40], b: [0, 40, 200, 200], c: [0, 240, 200, 60] }],
    ['places the children of a row side by side', '<component size="300x100"><row fill="0" gap="10"><rect name="a" w="50" h="20"/><rect name="b" grow="true" h="30"/></row></component>', { a: [0, 40, 50, 20], b: [60, 35, 240, 30] }],
    ['keeps children with a position out of the flow', '<component size="200x200"><rect name="a" right="5" bottom="6" w="30" h="30"/><rect name="b" h="20"/></component>', { a: [165, 164, 30, 30], b: [0, 0, 200, 20] }],
    ['puts children that are never visible together in one place', '<component size="200x200" controllers="s:a,b"><rect name="a" h="40" show="s:a"/><rect name="b" h="40" show="s:b"/><rect name="c" h="20"/></component>', { a: [0, 0, 200, 40], b: [0, 0, 200, 40], c: [0, 40, 200, 20] }],
  ])('%s', (_, source, places) => {
    const { child, problems } = compile(source);
    expect(problems).toEqual([]);
    for (const [name, place] of Object.entries(places)) expect(boxOf(child(name)), name).toEqual(place);
  });

  it('pins children that follow a growing sibling to the bottom edge', () => {
    const { child } = compile('<component size="200x300"><rect name="a" h="40"/><rect name="b" grow="true"/><rect name="c" h="60"/></component>');
    // Only b takes up extra height. What stands after it keeps its distance from the bottom edge,
    // and what stands before it stays at the top.
    expect(['a', 'b', 'c'].map((n) => child(n)!.pins?.map((p) => p.side))).toEqual([['width'], ['width', 'height'], ['width', 'bottom']]);
  });

  it('moves or shrinks everything placed below an element when that element grows', () => {
    const { child } = compile('<component size="200x300"><rect name="notch" h="10"/><group fill="0" below="notch"><rect name="a" top="0" h="40"/><rect name="b" top="50" h="9"/><rect name="c" top="60" bottom="20"/><rect name="d" bottom="0" h="9"/></group></component>');
    // c is held at top and bottom, so it gets what remains. d hangs on the bottom edge alone and
    // has no pin to the notch.
    expect(['a', 'b', 'c', 'd'].map((n) => child(n)!.pins!.find((p) => p.to === 'notch')?.side)).toEqual(['height', 'below', 'rest', undefined]);
  });

  it('turns a short window source into a window with frame, list rows, buttons and currencies', () => {
    const { child, data, build, problems } = compile(`<window title="奖励" size="560x600" cost="2,1" controllers="state:go,done">
      <list name="list"><row-item><text name="title" grow="true"/><button name="btn" size="s">领取</button></row-item></list>
      <button name="ok" show="state:go">确定</button><text name="over" show="state:done">已结束</text></window>`);
    expect(problems).toEqual([]);
    // The source names neither the frame nor LABEL_COST; the window adds them, one before and one
    // after the written children.
    expect(data!.children.map((c) => c.name)).toEqual(['frame', 'list', '_1', 'ok', 'over', 'LABEL_COST']);
    expect(child('frame')).toMatchObject({ src: 'ui://通用/frame', title: '奖励' });
    expect(child('LABEL_COST')!.list!.rows!.map((r) => r.name)).toEqual(['2', '1']);
    // The row written inside the list is a component of its own, named after the component and the
    // list.
    expect(build.component('x.list')!.children.map((c) => c.name)).toEqual(['', 'title', 'btn']);
  });

  it.each([
    ['an unknown page', '<component controllers="s:a,b"><text show="s:c">x</text></component>', 'x.xml:1: show="s:c": no page c; there are a, b'],
    ['a tap that selects an unknown page', '<component controllers="s:a,b"><button selects="s:c">x</button></component>', 'x.xml:1: selects="s:c": no page c; there are a, b'],
    ['a misspelt attribute', '<component><text colour="red">x</text></component>', 'x.xml:1: <text> has no attribute colour'],
    ['an unknown element', '<component>\n<buton/></component>', 'x.xml:2: no element <buton>'],
    ['a missing picture', '<component><img src="nowhere"/></component>', 'x.xml:1: no component or picture nowhere, here or in 通用'],
    ['a text longer than its box', '<component size="100x40"><text w="60" h="30" fit="none">这是一段太长的文字</text></component>', 'x.xml:1: text "这是一段太长的文字" needs 60x128 pixels, but its box is 60x30'],
  ])('reports %s with its line', (_, source, problem) => {
    // Compares the whole list, so a fault must not cause further messages. The text case needs
    // fit="none", because a text with `h` shrinks by default.
    expect(compile(source).problems).toEqual([problem]);
  });
});
