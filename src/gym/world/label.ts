import type { Vector3 } from 'three';
import type { GymInfo } from '@proto';
import type { GymCoordinatesConfig } from '@/config/index.ts';
import { data } from '@/data/index.ts';
import { Handler } from '@/platform/handler.ts';
import { type Node3D, worldToStage } from '@/platform/scene3d/index.ts';
import { clearTimers } from '@/platform/timer.ts';
import { killTweens, shake } from '@/platform/tween.ts';
import { parts, type UIButton, type UIComponent, UIPackage } from '@/platform/ui/index.ts';
import { CharacterDirection, NPC3D } from '@/ui/figures/index.ts';
import { updateFloor } from './floor.ts';
import { openWithGuide } from './guide-form.ts';
import { LeaderTalk } from './leader-talk.ts';
import { GymGuideKind, showGymWindow } from './show-gym.ts';
import { Visitors } from './visitors.ts';

/** Height of the label above the foot of the house. Index: the gym's tier. */
const LABEL_HEIGHTS = [0, 0.5, 0.5, 0.6, 1.25];
/** Distance from the house to its leader, along x and z. Index: the gym's tier. */
const LEADER_OFFSETS = [[0, 0], [0, 2.5], [0, 3.25], [0, 4.25], [-0.25, 5.5]] as const;
/** Labels are placed as long as their house is within this multiple of the screen's width and height. */
const VISIBLE_AREA_FACTOR = 1.2;
/** Heights of the areas at the top and bottom of the screen where labels are hidden, because they would overlap the texts and buttons there. */
const HEADER_HEIGHT = 200, FOOTER_HEIGHT = 310;
const point = { x: 0, y: 0 };

/**
 * A gym in the gym world: its name over the house, the camp's colour on the ground, its leader until the player has beaten him,
 * and the players who fight there.
 */
export class UI_道馆_标题 {
  readonly ui: UIButton;
  /** Latest state that the server has sent. */
  info: GymInfo | null = null;
  npc: NPC3D | null = null;
  /** What the guide explains at this gym: a `GymGuideKind`, not a flag. */
  isGuide: number = GymGuideKind.None;
  private readonly worldPosition: Vector3;
  private readonly shakeScale = { x: 1, y: 1 };
  private readonly visitors = new Visitors();
  private readonly leaderTalk = new LeaderTalk(this);

  constructor(layer: UIComponent, readonly gymSprite3d: Node3D, readonly camera: Node3D, readonly cfg: GymCoordinatesConfig, readonly refGymIndex: number, private readonly wasTap: () => boolean) {
    this.ui = layer.addChild(UIPackage.createObject('道馆', 'label_道馆3D标题') as UIButton);
    this.ui.setPivot(0.5, 0.5, true);
    this.ui.title = cfg.GymName;
    this.parts.level.title = String(cfg.Level);
    this.ui.onClick(this, () => this.wasTap() && this.onClick());
    this.worldPosition = gymSprite3d.position.clone();
    this.worldPosition.y += LABEL_HEIGHTS[cfg.Type]!;
    this.refreshCampState(0);
    if (this.isLeaderThere) this.addLeader();
  }
  private get parts() {
    return parts(this.ui, '道馆/label_道馆3D标题');
  }
  get refMapId(): number {
    return this.cfg.MapID;
  }
  get refGymType(): number {
    return this.cfg.Type;
  }
  /** The camp that holds the gym, from 1 to 3; 0 for none. */
  get color(): number {
    return this.parts.ctrl.color.selectedIndex;
  }
  private get isLeaderThere(): boolean {
    return data().gymData.isLeaderThere(this.cfg.GymID);
  }

  private addLeader(): void {
    const { cfg, gymSprite3d, camera } = this, [x, z] = LEADER_OFFSETS[cfg.Type]!;
    this.npc = new NPC3D(`${cfg.LeaderID}_m`);
    this.npc.startInitAsync(Handler.create(this, (npc: NPC3D) => {
      const place = gymSprite3d.position.clone();
      place.x += x;
      place.z += z;
      npc.addToScene(gymSprite3d, camera, place).addShadow().setScale(1).setDirection(CharacterDirection.Down);
    }));
  }

  refreshCampState(colour: number): void {
    this.parts.ctrl.color.setPage(colour);
    updateFloor(this.gymSprite3d, this.cfg.Type, colour);
  }
  refreshPlayersByInfo(gym: GymInfo, layer: UIComponent): void {
    const { level, relation } = this.parts;
    this.info = gym;
    level.title = String(gym.Level || '??');
    parts(relation).ctrl.us.setPage(data().gymData.checkGymIsPlayerCamp(gym));
    this.updateGymNpcState();
    if (this.npc) return;
    this.visitors.show(gym, layer);
    this.visitors.place(this.ui);
  }
  /** Removes the leader once the player has beaten him. */
  updateGymNpcState(): void {
    if (this.npc && !this.isLeaderThere) this.disposeNPC();
  }

  /** Moves the label to where its house is on the screen. Called whenever the camera has moved. */
  updatePosition(width: number, height: number): void {
    const { ui } = this, { x, y } = worldToStage(this.camera, this.worldPosition, point);
    ui.visible = x >= -ui.width / 2 && x <= VISIBLE_AREA_FACTOR * width && y >= -ui.height / 2 && y <= VISIBLE_AREA_FACTOR * height;
    ui.alpha = y < HEADER_HEIGHT || y > height - FOOTER_HEIGHT ? 0 : 1;
    if (ui.visible) ui.setXY(x, y);
    this.visitors.place(ui);
  }
  playShake(): void {
    const { ui, shakeScale } = this;
    killTweens(shakeScale);
    shake(Object.assign(shakeScale, { x: 1, y: 1 }), 0.1, 0.5).onUpdate(() => ui.setScale(shakeScale.x, shakeScale.y));
  }

  onClick(): void {
    // Guides also explain the other states of a gym whose leader the player hasn't beaten yet.
    if (this.npc && this.isGuide <= GymGuideKind.Attack) this.leaderTalk.begin();
    else if (this.isGuide > GymGuideKind.None) openWithGuide(this.isGuide, this.info, this.cfg);
    else showGymWindow(this.info, this.cfg);
  }

  disposeNPC(): void {
    this.leaderTalk.end();
    clearTimers(this);
    this.npc?.disponse();
    this.npc = null;
  }
  dispose(): void {
    this.disposeNPC();
    this.visitors.dispose();
    killTweens(this.shakeScale);
    this.ui.dispose();
  }
}
