import { runFrame } from '@/platform/frame.ts';
import { stage } from '@/platform/stage.ts';
import { UIPackage, uiRoot } from '@/platform/ui/index.ts';
import { ratio } from '../compare.ts';
import type { Row } from '../row.ts';
import { bareWindow, benchPackage } from '../window.ts';

/** From nothing to the first frame on the screen, and away again. */
export const row: Row = {
  title: 'building that window against building the bare objects',
  goal: 2.5,
  run() {
    benchPackage();
    return ratio({
      run() {
        const window = uiRoot.addChild(UIPackage.createObject('bench', 'window')!);
        runFrame(16);
        stage.draw();
        window.dispose();
      },
    }, {
      run() {
        const window = stage.ui.addChild(bareWindow());
        stage.draw();
        window.destroy({ children: true });
      },
    }, { times: 4 });
  },
};
