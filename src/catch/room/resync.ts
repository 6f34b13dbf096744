/*
 * Brings an open room in line with a fresh answer from the server. The answer overwrites the room
 * data first; then players and pets are compared by id, so that missing ones are removed and new
 * ones added. The box and the interface event come last, when the data and the figures are up to
 * date.
 */
import { CatchPlayerStatus, data } from '@/data/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ask, silentOptions } from '@/net/ask.ts';
import { C2S_ReconnectCatchRoom, S2C_ReconnectCatchRoomInfo } from '@proto';
import type { RoomContents } from './contents.ts';

/** Called after a reconnect: asks for the current state of the room and updates the scene. */
export function resyncRoom(scene: RoomContents): void {
  ask(scene, C2S_ReconnectCatchRoom.create({ IsReconnect: true }), S2C_ReconnectCatchRoomInfo, (answer) => applyState(scene, answer), silentOptions);
}

function applyState(scene: RoomContents, answer: S2C_ReconnectCatchRoomInfo): void {
  const room = data().roomData, me = data().playerData.id;
  room.init(answer, room.playerStatus, true);
  const catchers = answer.Catcher.filter((c) => c.PlayerStatus === CatchPlayerStatus.捕捉), here = new Set(catchers.map((c) => c.PlayerId));
  // The player's own figure stays even if the answer doesn't list it as a catcher.
  for (const id of room.playerMap.keys()) if (!here.has(id) && id !== me) scene.removePlayer(id);
  for (const catcher of catchers) {
    const player = room.playerMap.get(catcher.PlayerId);
    // The sent X is in tenths of a unit: 105 becomes 10.5.
    if (!player) scene.addPlayer(catcher);
    else if (!player.isPlayerSelf) player.walk.jumpTo((catcher.Track?.X ?? 0) / 10);
  }
  const pets = new Set(answer.PetList.map((p) => p.PetIndex));
  for (const index of room.petMap.keys()) if (!pets.has(index)) scene.removePet(index);
  // Pets whose path hasn't changed stay as they are.
  scene.createPetInstanceByMsgList(answer.PetList.filter((p) => room.petMap.get(p.PetIndex)?.info.StartMoveTime !== p.StartMoveTime));
  scene.refreshBox();
  ListenerMgr.inst.event(GameEventType.CatchRoom_UpdateUI);
}
