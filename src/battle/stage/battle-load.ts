import { LoadGruopInfo } from '@/framework/resources/load-group.ts';
import { PackType } from '@/framework/resources/res-info.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { Handler } from '@/platform/handler.ts';
import { loader } from '@/platform/load/loader.ts';
import { loadScene, type SceneView } from '@/platform/scene3d/index.ts';

/** The scene's part of the way; its effects take the rest. */
const SCENE_PART = 0.8;

/** What a battle loads. Tables, windows and shared prefabs stay for good; the scene and the effects go with it. */
export class BattleLoad {
  private common = new LoadGruopInfo();
  private scene = new LoadGruopInfo();
  private effects = new LoadGruopInfo();

  /** Answers with the scene, or with null when it can't be shown. */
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
    run(this.common, 0, SCENE_PART / 2, () => {
      this.common.startAddUipkPackagesAfterDone();
      run(this.scene, SCENE_PART / 2, SCENE_PART, () => {
        this.effects.onItemCompletion(Handler.create(this, (part: number) => progress(SCENE_PART + (1 - SCENE_PART) * part), [], false));
        this.addEffects(effects, () => done(loadScene(url)));
      });
    });
  }

  /** Those that are there already cost nothing; a skill whose effect is missing shows nothing. */
  addEffects(names: readonly string[], done: () => void = () => {}): void {
    const { effects } = this;
    for (const name of names) effects.add3d(UrlConst.getSkillEffectUrl(name), 'sprite', true);
    effects.onCompletion(Handler.create(this, (ok: boolean) => {
      if (ok) return done();
      // Once more, for what has come: only a group that ends well frees it later.
      effects.needLoad = effects.needLoad.filter((r) => loader.has(r.url));
      effects.onCompletion(Handler.create(this, done)).start();
    })).start();
  }

  /** Ends a load that is under way, and frees what belongs to the scene. */
  free(): void {
    this.common.stop();
    this.scene.clearRes(true);
    this.effects.clearRes(true);
  }
}
