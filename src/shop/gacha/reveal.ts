/*
 * Plays the result of a draw as a sequence of steps. `onShow` queues the pets and drops the ball,
 * a tap opens it, and a timer then shows the first pet; further taps step through the queue until
 * it is empty, when the full reward list replaces this window. Touch is switched on and off
 * between the steps, so that a tap can't run one of them early or twice.
 */
import type { RewardItem } from '@proto';
import { getItemInfo, getItemTypeById, getRarityId } from '@/config/queries/items.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { gameTimer } from '@/platform/timer.ts';
import { tween } from '@/platform/tween.ts';
import { parts } from '@/platform/ui/index.ts';
import { type GifPet, setPetGif2Loader } from '@/ui/figures/index.ts';
import { WindowEffects } from '@/ui/figures/window-effects.ts';
import { BaseUI, closeUIInstance, UIMgr, Win } from '@/ui/index.ts';

const PET_SCALE = 3;
const OPEN_DURATION_MS = 1500;
const FALL_DURATION_MS = 500;
/** If several pets are won, only those of this rarity or higher are shown one by one. */
const MIN_SHOWN_RARITY = 4;
/**
 * Indexed by rarity, like `STAND_PICTURES`: 0 to 3 share one colour, 4 has its own, 5 and 6 share
 * the last.
 */
const BALL_COLORS = ['lanse', 'lanse', 'lanse', 'lanse', 'jinse', 'caise', 'caise'];
const STAND_PICTURES = [
  UrlConst.BigPic_精灵背景_灰, UrlConst.BigPic_精灵背景_灰, UrlConst.BigPic_精灵背景_蓝, UrlConst.BigPic_精灵背景_紫, UrlConst.BigPic_精灵背景_橙,
  UrlConst.BigPic_精灵背景_彩, UrlConst.BigPic_精灵背景_红,
];

const getRarity = ({ ItemId }: RewardItem) => getRarityId(ItemId) ?? 0;
/** Returns the pets to show one by one: a single pet in any case; if there are several, only the rare ones, the rarest first. */
function getPetsToShow(won: readonly RewardItem[]): RewardItem[] {
  // `filter` makes a new array, so the later sorting and shifting leave `won` complete for the
  // final list.
  const pets = won.filter(({ ItemId }) => getItemTypeById(ItemId) === ItemClassify.PET);
  return pets.length === 1 ? pets : pets.filter((pet) => getRarity(pet) >= MIN_SHOWN_RARITY).sort((a, b) => getRarity(b) - getRarity(a));
}

/** Shown after a draw: the capsule, the pets that were in it one by one, then a list of everything that was won. */
export class UI_扭蛋机_获得精灵 extends Win('扭蛋机/扭蛋机_获得精灵', BaseUI) {
  override dependencies = ['comm', 'item'];
  private wonItems: readonly RewardItem[] = [];
  /**
   * Queue that `showNextPet` empties from the front.
   */
  private remainingPets: RewardItem[] = [];
  private pet: GifPet | null = null;
  /**
   * Part of the names of the ball's pictures and of both effects, so it must be set before
   * `dropBall`.
   */
  private ballColor = '';
  private effects: WindowEffects;

  override onAwake(): void {
    const { ui } = this;
    this.effects = new WindowEffects(ui.effect);
    ui.loader_title.url = UrlConst.BigPic_恭喜获得;
    ui.btn_open.onClick(this, this.openBall);
    for (const part of [ui.btn_ok, ui.block]) part.onClick(this, this.showNextPet);
  }
  override onShow(won: readonly RewardItem[]): void {
    const { ui } = this, pets = getPetsToShow(won);
    this.wonItems = won;
    this.remainingPets = pets;
    // Without a pet to present, such as a draw of several common ones, the ball is skipped.
    if (!pets[0]) return this.showAllRewards();
    // With several pets the first is the rarest, so it decides the colour: rarities 6 and 4 give
    // the colour of 6.
    this.ballColor = BALL_COLORS[getRarity(pets[0])]!;
    // Both parts call `showNextPet`. A tap before the ball is open would take a pet from the queue
    // unseen.
    ui.btn_ok.touchable = ui.block.touchable = false;
    this.dropBall();
  }

  private dropBall(): void {
    const { ball } = parts(this.ui.btn_open), { lid, bowl } = parts(ball), { y } = ball;
    lid.url = `ui://扭蛋机/扭蛋_${this.ballColor}_上`;
    bowl.url = `ui://扭蛋机/扭蛋_${this.ballColor}_下`;
    // Starts 700 above the resting place, whose `y` was read beforehand as the target of the
    // tween.
    ball.y = y - 700;
    tween(ball, { y }, 0.7).ease('bounceOut');
    // The ball can't be tapped until it has landed, so that a double tap on the machine doesn't open it.
    this.ui.btn_open.touchable = false;
    gameTimer.once(FALL_DURATION_MS, this, () => (this.ui.btn_open.touchable = true));
    void this.effects.play(`ui_jinglinqiu_${this.ballColor}_01`);
  }
  private openBall(): void {
    const { ui } = this, { ball, hint } = parts(ui.btn_open), { lid, bowl } = parts(ball);
    // A second tap would start another timer, which would skip a pet.
    ui.btn_open.touchable = hint.visible = false;
    this.effects.clear();
    void this.effects.play(`ui_jinglinqiu_${this.ballColor}_02`);
    tween(lid, { y: lid.y - 170, alpha: 0 }, 0.5).ease('quadOut');
    tween(bowl, { y: bowl.y + 170, alpha: 0 }, 0.5).ease('quadOut');
    // Waits beyond the half-second tweens of the two halves before the button is hidden and the
    // effect cleared.
    gameTimer.once(OPEN_DURATION_MS, this, () => {
      ui.btn_open.visible = false;
      ui.ctrl.playeffect.setPage(1);
      ui.btn_ok.touchable = ui.block.touchable = true;
      this.effects.clear();
      this.showNextPet();
    });
  }

  private showNextPet(): void {
    // For two pets, the timer shows the first, a tap the second, and the next tap finds the queue
    // empty and leads to the list.
    const { ui } = this, pet = this.remainingPets.shift();
    this.pet?.disponse();
    // Cleared at once, so that `onDestroy` doesn't dispose of the same pet again when no other
    // follows.
    this.pet = null;
    if (!pet) return this.showAllRewards();
    const rarity = getRarity(pet), { pet: place } = parts(ui.holder);
    ui.txt_name.text = getItemInfo(pet.ItemId)?.Name ?? '';
    ui.rarity.setRarityId(rarity);
    ui.stand.icon = STAND_PICTURES[rarity] ?? STAND_PICTURES[0]!;
    this.pet = setPetGif2Loader(place, pet.ItemId, PET_SCALE);
    ui.party.play({ title: ui.loader_title, cells: [ui.holder], rarity, sound: UrlConst.Audio_弹奖励界面 });
  }
  private showAllRewards(): void {
    // Takes everything won, including the pets that were too common to be presented.
    UIMgr.getInstance().showRewardItemsPopup(this.wonItems);
    closeUIInstance(this);
  }

  override onDestroy(): void {
    // A pet is still held here if the window goes away while one is on show.
    this.pet?.disponse();
    this.effects.clear();
    for (const url of [...STAND_PICTURES, UrlConst.BigPic_恭喜获得]) ResMgr.getInstance().clearBigTexture(url);
  }
}
