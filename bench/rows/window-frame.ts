/*
 * Keeps a game window and a bare PixiJS window on the same stage and times frames in which some of
 * their objects move. Only one window is visible at a time: `prepare` hides the other before the
 * clock starts.
 */
import type { Container } from 'pixi.js';
import { runFrame } from '@/platform/stage/frame.ts';
import { stage } from '@/platform/stage/stage.ts';
import { type UIComponent, UIPackage, uiRoot } from '@/platform/ui/index.ts';
import { measureRatio } from '../compare.ts';
import type { Row } from '../row.ts';
import { createBareWindow, loadBenchPackage } from '../window.ts';

/** Both windows move a tenth of their objects in every frame. */
export const row: Row = {
  title: 'frame of a busy window (300 objects) against the same in bare PixiJS',
  goal: 1.1,
  async run() {
    loadBenchPackage();
    const ours = UIPackage.createObject('bench', 'window') as UIComponent;
    uiRoot.addChild(ours);
    const bare = createBareWindow();
    stage.ui.addChild(bare);
    let step = 0;
    const show = (window: Container, on: boolean) => {
      window.visible = on;
      // Draws once right away, so that the cost of switching windows isn't timed.
      stage.draw();
    };
    const result = await measureRatio({
      prepare: () => (show(bare, false), show(ours.display, true)),
      run() {
        step++;
        // Positions run from 5 to 24 and then start again: at step 7, object 15 gets 5 + 22 % 20 =
        // 7.
        for (let i = 0; i < 30; i++) ours.getChildAt(i)!.x = 5 + ((step + i) % 20);
        runFrame(16);
        stage.draw();
      },
    }, {
      prepare: () => (show(ours.display, false), show(bare, true)),
      run() {
        step++;
        for (let i = 0; i < 30; i++) bare.children[i]!.x = 5 + ((step + i) % 20);
        stage.draw();
      },
    }, { times: 300 });
    ours.dispose();
    bare.destroy({ children: true });
    return result;
  },
};
