import { runFrame } from '@/platform/stage/frame.ts';
import { stage } from '@/platform/stage/stage.ts';
import { type UIComponent, UIPackage, uiRoot } from '@/platform/ui/index.ts';
import { measureRatio } from '../compare.ts';
import type { Row } from '../row.ts';
import { createBareWindow, loadBenchPackage, ROW_COUNT, getRowText } from '../window.ts';

/** Measures how long it takes to build a window, draw its first frame and dispose of it. */
export const row: Row = {
  title: 'building a window (300 objects) with new texts against bare PixiJS',
  goal: 1,
  run() {
    loadBenchPackage();
    // Each round uses new texts, because a window that opens for the first time finds none of its texts painted.
    let textCount = 0;
    const next = () => (textCount += ROW_COUNT);
    return measureRatio({
      run() {
        const window = uiRoot.addChild(UIPackage.createObject('bench', 'window') as UIComponent), first = next();
        window.children.forEach((row, i) => ((row as UIComponent).getChild('title')!.text = getRowText(first + i)));
        runFrame(16);
        stage.draw();
        window.dispose();
      },
    }, {
      run() {
        const window = stage.ui.addChild(createBareWindow(next()));
        stage.draw();
        window.destroy({ children: true });
      },
    }, { times: 4 });
  },
};
