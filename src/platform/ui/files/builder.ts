import type { ComponentData } from './format.ts';
import type { UIComponent } from '../component.ts';
import type { UIPackage } from './package.ts';

/** Set by `build.ts`. Components call it through this object, because importing `build.ts` would be circular. */
export const builder: { fill(target: UIComponent, data: ComponentData, owner: UIPackage): void } = {
  fill() {
    throw new Error('import the UI classes from src/platform/ui/index.ts, which sets them up');
  },
};
