/*
 * Fills a loaded scene with figures and gives each one a `Walker`, which moves it from then on.
 * People and pets stroll around their starting points, while the player moves only when `goTo`
 * passes on a goal. Changing clothes replaces both the player's figure and its walker, so position
 * and running state are carried over here.
 */
import { Vector3 } from 'three';
import { wardrobe } from '../../content/art/species.ts';
import { Handler } from '@/platform/handler.ts';
import { loadScene, type Node3D, type SceneView, stageToGround } from '@/platform/scene3d/index.ts';
import { Character3D, CharacterAnimationType, type CharacterBase3D, NPC3D, Pet3D } from '@/ui/figures/index.ts';
import { Walker } from './walker.ts';

export const SCENE_URL = 'scene/MeshScene_viewer/Conventional/viewer.ls';

/**
 * Name, x and z of each figure; the pets below have an id instead of a name.
 */
const people = [['803001_m', -4, -5], ['803005_m', 4, -4.6], ['803009_m', 8, 0.4], ['803010_m', -8, 1.2], ['803007_m', 2.2, 7.4], ['803003_m', 1.6, -6]] as const;
const pets = [[101001, -2.6, 2.6], [101005, 2.4, 2.2], [101010, 2.2, 5.2], [101025, -6, 2.4], [101021, -3.6, -2], [101048, 4.6, -1.6], [101042, -2.4, -5.4], [107014, 7, 2.6], [101046, -4, 7], [101068, 0, 5.2]] as const;

/** A village green with people and pets. The player's figure walks to the place that is tapped. */
export class Village {
  readonly scene: SceneView = loadScene(SCENE_URL)!.show();
  private readonly camera: Node3D = this.scene.camera()!;
  private outfitIndex = 0;
  private isRunning = false;
  private player: Character3D;
  private walker: Walker;

  constructor() {
    // Comes first because it sets `player` and `walker`, which have no initial values.
    this.changeClothes();
    for (const [name, x, z] of people) this.loadFigure(new NPC3D(name), x, z, 2.4);
    for (const [id, x, z] of pets) this.loadFigure(new Pet3D(id), x, z, 1.6);
  }

  goTo(x: number, y: number): void {
    const point = stageToGround(this.camera, x, y);
    // A tap that yields no point on the ground is ignored, and the player keeps its present goal.
    if (point) this.walker.goTo(point);
  }

  run(on: boolean): void {
    this.isRunning = on;
    this.player.setAnimationType(on ? CharacterAnimationType.run : CharacterAnimationType.walk);
    this.walker.speed = on ? 4.5 : 2.2;
  }

  /** Replaces the player's figure with one in the next clothes. */
  changeClothes(): void {
    // On the first call there is no player yet, hence the fixed starting point. Later the position
    // is cloned before the old figure is disposed of.
    const at = this.player?.root?.position.clone() ?? new Vector3(0, 0, 1.4);
    this.player?.disponse();
    // Each list wraps at its own length: with 3 heads and 2 clothes, index 3 gives head 0 and
    // clothes 1. An empty list would give undefined.
    const part = (ids: number[]) => ids[this.outfitIndex % ids.length]!;
    this.player = new Character3D().init(part(wardrobe.heads), part(wardrobe.clothes), part(wardrobe.feet));
    this.outfitIndex++;
    // Radius 0 keeps the player from strolling. The new walker has no goal, so a walk in progress
    // ends here.
    this.walker = this.placeFigure(this.player, at, 0);
    // The new figure and walker know nothing of the chosen pace, so it is applied again.
    this.run(this.isRunning);
  }

  private loadFigure(figure: NPC3D | Pet3D, x: number, z: number, strollRadius: number): void {
    // The figure enters the scene only when its loading calls back, so figures may appear in any
    // order.
    figure.startInitAsync(Handler.create(this, () => this.placeFigure(figure, new Vector3(x, 0, z), strollRadius)));
  }

  private placeFigure(figure: CharacterBase3D, at: Vector3, strollRadius: number): Walker {
    figure.addToScene(this.scene, this.camera, at).addShadow().setDirection(figure.direction).startAutoAnimationPlay();
    // `root` is read after `addToScene`, and `at` also becomes the centre of the stroll.
    return figure.root!.addScript(new Walker(figure, at, strollRadius));
  }
}
