/*
 * Checks two placement rules of the guides on real components: which of several hands is visible,
 * and where the skip button goes.
 */
import { beforeAll, expect, test } from 'vitest';
import { passTime } from '@/platform/stage/frame.ts';
import { parts, UIComponent, uiRoot } from '@/platform/ui/index.ts';
import { place, sampleWorld } from '@/ui/fixture.ts';
import { closeUIInstance, showUIWithNewInstance } from '@/ui/index.ts';
import { UI_通用_引导手 } from './hand.ts';
import { GuideHandDir } from './kinds.ts';
import { Hole } from './mask/hole.ts';

beforeAll(() => sampleWorld('comm'));

test('of two guide hands in a window only the older one is visible, until it closes', () => {
  // Three nested levels below the root, because `findParentWindow` stops at the component whose
  // third ancestor is `uiRoot`. Both hands thus land in the innermost one and compete.
  const window = [1, 2, 3].reduce((on) => on.addChild(new UIComponent()), uiRoot as UIComponent);
  const hands = [0, 100].map((x) => {
    const button = window.addChild(new UIComponent());
    button.setXY(x, 0);
    return showUIWithNewInstance(UI_通用_引导手, GuideHandDir.上, button);
  });
  const seen = () => {
    // Visibility is recomputed by a frame timer, so closing a hand has no effect on the other
    // until time passes.
    passTime(20);
    return hands.map(({ view }) => !!view?.visible);
  };
  const before = seen();
  closeUIInstance(hands[0]!);
  expect([before, seen()]).toEqual([[true, false], [false, true]]);
});

test("a guide's skip button moves aside when it would cover the highlighted area", () => {
  const view = place<UIComponent>('通用/通用_引导组合'), ui = parts(view, '通用/通用_引导组合'), hole = new Hole(ui, view), { x, y } = ui.btn_skip;
  const skipBeside = (top: number) => {
    hole.placeShades(x, top, 100, 50);
    return ui.btn_skip.y;
  };
  // An area 50 high at the button's own top pushes it down by 50; with the area 500 lower, it
  // returns to its first place.
  expect([skipBeside(y), skipBeside(y + 500)]).toEqual([y + 50, y]);
});
