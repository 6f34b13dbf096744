import type { PvpScoresectionConfig } from '@/config/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import type { UIObject } from '@/platform/ui/index.ts';
import { turn } from '@/ui/presenters/host.ts';

/** The league section that a score lies in; none without its table. */
export const sectionOf = (score: number) => ConfigHelper.getPvpSectionByValue<PvpScoresectionConfig>(score);

/** Badges of sections take their page by the picture that the table names. */
export const showSection = (badge: UIObject, section: PvpScoresectionConfig | undefined) => section && turn(badge, 'gear', section.Section_icon);
