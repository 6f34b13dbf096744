import { UrlConst } from '@/framework/url-const.ts';
import { parts, UILabel } from '@/platform/ui/index.ts';

/** Pictures of a rarity's name (`NAME_PICTURES`) and behind its pets (`BACKGROUND_PICTURES`). Index: rarity, from 1: gray, blue, purple, orange, many colours, red. */
const NAME_PICTURES = ['', UrlConst.BigPic_精灵品质_灰, UrlConst.BigPic_精灵品质_蓝, UrlConst.BigPic_精灵品质_紫, UrlConst.BigPic_精灵品质_橙, UrlConst.BigPic_精灵品质_彩, UrlConst.BigPic_精灵品质_红];
const BACKGROUND_PICTURES = ['', UrlConst.BigPic_精灵背景_灰, UrlConst.BigPic_精灵背景_蓝, UrlConst.BigPic_精灵背景_紫, UrlConst.BigPic_精灵背景_橙, UrlConst.BigPic_精灵背景_彩, UrlConst.BigPic_精灵背景_红];

export class VT_通用_稀有度名称 extends UILabel {
  private readonly ui = parts(this, '通用/label_通用_稀有度');

  setRarityId(rarity: number): void {
    this.ui.ctrl.rarityId.setPage(rarity);
    this.icon = NAME_PICTURES[rarity] ?? '';
  }
}

export class VT_通用_精灵稀有度背景 extends UILabel {
  setRarityId(rarity: number): void {
    this.icon = BACKGROUND_PICTURES[rarity] ?? '';
  }
}
