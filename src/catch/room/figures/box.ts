/*
 * Stands a picture in the scene for a limited time. `init` places the box and starts its timer,
 * and the picture is loaded meanwhile, so the box already has a position before its picture
 * arrives. When the time is up, `clear` removes the box and announces it, while `destroy` alone
 * removes it silently.
 */
import { Vector3 } from 'three';
import { getCatchEventInfo } from '@/config/queries/catching.ts';
import { Definition } from '@/framework/constants.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { loader } from '@/platform/load/loader.ts';
import { createQuad, Node3D } from '@/platform/scene3d/index.ts';
import type { Picture } from '@/platform/stage/texture.ts';
import { systemTimer } from '@/platform/timer.ts';
import type { CatchRandomEvent } from '@proto';

/** Pictures of the box. Index: rarity of the event. */
const BOX_PICTURES = [UrlConst.Tex_CatchBox, ...[1, 2, 3].map((grade) => UrlConst.Tex_CatchBox.replace('.png', `${grade}.png`))];

/** A treasure box that stands among the pets until its event is over. */
export class CatchBox {
  isInit = false;
  private root: Node3D | null = null;
  private readonly currentPosition = new Vector3();

  constructor(readonly info: CatchRandomEvent) {}

  init(scene: Node3D, position: Vector3, camera: Node3D, lifeMs: number): void {
    this.root = scene.add(new Node3D('box'));
    this.root.object.rotateX(-(1 + camera.localRotation.x));
    // Copies the vector, so the caller may reuse its own afterwards.
    this.root.localPosition = this.currentPosition.copy(position);
    this.creatMeshBox(this.root);
    this.isInit = true;
    systemTimer.once(lifeMs, this, this.clear);
  }
  private creatMeshBox(root: Node3D): void {
    const quad = root.add(createQuad('box', { blend: 'cutout', cutoff: 0.1 }));
    quad.setScale(2 * Definition.BoxWith);
    quad.localPosition.y = Definition.BoxWith;
    // An event without a table row gets picture 0, and so does a rarity beyond the list: 4 finds
    // no entry among the four pictures.
    const url = BOX_PICTURES[getCatchEventInfo(this.info.TableId)?.EventRare ?? 0] ?? BOX_PICTURES[0]!;
    void loader.load([{ url, type: 'image' }]).then(() => {
      const picture = loader.get<Picture>(url);
      // The box may have been destroyed while the picture was loading.
      if (!picture || quad.destroyed) return;
      picture.pixelated = true;
      quad.material!.picture = picture;
      quad.active = true;
    });
  }

  /** Null once the box is gone, so that no ball can hit it. */
  get position(): Vector3 | null {
    return this.isInit ? this.currentPosition : null;
  }

  clear(): void {
    this.destroy();
    ListenerMgr.inst.event(GameEventType.CatchRoom_BoxChange);
  }
  destroy(): void {
    this.isInit = false;
    this.root?.destroy();
    this.root = null;
    // Otherwise the timer would still call `clear` on a box that was destroyed early, and send a
    // needless event.
    systemTimer.clearAll(this);
  }
}
