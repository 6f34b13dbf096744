/*
 * Fills a catch room from a made-up server response, opens its scene and times whole frames of it
 * against a still copy in bare three.js. The configuration tables and shared packages are loaded
 * first, then the files of the room, and only then does the room get its data. Balls are thrown
 * once before the copy is taken, so that it contains them too, and again before each timing of the
 * game's side. Each failed loading ends the row with an error.
 */
import { Vector3 } from 'three';
import { CatchRoomMgr } from '@/catch/room/manager.ts';
import { addRoomFiles } from '@/catch/room/files.ts';
import { CatchRoomScene } from '@/catch/room/scene.ts';
import { tableSource } from '@/config/table.ts';
import * as configTables from '@/config/tables/index.ts';
import { data } from '@/data/index.ts';
import { tables } from '@/framework/higher-layers.ts';
import { getConfigJson } from '@/framework/resources/config-json.ts';
import { LoadGruopInfo } from '@/framework/resources/load-group.ts';
import { LoadType } from '@/framework/resources/res-info.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { runFrame } from '@/platform/stage/frame.ts';
import { stage } from '@/platform/stage/stage.ts';
import { CatchRoomPetInfo, CatchRoomPlayerInfo, PetTrack, PlayerMapImage, S2C_EnterCatchRoom, Vertex3 } from '@proto';
import { measureRatio } from '../compare.ts';
import { copyAsMeshes } from '../meshes.ts';
import type { Row } from '../row.ts';

const FRAME_MS = 16.7;
const MAP_ID = 9001;
const speciesIds = [101001, 101005, 101010, 101014, 101021, 101022, 101023, 101024, 101025, 101026, 101027, 101028];
const PET_COUNT = 32, PLAYER_COUNT = 8, BALL_COUNT = 10;

/** Compares a catch room full of moving creatures, players and balls, with all their logic, with the same pictures as still meshes. */
export const row: Row = {
  title: `frame of a catch room with ${PET_COUNT + PLAYER_COUNT} figures and ${BALL_COUNT} balls against the same sprites`,
  goal: 1.3,
  async run() {
    tableSource.getConfigJson = getConfigJson;
    Object.assign(tables, configTables);
    await load((group) => {
      for (const [file, name] of [['loading', '过场'], ['comm', '通用'], ['ball', '精灵球'], ['item', '道具装备']] as const) group.addPackage(file, name);
      group.addTableArchive('common').add(UrlConst.Character_Texture, LoadType.IMAGE).add(UrlConst.Character_Meta, LoadType.JSON);
    });
    await load((group) => addRoomFiles(group, MAP_ID));
    const room = data().roomData;
    room.init(createFullRoom(), 1);
    const scene = new CatchRoomScene();
    scene.OnInit();
    scene.OnEnter();
    // Runs frames until each pet is ready, with pauses in which loading can go on. It stops
    // waiting after 900 passes.
    for (let i = 0; i < 900 && ![...room.petMap.values()].every((pet) => pet.isInit); i++) {
      runFrame(FRAME_MS);
      await new Promise((next) => setTimeout(next, 5));
    }
    const view = room.scene!, camera = room.camera!.getCamera(), renderer = stage.renderer3d!;
    // Brings the room back to the same number of balls. Without this, balls left from an earlier
    // round would add to the work of the next. The frame at the end runs before the clock starts,
    // so it isn't part of the result.
    const throwAll = () => {
      // Index 0 is removed again and again, because the list gets shorter with each removal.
      while (room.balls.length) CatchRoomMgr.getInstance().removeBallByIndex(0);
      // Thrown beyond the field, where the balls hit nothing.
      for (let i = 0; i < BALL_COUNT; i++) CatchRoomMgr.getInstance().createBall(201001 + (i % 3), null, new Vector3(i, 0.5, 1.5)).fire({ x: i, z: -60 });
      runFrame(FRAME_MS);
    };
    throwAll();
    const { bare, eye } = copyAsMeshes(view, camera);
    const result = await measureRatio({
      prepare: throwAll,
      run() {
        runFrame(FRAME_MS);
        view.render(renderer, stage);
      },
    }, {
      run() {
        renderer.clearDepth();
        renderer.render(bare, eye);
      },
    });
    scene.Leave();
    return result;
  },
};

/**
 * Loads the files that `add` puts into a new group. If the group reports a failure, the error
 * lists the addresses of its files. Packages are added only after a success.
 */
async function load(add: (group: LoadGruopInfo) => unknown): Promise<void> {
  const group = new LoadGruopInfo();
  add(group);
  const ok = await new Promise((ended) => group.onCompletion(ended).start());
  if (!ok) throw new Error(`not loaded: ${group.needLoad.map((r) => r.url).join(' ')}`);
  group.startAddUipkPackagesAfterDone();
}

function createFullRoom(): S2C_EnterCatchRoom {
  const spot = (X: number, Z: number) => Vertex3.create({ X, Z });
  // Pets stand in rows of eight, 4 apart. For i = 13 the column is 2 + 5 * 4 = 22 and the row 6 +
  // 1 * 4 = 10. Species repeat after twelve, so this pet is speciesIds[1]. Its track switches
  // between x = 22 and x = 23, which keeps it near its place.
  const PetList = Array.from({ length: PET_COUNT }, (_, i) => {
    const column = 2 + (i % 8) * 4, row = 6 + Math.floor(i / 8) * 4;
    const Track = Array.from({ length: 600 }, (_, step) => spot(column + (step % 2), row));
    return CatchRoomPetInfo.create({ PetIndex: i + 1, PetId: speciesIds[i % speciesIds.length]!, StartMoveTime: Date.now() - 4000, MoveInterval: 1000, TrackList: [PetTrack.create({ Track })] });
  });
  const look = PlayerMapImage.create({ HeadImage: 11001, BodyImage: 12001, FootImage: 13001 });
  // Players stand in one line at z = 15, with x from 5 to 145 in steps of 20.
  const Catcher = Array.from({ length: PLAYER_COUNT }, (_, i) => CatchRoomPlayerInfo.create({ PlayerId: String(i), PlayerName: 'bench', MapImage: look, Track: spot(i * 20 + 5, 15) }));
  return S2C_EnterCatchRoom.create({ MapId: MAP_ID, NowTime: Date.now(), PetList, Catcher });
}
