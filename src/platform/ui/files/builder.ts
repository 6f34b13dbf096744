import type { ComponentData } from './format.ts';
import type { UIComponent } from '../component.ts';
import type { UIPackage } from './package.ts';

/** Set by `build.ts`, which knows every kind of object; components reach it here without knowing them all. */
export const builder: { fill(target: UIComponent, data: ComponentData, owner: UIPackage): void } = {
  fill() {
    throw new Error('import the UI runtime through its index');
  },
};
