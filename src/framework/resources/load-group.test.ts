/*
 * Checks how load groups bring in files, packs, tables and UI packages, and how the resource
 * manager frees them again. Each test puts file contents into the loader's preloaded files, starts
 * a group and looks at the loader, the group's result or the package registry. The loader, the
 * resource manager and the edition flag are shared by all tests, so the state is reset before each
 * one. Several tests stop a group or start a second one on purpose while files are still on their
 * way.
 */
import { createCanvas } from '@napi-rs/canvas';
import { zipSync } from 'fflate';
import { beforeEach, expect, test, vi } from 'vitest';
import { Handler } from '@/platform/handler.ts';
import { loader } from '@/platform/load/loader.ts';
import type { Picture } from '@/platform/stage/texture.ts';
import { UIPackage } from '@/platform/ui/index.ts';
import { CopyrightMgr } from '../host/copyright.ts';
import { LoadGruopInfo } from './load-group.ts';
import { LoadType, PackType } from './res-info.ts';
import { ResMgr } from './res-mgr.ts';
import { freeSceneResources } from '../scenes/scene.ts';

/**
 * The one shared manager, the same that the load groups use.
 */
const res = ResMgr.getInstance();
/**
 * A real picture, so that it can be decoded.
 */
const png = createCanvas(2, 2).toBuffer('image/png');
const bytes = (text: string) => new TextEncoder().encode(text);

// Empties the manager and points the loader at a folder that doesn't exist, so a file that no test
// has preloaded fails to load. The 3D parser hands its document back unchanged, which lets plain
// objects stand for scenes and effects.
beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  res.destroyAll();
  res.pop(true);
  loader.basePath = '/nowhere/';
  loader.parser3d = async (_url, document) => document;
});

/** Starts the group and resolves to its result. */
function run(group: LoadGruopInfo): Promise<boolean> {
  // The handler is set before the start, because a group that has nothing left to load completes
  // inside start().
  return new Promise((answer) => group.onCompletion(Handler.create(null, answer)).start());
}

// Four different files are wanted, as the second "res/a.json" doesn't count. The expected
// fractions are exact in binary, so plain equality works.
test('a load group loads packs before single files, and its progress only rises and stays below 1', async () => {
  const steps: number[] = [];
  loader.preloadedFiles.set('res/a.json', { a: 1 }).set('res/b.png', png).set('scene/x.ls', {});
  loader.preloadedFiles.set('res/plf/p.zip', zipSync({ 'res/packed.json': bytes('{"p":1}') }));
  const group = new LoadGruopInfo().add('res/a.json', LoadType.JSON).add('res/a.json', LoadType.JSON).add('res/b.png', LoadType.IMAGE);
  group.add('res/plf/p.zip', PackType.PLFZIP).add3d('scene/x.ls', 'scene').onItemCompletion(Handler.create(null, (f: number) => steps.push(f), [], false));
  expect(await run(group)).toBe(true);
  expect(steps).toEqual([0.25, 0.375, 0.5, 0.75]);
  // This file was never preloaded by itself; it can only come from the pack that the first group
  // read.
  expect(await run(new LoadGruopInfo().add('res/packed.json', LoadType.JSON))).toBe(true);
  expect(loader.get('res/packed.json')).toEqual({ p: 1 });
});

// Two of the gym tables are missing at first, so the archive is chosen, while "mail" is in no list
// of `tableArchives` and is read alone.
test('missing tables of one archive are loaded as that archive, a single missing table as its own file', async () => {
  const table = (name: string) => `res/config_data/${name}.json`, archive = 'res/plf/tables_gym.zip';
  loader.preloadedFiles.set(archive, zipSync({ [table('gymConfig')]: bytes('{"c":1}'), [table('gymUpdate')]: bytes('{"u":1}') })).set(table('mail'), {});
  const group = new LoadGruopInfo().addTables('gymConfig', 'gymUpdate', 'mail');
  // The choice is made while tables are added, before anything is started.
  expect(group.addedUrls.has(archive)).toBe(true);
  expect(await run(group)).toBe(true);
  expect(loader.get(table('gymUpdate'))).toEqual({ u: 1 });
  // gymConfig is loaded by now, so gymOccupyReward is the only missing table, and one table isn't
  // worth the archive.
  expect(new LoadGruopInfo().addTables('gymConfig', 'gymOccupyReward').addedUrls.has(archive)).toBe(false);
});

// Nothing is awaited here, so the handler must have run by the time start() returns.
test('a load group whose files are all loaded completes before start() returns', () => {
  const ended = vi.fn();
  loader.set('res/there.json', {});
  new LoadGruopInfo().add('res/there.json', LoadType.JSON).onCompletion(Handler.create(null, ended)).start();
  expect(ended).toHaveBeenCalledWith(true);
});

// Each row gives the type, the content of the first try (null for none) and that of the second. In
// the last row the archive itself can be opened, but the JSON inside is cut short.
test.each([
  ['a missing file', LoadType.TEXT, null, bytes('here')],
  ['a broken archive', PackType.PLFZIP, bytes('no archive'), zipSync({ 'x.json': bytes('{}') })],
  ['a texture pack with a broken description', PackType.TEXTUREZIP, zipSync({ 'x.json': bytes('{"all') }), zipSync({ 'x.json': bytes('{}') })],
])('%s makes the load group fail, and starting the group again loads the file', async (_, type, first, later) => {
  // The same group object is started twice, so a failed file must not be remembered as loaded or
  // as still loading.
  const group = new LoadGruopInfo().add('res/late.zip', type);
  if (first) loader.preloadedFiles.set('res/late.zip', first);
  expect(await run(group)).toBe(false);
  loader.preloadedFiles.set('res/late.zip', later);
  expect(await run(group)).toBe(true);
});

// The package file is valid, and only "res/gone.png" makes the first group fail. The second group
// must make the package usable even though its file has been read before.
test('a UI package whose load group failed because of another file is usable after the next group', async () => {
  loader.preloadedFiles.set('res/uipk/left.txt', bytes('{"name":"剩","components":{},"pictures":{},"atlases":0}'));
  const group = () => new LoadGruopInfo().add('res/uipk/left.txt', LoadType.BUFFER, false, true, '剩', true);
  expect(await run(group().add('res/gone.png', LoadType.IMAGE))).toBe(false);
  const next = group();
  expect(await run(next)).toBe(true);
  next.startAddUipkPackagesAfterDone();
  expect(UIPackage.get('剩')).not.toBeNull();
});

// Both rounds use the same file and package name, but a different component. If the old package
// stayed registered, the second round would not find "new".
test('after a return to the login, a new version of a UI package replaces the old one', async () => {
  for (const item of ['old', 'new']) {
    res.destroyAll();
    loader.preloadedFiles.set('res/uipk/fresh.txt', bytes(`{"name":"鲜","components":{"${item}":{}},"pictures":{},"atlases":0}`));
    await run(new LoadGruopInfo().add('res/uipk/fresh.txt', LoadType.BUFFER, false, true, '鲜', true));
    expect(UIPackage.itemExists(`ui://鲜/${item}`)).toBe(true);
  }
});

// The picture is fine and only the description is damaged. If the loader kept that file, a later
// group would take it as loaded and not read it again.
test("a package that stays damaged doesn't count as loaded", async () => {
  loader.preloadedFiles.set('res/uipk/odd.txt', bytes('no package')).set('res/uipk/odd_atlas0.png', png);
  expect(await run(new LoadGruopInfo().addPackage('odd', '怪'))).toBe(false);
  expect(loader.has('res/uipk/odd.txt')).toBe(false);
});

// None of the three files exists. A missing scene still fails the group when it lies in a folder
// called "skill", and so does a sprite outside the effect folder.
test.each([
  ['scene/effect/skill1.lh', true],
  ['scene/skill/cave.ls', false],
  ['scene/house.lh', false],
])('only effects may be missing: without %s the load group ends with %s', async (url, ok) => {
  expect(await run(new LoadGruopInfo().add3d(url, url.endsWith('.ls') ? 'scene' : 'sprite'))).toBe(ok);
});

// No await stands between the two starts, so the group is still running when "res/b.json" is
// added. The handler is created with false, like the progress handler that runs four times in the
// first test, so a second completion would be counted.
test('starting a running load group again includes the files added since, and it completes once', async () => {
  const ended = vi.fn();
  loader.preloadedFiles.set('res/a.json', {}).set('res/b.json', {});
  const group = new LoadGruopInfo().add('res/a.json', LoadType.JSON).onCompletion(Handler.create(null, ended, [], false));
  group.start();
  group.add('res/b.json', LoadType.JSON).start();
  await vi.waitFor(() => expect(ended).toHaveBeenCalledTimes(1));
  // The file must be there as soon as the group has completed, which shows that the completion
  // waited for it.
  expect(loader.has('res/b.json')).toBe(true);
});

// Stopping doesn't cancel the files on their way. They still have to be recorded when they arrive,
// or leaving the scene would not find them and they would stay in memory.
test('a stopped load group never completes, and files that arrive late for it are freed with the scene', async () => {
  const ended = vi.fn(), pictures = ['res/a.png', 'res/uipk/late_atlas0.png'];
  loader.preloadedFiles.set('res/uipk/late.txt', bytes('{}'));
  for (const url of pictures) loader.preloadedFiles.set(url, png);
  const group = new LoadGruopInfo().add('res/a.png', LoadType.IMAGE).addPackage('late', '').onCompletion(Handler.create(null, ended));
  group.start();
  group.stop();
  // Waits for both pictures to arrive; before that, the check that the handler wasn't called would
  // prove nothing.
  await vi.waitFor(() => expect(pictures.every((url) => res.getRecord(url))).toBe(true));
  expect(ended).not.toHaveBeenCalled();
  freeSceneResources();
  expect(pictures.filter((url) => loader.has(url))).toEqual([]);
});

// The group is cleared from inside the parser, which places the stop exactly between reading the
// effect and finishing it.
test('an effect still being built when its load group is stopped is freed with the scene', async () => {
  const group = new LoadGruopInfo().add3d('scene/a.lh', 'sprite', true);
  loader.preloadedFiles.set('scene/a.lh', {});
  loader.parser3d = async (_url, document) => {
    group.clearRes(true);
    return document;
  };
  group.start();
  await vi.waitFor(() => expect(loader.has('scene/a.lh')).toBe(true));
  // The call that frees is repeated until the effect is gone, so the test asks that it can be
  // freed in the end, not at the first try.
  await vi.waitFor(() => {
    freeSceneResources();
    expect(loader.has('scene/a.lh')).toBe(false);
  });
});

test('a scene pack provides its files, and leaving the scene frees its own textures but not shared ones', async () => {
  // Writes one entry of the binary pack: path length in two bytes, path, text length in four
  // bytes, text, with the low byte first. "scene/a.txt" with "first" starts with 11, 0 and has 5,
  // 0, 0, 0 before the text. This holds for ASCII texts shorter than 256.
  const file = (path: string, text: string) => [path.length, 0, ...bytes(path), text.length, 0, 0, 0, ...bytes(text)];
  const files = Uint8Array.from([3, 0, 0, 0, ...file('scene/a.txt', 'first'), ...file('scene/b.txt', 'second')]);
  // tree.png comes from the shared pack and rock.png from the scene's own. Both become reachable
  // under the output path, as "scene/pictures/tree.png" and "scene/pictures/rock.png".
  const manifest = { comm_textures: ['tree.png'], all_textures: ['rock.png'], mesh_output_path: 'scene/pictures/' };
  loader.preloadedFiles.set('res/plf/comm.texture.zip', zipSync({ 'tree.png': png }));
  loader.preloadedFiles.set('res/plf/s.texture.zip', zipSync({ 'm.json': bytes(JSON.stringify(manifest)), '/rock.png': png }));
  loader.preloadedFiles.set('res/plf/s.plfb.zip', zipSync({ 'a.json': bytes('{"json":{"scene/c.json":{"c":1}}}'), 'b.zip': files }));
  const group = new LoadGruopInfo().add('res/plf/comm.texture.zip', PackType.TEXTUREZIP, true);
  expect(await run(group.add('res/plf/s.texture.zip', PackType.TEXTUREZIP).add('res/plf/s.plfb.zip', PackType.PLFBZIP))).toBe(true);
  // The binary file announces three files but holds only two: both are kept.
  expect(await loader.read('scene/b.txt', 'text')).toBe('second');
  // Both pictures are fetched before the scene is left, as their paths may lead nowhere
  // afterwards.
  const tree = loader.get<Picture>('tree.png')!;
  const rock = loader.get<Picture>('scene/pictures/rock.png')!;
  // The scene's path must lead to the very same picture object, not to a second copy.
  expect(loader.get('scene/pictures/tree.png')).toBe(tree);
  res.push();
  res.pop();
  // The shared picture survives and only its path inside the scene goes; the scene's own picture
  // is destroyed, and the files that its pack supplied are dropped.
  expect([tree.destroyed, rock.destroyed, loader.has('scene/pictures/tree.png'), loader.preloadedFiles.has('scene/c.json')]).toEqual([false, true, false, false]);
});

// Both groups start before either is awaited. Storing tree.png exactly once shows that the second
// group waited for the first one's reading.
test('two groups that want a pack at the same time read it once', async () => {
  loader.preloadedFiles.set('res/plf/comm.texture.zip', zipSync({ 'tree.png': png }));
  const setSpy = vi.spyOn(loader, 'set');
  const group = () => new LoadGruopInfo().add('res/plf/comm.texture.zip', PackType.TEXTUREZIP);
  expect(await Promise.all([run(group()), run(group())])).toEqual([true, true]);
  expect(setSpy.mock.calls.filter(([path]) => path === 'tree.png')).toHaveLength(1);
});

// The scene exists only inside the pack. Once the archive has arrived, the next group must still
// unpack it, although the loader already has the archive itself.
test('a pack that arrives after its load group was stopped is read by the next group that needs it', async () => {
  loader.preloadedFiles.set('res/plf/late.plfb.zip', zipSync({ 'a.json': bytes('{"json":{"scene/late.ls":{}}}') }));
  const group = () => new LoadGruopInfo().add('res/plf/late.plfb.zip', PackType.PLFBZIP).add3d('scene/late.ls', 'scene');
  const stopped = group();
  stopped.start();
  stopped.stop();
  await vi.waitFor(() => expect(loader.has('res/plf/late.plfb.zip')).toBe(true));
  expect(await run(group())).toBe(true);
});

// The first release belongs to a count that clearResCount() has ended, so it must not touch the
// two new ones. The count goes from 2 to 1 with one(), stays at 1 when one() is repeated, and
// reaches 0 with two(), which frees the picture.
test("releasing a picture after its scene has ended doesn't free it for the next scene", () => {
  loader.set('pet.png', {});
  const leave = res.addResCount('pet.png');
  res.clearResCount();
  loader.set('pet.png', {});
  const [one, two] = [res.addResCount('pet.png'), res.addResCount('pet.png')];
  leave();
  one();
  one();
  expect(loader.has('pet.png')).toBe(true);
  two();
  expect(loader.has('pet.png')).toBe(false);
});

// The edition matters while the table is added: "pet" turns into the review path there, and adding
// that path directly must not make a second entry. Nothing is started.
test("in the review edition a table is loaded from that edition's folder, once even if added twice", () => {
  const review = CopyrightMgr.getInstance();
  review.isCopyright = true;
  const group = new LoadGruopInfo().addTables('pet').add('res/config_data/copy_right/pet.json', LoadType.JSON);
  // The flag is shared, so it is set back before the check; a failing check would otherwise leave
  // the later code in the review edition.
  review.isCopyright = false;
  expect(group.needLoad.map((r) => r.url)).toEqual(['res/config_data/copy_right/pet.json']);
});
