/*
 * Exercises the figures, pets and effects without a browser, on real files from the built world,
 * and checks both what they draw and what they leave behind. The setup at the start loads the
 * tables, the player sheet and one scene, which the tests then share. Time moves through
 * `runFrame` and `passTime`, so frame numbers can be predicted exactly, while file loads are real
 * and have to be awaited. Since node, timer and view counts are shared by the whole program, a
 * test compares them with a count taken earlier, and each test has to dispose of what it creates.
 */
import { join } from 'node:path';
import { Container } from 'pixi.js';
import { Vector3 } from 'three';
import { beforeAll, expect, test, vi } from 'vitest';
import { readTablesFrom } from '@/config/read-tables.ts';
import * as configTables from '@/config/tables/index.ts';
import { tables } from '@/framework/higher-layers.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { passTime, runFrame } from '@/platform/stage/frame.ts';
import { Handler } from '@/platform/handler.ts';
import { loader, RETRY_MS } from '@/platform/load/loader.ts';
import { getUpdatedPartCount, loadPrefab, loadScene, getNodeCount, type SceneView } from '@/platform/scene3d/index.ts';
import { stage } from '@/platform/stage/stage.ts';
import { getTimerCount } from '@/platform/timer.ts';
import { getTweenCount } from '@/platform/tween.ts';
import { UIComponent } from '@/platform/ui/index.ts';
import { Character2D, Character3D, CharacterAnimationType, CharacterDirection, Effect, EffectInfo, GifPet, NPC3D, Pet3D, QoViTool, setPetGif2Loader } from './index.ts';
import { playerSheet } from './walking/player-look.ts';
import { WindowEffects } from './window-effects.ts';

const WORLD = join(import.meta.dirname, '../../../build/world');
const SCENE = 'scene/MeshScene_viewer/Conventional/viewer.ls';
/**
 * Head, body and feet, in the order in which `init` takes them.
 */
const LOOK = [11001, 12001, 13001] as const;
const ORIGIN = new Vector3();
let scene: SceneView;

beforeAll(async () => {
  stage.initHeadless();
  loader.basePath = `${WORLD}/`;
  readTablesFrom(join(WORLD, 'res/config_data'));
  Object.assign(tables, configTables);
  // Character2D and Character3D are initialised and drawn in one chain without waiting, so their
  // sheet has to be loaded beforehand.
  await loader.load([{ url: playerSheet.picture, type: 'image' }, { url: playerSheet.meta, type: 'json' }]);
  // More prefabs than the loader reads at once, some with the same pictures: they must not wait for each other.
  const skills = ['huo', 'shui', 'mu', 'lei', 'bing', 'tu', 'feng', 'du', 'long', 'yin'].flatMap((n) => [`${n}_cast`, `${n}_hit`]).map(UrlConst.getSkillEffectUrl);
  await loader.create3d(skills);
  // No scene has loaded these prefabs, so none would free them.
  for (const url of skills) loader.drop(url, true);
  // The shadow and the exclamation mark are loaded here because `addShadow` and `showExclaim` are
  // called below without waiting for a file.
  await loader.create3d([SCENE, UrlConst.getPrefabPlayerShadowUrl(), UrlConst.getPrefabPlayerExclaimUrl()]);
  scene = loadScene(SCENE)!.show();
});

/**
 * Resolves with the figure that the handler receives, so that calls can be chained to it. A GifPet
 * runs its handler without arguments, which is why the tests for it write their own promise.
 */
const ready = <T extends Pet3D | NPC3D>(figure: T) => new Promise<T>((done) => figure.startInitAsync(Handler.create(null, done)));
/**
 * Reads `scene`, so it can only be called after the setup. Comparing the whole object shows by
 * name which kind was left over.
 */
const counts = () => ({ nodes: getNodeCount(), live: getUpdatedPartCount(), timers: getTimerCount(), tweens: getTweenCount(), listeners: stage.listenerCount, children: scene.children.length });

test('a thousand disposed figures leave no nodes, timers, tweens or listeners behind', async () => {
  // One pet and one NPC come and go before the first count, so that whatever a first load keeps is
  // contained in both counts.
  await ready(new Pet3D(101005)).then((p) => p.disponse());
  await ready(new NPC3D('803005_m')).then((p) => p.disponse());
  // Lets the timers and tweens of earlier tests end first.
  passTime(1000);
  const first = counts();
  const sheet = loader.get<{ ui(): { listenerCount(event: string): number } }>(playerSheet.picture)!.ui();
  // A Pixi texture listens for `resize` on its source until it is destroyed. The number of
  // listeners therefore shows whether textures cut from the player sheet were left behind.
  const cut = sheet.listenerCount('resize');
  const window = new Container();
  // 50 rounds of 8 players, 2 pets, 2 NPCs and 8 window figures make the thousand.
  for (let round = 0; round < 50; round++) {
    const figures = [
      ...Array.from({ length: 8 }, () => new Character3D().init(...LOOK)),
      ...(await Promise.all(Array.from({ length: 4 }, async (_, i) => (i % 2 ? ready(new NPC3D('803005_m')) : (await ready(new Pet3D(101005))).startAutoBumpAnimation())))),
    ];
    for (const f of figures) f.addToScene(scene, scene.camera(), ORIGIN).addShadow().setDirection(CharacterDirection.Left).startAutoAnimationPlay().showExclaim();
    const inWindow = Array.from({ length: 8 }, () => new Character2D().init(...LOOK).addToUI({ display: window }, { x: 0, y: 0 }).startAutoAnimationPlay());
    runFrame(200);
    for (const f of [...figures, ...inWindow]) f.disponse();
  }
  runFrame(16);
  expect(counts()).toEqual(first);
  expect([sheet.listenerCount('resize'), window.children.length]).toEqual([cut, 0]);
});

test("a figure's four walking frames repeat with the game timer, and faster when it runs", () => {
  const drawn: number[] = [];
  const figure = new Character3D().init(...LOOK).addToScene(scene, scene.camera(), ORIGIN).startAutoAnimationPlay();
  const draw = figure.setSpriteIndex.bind(figure);
  // Replaces the method on this one figure. The comma expression notes the index and still returns
  // the result of the real method, so chained calls keep working.
  figure.setSpriteIndex = (i) => (drawn.push(i), draw(i));
  const after = (act: () => void) => {
    drawn.length = 0;
    act();
    // Returns a copy, because the next call empties the same array.
    return [...drawn];
  };
  // Each direction has a block of four indexes. 11 is the last step of the block that starts at 8;
  // turning right keeps that step and at once draws 7, the last of the block that starts at 4. The
  // next step then wraps round to 4.
  expect(after(() => runFrame(500))).toEqual([9, 10, 11]);
  expect(after(() => figure.setDirection(CharacterDirection.Right))).toEqual([7]);
  expect(after(() => runFrame(170))).toEqual([4]);
  // Stopping draws one frame and then nothing for 500 ms. The `&&` only joins two calls in one
  // expression and relies on the first returning the figure.
  expect(after(() => figure.setStop() && runFrame(500))).toEqual([4]);
  expect(after(() => figure.setPlay().setAnimationType(CharacterAnimationType.run) && runFrame(500))).toEqual([4, 5, 6, 7, 4, 5]);
  const log = vi.spyOn(console, 'log').mockReturnValue();
  figure.setSpriteIndex(16).setSpriteIndex(-1);
  expect(log).toHaveBeenCalledTimes(2);
  log.mockRestore();
  figure.disponse();
});

test('an exclamation mark that replaces another stays its full time', () => {
  const figure = new Character3D().init(...LOOK).addToScene(scene, scene.camera(), ORIGIN).showExclaim(1);
  passTime(700);
  figure.showExclaim(1);
  passTime(700);
  // 1400 ms have passed. The first mark's second ended at 1000 ms, and its timer mustn't remove
  // the second mark, which stays until 1700 ms.
  expect(figure.exclaim).not.toBeNull();
  passTime(400);
  expect(figure.exclaim).toBeNull();
  figure.disponse();
});

test('a figure disposed of while it loads never calls back and leaves no nodes behind', async () => {
  const before = getNodeCount();
  const told = vi.fn();
  const late = [new Pet3D(101010), new NPC3D('803009_m'), new GifPet('101010'), new GifPet('101010_b')];
  for (const f of late) f.startInitAsync(Handler.create(null, told));
  for (const f of late) f.disponse();
  // Loading another pet gives the four abandoned loads time to finish. Without this wait the check
  // would run before a late callback could happen.
  await ready(new Pet3D(101014)).then((p) => p.disponse());
  expect([told.mock.calls.length, getNodeCount()]).toEqual([0, before]);
});

test('a shiny pet uses its own picture with the animation frames of its species', async () => {
  const pet = await ready(new Pet3D(107005));
  expect([pet.configId, pet.sourceImg?.url]).toEqual([101005, 'res/sprites/pet/107005_m.png']);
  pet.disponse();
});

test("a player wearing clothes that this version doesn't know is still drawn completely", () => {
  const stranger = new Character2D().init(99999, LOOK[1], 0), known = new Character2D().init(...LOOK);
  // Only the numbers of frames are compared, since substitute clothes needn't be the same as the
  // known ones.
  const sizes = ({ walkAnimationTexture: { head, body, feet } }: Character2D) => [head, body, feet].map((frames) => frames.length);
  expect(sizes(stranger)).toEqual(sizes(known));
  for (const figure of [stranger, known]) figure.disponse();
});

test("in the review edition players look like the map's non-player characters", async () => {
  const review = vi.spyOn(CopyrightMgr.getInstance(), 'isCopyright', 'get').mockReturnValue(true);
  const sheets = ['803004_m', '803018_m'].flatMap((n) => [{ url: UrlConst.getNPCSpriteTextureUrl(n), type: 'image' as const }, { url: UrlConst.getNPCSpriteMetaUrl(n), type: 'json' as const }]);
  await loader.load(sheets);
  const figure = new Character2D().init(...LOOK);
  // The end of the address tells which of the two loaded sheets was taken. There is no separate
  // head, as the figure is drawn from an NPC sheet.
  expect([figure.isCopyright, figure.sourceImg!.url.slice(-8), figure.headSprite]).toEqual([true, '04_m.png', null]);
  review.mockRestore();
  figure.disponse();
  // The edition is looked up anew in `init`, and a disposed figure can be initialised again.
  expect(figure.init(...LOOK).headSprite).not.toBeNull();
  figure.disponse();
});

test('a pet animation plays 45 frames a second, and time left over counts for the next frame', async () => {
  const pet = new GifPet('101005');
  await new Promise<void>((done) => pet.startInitAsync(Handler.create(null, done)));
  pet.startAutoAnimationPlay();
  runFrame(100);
  // 0.1 s at 45 frames a second is 4.5 frames: four are played and half a frame stays over. The
  // next 12 ms are 0.54 of a frame, too little alone, but together they make 1.04.
  expect(pet.currentFrame).toBe(4);
  runFrame(12);
  expect(pet.currentFrame).toBe(5);
  pet.disponse();
  // A second disposal has to be harmless: the first emptied the list of cleanup functions, so no
  // file use is given back twice.
  pet.disponse();
});

test('a pet whose sprite sheet was freed by a scene change no longer draws from it', async () => {
  const pet = new GifPet('101014');
  await new Promise<void>((done) => pet.startInitAsync(Handler.create(null, done)));
  // The source is kept now, because the sprite changes to the empty texture as soon as the sheet
  // is destroyed.
  const { source } = pet.setSpriteIndex(0).face2D!.texture;
  ResMgr.getInstance().pops([pet.sourceImg!.url], true);
  expect([source.destroyed, pet.setSpriteIndex(1).face2D!.texture.source.destroyed]).toEqual([true, false]);
  pet.disponse();
});

test('a component shows one pet at a time, and a pet that is shown again goes on; both end with the component', async () => {
  const place = new UIComponent(), first = setPetGif2Loader(place, 101005);
  await vi.waitFor(() => expect(first.isInit).toBe(true));
  expect(setPetGif2Loader(place, 101005)).toBe(first);
  const next = setPetGif2Loader(place, 101010);
  expect([first.isAlive, next.isAlive]).toEqual([false, true]);
  place.dispose();
  // `next` may still be loading when the component ends. Its `show` then finds the component
  // disposed and ends the pet, hence the wait.
  await vi.waitFor(() => expect(next.isAlive).toBe(false));
});

test('a pet whose file is missing is only asked for again after a while, though its window is drawn again with each message', async () => {
  const place = new UIComponent(), show = () => setPetGif2Loader(place, 999_999), log = vi.spyOn(console, 'error').mockReturnValue(), first = show();
  await vi.waitFor(() => expect(log).toHaveBeenCalled());
  const second = show();
  // The failed load set `retryAt`, so the pet counted as alive and was returned again. Once that
  // time is reached, `placeFigure` creates a new one.
  passTime(RETRY_MS);
  expect([second === first, show() === first]).toEqual([true, false]);
  place.dispose();
  log.mockRestore();
});

test('an effect with a missing prefab plays its other prefabs, and can be played again elsewhere', async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'warn').mockReturnValue();
  const effect = new Effect();
  const info = new EffectInfo().setScene(scene).addUrl(UrlConst.getPrefabEffect('buzhuo_star'), 1).addUrl(UrlConst.getPrefabEffect('nothing'), 1);
  await new Promise((done) => effect.init(info, Handler.create(null, done)));
  effect.playAt(new Vector3(1, 0, 0)).playAt(new Vector3(2, 0, 3));
  // The missing prefab has no entry in the group, and the second `playAt` moved the same effect
  // instead of adding one.
  expect(effect.effectGroup!.map((e) => [e.root.position.toArray(), e.root.children[0]!.particles!.isPlaying])).toEqual([[[2, 0, 3], true]]);
  const { particles } = effect.effectGroup![0]!.root.children[0]!;
  const bounds = particles!.emitter.size as [number, number];
  effect.setSize(3);
  expect(particles!.size).toEqual(bounds.map((b) => 2 * b));
  effect.destroy();
  vi.restoreAllMocks();
});

test('a 3D prefab attached to a component stands at its pivot and is destroyed with it', async () => {
  const url = UrlConst.getPrefabEffectUIEffect('UI_CY_donghua');
  await loader.create3d([url]);
  const [parent, component] = [new UIComponent(), new UIComponent()];
  // Without a parent `add3dToCom` would return an empty scene.
  parent.addChild(component).setSize(200, 100);
  const before = [getNodeCount(), stage.views.length];
  const small = QoViTool.add3dToCom(component, url, null, null, 'eff');
  // The pivot is the top left corner and a pixel is 0.1 units: (0 - 0.5) * 200 * 0.1 = -10 and
  // (0.5 - 0) * 100 * 0.1 = 5.
  expect(small.child('eff')!.position.toArray()).toEqual([-10, 5, 0]);
  // The given name goes to the prefab's root only; a child that is itself called "eff" keeps its
  // name.
  expect(small.find('eff/eff')).not.toBeNull();
  component.dispose();
  expect([getNodeCount(), stage.views.length]).toEqual(before);
  expect(loadPrefab('never loaded')).toBeNull();
});

test('an effect cleared while it is still loading never appears', async () => {
  const component = new UIComponent(), effects = new WindowEffects(component), views = stage.views.length;
  new UIComponent().addChild(component);
  const loading = effects.play('UI_win');
  effects.clear();
  await loading;
  expect(stage.views.length).toBe(views);
  // Clearing ends only the effect that was loading; the component can play the same one
  // afterwards.
  await effects.play('UI_win');
  expect(stage.views.length).toBe(views + 1);
  component.dispose();
});

test('paragraph marks become line breaks, real line feeds stay', () => {
  // After 乙 stand two characters, a backslash and an n, which become a break; after 丙 stands a
  // real line feed, which is kept.
  expect(QoViTool.html2str('<p>甲<p/>乙\\n丙\n丁')).toBe('甲<br>乙<br>丙\n丁');
});
