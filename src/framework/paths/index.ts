import { activityPaths } from './activity.ts';
import { arenaPaths } from './arena.ts';
import { battlePaths } from './battle.ts';
import { catchPaths } from './catch.ts';
import { commonPaths } from './common.ts';
import { gymPaths } from './gym.ts';
import { homePaths } from './home.ts';
import { loginPaths } from './login.ts';
import { mainlinePaths } from './mainline.ts';
import { petPaths } from './pet.ts';
import { shopPaths } from './shop.ts';
import { sidePaths } from './side.ts';
import { pathTemplates } from './templates.ts';

/** All fixed paths and path templates, from one file per feature. `npm run check` reports paths whose file is missing. */
export const pathCatalogue = {
  ...pathTemplates,
  ...commonPaths,
  ...loginPaths,
  ...homePaths,
  ...catchPaths,
  ...battlePaths,
  ...petPaths,
  ...mainlinePaths,
  ...gymPaths,
  ...arenaPaths,
  ...activityPaths,
  ...shopPaths,
  ...sidePaths,
};
