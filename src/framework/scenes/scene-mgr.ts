import type { LoadGruopInfo } from '../resources/load-group.ts';
import { type BaseScene, freeSceneResources } from './scene.ts';

/** The main scenes; the pages of the bottom menu bar have the same numbers. */
export const SceneId = { home: 0, catch: 1, battle: 2, bag: 3, gym: 4 } as const;
export type SceneId = (typeof SceneId)[keyof typeof SceneId];

export interface SceneClass {
  readonly key: string;
  new (): BaseScene;
}

/** Switches between the scenes; one instance of each class, made on first use. */
export class SceneMgr {
  private static instance: SceneMgr | null = null;
  private mScenes = new Map<SceneClass, BaseScene>();
  private mCurScene: BaseScene | null = null;
  private mCommAssetGroupInfo: LoadGruopInfo | null = null;
  private mCurSceneName: SceneId | -1 | null = -1;

  static getInstance(): SceneMgr {
    return (this.instance ??= new SceneMgr());
  }

  /** Sets what every new scene loads in addition to its own resources. */
  init(common: LoadGruopInfo): void {
    this.mCommAssetGroupInfo = common;
  }

  GoTo(scene: SceneClass, ...params: unknown[]): void {
    console.log(`[scene]GoTo:${scene.key}`);
    const held = this.mScenes.get(scene);
    if (held && held === this.mCurScene) return console.error('当前场景与目标场景一样无法重新进入这个场景');
    this.mCurScene?.Leave();
    const next = held ?? this.create(scene);
    this.mCurScene = next;
    next.ResetLoadErrorCount();
    next.Enter(...params);
  }

  /** Leaves the current scene and forgets all scenes, so that the next `GoTo` creates new ones. */
  LeaveCurrentScene(): void {
    const scene = this.mCurScene;
    if (scene) {
      scene.Leave();
      scene.doClearRes();
      freeSceneResources();
    }
    this.mCurScene = null;
    this.setCurrentScene(null);
    this.mScenes.clear();
  }

  /** Only records the id. `GoTo` changes the scene. */
  setCurrentScene(id: SceneId | null): void {
    this.mCurSceneName = id;
  }
  /** Id that `setCurrentScene` has recorded last. Scenes that record none, such as the catch room, keep the id of the previous scene. */
  get CurrentScene(): SceneId | -1 | null {
    return this.mCurSceneName;
  }
  /** Hides or shows the scene that the player is in. */
  setActive(on: boolean): void {
    this.mCurScene?.SetActive(on);
  }
  /** Key of the current scene; empty until its load has ended. */
  get enteredSceneKey(): string {
    return this.mCurScene?.isEnter ? (this.mCurScene.constructor as unknown as SceneClass).key : '';
  }
  /** Whether the current scene is still loading, or has been left already, like a contest's room that shows the result. All windows will close when a scene is entered. */
  get isLoading(): boolean {
    return !!this.mCurScene && !this.mCurScene.isEnter;
  }
  /** Whether this scene is the current one, even if it is still loading. */
  checkIsEqualScene(scene: SceneClass): boolean {
    const held = this.mScenes.get(scene);
    return !!held && held === this.mCurScene;
  }

  private create(type: SceneClass): BaseScene {
    const scene = new type();
    if (scene._is_need_comm_assets) scene.needLoadRes.addOtherGroup(this.mCommAssetGroupInfo);
    this.mScenes.set(type, scene);
    return scene;
  }
}
