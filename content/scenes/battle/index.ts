import type { SceneDocument } from '../../../tools/content/scenes/document.ts';
import { createBattlefield } from './field.ts';
import { halls } from './halls.ts';
import { lands, paintLand } from './lands.ts';

const MEADOW = '#7bbb57';

/** Battle scenes by name. Outside the picture of a land, very long screens show the darkest colour of its grass. */
export const battles: Record<string, () => Promise<SceneDocument>> = {};
for (const [name, land] of Object.entries(lands)) battles[name] = async () => createBattlefield(name, await paintLand(land), land.grass?.[2] ?? MEADOW);
for (const [name, { paint, beyond }] of Object.entries(halls)) battles[name] = async () => createBattlefield(name, await paint(), beyond);
