/*
 * Draws one garden plot as a button: a shared base handles plant, progress bar, hint and effects,
 * and two subclasses add the player's own plots and those of a friend. `init` stores the given
 * state in `soilType` and sets the pictures; `updateBar` goes by `soilType` and the game clock, so
 * it belongs after `init`. The own plot turns ripe by itself when its time runs out, while the
 * friend's plot reports ripeness to its caller. Where there is no ground to show, `reclaim` takes
 * the place of `init`.
 */
import type { PlantationGround } from '@proto';
import { clientFormat, timeFormat } from '@/config/queries/formats.ts';
import { FriendSoilState, plantStage, PlantStage, SoilState } from '@/config/queries/modes/plantation.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { getName } from '@/config/queries/items.ts';
import { data } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { parts, UIButton, type UIMovieClip } from '@/platform/ui/index.ts';

const now = () => GameTimeMgr.getInstance().secondTime;
const LEAST_BAR = 2;

/** A plot of a garden: shows the plant, how far it has grown, and what the player can do there. */
abstract class Bed extends UIButton {
  /** The parts that both kinds of plots have. */
  private readonly bed = parts(this, '种植园/种植园_vt_土地');

  protected showHint(picture: string, title = ''): void {
    const { btn } = this.bed;
    // An empty picture name gives an empty icon instead of an incomplete address. If the title is
    // empty too, the whole button disappears.
    btn.icon = picture && `ui://种植园/提示_${picture}`;
    btn.title = title;
    btn.visible = !!(picture || title);
  }
  protected showName(item: number): void {
    this.bed.label_name.text = getName(item) ?? '';
  }
  protected showFruit({ MatureFruitId }: PlantationGround): void {
    this.bed.load_reward.url = MatureFruitId ? getIconUrlById(MatureFruitId) : '';
    this.showName(MatureFruitId);
    this.bed.bar.value = 100;
    this.bed.bar.title = '';
    this.updatePlantState(0);
  }
  /** Shows how far the plant has grown, and returns the seconds until it is ripe. */
  protected showGrowth({ WateringShortenTime, SownTime, MatureCostTime }: PlantationGround): number {
    // Time saved by watering counts as time grown. Sown at 1000 with 600 to ripen and 60 saved, at
    // 1240 `elapsed` is 300, `left` is 300 and the bar stands at 50.
    const { bar } = this.bed, elapsed = now() + WateringShortenTime - SownTime, left = MatureCostTime - elapsed;
    // The floor keeps a freshly sown plant from showing an empty bar: 0 becomes 2.
    bar.value = Math.max(LEAST_BAR, (100 * elapsed) / MatureCostTime);
    bar.title = left < 0 ? '' : timeFormat(left);
    this.updatePlantState(left);
    return left;
  }
  updatePlantState(left: number): void {
    const stage = plantStage(left);
    // Without a stage the plot keeps the plant picture it had.
    if (stage === undefined) return console.error('没有获取到');
    this.bed.ctrl.plantState.turn(stage);
  }
  protected clearPlant(): void {
    this.bed.ctrl.plantState.turn(PlantStage.无);
    this.bed.label_name.text = '';
  }
  touchAble(on: boolean): void {
    this.touchable = on;
    this.grayed = !on;
  }

  /** Plays the watering effect. A higher grade brings more drops. */
  playWaterDrop(grade: number): void {
    const { water1, water2, water3 } = this.bed;
    // Grade 0 plays `water1`, grade 1 plays `water2`, and higher grades play `water2` together
    // with `water3`.
    playOnce(grade ? water2 : water1);
    if (grade > 1) playOnce(water3);
  }
  playHarvest(): void {
    playOnce(this.bed.soid);
  }
}

function playOnce(clip: UIMovieClip): void {
  clip.visible = clip.playing = true;
  // The callback hides the clip again, so each play has to make it visible first.
  clip.setPlaySettings(0, -1, 1, -1, () => (clip.visible = false));
}

/** A plot of the player's own garden. */
export class VT_种植园_土地 extends Bed {
  private readonly ui = parts(this, '种植园/种植园_vt_土地');
  soilType: SoilState = SoilState.开垦荒地;
  private nextWateringTime = 0;

  init(ground: PlantationGround, state: SoilState): void {
    this.touchAble(true);
    this.soilType = state;
    this.refreshStateCtrl();
    const { bagData, farmData } = data(), hasSeeds = bagData.getSeeds().length > 0;
    // The note stays off on a plot that was just watered, and on an empty plot while the player
    // has no seeds to sow.
    parts(this.ui.btn).ctrl.showNote.turn(state === SoilState.已浇水 || (state === SoilState.播种 && !hasSeeds) ? 0 : 1);
    if (state === SoilState.播种) {
      this.clearPlant();
      this.showHint('播种');
    } else if (state === SoilState.收获) {
      this.showHint('收获');
      this.showFruit(ground);
    } else {
      // Must be set before `updateBar` runs below, because that counts down to it.
      this.nextWateringTime = ground.LastWateringTime + farmData.wateringInterval;
      this.showHint('浇水');
      this.showName(ground.SeedId);
    }
    this.updateBar(ground);
  }
  refreshStateCtrl(): void {
    this.ui.ctrl.state.turn(this.soilType);
  }
  /** Shows a plot that the player doesn't have yet. Only the first of these can be bought, so only it is `touchable`. */
  reclaim(touchable: boolean): void {
    this.soilType = SoilState.开垦荒地;
    this.refreshStateCtrl();
    this.clearPlant();
    this.showHint('');
    this.touchAble(touchable);
  }
  updateBar(ground: PlantationGround): void {
    if (this.soilType !== SoilState.成长中 && this.soilType !== SoilState.已浇水) return;
    // Time can run out between two calls of `init`. The plot then moves to 收获 here, and later
    // calls return at the first check.
    if (this.showGrowth(ground) <= 0) {
      this.soilType = SoilState.收获;
      this.refreshStateCtrl();
      this.showHint('收获');
      return this.showFruit(ground);
    }
    const wait = this.nextWateringTime - now();
    this.ui.btn.title = this.soilType === SoilState.成长中 ? clientFormat('浇水') : wait < 0 ? '' : timeFormat(wait);
  }
}

const RIPE: readonly number[] = [FriendSoilState.不可以偷取, FriendSoilState.可以偷取, FriendSoilState.果实不足];
const HINTS: Partial<Record<FriendSoilState, string>> = { [FriendSoilState.可以偷取]: '偷取', [FriendSoilState.可以浇水]: '浇水' };

/** A plot of a friend's garden. Shows what the visiting player may do there. */
export class VT_种植园_好友土地 extends Bed {
  private readonly ui = parts(this, '种植园/种植园_vt_好友');
  soilType: FriendSoilState = FriendSoilState.未播种;

  init(ground: PlantationGround, state: FriendSoilState): void {
    this.touchAble(true);
    // A `LastWateringTime` of 0 stands for a plant that was never watered.
    this.turnTo(state, ground.LastWateringTime !== 0);
    if (state === FriendSoilState.未播种) this.clearPlant();
    else if (RIPE.includes(state)) this.showFruit(ground);
    else this.showName(ground.SeedId);
  }
  reclaim(): void {
    this.turnTo(FriendSoilState.未播种, false);
    this.clearPlant();
    this.touchAble(false);
  }
  private turnTo(state: FriendSoilState, isWatered: boolean): void {
    this.soilType = state;
    this.ui.ctrl.state.turn(state);
    this.ui.ctrl.state_friends.turn(state !== FriendSoilState.未播种 && isWatered);
    this.showHint(HINTS[state] ?? '');
  }
  /** Returns true when the plant has just ripened. */
  updateBar(ground: PlantationGround): boolean {
    if (this.soilType === FriendSoilState.未播种 || RIPE.includes(this.soilType)) return false;
    const isRipe = this.showGrowth(ground) <= 0;
    // `showGrowth` leaves the title empty only below 0, so at exactly 0 seconds the time is
    // cleared here.
    if (isRipe) this.ui.bar.title = '';
    return isRipe;
  }
}
