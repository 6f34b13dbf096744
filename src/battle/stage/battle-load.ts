import { LoadGruopInfo } from '@/framework/resources/load-group.ts';
import { PackType } from '@/framework/resources/res-info.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { Handler } from '@/platform/handler.ts';
import { loader } from '@/platform/load/loader.ts';
import { loadScene, type SceneView } from '@/platform/scene3d/index.ts';

/** Part of the progress bar for the shared files and the scene, half of it for each; the rest is for the effects. */
const SCENE_PROGRESS = 0.8;

/** Loads the files of a battle. Tables, windows and shared prefabs stay loaded; the scene and its effects are freed together. */
export class BattleLoad {
  private common = new LoadGruopInfo();
  private scene = new LoadGruopInfo();
  private effects = new LoadGruopInfo();

  /** Calls `done` with the scene, or with null if it can't be shown. */
  start(name: string, effects: readonly string[], progress: (part: number) => void, done: (scene: SceneView | null) => void): void {
    const url = UrlConst.getSceneUrl(name);
    this.common = new LoadGruopInfo()
      .addPackage('battle', '战斗', true)
      .addTables('pettype', 'item', 'equipment', 'skill', 'ability', 'petskill', 'stage_buff', 'result', 'gymUpdate', 'gymConfig')
      .add3d(UrlConst.getPrefabPlayerShadowUrl(), 'sprite', true).add3d(UrlConst.getPrefabPlayerExclaimUrl(), 'sprite', true)
      .add3d(UrlConst.getParticleEffect('Normal'), 'sprite', true).add3d(UrlConst.getParticleEffect('Heal'), 'sprite', true)
      .add('res/plf/comm.texture.zip', PackType.TEXTUREZIP, true).add(UrlConst.Effects, PackType.PLFBZIP, true);
    this.scene = new LoadGruopInfo().add(`res/plf/${name}.texture.zip`, PackType.TEXTUREZIP, true).add(`res/plf/${name}.plfb.zip`, PackType.PLFBZIP, true).add3d(url, 'scene', true);
    this.effects = new LoadGruopInfo();
    const run = (group: LoadGruopInfo, from: number, to: number, then: () => void) => group
      .onItemCompletion(Handler.create(this, (part: number) => progress(from + (to - from) * part), [], false))
      .onCompletion(Handler.create(this, (ok: boolean) => (ok ? then() : done(null)))).start();
    run(this.common, 0, SCENE_PROGRESS / 2, () => {
      this.common.startAddUipkPackagesAfterDone();
      run(this.scene, SCENE_PROGRESS / 2, SCENE_PROGRESS, () => {
        this.effects.onItemCompletion(Handler.create(this, (part: number) => progress(SCENE_PROGRESS + (1 - SCENE_PROGRESS) * part), [], false));
        this.addEffects(effects, () => done(loadScene(url)));
      });
    });
  }

  /** Loads more effects; those that are already loaded are skipped. If an effect is missing, `done` is called all the same and its skill shows nothing. */
  addEffects(names: readonly string[], done: () => void = () => {}): void {
    const { effects } = this;
    for (const name of names) effects.add3d(UrlConst.getSkillEffectUrl(name), 'sprite', true);
    effects.onCompletion(Handler.create(this, (ok: boolean) => {
      if (ok) return done();
      // Run the group again with only the files that exist. A group that has never completed without a failure wouldn't free its files later.
      effects.needLoad = effects.needLoad.filter((r) => loader.has(r.url));
      effects.onCompletion(Handler.create(this, done)).start();
    })).start();
  }

  /** Cancels a running load and frees the files of the scene. */
  free(): void {
    this.common.stop();
    this.scene.clearRes(true);
    this.effects.clearRes(true);
  }
}
