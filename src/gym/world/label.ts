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
import { layFloor } from './floor.ts';
import { GymGuideKind, openWithGuide } from './guide-form.ts';
import { LeaderTalk } from './leader-talk.ts';
import { showGymWindow } from './show-gym.ts';
import { Visitors } from './visitors.ts';

/** How far the label hangs over the house's foot, and where its leader stands, by tier. */
const RAISED = [0, 0.5, 0.5, 0.6, 1.25];
const LEADER = [[0, 0], [0, 2.5], [0, 3.25], [0, 4.25], [-0.25, 5.5]] as const;
/** Labels are shown up to so much of the screen beyond its right and lower edge. */
const BEYOND = 1.2;
/** Under the plates above and the buttons below, words would only mix with words. */
const HEAD = 200, FOOT = 310;
const point = { x: 0, y: 0 };

/** A gym of the world: its name over the house, the camp's colour on the ground, its leader until he is beaten, who fights there. */
export class UI_道馆_标题 {
  readonly ui: UIButton;
  /** The newest that the server has told. */
  info: GymInfo | null = null;
  npc: NPC3D | null = null;
  isGuide: number = GymGuideKind.None;
  private readonly at: Vector3;
  private readonly size = { x: 1, y: 1 };
  private readonly visitors = new Visitors();
  private readonly talk = new LeaderTalk(this);

  constructor(layer: UIComponent, readonly gymSprite3d: Node3D, readonly camera: Node3D, readonly cfg: GymCoordinatesConfig, readonly refGymIndex: number, private readonly wasTap: () => boolean) {
    this.ui = layer.addChild(UIPackage.createObject('道馆', 'label_道馆3D标题') as UIButton);
    this.ui.setPivot(0.5, 0.5, true);
    this.ui.title = cfg.GymName;
    this.parts.level.title = String(cfg.Level);
    this.ui.onClick(this, () => this.wasTap() && this.onClick());
    this.at = gymSprite3d.position.clone();
    this.at.y += RAISED[cfg.Type]!;
    this.refreshCampState(0);
    if (!this.isPassed) this.standLeader();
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
  /** The camp that holds it, 0 to 3. */
  get color(): number {
    return this.parts.ctrl.color.selectedIndex;
  }
  private get isPassed(): boolean {
    return data().gymData.checkGymTaskIsPassByGymId(this.cfg.GymID);
  }

  private standLeader(): void {
    const { cfg, gymSprite3d, camera } = this, [x, z] = LEADER[cfg.Type]!;
    this.npc = new NPC3D(`${cfg.LeaderID}_m`);
    this.npc.startInitAsync(Handler.create(this, (npc: NPC3D) => {
      const place = gymSprite3d.position.clone();
      place.x += x;
      place.z += z;
      npc.addToScene(gymSprite3d, camera, place).addShadow().setScale(1).setDirection(CharacterDirection.Down);
    }));
  }

  refreshCampState(colour: number): void {
    this.parts.ctrl.color.turn(colour);
    layFloor(this.gymSprite3d, this.cfg.Type, colour);
  }
  refreshPlayersByInfo(gym: GymInfo, layer: UIComponent): void {
    const { level, relation } = this.parts;
    this.info = gym;
    level.title = String(gym.Level || '??');
    parts(relation).ctrl.us.turn(data().gymData.checkGymIsPlayerCamp(gym));
    this.updateGymNpcState();
    if (this.npc) return;
    this.visitors.show(gym, layer);
    this.visitors.place(this.ui);
  }
  /** A beaten leader leaves. */
  updateGymNpcState(): void {
    if (this.npc && this.isPassed) this.disposeNPC();
  }

  /** Over its house, for the camera's place. */
  place(width: number, height: number): void {
    const { ui } = this, { x, y } = worldToStage(this.camera, this.at, point);
    ui.visible = x >= -ui.width / 2 && x <= BEYOND * width && y >= -ui.height / 2 && y <= BEYOND * height;
    ui.alpha = y < HEAD || y > height - FOOT ? 0 : 1;
    if (ui.visible) ui.setXY(x, y);
    this.visitors.place(ui);
  }
  playShake(): void {
    const { ui, size } = this;
    killTweens(size);
    shake(Object.assign(size, { x: 1, y: 1 }), 0.1, 0.5).onUpdate(() => ui.setScale(size.x, size.y));
  }

  onClick(): void {
    if (this.npc) this.talk.begin();
    else if (this.isGuide > GymGuideKind.None) openWithGuide(this.isGuide, this.info, this.cfg);
    else showGymWindow(this.info, this.cfg);
  }

  disposeNPC(): void {
    this.talk.end();
    clearTimers(this);
    this.npc?.disponse();
    this.npc = null;
  }
  dispose(): void {
    this.disposeNPC();
    this.visitors.dispose();
    killTweens(this.size);
    this.ui.dispose();
  }
}
