import { getItemNameById, getRarityId } from '@/config/queries/items.ts';
import { getPetId } from '@/config/queries/pets.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { ResMgr } from '@/framework/res-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { killTweens, tween, tweenValues } from '@/platform/tween.ts';
import { UIMgr, Win } from '@/ui/index.ts';
import { Effects } from '../grow/effects.ts';
import { CutScene } from './cut-scene.ts';

const GROWN_MS = 7000;
const READY_MS = 3000;
/** Seconds until the pet is nothing but light, and how long both forms then show in turn, ever faster. */
const [GLOW, WAVER] = [1.8, 4.6];
const TURNS = 15;
const [SMALL, LARGE] = [3, 4];

/** A pet turns into light, and from the light steps what it has become. */
export class UI_背包_精灵进化特效 extends Win('背包/背包_精灵进化特效', CutScene) {
  override onShow(before: number, after: number, shiny: boolean): void {
    const { ui } = this, name = getItemNameById(before) ?? '';
    const old = this.showPet(ui.loader_pet, getPetId(before, shiny), SMALL), next = this.showPet(ui.loader_light, getPetId(after, shiny), SMALL);
    ui.title.url = UrlConst.BigPic_进化成功;
    ui.loader_light.visible = false;
    ui.text_words.text = `咦……${name}的样子好像不一样了！`;
    AudioMgr.inst.playSound(UrlConst.Audio_精灵进化);
    void new Effects(ui.graph_evo).play('UI_evolution_1');
    tweenValues(ui.loader_pet, 0, 1, GLOW - 0.6, ([light]) => old.turnWhite(light!)).delay(0.6);
    tweenValues(ui.loader_light, 0, 1, WAVER, ([t]) => {
      next.turnWhite(1);
      const turn = TURNS * t! * t!, isNext = turn % 1 > 0.5, size = 0.86 + 0.14 * Math.abs(Math.cos(turn * Math.PI * 2));
      ui.loader_light.visible = isNext;
      ui.loader_pet.visible = !isNext;
      for (const place of [ui.loader_light, ui.loader_pet]) place.setScale(size, size);
    }).ease('linear').delay(GLOW);
    tween(ui.flash, { alpha: 1 }, 0.6).delay(GROWN_MS / 1000 - 0.6);
    this.after(GROWN_MS, () => this.grown(name, after, shiny));
  }

  private grown(name: string, after: number, shiny: boolean): void {
    const { ui } = this, rarity = getRarityId(after) ?? 0;
    for (const place of [ui.loader_pet, ui.loader_light]) killTweens(place);
    for (const pet of this.pets.splice(0)) pet.disponse();
    ui.loader_pet.visible = true;
    ui.loader_light.visible = false;
    ui.loader_pet.setScale(1, 1);
    this.showPet(ui.loader_pet, getPetId(after, shiny), LARGE);
    AudioMgr.inst.playPetCryById(after, true);
    tween(ui.flash, { alpha: 0 }, 0.9);
    ui.ctrl.grown.turn(1);
    ui.rarity.setRarityId(rarity);
    ui.party.visible = true;
    ui.party.play({ title: ui.title, cells: [ui.rarity], rarity });
    ui.text_words.text = `${name}进化成了[color=#ffe27a]${getItemNameById(after) ?? ''}[/color]！`;
    UIMgr.getInstance().showListTip('进化成功');
    this.after(READY_MS, () => {
      ui.text_go.visible = true;
      this.closesOn(ui.graph_evo);
    });
  }
  override onDestroy(): void {
    super.onDestroy();
    ResMgr.getInstance().clearBigTexture(UrlConst.BigPic_进化成功);
  }
}
