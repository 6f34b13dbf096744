/*
 * Sends a request and receives its response through the game's network class, and compares this
 * with encoding and decoding the same two messages directly.
 */
import { C2S_UseItem, S2C_UseItem } from '@proto';
import { createServerFrame } from '@/net/frame.ts';
import { NetProto, PackMsg } from '@/net/net-proto.ts';
import { NetRegist } from '@/net/net-regist.ts';
import { measureRatio } from '../compare.ts';
import type { Row } from '../row.ts';

export const row: Row = {
  title: 'request encoded and framed, its response read, against the bare codec',
  goal: 1.2,
  run() {
    NetProto.DEBUG_NET = false;
    const regist = new NetRegist();
    const link = new NetProto(regist, () => {});
    const request = C2S_UseItem.create({ Id: 300_100, Count: 3 });
    const answer = S2C_UseItem.encode(S2C_UseItem.create({ Code: 1, RewardList: Array.from({ length: 8 }, (_, i) => ({ ItemId: 300_100 + i, ItemNum: 5 })) }));
    // The response is encoded and framed once, outside the timing, so that only reading it is
    // measured.
    const frame = createServerFrame(regist.getIdByClass(S2C_UseItem.create()), answer);
    const entry = PackMsg.create();
    entry.head.id = regist.getIdByClass(request);
    entry.head.key = 1;
    entry.sendMsg = request;
    // One call is too short to time. With the default of 10 runs per timing, each side does its
    // work 1000 * 10 = 10 000 times.
    const repeat = (work: () => void) => ({
      run() {
        for (let i = 0; i < 1000; i++) work();
      },
    });
    return measureRatio(repeat(() => {
      link.Pack(entry);
      link.onReceive(frame);
    }), repeat(() => {
      C2S_UseItem.encode(request);
      S2C_UseItem.decode(answer);
    }), { rounds: 100 });
  },
};
