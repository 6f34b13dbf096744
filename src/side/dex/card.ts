/*
 * Shows the card of one species: its picture, description, stats, skills and the reward for having
 * collected it. onShow stores the species and draws everything from config, using the player's
 * collection to decide whether the name and the picture are revealed. Just the reward is followed
 * for changes, because claiming it alters the collection while the card is open.
 */
import { numFormat_Padding } from '@/config/queries/formats.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { getItemNameById, getRarityId } from '@/config/queries/items.ts';
import { getPetInfo, getPetInitBaseInfo, getPetInitSum } from '@/config/queries/pets/pets.ts';
import { getPetBaseSkill } from '@/config/queries/pets/skills.ts';
import { GetKivadexTable, GetKivaron_RewardTable, GetPetinitTable } from '@/config/tables/index.ts';
import { data } from '@/data/index.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { parts } from '@/platform/ui/index.ts';
import { setPetGif2Loader } from '@/ui/figures/index.ts';
import { Win } from '@/ui/index.ts';
import { setType } from '@/ui/presenters/pets.ts';
import { setSKillUI } from '@/ui/presenters/skills.ts';

import { claimSpeciesReward } from './requests.ts';

const PET_SCALE = 2;
const MAX_PET_HEIGHT = 250;

/** Details of one species. Until the player has met it, only its shadow is visible. */
export class UI_图鉴_精灵信息 extends Win('图鉴/图鉴_精灵信息') {
  override configRes = ['skill', 'petskill', 'petinit', 'randomPetGrowth', 'kivaron_Reward', 'Kivadex'];
  private species = 0;

  override onShow(species: number): void {
    this.species = species;
    const { stage, ctrl } = this.ui, { bg, loader_pet, txt_name, list_type } = parts(stage), isMet = !!data().kivaDexData.getCollectPetInfo(species);
    ctrl.isBlack.setPage(isMet ? 0 : 1);
    bg.setRarityId(getRarityId(species) ?? 0);
    txt_name.text = isMet ? (getItemNameById(species) ?? '') : '？？？';
    setType(list_type, species);
    setPetGif2Loader(loader_pet, species, PET_SCALE, undefined, !isMet, false, MAX_PET_HEIGHT);
    // The cry is played for species already met, so it gives nothing away about the others.
    if (isMet) AudioMgr.inst.playPetCryById(species);
    this.showAbout();
    this.showStats();
    this.ui.list_skill.fill(getPetBaseSkill(species) ?? [], setSKillUI);
    this.follow(this.showReward);
  }

  private showAbout(): void {
    const { txt_id, txt_kind, txt_height, txt_weight, txt_desc } = parts(this.ui.about), row = getPetInfo(this.species);
    // Pads the number to three digits, so 25 becomes 025.
    txt_id.setVars({ num: numFormat_Padding(this.species, 3) });
    txt_kind.text = row?.Desctype ?? '';
    txt_height.text = row ? `${row.Height}m` : '';
    txt_weight.text = row ? `${row.Weight}kg` : '';
    txt_desc.text = row?.Desc ?? '';
  }
  /** Shows the stats as bars. A full bar is the best value of all species. */
  private showStats(): void {
    const { bar_0, bar_1, bar_2, bar_3, bar_4, bar_5, bar_sum } = parts(this.ui.stats), all = GetPetinitTable().all();
    // One maximum over all six stats of all species keeps the bars comparable: if the best value
    // is 200, a stat of 100 fills half of its bar.
    const best = Math.max(...all.flatMap(({ Hp, Atk, Def, Matk, Mdef, Speed }) => [Hp, Atk, Def, Matk, Mdef, Speed]));
    // Values and bars are matched by position, so their order has to agree. A value beyond the
    // sixth is written to a throwaway object.
    getPetInitBaseInfo(this.species).forEach((value, i) => Object.assign([bar_0, bar_1, bar_2, bar_3, bar_4, bar_5][i] ?? {}, { max: best, value }));
    // The sum has a scale of its own, since it would far exceed that of a single stat.
    Object.assign(bar_sum, { max: Math.max(...all.map(({ Sum }) => Sum)), value: getPetInitSum(this.species) ?? 0 });
  }
  private showReward(): void {
    const { btn_rewards } = this.ui, row = GetKivadexTable().Get_item_id(this.species)?.[0], held = data().kivaDexData.getCollectPetInfo(this.species);
    const reward = row && GetKivaron_RewardTable().Get_category_sub_type(row.Category, row.Sub_type)?.[0];
    // Set before the early return, so the button is also hidden for a species without a reward.
    btn_rewards.visible = !!held && !held.IsGet && !!reward;
    if (!row || !reward) return;
    btn_rewards.icon = getIconUrlById(reward.Rewarditemid[0]!);
    parts(btn_rewards).num.text = `×${reward.Rewarditemcount[0]}`;
    // The subtype goes before the category. Both are numbers, so swapping them would still
    // compile.
    btn_rewards.setClick(() => claimSpeciesReward(this.species, row.Sub_type, row.Category));
  }
}
