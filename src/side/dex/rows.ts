/*
 * Draws the three kinds of list cells of the species index: a generation with its progress, a
 * species icon, and a reward for a number of collected species. A cell takes its row through
 * `show`, which sets the texts, bars and controller pages again, so it can be filled with another
 * row later. The generation cell looks up its own progress in the player data, while the other two
 * are handed the player's state by the window that fills them.
 */
import type { ItemCollect } from '@proto';
import { getIconUrlById, getSmallIconUrl } from '@/config/queries/icons.ts';
import { getItemNameById, getRarityId } from '@/config/queries/items.ts';
import type { Kivadex_rewardConfig, Kivadex_typeConfig } from '@/config/tables/index.ts';
import { data } from '@/data/index.ts';
import { DexBoxState } from '@/data/side/kiva-dex-data.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { parts, UIButton, UIComponent } from '@/platform/ui/index.ts';
import { RedPointConst, RedPointSystem } from '@/ui/index.ts';

/** Highest percentage of collected species for which the controller `circle` shows the page `few`. */
const MAX_FEW_PERCENT = 20;

/** `Sub_type` of the pets in costume. All others are generations. */
const COSTUME_SUB_TYPE = 101;

export class VT_图鉴_世代 extends UIButton {
  private readonly ui = parts(this, '图鉴/图鉴_VT_世代');

  show({ Sub_type, Res }: Kivadex_typeConfig): void {
    const { load_title, bar, txt_count, ctrl } = this.ui, { kivaDexData } = data();
    const all = kivaDexData.getCategoryBaseInfo(Sub_type).length, met = kivaDexData.getCollectedPets(Sub_type), percent = (100 * met.length) / all;
    this.icon = UrlConst.getCategoryUrl(Res);
    load_title.url = UrlConst.BigPic_文字图鉴世代.replace('{0}', String(Sub_type));
    bar.max = all;
    bar.value = met.length;
    txt_count.setVars({ count: all });
    ctrl.pos.setPage(Sub_type === COSTUME_SUB_TYPE ? 1 : 0);
    // Exactly 20 percent still counts as `few`: 30 of 150 species gives 20, while 31 of 150 gives
    // about 20.7 and so `some`. A generation without species divides 0 by 0, and NaN fails both
    // comparisons, which also ends in `few`.
    ctrl.circle.setPage(percent >= 100 ? 'all' : percent > MAX_FEW_PERCENT ? 'some' : 'few');
    RedPointSystem.setRedPoint(this, RedPointConst.ATLAS_GEN, met);
  }
}

export class VT_图鉴_精灵icon extends UIButton {
  private readonly ui = parts(this, '图鉴/图鉴_VT_精灵icon');

  show(species: number, held: ItemCollect | undefined): void {
    const { ctrl } = this.ui;
    this.icon = getSmallIconUrl(species) || getIconUrlById(species);
    this.title = held ? (getItemNameById(species) ?? '') : '？？？';
    ctrl.show.setPage(!!held);
    ctrl.ctrl_isNew.setPage(held?.IsNew ?? 0);
    ctrl.isGet.setPage(held?.IsGet ?? 0);
    // The rarity stays at page 0 until the species is held, just as its name stays hidden.
    ctrl.ctrl_rarity.setPage(held ? (getRarityId(species) ?? 0) : 0);
  }
}

export class VT_图鉴_收集奖励 extends UIComponent {
  private readonly ui = parts(this, '图鉴/VT_图鉴_收集奖励');

  show({ Goal, Rewarditemid, Rewarditemcount }: Kivadex_rewardConfig, state: number, count: number, i: number, claim: () => void): void {
    const { title, bar, list, btn, ctrl } = this.ui;
    title.setVars({ count: Goal });
    bar.max = Goal;
    // Capped so that the bar never runs past its end: 35 species for a goal of 30 give 30.
    bar.value = Math.min(count, Goal);
    bar.visible = state !== DexBoxState.claimed;
    // Ids and counts are parallel lists; an id without a count stands for one item.
    list.fill(Rewarditemid, (cell, id, k) => cell.initByIdNum(id, Rewarditemcount[k] ?? 1));
    ctrl.state.setPage(state);
    ctrl.color.setPage(i % 2);
    btn.setClick(claim);
  }
}
