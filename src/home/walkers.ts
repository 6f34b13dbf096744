import { GetNpcTable } from '@/config/tables/index.ts';
import { MathUtil } from '@/framework/math.ts';
import { type Node3D, stageToGround } from '@/platform/scene3d/index.ts';
import { stage } from '@/platform/stage/stage.ts';
import { HomeScenePlayer, type Road, getRandomPosition } from './walker.ts';

const ROADS: readonly Road[] = [
  { x: -125.7, width: 283, z: -26, depth: 13.1 },
  { x: -15.7, width: 21.4, z: 14.1, depth: 73.2 },
  { x: -82.5, width: 155.1, z: 94.4, depth: 27.3 },
  { x: 114.9, width: 79.9, z: 94.4, depth: 27.3 },
  { x: 75.7, width: 39, z: 133.7, depth: 35.7 },
];
/** One entry for each person in the streets: the index of their road. */
const WALKER_ROADS = [0, 0, 0, 1, 2, 3, 4];
const FACE_COUNT = 61;
/** Distance in pixels from the lower edge of the screen to the upper edge of the round buttons above the menu bar. */
const BUTTONS_HEIGHT = 240;

/** Returns the part of a road on which the buttons don't hide the people. */
function getVisiblePart(road: Road, camera: Node3D): Road {
  const end = stageToGround(camera, stage.width / 2, stage.height - BUTTONS_HEIGHT)?.z ?? Infinity;
  return { ...road, depth: Math.max(0, Math.min(road.depth, end - road.z)) };
}

/** The people in the city's streets. */
export class HomeScenePlayerMgr {
  readonly roads = ROADS;
  readonly npcIds = GetNpcTable().all().slice(0, FACE_COUNT).map((npc) => npc.Id);
  readonly players: HomeScenePlayer[] = [];
  preRoadIndex = -1;

  constructor(private scene: Node3D | null, private camera: Node3D | null) {
    for (const road of WALKER_ROADS) this.add(road);
  }

  /** Adds a person on the road with this index; by default on the next road in turn. */
  add(index = (this.preRoadIndex = (this.preRoadIndex + 1) % this.roads.length)): void {
    const whole = this.roads[index];
    if (!whole) return console.warn('没有道路可以生成角色了.');
    const npc = GetNpcTable().Get(this.npcIds[MathUtil.randomInt(0, this.npcIds.length - 1)]);
    if (!npc || !this.scene || !this.camera) return;
    const road = getVisiblePart(whole, this.camera), walker = new HomeScenePlayer(road);
    this.players.push(walker);
    walker.initWithNpc(npc.Npcmapres, this.camera, this.scene, getRandomPosition(road), MathUtil.randomInt(0, 3));
  }

  update(seconds: number): void {
    for (const walker of this.players) walker.update(seconds);
  }
  setActive(_on: boolean): void {}

  destroy(): void {
    for (const walker of this.players) walker.destroy();
    this.players.length = 0;
    this.scene = this.camera = null;
  }
}
