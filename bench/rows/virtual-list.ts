import { runFrame } from '@/platform/stage/frame.ts';
import { stage } from '@/platform/stage/stage.ts';
import { type UIComponent, type UIList, UIPackage, uiRoot } from '@/platform/ui/index.ts';
import { measureRatio, type Side } from '../compare.ts';
import type { Row } from '../row.ts';
import { loadBenchPackage } from '../window.ts';

/** Both lists scroll the same way up and down, with a title set on every row that comes into view. */
export const row: Row = {
  title: 'scrolling a virtual list of 10 000 rows against one of 30',
  goal: 1.1,
  async run() {
    loadBenchPackage();
    const windows: UIComponent[] = [];
    const scrolling = (count: number): Side => {
      const window = uiRoot.addChild(UIPackage.createObject('bench', 'list') as UIComponent);
      windows.push(window);
      const list = window.getChild('list') as UIList;
      list.setItemRenderer(null, (i, row: UIComponent) => (row.getChild('title')!.text = String(i % 20)));
      list.setVirtual();
      list.numItems = count;
      let y = 0;
      return {
        prepare() {
          for (const w of windows) w.visible = w === window;
          stage.draw();
        },
        run() {
          y = (y + 11) % 600;
          list.scroll!.posY = y < 300 ? y : 600 - y;
          runFrame(16);
          stage.draw();
        },
      };
    };
    // A single step is too short for the browser's clock.
    const result = await measureRatio(scrolling(10_000), scrolling(30), { times: 100 });
    for (const w of windows) w.dispose();
    return result;
  },
};
