import type { LayerName } from '@/framework/constants.ts';
import { stage } from '@/platform/stage/stage.ts';
import { type UIComponent, UIPackage, uiRoot } from '@/platform/ui/index.ts';
import { uiList } from './window-files.ts';

let root: UIComponent | null = null;

/** The component that holds the seven layers; it comes from the loading package. */
export const layers = {
  init(): void {
    if (root) return;
    root = UIPackage.createObject('过场', 'UIRoot') as UIComponent | null;
    if (!root) throw new Error('The UI package "loading" has to be loaded before the first window opens');
    uiRoot.addChild(root);
    stage.on('resize', layers, fitLayers);
    fitLayers();
  },
  get(name: LayerName): UIComponent {
    layers.init();
    return root!.getChild(name) as UIComponent;
  },
};

/** Fits the layers to the size of the screen and places their windows again. */
function fitLayers(): void {
  root!.setSize(uiRoot.width, uiRoot.height);
  for (const layer of root!.children) layer.setSize(uiRoot.width, uiRoot.height);
  for (const window of uiList) window.fitScreen();
}
