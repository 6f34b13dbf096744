import { AudioMgr } from '@/framework/audio.ts';
import { LoadType } from '@/framework/resources/res-info.ts';
import { BaseScene } from '@/framework/scenes/scene.ts';
import { type SceneId, SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { showUI } from '../functions.ts';
import { UI_场景 } from './coming-window.ts';
import type { Stroll } from './folk.ts';

/** A main scene whose feature isn't there yet: its painted place with those who stroll there, its name and the bars that lead on. */
export abstract class ComingScene extends BaseScene {
  static override readonly coming = true;
  protected abstract readonly id: SceneId;
  protected abstract readonly title: string;
  protected abstract readonly background: string;
  protected abstract readonly music: string;
  protected abstract readonly folk: readonly Stroll[];

  /** What the place can tell already; it follows what the player owns. */
  protected note?: () => string;

  override OnInit(): void {
    this.needLoadRes.add(this.background, LoadType.IMAGE);
  }
  override OnEnter(): void {
    SceneMgr.getInstance().setCurrentScene(this.id);
    showUI(UI_场景, this.title, this.background, this.folk, this.note);
    AudioMgr.inst.playBGM(this.music);
    this.arrive();
  }
  /** What the player came for, when something sent him here. */
  protected arrive(): void {}
}
