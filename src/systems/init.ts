/*
 * Builds the tree of systems once; further calls change nothing.
 */
import { RootSystems } from './root-systems.ts';

export function init(): void {
  RootSystems.Init();
}
