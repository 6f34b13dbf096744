import type { PvpScoresectionConfig } from '@/config/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import type { UIObject } from '@/platform/ui/index.ts';
import { setPage } from '@/ui/presenters/children.ts';

/** The league section that a score lies in; undefined while the table isn't loaded. */
export const getLeagueSection = (score: number) => ConfigHelper.getPvpSectionByValue<PvpScoresectionConfig>(score);

/** Shows a section's badge. `Section_icon` names a page of the badge's controller `gear`. */
export const showSection = (badge: UIObject, section: PvpScoresectionConfig | undefined) => section && setPage(badge, 'gear', section.Section_icon);
