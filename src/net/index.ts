export { ask, type Otherwise } from './ask.ts';
export { ErrorCode, NetErrorCode } from './error-code.ts';
export { NetHelper } from './net-helper.ts';
export { NetMgr, socketAddress } from './net-mgr.ts';
export { NetProto } from './net-proto.ts';
export { NetId, NetRegist } from './net-regist.ts';
