/*
 * Runs transitions and a movie clip without a screen and checks where they stand at chosen
 * moments. Each test builds the same small box through `open`, with its own transition steps, and
 * adds it to the root. Time moves only through `passTime`, in milliseconds, whereas transition
 * steps count in seconds.
 */
import { beforeAll, expect, it, vi } from 'vitest';
import { passTime } from '../stage/frame.ts';
import { stage } from '../stage/stage.ts';
import { child, addTestPackage } from './fixture.ts';
import type { TransitionData } from './files/format.ts';
import { type UIComponent, type UIMovieClip, UIPackage, uiRoot } from './index.ts';

beforeAll(() => stage.initHeadless());

function open(transition: TransitionData): UIComponent {
  const pkg = addTestPackage({
    box: {
      size: [200, 100], controllers: [{ name: 'state', pages: ['shut', 'open'] }],
      children: [
        child('image', 'a', { src: 'red', xy: [10, 10] }), child('clip', 'clip', { src: 'run' }),
        child('image', 'paged', { src: 'red', gears: [{ controller: 'state', set: { x: { open: 100 } } }] }),
      ],
      transitions: { go: transition },
    },
  }, { clips: { run: { frames: ['red', 'blue', 'red'], interval: 50 } } });
  return uiRoot.addChild(UIPackage.createObject(pkg, 'box') as UIComponent);
}

it('a transition starts from the designed position each time, turns pages silently and calls back once', () => {
  const box = open({ steps: [
    { target: 'a', at: 0, for: 0.1, ease: 'linear', relative: true, set: { x: 100 } },
    { target: '', at: 0.1, set: { page: 'state=open' } },
  ] });
  const [a, go, state] = [box.getChild('a')!, box.getTransition('go')!, box.getController('state')!];
  const listener = vi.fn();
  const ended = vi.fn();
  state.onChange(null, listener);
  // Two rounds of 0.1 s each. Halfway through the first, `a` is at 10 + 100 / 2 = 60.
  go.play(ended, 2);
  passTime(50, 10);
  expect([a.x, state.selectedPage]).toEqual([60, 'shut']);
  go.pause();
  passTime(500);
  expect(a.x).toBe(60);
  go.pause(false);
  // With the 50 ms before the pause this makes 250 ms, enough for both rounds. Starting the second
  // from 110 would have ended at 210.
  passTime(200, 10);
  expect([a.x, state.selectedPage, go.playing, ended.mock.calls.length, listener.mock.calls.length]).toEqual([110, 'open', false, 1, 0]);
  go.play(ended);
  passTime(50, 10);
  expect(a.x).toBe(60);
  go.stop();
  passTime(500);
  // `stop` leaves `a` where it is and doesn't call `ended` again.
  expect([a.x, ended.mock.calls.length]).toEqual([60, 1]);
});

it("a transition restarted on another page ends at that page's position and doesn't change the others", () => {
  const box = open({ steps: [{ target: 'paged', at: 0, for: 0.1, relative: true, from: { x: 40 }, set: { x: 0 } }] });
  const [paged, go, state] = [box.getChild('paged')!, box.getTransition('go')!, box.getController('state')!];
  const places = ['shut', 'open', 'shut'].map((page) => {
    state.setSelectedPage(page);
    const { x } = paged;
    go.play();
    // Half of the 0.1 s, so the next page change meets a transition that is still running.
    passTime(50, 10);
    return x;
  });
  passTime(200);
  expect([places, paged.x]).toEqual([[0, 100, 0], 0]);
});

it('a movie clip plays the given frames the given number of times, then stops at the given end frame', () => {
  const clip = open({ steps: [] }).getChild('clip') as UIMovieClip;
  const ended = vi.fn();
  // Frames 0 to 1, twice, then frame 2. At 50 ms a frame the rounds take 200 ms, so 150 ms falls
  // in the second.
  clip.setPlaySettings(0, 1, 2, 2, ended);
  passTime(150, 10);
  expect([clip.frame, clip.playing]).toEqual([1, true]);
  passTime(100, 10);
  expect([clip.frame, clip.playing, ended.mock.calls.length]).toEqual([2, false, 1]);
  // Playing again after the end goes back to the start frame.
  clip.playing = true;
  expect(clip.frame).toBe(0);
});
