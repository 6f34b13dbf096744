import * as consumable from './queries/consumable.ts';
import * as costs from './queries/costs.ts';
import * as equipment from './queries/equipment.ts';
import * as formats from './queries/formats.ts';
import * as growth from './queries/growth.ts';
import * as icons from './queries/icons.ts';
import * as items from './queries/items.ts';
import * as limits from './queries/limits.ts';
import * as lookups from './queries/lookups.ts';
import * as mainline from './queries/mainline.ts';
import * as opening from './queries/opening.ts';
import * as orders from './queries/orders.ts';
import * as petCosts from './queries/pet-costs.ts';
import * as pets from './queries/pets.ts';
import * as shop from './queries/shop.ts';
import * as skills from './queries/skills.ts';

/** Every question to the data tables in one place. The answers live in `queries/`, by subject. */
export const GetJsonInfo = {
  ...consumable,
  ...costs,
  ...equipment,
  ...formats,
  ...growth,
  ...icons,
  ...items,
  ...limits,
  ...lookups,
  ...mainline,
  ...opening,
  ...orders,
  ...petCosts,
  ...pets,
  ...shop,
  ...skills,
};
