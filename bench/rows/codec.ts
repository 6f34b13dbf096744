import { C2S_LoginAccountReq, S2C_LoginAccountResp } from '@proto';
import { serverFrame } from '@/net/frame.ts';
import { NetProto, PackMsg } from '@/net/net-proto.ts';
import { NetRegist } from '@/net/net-regist.ts';
import { ratio } from '../compare.ts';
import type { Row } from '../row.ts';

export const row: Row = {
  title: 'request encoded, framed and its answer decoded against the bare codec',
  goal: 1.2,
  run() {
    NetProto.DEBUG_NET = false;
    const regist = new NetRegist();
    const link = new NetProto(regist, () => {});
    const request = C2S_LoginAccountReq.create({ Account: 'player-100200', Token: 'b'.repeat(32), Version: '1.0.87', Channel: 7, ShowSvrId: 3 });
    const answer = S2C_LoginAccountResp.encode(S2C_LoginAccountResp.create({ Code: 1, SerialToken: 'a'.repeat(64) }));
    const frame = serverFrame(regist.getIdByClass(S2C_LoginAccountResp.create()), answer);
    const entry = PackMsg.create();
    entry.head.id = regist.getIdByClass(request);
    entry.head.key = 1;
    entry.sendMsg = request;
    const often = (work: () => void) => ({
      run() {
        for (let i = 0; i < 300; i++) work();
      },
    });
    return ratio(often(() => {
      link.Pack(entry);
      link.onReceive(frame);
    }), often(() => {
      C2S_LoginAccountReq.encode(request);
      S2C_LoginAccountResp.decode(answer);
    }));
  },
};
