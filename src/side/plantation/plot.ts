/*
 * Draws the plots of a garden, both the player's own and a friend's, as buttons on top of a common
 * base. The window calls `init` with a ground and its state, or `reclaim` for a cell without one,
 * and `updateBar` to follow the clock. `soilType` links these calls: `init` and `reclaim` set it,
 * and `updateBar` reads it to decide whether there is growth to show. Only the own plot changes it
 * by itself when the plant ripens; a friend's plot waits for the next `init`.
 */
import type { PlantationGround } from '@proto';
import { clientFormat, timeFormat } from '@/config/queries/formats.ts';
import { FriendSoilState, getPlantStage, PlantStage, SoilState } from '@/config/queries/modes/plantation.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { getName } from '@/config/queries/items.ts';
import { data } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { parts, UIButton, type UIMovieClip } from '@/platform/ui/index.ts';

const getServerSeconds = () => GameTimeMgr.getInstance().secondTime;
const MIN_BAR_VALUE = 2;

/** A plot of a garden: shows the plant, how far it has grown, and what the player can do there. */
abstract class Plot extends UIButton {
  /** The parts that both kinds of plots have. */
  private readonly sharedUi = parts(this, '种植园/种植园_vt_土地');

  protected showHint(picture: string, title = ''): void {
    const { btn } = this.sharedUi;
    // With no picture the icon becomes empty, and the button stays visible only if there is a
    // title.
    btn.icon = picture && `ui://种植园/提示_${picture}`;
    btn.title = title;
    btn.visible = !!(picture || title);
  }
  protected showName(item: number): void {
    this.sharedUi.label_name.text = getName(item) ?? '';
  }
  protected showFruit({ MatureFruitId }: PlantationGround): void {
    this.sharedUi.load_reward.url = MatureFruitId ? getIconUrlById(MatureFruitId) : '';
    this.showName(MatureFruitId);
    this.sharedUi.bar.value = 100;
    this.sharedUi.bar.title = '';
    // 0 seconds left selects the picture of a ripe plant.
    this.updatePlantState(0);
  }
  /** Shows how far the plant has grown, and returns the seconds until it is ripe. */
  protected showGrowth({ WateringShortenTime, SownTime, MatureCostTime }: PlantationGround): number {
    // `WateringShortenTime` is added to the time passed. For a plant sown at 5000 that needs 800
    // and has 200 saved, at 5400 `elapsed` is 600, `left` is 200 and the bar shows 75.
    const { bar } = this.sharedUi, elapsed = getServerSeconds() + WateringShortenTime - SownTime, left = MatureCostTime - elapsed;
    // Keeps a small piece of the bar visible right after sowing, when the share is 0.
    bar.value = Math.max(MIN_BAR_VALUE, (100 * elapsed) / MatureCostTime);
    bar.title = left < 0 ? '' : timeFormat(left);
    this.updatePlantState(left);
    return left;
  }
  updatePlantState(left: number): void {
    const stage = getPlantStage(left);
    if (stage === undefined) return console.error('没有获取到');
    this.sharedUi.ctrl.plantState.setPage(stage);
  }
  protected clearPlant(): void {
    this.sharedUi.ctrl.plantState.setPage(PlantStage.无);
    this.sharedUi.label_name.text = '';
  }
  touchAble(on: boolean): void {
    this.enabled = on;
  }

  /** Plays the watering effect. A higher grade brings more drops. */
  playWaterDrop(grade: number): void {
    const { water1, water2, water3 } = this.sharedUi;
    // One of the first two clips plays for any grade; `water3` joins in from grade 2.
    playOnce(grade ? water2 : water1);
    if (grade > 1) playOnce(water3);
  }
  playHarvest(): void {
    playOnce(this.sharedUi.soid);
  }
}

function playOnce(clip: UIMovieClip): void {
  clip.visible = clip.playing = true;
  // Hides the clip when it has finished, so no last frame stays on the plot.
  clip.setPlaySettings(0, -1, 1, -1, () => (clip.visible = false));
}

/** A plot of the player's own garden. */
export class VT_种植园_土地 extends Plot {
  /**
   * The base class has its own private view of these parts under another name, because TypeScript
   * doesn't allow the same private name in both classes.
   */
  private readonly ui = parts(this, '种植园/种植园_vt_土地');
  soilType: SoilState = SoilState.开垦荒地;
  private nextWateringTime = 0;

  init(ground: PlantationGround, state: SoilState): void {
    // Undoes an earlier `reclaim` on this cell, which may have disabled it.
    this.touchAble(true);
    this.soilType = state;
    this.refreshStateCtrl();
    const { bagData, farmData } = data(), hasSeeds = bagData.getSeeds().length > 0;
    // Page 0 hides the note where there is nothing to do: just watered, or empty without seeds in
    // the bag.
    parts(this.ui.btn).ctrl.showNote.setPage(state === SoilState.已浇水 || (state === SoilState.播种 && !hasSeeds) ? 0 : 1);
    if (state === SoilState.播种) {
      this.clearPlant();
      this.showHint('播种');
    } else if (state === SoilState.收获) {
      this.showHint('收获');
      this.showFruit(ground);
    } else {
      // Last watered at 1000 with an interval of 300, the next watering is due at 1300, and at
      // 1240 the button counts 60 seconds. `updateBar` needs this value, so it is set first.
      this.nextWateringTime = ground.LastWateringTime + farmData.wateringInterval;
      this.showHint('浇水');
      this.showName(ground.SeedId);
    }
    // Does nothing for empty or ripe plots. For a growing one it fills bar and button title, after
    // `showHint` has emptied that title.
    this.updateBar(ground);
  }
  refreshStateCtrl(): void {
    this.ui.ctrl.state.setPage(this.soilType);
  }
  /** Shows a plot that the player doesn't have yet. Only the first of these can be bought, so only it is enabled. */
  reclaim(isNext: boolean): void {
    this.soilType = SoilState.开垦荒地;
    this.refreshStateCtrl();
    this.clearPlant();
    this.showHint('');
    this.touchAble(isNext);
  }
  updateBar(ground: PlantationGround): void {
    // Only these two states have growth to show; the others keep what `init` or `reclaim` has
    // drawn.
    if (this.soilType !== SoilState.成长中 && this.soilType !== SoilState.已浇水) return;
    if (this.showGrowth(ground) <= 0) {
      // Changes the state so that the next call stops at the check above and the full bar stays.
      this.soilType = SoilState.收获;
      this.refreshStateCtrl();
      this.showHint('收获');
      return this.showFruit(ground);
    }
    const wait = this.nextWateringTime - getServerSeconds();
    // A plot ready for water shows the word for it, a watered one the time until the next
    // watering, and nothing once that time is below 0.
    this.ui.btn.title = this.soilType === SoilState.成长中 ? clientFormat('浇水') : wait < 0 ? '' : timeFormat(wait);
  }
}

/**
 * In these states the fruit is shown and the bar stays full, whether or not the visitor may take
 * any.
 */
const RIPE_STATES: readonly number[] = [FriendSoilState.不可以偷取, FriendSoilState.可以偷取, FriendSoilState.果实不足];
const HINT_PICTURES: Partial<Record<FriendSoilState, string>> = { [FriendSoilState.可以偷取]: '偷取', [FriendSoilState.可以浇水]: '浇水' };

/** A plot of a friend's garden. Shows what the visiting player may do there. */
export class VT_种植园_好友土地 extends Plot {
  private readonly ui = parts(this, '种植园/种植园_vt_好友');
  soilType: FriendSoilState = FriendSoilState.未播种;

  init(ground: PlantationGround, state: FriendSoilState): void {
    this.touchAble(true);
    // The watered mark depends on `LastWateringTime` being other than 0, and `setState` drops it
    // for unsown plots.
    this.setState(state, ground.LastWateringTime !== 0);
    if (state === FriendSoilState.未播种) this.clearPlant();
    else if (RIPE_STATES.includes(state)) this.showFruit(ground);
    else this.showName(ground.SeedId);
  }
  /** Shows a plot that the friend doesn't have yet. */
  reclaim(): void {
    this.setState(FriendSoilState.未播种, false);
    this.clearPlant();
    this.touchAble(false);
  }
  private setState(state: FriendSoilState, isWatered: boolean): void {
    this.soilType = state;
    this.ui.ctrl.state.setPage(state);
    this.ui.ctrl.state_friends.setPage(state !== FriendSoilState.未播种 && isWatered);
    // States without an entry get an empty hint, which hides the button.
    this.showHint(HINT_PICTURES[state] ?? '');
  }
  updateBar(ground: PlantationGround): void {
    // The result of `showGrowth` isn't used: the caller works out the state anew and passes it to
    // `init`.
    if (this.soilType !== FriendSoilState.未播种 && !RIPE_STATES.includes(this.soilType)) this.showGrowth(ground);
  }
}
