import { GetSkillTable } from '@/config/index.ts';
import { BATTLE_IDLE_POS_INDEX, BattleSide, BattleType, data, idlePlay, loginNote } from '@/data/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { startup } from '@/framework/higher-layers.ts';
import { QuickPage } from '@/framework/scenes/quick-page.ts';
import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import type { Node3D, SceneView } from '@/platform/scene3d/index.ts';
import { stage } from '@/platform/stage/stage.ts';
import { clearTimers, gameTimer } from '@/platform/timer.ts';
import type { UIComponent } from '@/platform/ui/index.ts';
import { closeUI, closeWindow, getWindow, showUI } from '@/ui/index.ts';
import { Scene3D } from '@/ui/scenes/scene-3d.ts';
import { UI_战斗_玩法 } from '../hud/window.ts';
import { BattleLoad } from './battle-load.ts';
import { fitToScreen } from './fit-to-screen.ts';
import type { BattleField } from './pet-effects.ts';
import { positionLayouts } from './position-layouts.ts';
import { centreRows, getZoom } from './rows.ts';
import { SkillSheets } from './skill-effect.ts';
import { skyEffect } from './sky-effect.ts';
import { StagedPet } from './staged-pet.ts';
import { UI_战斗切换 } from './switch-window.ts';

/** Delay before the next pet appears, so that the defeated one is gone by then. */
const REPLACEMENT_DELAY_MS = 2000;

/** Scenes of the battle types that have their own. All other battles use the scene of the player's land on the main line. */
const battleSceneNames: Partial<Record<BattleType, string>> = {
  [BattleType.PVP]: 'Battle_pvp', [BattleType.军团]: 'Battle_pvp', [BattleType.战斗记录播放]: 'Battle_pvp', [BattleType.竞技场]: 'Battle_pvp', [BattleType.组队战]: 'Battle_pvp',
  [BattleType.露波的宝藏]: 'Battle_pvp', [BattleType.远征]: 'Battle_2', [BattleType.道馆挑战]: 'Battle_gym', [BattleType.道馆训练]: 'Battle_gym', [BattleType.爬塔]: 'Battle_pata',
};

/** The one 3D scene in which battles are shown. It stays loaded for the next battle on the same ground. */
export class Battle3D extends Scene3D {
  static inst: Battle3D | null = null;
  static readonly VAILD_SCENES: readonly string[] = ['Battle_1', 'Battle_2', 'Battle_3', 'Battle_4', 'Battle_5', 'Battle_pvp', 'Battle_gym', 'Battle_pata'];

  currentBattleMapName = '';
  battleScene3D: SceneView | null = null;
  battleCamera: Node3D | null = null;
  /** Node that contains the positions of the pets and the effect of the weather. */
  SkyPosition: Node3D | null = null;
  /** Nodes of the pets' positions. Key: position. */
  readonly battlePlayerPosList = new Map<number, Node3D>();
  readonly sheets = new SkillSheets();
  /** Effect of the weather. */
  readonly skillSkyApp = new skyEffect(() => this.SkyPosition);
  private readonly load = new BattleLoad();

  static Enter(): void {
    const { battleData, hangupData } = data();
    let name = battleSceneNames[battleData.type!] ?? hangupData.getCurrentHangupBattleSceneName();
    if (!this.VAILD_SCENES.includes(name)) {
      console.error('配置的战斗场景无效 : ', name);
      name = 'Battle_1';
    }
    (this.inst ??= new Battle3D()).Load(name);
  }

  private get pets(): StagedPet[] {
    const { team1Pets, team2Pets } = data().battleData;
    return [...team1Pets, ...team2Pets].filter((pet) => pet instanceof StagedPet);
  }

  override Load(name: string): void {
    data().battleData.SetPause(true);
    this.sheets.release();
    const effects = getEffectNames(this.pets);
    if (name === this.currentBattleMapName && this.battleScene3D) {
      this.load.addEffects(effects);
      return this.initSceneAfterLoaded();
    }
    this.disposeScene();
    this.currentBattleMapName = name;
    console.log('[BATTLE]加载新的战斗场景:', name);
    const cover = UI_战斗切换.Show();
    this.load.start(name, effects, (part) => cover.OnUpdate(part), (scene) => {
      if (!scene) return this.fail();
      this.battleScene3D = scene.show();
      this.battleCamera = scene.camera();
      this.initSceneAfterLoaded();
    });
  }
  private fail(): void {
    this.load.free();
    loginNote.showShowPreError = '进入场景失败';
    startup.backToLoginScene(true);
  }

  private initSceneAfterLoaded(): void {
    const scene = this.battleScene3D!;
    scene.active = true;
    closeWindow('UI_切换场景加载');
    closeUI(UI_战斗切换);
    this.fit();
    stage.on('resize', this, this.fit);
    this.SkyPosition = scene.child('Position');
    this.showHud();
    this.battlePlayerPosList.clear();
    for (const position of positionLayouts.keys()) {
      const node = this.SkyPosition!.child(String(position))!;
      node.localScale.x = 0;
      this.battlePlayerPosList.set(position, node);
    }
    centreRows(this.battlePlayerPosList, this.pets.map((pet) => pet.posIndex));
    this.ShowDazhaoBg(0);
    this.pets.filter((pet) => !pet.isDead && pet.posIndex !== BATTLE_IDLE_POS_INDEX).forEach((pet, order) => this.spawnPet(pet, order));
    ListenerMgr.inst.on(GameEventType.BattlePetOn, this, this.onBattlePetOn);
    ListenerMgr.inst.event(GameEventType.BattleStarted, 1);
  }
  /** During idle play, the HUD is placed inside the main window of the idle scene. */
  private showHud(): void {
    const idle = idlePlay.isHere() ? getWindow('UI_战斗_主界面') : null;
    if (idle) SceneMgr.getInstance().setActive(false);
    idle?.view?.getController('isBattle')?.setPage(1);
    showUI(UI_战斗_玩法, idle?.getChild<UIComponent>('battlefullui') ?? undefined);
  }
  /** Adjusts camera and panels to the screen. Also called on resize, because phones change the page's height while it is used. */
  private fit(): void {
    fitToScreen(this.battleScene3D!, this.battleCamera!, this.currentBattleMapName, getZoom(this.pets.map((pet) => pet.posIndex)));
    for (const pet of this.pets) pet.updateHudPosition();
  }

  private spawnPet(pet: StagedPet, order: number): void {
    const field: BattleField = { scene: this.battleScene3D!, camera: this.battleCamera!, sheets: this.sheets };
    pet.startInstanceAsync(this.battlePlayerPosList.get(pet.posIndex)!, order, field);
  }
  private onBattlePetOn(pet: StagedPet): void {
    // The pet owns the timer, so that several pets can be waiting at the same time.
    if (this.battleScene3D?.active) gameTimer.once(REPLACEMENT_DELAY_MS, pet, this.spawnReplacement, [this]);
  }
  private spawnReplacement(this: StagedPet, battle: Battle3D): void {
    if (data().battleData.isBattleFighting && !this.isDead) battle.spawnPet(this, 0);
  }

  /** Darkens the scene while a side makes its special move. 0 makes the scene bright again. */
  ShowDazhaoBg(side: BattleSide | 0): void {
    const scene = this.battleScene3D;
    if (!scene) return;
    for (const [name, of] of [['dazhao_self', BattleSide.正方], ['dazhao_enemy', BattleSide.对方]] as const) {
      const curtain = scene.child(name);
      if (curtain) curtain.active = of === side;
    }
  }

  override Dispose(clearRes = true): void {
    console.log('Battle3D.Dispose clearRes=', clearRes);
    ListenerMgr.inst.offAllCaller(this);
    stage.offAll(this);
    clearTimers(this);
    data().battleData.DisposeBattlePetInstances();
    this.skillSkyApp.disponse();
    this.sheets.release();
    const { battleScene3D: scene } = this;
    if (clearRes || !scene || !data().runtimeConfig.cachedBattleScene) this.disposeScene();
    else scene.active = false;
    if (QuickPage.inst.callExitBattleFirstHandler()) console.log('%c [战斗]战斗场景释放后，有界面玩法的回调执行完毕!', 'color:green');
  }
  private disposeScene(): void {
    closeUI(UI_战斗切换);
    this.battleScene3D?.destroy();
    this.battleScene3D = this.battleCamera = this.SkyPosition = null;
    this.currentBattleMapName = '';
    this.battlePlayerPosList.clear();
    this.load.free();
    this.skillSkyApp.free();
  }
}

/** Names of all effects that the skills of the living pets use. */
function getEffectNames(pets: readonly StagedPet[]): string[] {
  const skills = pets.filter((pet) => !pet.isDead).flatMap((pet) => pet.info.Skills.map(({ SkillId }) => GetSkillTable().Get(SkillId)));
  return [...new Set(skills.flatMap((skill) => (skill ? `${skill.Skilleffect}|${skill.Skillfull}|${skill.Skillhiteffect}`.split('|') : [])))].filter(Boolean);
}
