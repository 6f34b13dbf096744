import { runFrame } from '@/platform/stage/frame.ts';
import { stage } from '@/platform/stage/stage.ts';
import { type UIComponent, UIPackage, uiRoot } from '@/platform/ui/index.ts';
import { ratio } from '../compare.ts';
import type { Row } from '../row.ts';
import { bareWindow, benchPackage, ROWS, words } from '../window.ts';

/** Measures how long it takes to build a window, draw its first frame and dispose of it. */
export const row: Row = {
  title: 'building that window, every text new, against building the bare objects',
  goal: 1,
  run() {
    benchPackage();
    // Each round uses new texts, because a window that opens for the first time finds none of its texts painted.
    let said = 0;
    const next = () => (said += ROWS);
    return ratio({
      run() {
        const window = uiRoot.addChild(UIPackage.createObject('bench', 'window') as UIComponent), first = next();
        window.children.forEach((row, i) => ((row as UIComponent).getChild('title')!.text = words(first + i)));
        runFrame(16);
        stage.draw();
        window.dispose();
      },
    }, {
      run() {
        const window = stage.ui.addChild(bareWindow(next()));
        stage.draw();
        window.destroy({ children: true });
      },
    }, { times: 4 });
  },
};
