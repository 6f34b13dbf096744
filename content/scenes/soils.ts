import type { GroundPlan } from '../../tools/content/scenes/ground.ts';

/** Colours of the main line's lands, for the road, battles, catch rooms and pictures. */
export const soils = {
  /** 晨雾林道 */
  forest: { grass: ['#7fb968', '#6ba65e', '#589253'], path: '#cdb68c', flowers: ['#e6e0ff', '#fff6df', '#f7a1b5'] },
  /** 砂鸣海岸 */
  coast: { grass: ['#f6dfa4', '#efd391', '#e6c780'], path: '#fbeec6', flowers: ['#fff6df', '#f7a1b5', '#9fdcd8'] },
  /** 雷鸣峡谷 */
  canyon: { grass: ['#d99a68', '#c98a5c', '#b97b51'], path: '#edc592', flowers: ['#ffd75e', '#f0a06a', '#e6c7a0'] },
  /** 霜落高原 */
  heights: { grass: ['#f6fbff', '#e6f1f9', '#d5e5f1'], path: '#cfdfeb', flowers: ['#ffffff', '#bfe0f5', '#d9d0f5'] },
  /** The meadow and the city of the review edition, which app stores' reviewers see. */
  autumn: { grass: ['#cfd36f', '#bcc362', '#a6b057'] },
} satisfies Record<string, Pick<GroundPlan, 'grass' | 'path' | 'flowers'>>;
