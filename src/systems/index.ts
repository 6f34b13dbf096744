export { GmSystem } from './gm-system.ts';
export { RootSystems } from './root-systems.ts';
