/*
 * Starts the features in the game's own chunk, lower layers first, then begins to compile shaders
 * and load fonts without waiting for either.
 */
import { loadOtherFontParts } from './font-parts.ts';
import { compileShaders } from './shaders.ts';

type Init = { init(): void };

// Lower layers first, because features may use what these have registered.
const base = import.meta.glob<Init>(['../data/init.ts', '../systems/init.ts', '../ui/init.ts'], { eager: true });
/**
 * The last pattern leaves out the layers in `base`, which would otherwise start twice, and the two
 * modules that `initLogin` starts.
 */
const features = import.meta.glob<Init>(['../*/init.ts', '../*/*/init.ts', '../sdk/game.ts', '!../{data,systems,ui,sdk,login}/init.ts'], { eager: true });

export function initGame(): void {
  for (const part of [...Object.values(base), ...Object.values(features)]) part.init();
  void compileShaders();
  loadOtherFontParts();
}
