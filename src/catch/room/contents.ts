/*
 * Turns the server's reports into figures and keeps them in the shared room data: players by id,
 * pets by `PetIndex`, boxes in a list. What leaves is destroyed as well as dropped from its
 * collection. Changes to pets and boxes are announced through `ListenerMgr`, changes to players
 * are not.
 */
import { getCatchEventInfo } from '@/config/queries/catching.ts';
import { CatchEventType, data } from '@/data/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { BaseScene } from '@/framework/scenes/scene.ts';
import type { CatchRoomPetInfo, CatchRoomPlayerInfo } from '@proto';
import { CatchRoomMgr } from './manager.ts';
import type { MoveReporter } from './move-reporter.ts';
import { CatchPet } from './figures/pet.ts';
import { CatchPlayer } from './figures/player.ts';

/** Adds and removes the players, pets and boxes of the room, as the server reports them. */
export abstract class RoomContents extends BaseScene {
  /** Set before the first player is added. */
  protected moveReporter!: MoveReporter;

  addPlayer(info: CatchRoomPlayerInfo): void {
    const room = data().roomData, own = info.PlayerId === data().playerData.id;
    const player = new CatchPlayer(info, room.playerTilemap!, own);
    room.playerMap.set(info.PlayerId, player);
    player.startInstance();
    // Only the client's own player becomes `myPlayer` and passes the cells it reaches to the
    // reporter.
    if (!own) return;
    room.myPlayer = player;
    player.arriveCellCenterCallback = this.moveReporter.addReachedCell;
  }
  removePlayer(id: string): void {
    data().roomData.playerMap.get(id)?.destroy();
    data().roomData.playerMap.delete(id);
  }
  /** Adds pets. A new pet replaces an existing one with the same `PetIndex`. */
  createPetInstanceByMsgList(list: readonly CatchRoomPetInfo[]): void {
    const { petMap } = data().roomData;
    for (const info of list) {
      petMap.get(info.PetIndex)?.destroy();
      const pet = new CatchPet(info);
      petMap.set(info.PetIndex, pet);
      pet.startInstanceAsync();
    }
    // Sent once for the whole list, even an empty one, and without waiting for the figures to
    // load.
    ListenerMgr.inst.event(GameEventType.CatchRoom_UpdatePet);
  }
  removePet(index: number): void {
    const { petMap } = data().roomData;
    petMap.get(index)?.destroy();
    petMap.delete(index);
    ListenerMgr.inst.event(GameEventType.CatchRoom_UpdatePet);
  }
  removeAllExcellencePet(): void {
    // `onCatchend` deletes the pet from this same map during the loop. A `Map` iterator allows
    // that and still visits the remaining pets.
    for (const pet of data().roomData.petMap.values()) if (pet.isExcellence) pet.onCatchend();
  }
  refreshBox(): void {
    const { catchBoxs, radomEvents } = data().roomData;
    // `splice(0)` empties the shared array in place. `clear` would send the box event for each old
    // box; `destroy` leaves it to the single one below.
    for (const box of catchBoxs.splice(0)) box.destroy();
    for (const event of radomEvents) {
      if (getCatchEventInfo(event.TableId)?.EventType === CatchEventType.捕捉场景出宝箱) catchBoxs.push(CatchRoomMgr.getInstance().creatBoxByEventInfo(event));
    }
    ListenerMgr.inst.event(GameEventType.CatchRoom_BoxChange);
  }
}
