/*
 * Plays an evolution against a clock that starts in `onShow`. Until 7000 ms, `glow` runs on every
 * frame and computes the whole picture from the elapsed time, so dropped frames don't shift the
 * sequence. `showNewForm` then stops it, replaces both figures with a larger one of the new form
 * and fades the white screen out. Another 3000 ms later a tap can close the scene.
 */
import { getItemNameById, getRarityId } from '@/config/queries/items.ts';
import { getPetId } from '@/config/queries/pets/pets.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { gameTimer } from '@/platform/timer.ts';
import { tween } from '@/platform/tween.ts';
import { Win } from '@/ui/index.ts';
import { WindowEffects } from '@/ui/figures/window-effects.ts';
import { CutScene } from './cut-scene.ts';

/**
 * Must lie after `WHITE_SCREEN_MS` (6900), so that the figures are exchanged behind a fully white
 * screen.
 */
const NEW_FORM_DELAY_MS = 7000;
const CLOSE_DELAY_MS = 3000;
/** Milliseconds until the pet begins to glow, until it is all light, until it keeps its new form, and until the screen is white. */
const [GLOW_START_MS, FULL_LIGHT_MS, FORM_SETTLED_MS, WHITE_SCREEN_MS] = [600, 1800, 6400, 6900];
/** Number of times that the old and the new form alternate, faster and faster. */
const FORM_SWITCH_COUNT = 14;
const [SMALL_SCALE, LARGE_SCALE] = [3, 4];

/**
 * Share of the way from `from` to `to`, kept within 0 and 1: between 600 and 1800, a time of 900
 * gives 0.25, and 2000 gives 1.
 */
const getProgress = (now: number, from: number, to: number) => Math.max(0, Math.min(1, (now - from) / (to - from)));

/** Cut-scene of an evolution: the pet turns into light and comes out of it in its new form. */
export class UI_背包_精灵进化特效 extends Win('背包/背包_精灵进化特效', CutScene) {
  private startTime = 0;

  override onShow(before: number, after: number, shiny: boolean): void {
    const { ui } = this, name = getItemNameById(before) ?? '';
    // The old form has to be added first, since `glow` takes the two figures from `pets` by
    // position.
    this.showPet(ui.loader_pet, getPetId(before, shiny), SMALL_SCALE);
    this.showPet(ui.loader_light, getPetId(after, shiny), SMALL_SCALE);
    this.startTime = gameTimer.now;
    ui.title.url = UrlConst.BigPic_进化成功;
    ui.text_words.text = `咦……${name}的样子好像不一样了！`;
    AudioMgr.inst.playSound(UrlConst.Audio_精灵进化);
    void new WindowEffects(ui.graph_evo).play('UI_evolution_1');
    // Sets the first picture at once, so that both forms aren't visible together until the next
    // frame.
    this.glow();
    gameTimer.frameLoop(1, this, this.glow);
    this.runAfter(NEW_FORM_DELAY_MS, () => this.showNewForm(name, after, shiny));
  }

  private glow(): void {
    const { ui, pets: [old, next] } = this, now = gameTimer.now - this.startTime;
    // Squaring the progress makes the switches speed up. At 5250 ms the progress is 0.75 and
    // `turn` is 14 × 0.5625 = 7.875; its fraction is above 0.5, so the new form shows, at a size
    // of about 0.96. At the end `turn` is exactly 14 with a fraction of 0, which would bring back
    // the old form without the first condition. The size stays between 0.85 and 1.
    const turn = FORM_SWITCH_COUNT * getProgress(now, FULL_LIGHT_MS, FORM_SETTLED_MS) ** 2, isNext = turn >= FORM_SWITCH_COUNT || turn % 1 > 0.5, size = 0.85 + 0.15 * Math.abs(Math.cos(turn * Math.PI * 2));
    old?.turnWhite(getProgress(now, GLOW_START_MS, FULL_LIGHT_MS));
    next?.turnWhite(1);
    ui.loader_light.visible = isNext;
    ui.loader_pet.visible = !isNext;
    for (const place of [ui.loader_light, ui.loader_pet]) place.setScale(size, size);
    ui.flash.alpha = getProgress(now, FORM_SETTLED_MS, WHITE_SCREEN_MS);
  }

  private showNewForm(name: string, after: number, shiny: boolean): void {
    const { ui } = this, rarity = getRarityId(after) ?? 0;
    // Has to come first: `glow` would otherwise keep changing visibility, size and the flash,
    // against the tween below. It clears this scene's timers, so the one for closing is started
    // afterwards.
    this.stopTimers();
    // `splice` also empties the array, so the disposed figures aren't kept beside the new one.
    for (const pet of this.pets.splice(0)) pet.disponse();
    ui.loader_pet.visible = true;
    ui.loader_light.visible = false;
    // Undoes the last size that `glow` set.
    ui.loader_pet.setScale(1, 1);
    this.showPet(ui.loader_pet, getPetId(after, shiny), LARGE_SCALE);
    AudioMgr.inst.playPetCryById(after, true);
    tween(ui.flash, { alpha: 0 }, 0.9);
    ui.ctrl.grown.setPage(1);
    ui.rarity.setRarityId(rarity);
    ui.party.visible = true;
    ui.party.play({ title: ui.title, cells: [ui.rarity], rarity });
    ui.text_words.text = `${name}进化成了[color=#ffe27a]${getItemNameById(after) ?? ''}[/color]！`;
    this.runAfter(CLOSE_DELAY_MS, () => {
      // The hint and the tap handler come together, so the text never invites a tap that does
      // nothing.
      ui.text_go.visible = true;
      this.closeOnTap(ui.graph_evo);
    });
  }
  override onDestroy(): void {
    super.onDestroy();
    // Releases the title picture that `onShow` assigned.
    ResMgr.getInstance().clearBigTexture(UrlConst.BigPic_进化成功);
  }
}
