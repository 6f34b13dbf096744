/*
 * Checks that the canvas survives changes of the device below it: a lost WebGL context and a new
 * pixel density. The first test lets the picture settle, forces the loss and the return of the
 * context, and compares screenshots. Exact equality isn't asked for, because moving parts of the
 * picture differ slightly between two shots.
 */
import { createCanvas, loadImage } from '@napi-rs/canvas';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { Game } from '../play.ts';

let game: Game;
beforeAll(async () => void (game = await Game.start()));
afterAll(() => game.close());

/** Returns the share of pixels that differ clearly. */
async function getDifferentShare(a: Buffer, b: Buffer): Promise<number> {
  const [one, two] = await Promise.all([a, b].map(async (png) => {
    const image = await loadImage(png);
    const pen = createCanvas(image.width, image.height).getContext('2d');
    pen.drawImage(image, 0, 0);
    return pen.getImageData(0, 0, image.width, image.height).data;
  }));
  let different = 0;
  // Each pixel takes four bytes, of which red and green are compared. Differences of 40 and 25 add
  // up to 65 and count, while 30 and 30 make 60 and don't.
  for (let i = 0; i < one!.length; i += 4) if (Math.abs(one![i]! - two![i]!) + Math.abs(one![i + 1]! - two![i + 1]!) > 60) different++;
  return different / (one!.length / 4);
}

test('when the device takes the video memory away, the game goes on with the same picture', async () => {
  await game.open();
  // Waits until loading is over, because a page that is still busy may also show the same picture twice in a row.
  await game.waitForScene('LoginScene');
  await game.waitFor('小提示');
  await game.waitForIdle();
  let before = await game.page.screenshot();
  // Arguments are evaluated from left to right, so the old picture is passed before the assignment
  // replaces it. Each round therefore compares two successive screenshots, and `before` ends up as
  // the last one taken.
  const change = async () => getDifferentShare(before, (before = await game.page.screenshot()));
  await expect.poll(change, { interval: 500, timeout: 20_000 }).toBeLessThan(0.02);
  await game.page.evaluate(async () => {
    const canvas = document.querySelector('canvas')!;
    const gl = canvas.getContext('webgl2')!;
    const context = gl.getExtension('WEBGL_lose_context')!;
    const event = (name: string) => new Promise((done) => canvas.addEventListener(name, done, { once: true }));
    // The listener is added before the context is lost, or the event could be missed.
    const lost = event('webglcontextlost');
    context.loseContext();
    await lost;
    const restored = event('webglcontextrestored');
    // The delay lets the loss event reach all its listeners first, since a context can be restored
    // only after that event has been handled.
    setTimeout(() => context.restoreContext());
    await restored;
  });
  await expect.poll(async () => getDifferentShare(before, await game.page.screenshot()), { interval: 500, timeout: 20_000 }).toBeLessThan(0.05);
  expect(game.errors).toEqual([]);
});

test('the canvas gets a higher resolution when the browser window moves to a screen with finer pixels', async () => {
  // The getter looks up `density` at each read, so the test can change the ratio later without
  // reloading the page.
  await game.page.addInitScript("Object.defineProperty(globalThis, 'devicePixelRatio', { get: () => globalThis.density ?? 1 })");
  await game.open();
  await game.waitForScene('LoginScene');
  await game.page.evaluate('void (globalThis.density = 1.5)');
  // At a ratio of 1.5, 960 pixels correspond to a width of 640.
  await expect.poll(() => game.page.evaluate("document.querySelector('canvas').width")).toBe(960);
});
