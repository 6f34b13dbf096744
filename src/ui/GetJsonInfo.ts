import { GetJsonInfo as queries } from '@/config/GetJsonInfo.ts';
import * as awakening from './presenters/awakening.ts';
import * as costs from './presenters/costs.ts';
import * as equipment from './presenters/equipment.ts';
import * as labels from './presenters/labels.ts';
import * as pets from './presenters/pets.ts';
import * as skills from './presenters/skills.ts';
import * as stars from './presenters/stars.ts';
import * as stats from './presenters/stats.ts';

/**
 * For windows: every question to the data tables, and every presenter that fills a component with the answer.
 * Code below the windows imports the questions alone, from `@/config/GetJsonInfo.ts`.
 */
export const GetJsonInfo = { ...queries, ...awakening, ...costs, ...equipment, ...labels, ...pets, ...skills, ...stars, ...stats };
