import { battlefield } from './field.ts';
import { halls } from './halls.ts';
import { lands } from './lands.ts';

/** What lies beyond the painted grounds, on screens longer than any phone. */
const beyond: Partial<Record<string, string>> = { Battle_2: '#589253', Battle_3: '#e6c780', Battle_4: '#b97b51', Battle_5: '#d5e5f1', Battle_pvp: '#8c5f4e', Battle_gym: '#e3b983', Battle_pata: '#a9dcf7' };

/** The scenes of battles by name. */
export const battles = Object.fromEntries(Object.entries({ ...lands, ...halls }).map(([name, paint]) => [name, async () => battlefield(name, await paint(), beyond[name] ?? '#7bbb57')]));
