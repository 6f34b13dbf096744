/*
 * Checks when picture memory is kept, freed and requested again, first for the atlas of a package
 * and then for single files shown by loaders. The tests share the global `loader`, so pictures and
 * spies that one leaves behind are visible to the next. Loads are asynchronous: a test changes
 * something, waits with `later` or for a promise, and then compares what is shown with what
 * `loader` still holds.
 */
import { createCanvas } from '@napi-rs/canvas';
import { Texture } from 'pixi.js';
import { beforeAll, describe, expect, it, vi } from 'vitest';
import { loader, RETRY_MS } from '../../load/loader.ts';
import { stage } from '../../stage/stage.ts';
import { type ImageLike, Picture } from '../../stage/texture.ts';
import { child, addTestPackage } from '../fixture.ts';
import { type UIComponent, UILoader, UIPackage, uiRoot } from '../index.ts';
import type { BoxSprite } from '../nodes.ts';

beforeAll(() => stage.initHeadless());

const picture = (url: string) => new Picture(url, createCanvas(8, 8) as unknown as ImageLike);
const later = () => new Promise((next) => setTimeout(next, 5));

describe("a package's pictures", () => {
  it('are unloaded once no component shows them, and loaded again for the next one that needs them', async () => {
    const pkg = addTestPackage({ box: { size: [9, 9], children: [child('image', 'a', { src: 'red' })] } });
    const atlas = `${pkg}_atlas0.png`;
    const open = () => uiRoot.addChild(UIPackage.createObject(pkg, 'box') as UIComponent);
    // Compares sources, because a sprite without its atlas still has a texture, one that uses the
    // shared empty source.
    const shows = (box: UIComponent) => (box.getChild('a')!.display as BoxSprite).texture.source !== Texture.EMPTY.source;
    const p = UIPackage.get(pkg)!;
    // PixiJS textures listen for `resize` on their source. The count from before shows whether
    // textures that fall back to the shared empty source leave listeners on it.
    const emptyTextures = () => Texture.EMPTY.source.listenerCount('resize'), before = emptyTextures();
    const first = open();
    p.unloadAssets();
    expect([shows(first), loader.has(atlas)]).toEqual([true, true]);
    first.dispose();
    await later();
    expect([p.assetsLoaded, loader.has(atlas)]).toEqual([false, false]);

    // The atlas is served from memory. The second box still starts without a picture, since even
    // this load ends later.
    loader.preloadedFiles.set(atlas, createCanvas(64, 64).toBuffer('image/png'));
    const second = open();
    expect(shows(second)).toBe(false);
    await p.loadAssets();
    expect(shows(second)).toBe(true);
    // Something other than the package destroys the atlas.
    loader.drop(atlas, true);
    expect([shows(second), emptyTextures()]).toEqual([false, before]);
    await later();
    await p.loadAssets();
    expect(shows(second)).toBe(true);
  });

  it('cause no exception if the package file is missing or broken', () => {
    loader.set('broken.txt', '{"name": 3');
    expect(() => UIPackage.add('nowhere')).not.toThrow();
    expect(UIPackage.add('broken')).toBeNull();
  });
});

describe('a loader', () => {
  it('shows only the picture requested last; one that arrives after its disposal causes no error', async () => {
    // Holds a function for each address that finishes its load, so that the test decides the order
    // in which pictures arrive.
    const answers: Record<string, () => void> = {};
    vi.spyOn(loader, 'load').mockImplementation((items) => new Promise((done) => {
      const { url } = items[0]!;
      answers[url] = () => {
        loader.set(url, picture(url));
        done(true);
      };
    }));
    const l = new UILoader();
    const loaded = vi.fn();
    l.on('loaded', null, loaded);
    const shown = () => (l.display.children[0] as BoxSprite | undefined)?.texture.source.label;
    l.url = 'a.png';
    l.url = 'b.png';
    // The answer for `a.png` comes when `b.png` is already wanted. It must neither be shown nor
    // fire `loaded`, hence the count of 1 further down.
    answers['a.png']!();
    await later();
    expect(shown()).toBeUndefined();
    answers['b.png']!();
    await later();
    expect([shown(), loaded.mock.calls.length]).toEqual(['b.png', 1]);
    l.url = '';
    expect(shown()).toBeUndefined();
    l.url = 'c.png';
    l.dispose();
    answers['c.png']!();
    await later();
    vi.restoreAllMocks();
  });

  it('asks for a missing file again only after a while, though windows set its address with each message', async () => {
    const load = vi.spyOn(loader, 'load').mockResolvedValue(false), clock = vi.spyOn(performance, 'now'), l = new UILoader();
    // Returns the total of calls so far, not those of one step: 1 at 0 ms, still 1 at 1000 ms, and
    // 2 once `RETRY_MS` has passed.
    const countLoads = async (ms: number) => {
      clock.mockReturnValue(ms);
      l.url = 'gone.png';
      await later();
      return load.mock.calls.length;
    };
    expect([await countLoads(0), await countLoads(1000), await countLoads(RETRY_MS)]).toEqual([1, 1, 2]);
    vi.restoreAllMocks();
  });

  it('frees a large picture once no other loader shows it, and keeps icons in memory', async () => {
    const show = (url: string, side: number) => {
      // Reuses a picture that is already held, so that both loaders of `large.png` share one.
      loader.set(url, loader.get(url) ?? new Picture(url, createCanvas(side, side) as unknown as ImageLike));
      return Object.assign(new UILoader(), { url });
    };
    const [icon, one, other] = [show('icon.png', 96), show('large.png', 640), show('large.png', 640)];
    const held = () => ['icon.png', 'large.png'].map((url) => loader.has(url));
    icon.dispose();
    one.dispose();
    expect(held()).toEqual([true, true]);
    other.dispose();
    expect(held()).toEqual([true, false]);
    const both = show('large.png', 640);
    both.url = 'icon.png';
    both.dispose();
    expect(held()).toEqual([true, false]);
    // The loader is disposed before its picture arrives.
    loader.preloadedFiles.set('late.png', createCanvas(640, 640).toBuffer('image/png'));
    Object.assign(new UILoader(), { url: 'late.png' }).dispose();
    expect(loader.isBusy).toBe(true);
    // `has` alone would prove nothing, since it is also false before the picture arrives. Only
    // together with `isBusy` does it show that the load has ended and the picture was not kept.
    await vi.waitFor(() => expect([loader.isBusy, loader.has('late.png')]).toEqual([false, false]));
  });
});
